#pragma once
#include <string>
#include <vector>

#include "engine/net/NetComponent.h"

namespace engine {

class Fields;

/// On the root of every object that exists on all peers; NetSession adds it where it is missing. A template needs it
/// only when its root isn't named as the template itself:
///
///     GlobalData
///         + NetObject template=NetSync_GamePlay_GlobalData
class NetObject final : public Component {
  public:
    static void DescribeFields(Fields& fields);
    ~NetObject() override;
    void OnDestroy() override;

    /// What the clients make their copies from.
    const std::string& TemplateName() const;
    /// The same on all peers; 0 while it isn't spawned.
    uint32_t NetId() const { return id_; }
    /// Whose it is, known on the server; NetSession::kNobody for most.
    int OwnerId() const { return ownerId_; }
    /// Owned by this peer's player.
    bool IsMine() const { return isMine_; }

  private:
    friend class NetComponent;
    friend class NetSession;
    friend class RemoteCall;
    friend class SyncedState;

    void FindComponents();
    void FindComponents(Node& node);
    void Begin(NetSession& session, uint32_t id);
    void End();
    /// In the use for which it was spawned: not in a pool since.
    bool IsSpawnedUse() const { return session_ && spawnedUse_.IsSameUse(); }

    void WriteAll(WireWriter& writer) const;
    void ReadAll(WireReader& reader);
    bool HasChanges() const;
    void WriteChanges(WireWriter& writer) const;
    void ForgetChanges();
    /// From the owner only what the owner may write.
    void ReadChanges(WireReader& reader, bool isFromOwner);
    void RunCall(WireReader& reader);

    void StartClient();
    void Tell(const char* name, void (NetComponent::*hook)());

    std::string template_;
    std::vector<Part<NetComponent>> components_;  // in the order of the tree, fixed at the first spawn
    NetSession* session_ = nullptr;
    Owner spawnedUse_;
    uint32_t id_ = 0;
    int ownerId_ = -1;
    bool isMine_ = false;
    bool isClientStarted_ = false;
    bool isListedAsChanged_ = false;
};

}  // namespace engine
