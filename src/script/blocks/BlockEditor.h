#pragma once
#include <limits>
#include <nlohmann/json_fwd.hpp>

#include "engine/frame/Routine.h"
#include "engine/web/LocalPageServer.h"
#include "script/blocks/OpenBlocks.h"

namespace fg {

/// Players make scripts of blocks on a page in their own browser, which the game itself serves; its files are in
/// assets/blocks. A page that is open stays so while the map is tried, and shows what the blocks are doing.
class BlockEditor : public Service<BlockEditor>, public Trackable {
  public:
    BlockEditor();

    /// Why there can be no page, a key of the text table; null when there can.
    static const char* FindObstacle();
    /// Of the map that is being built, or of a thing on it; null for the map itself. Without a project it is the one
    /// that is played there, else a new one. Gives the address for the browser, good for one visit within a minute.
    std::string Open(OSOHost* thing, const std::optional<BlockProject>& project = {});
    /// Another address of the same page.
    std::string OpenAgain() { return server_->NewInvitation(); }
    /// The latest one while it is good, then another.
    std::string Address() {
        const std::string address = server_->OpenInvitation();
        return address.empty() ? OpenAgain() : address;
    }
    /// Rises with each page that is opened.
    int LatestPage() const { return latestPage_; }

  private:
    using Json = nlohmann::json;
    static constexpr double kNotAtAll = std::numeric_limits<double>::infinity();

    Routine<> Run();
    bool HasPage() const { return server_->CountPages() > 0; }
    LocalPageServer::Answer Answer(const LocalPageServer::Request& request);
    Json Project();
    void Take(const Json& change, bool isToRun);
    Json ListFiles() const;
    Json ChangeFiles(const Json& wish);
    void LookForOtherVersion();
    void TellPages();

    std::unique_ptr<LocalPageServer> server_;  // while there is something to show
    std::optional<OpenBlocks> blocks_;
    int latestPage_ = 0;  // the one that may change something
    int pages_ = 0;
    std::string shown_;   // the blocks as that page has them
    bool isOld_ = false;  // they aren't those of the map any more
    OpenBlocks::MapIs map_ = OpenBlocks::MapIs::Built;
    std::string told_;
    double saveAt_ = kNotAtAll;  // real time
};

}  // namespace fg
