#pragma once
#include <nlohmann/json_fwd.hpp>

#include "services/maps/BlockProject.h"
#include "ui/scene/SceneFlowState.h"

namespace fg {

class OSOHost;

/// The blocks that a player has before him in the browser: of the map, or of one thing on it. What he makes of them
/// comes into the map at once while it is built. While it is tried or closed, that waits in its folder.
class OpenBlocks {
  public:
    enum class MapIs { Built, Tried, Closed };

    /// See BlockEditor::Open.
    OpenBlocks(OSOHost* thing, std::optional<BlockProject> project);
    /// Others, which are played from now on in place of those that were: whoever opens a copy wants to see that alone.
    void Choose(BlockProject project);
    void TakeNew();
    /// With its script, wherever that is played.
    static void Delete(const BlockProject& project);

    const BlockProject& Project() const { return project_; }
    /// For players; empty when the blocks are of the whole map.
    const std::string& ThingName() const { return thingName_; }
    MapIs Map() const;
    bool IsInMap() const { return project_.area == StorageArea::Runtime; }

    /// As the page gave it last; empty for new ones.
    std::string Text() const;
    void Save(const std::string& text, const std::string& lua);
    /// What has waited comes into the map that is being built now.
    static void StoreWaiting();

    // While the map is tried
    /// With the script as it is now.
    void Restart(const std::string& lua) const;
    /// {"running": ids of the blocks that are being done, "faults": what the game says of others, by their ids}
    nlohmann::json Progress() const;

  private:
    void Belong(OSOHost* thing);
    void Take(BlockProject project);
    void Play() const;
    void Store(const std::string& text, const std::string& lua);

    std::shared_ptr<const MapProjectRecord> map_;
    std::string thing_;  // OSO_InstanceID
    std::string thingName_;
    BlockProject project_;
    std::string script_;  // its id; empty while there is none
};

}  // namespace fg
