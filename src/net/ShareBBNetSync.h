#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "data/meta/objects/OSOPropertyReader.h"
#include "engine/frame/Routine.h"

namespace engine {
class NetConnection;
class NetSession;
}  // namespace engine

namespace fg {

/// Keeps the properties of all peers alike. The host's changes of a frame go to its guests together, with numbers for
/// the names; a guest's change is asked of the host, who decides.
///
///     auto& sync = GameFacade::Create<ShareBBNetSync>(Net::Get());
///     auto& properties = GameFacade::Create<OSOPropertyReader>(sync.Sender());
///     sync.Start(properties);
class ShareBBNetSync : public Trackable {
  public:
    /// Whether the guest may change this record of that table.
    using Judge = std::function<bool(const NetConnection& guest, int dbType, const std::string& tableKey,
                                     const std::string& recordKey)>;

    explicit ShareBBNetSync(NetSession& session) : session_(session) {}

    ShareBB_Table::Sender Sender() { return {this, &ShareBBNetSync::Send}; }
    /// From now on changes come and go. The properties must live as long as this does.
    void Start(OSOPropertyReader& properties);
    /// Without one, guests change nothing.
    void SetJudge(Judge judge) { judge_ = std::move(judge); }

    /// For a guest's start: over when all that the host has stands here. Throws SceneStartError when the host has gone
    /// or doesn't answer.
    Routine<> LoadFromHost();

  private:
    struct Msg_Changed;
    struct Msg_Changes;
    struct NetMsg_ClientRequest_InitSync_ShareBB;
    struct NetMsg_ServerResponse_InitSync_ShareBB;

    static Msg_Changed Changed(const ShareBB_Value& value);
    void Send(ShareBB_Value& value);
    void OnGuestChanged(NetConnection& guest, const Msg_Changed& change);
    void OnHostChanged(const Msg_Changed& change);
    void SendGathered();
    void ForgetOldNames();
    template <class Message>
    void SendToInformed(const Message& message, const NetConnection* except = nullptr);
    uint32_t NumberOf(const std::string& name, std::vector<std::string>& newNames);
    void OnHostChanges(const Msg_Changes& changes);
    void OnRequest(NetConnection& guest, const NetMsg_ClientRequest_InitSync_ShareBB& request);
    void OnResponse(const NetMsg_ServerResponse_InitSync_ShareBB& response);

    NetSession& session_;
    OSOPropertyReader* properties_ = nullptr;
    Judge judge_;
    std::vector<Ref<ShareBB_Value>> gathered_;  // the host's changes, not sent yet
    NameMap<uint32_t> numbers_;                 // by which the host calls tables and records
    std::vector<std::string> names_;            // by their numbers
    std::set<int> informed_;                    // connections that were sent everything once
    bool isLoaded_ = false;
};

}  // namespace fg
