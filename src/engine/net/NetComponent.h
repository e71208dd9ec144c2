#pragma once
#include <cstdint>
#include <vector>

#include "engine/net/Wire.h"
#include "engine/objects/Component.h"

namespace engine {

class NetObject;
class NetSession;
class RemoteCall;
class SyncedState;

/// Who changes a synchronised member; all others receive it.
enum class WrittenBy { Server, Owner };

/// Base of components whose state is the same on all peers. What is synchronised stands among the members, and travels
/// in the order in which it is declared, that of a base class first:
///
///     class Tower : public NetComponent {
///         Synced<int> health_{this, &Tower::OnHealthChanged};
///         SyncedList<std::string> towers_{this};
///         Remote<Vec3> playShot_{this, &Tower::PlayShot};
///     };
///
/// See Synced.h, SyncedList.h, SyncedMap.h and Remote.h. Every peer's copy has the same NetComponents in the same
/// order.
class NetComponent : public Component {
  public:
    /// Inside NetSession::Spawn, before the clients hear of the object.
    virtual void OnStartServer() {}
    /// Once on every peer, the host included, when all synchronised values of the object are there.
    virtual void OnStartClient() {}
    /// Behind OnStartClient, on the peer whose own the object is.
    virtual void OnStartOwner() {}
    /// The object leaves this peer's game; its values still stand.
    virtual void OnStopClient() {}

    /// In a new life the synchronised values are what they were at first, without a word to anybody.
    void BeginUse() override;

    bool IsServer() const;  ///< the host decides here
    bool IsClient() const;  ///< the host's own client included
    bool IsMine() const;    ///< owned by this peer's player
    /// Of the whole object, the same on all peers; 0 while it isn't spawned.
    uint32_t NetId() const;

  protected:
    /// In which the object is spawned, else the program's own; null when there is none.
    const NetSession* Session() const;

  private:
    friend class NetObject;
    friend class RemoteCall;
    friend class SyncedState;

    std::vector<SyncedState*> states_;
    std::vector<RemoteCall*> calls_;
    NetObject* object_ = nullptr;  // null until the first spawn
    uint64_t changes_ = 0;         // a bit for each of states_
    uint8_t index_ = 0;            // within the object
};

/// A synchronised member of a NetComponent.
class SyncedState {
  public:
    SyncedState(const SyncedState&) = delete;
    SyncedState& operator=(const SyncedState&) = delete;

  protected:
    SyncedState(NetComponent* component, WrittenBy writer);
    virtual ~SyncedState() = default;

    virtual void WriteAll(WireWriter& writer) const = 0;
    /// Takes the value over and tells the component if it differs.
    virtual void ReadAll(WireReader& reader) = 0;
    virtual void WriteChanges(WireWriter& writer) const { WriteAll(writer); }
    virtual void ReadChanges(WireReader& reader) { ReadAll(reader); }
    virtual void ForgetChanges() {}
    /// A new life begins: back to the first value, without a word.
    virtual void Reset() {}

    /// False when nobody needs to hear of it: the object isn't spawned or isn't this peer's to write.
    bool MarkChanged();
    /// Whether the component is told of its own writes: on the host, spawned or not.
    bool IsToldAtOnce() const;
    NetComponent& Component() const { return *component_; }
    /// Of a list or dictionary that comes from the wire. Players are trusted with less than their host: each of their
    /// steps costs the more the longer the list is.
    size_t MostEntries() const { return writer_ == WrittenBy::Owner ? 1'000 : 100'000; }

  private:
    friend class NetComponent;
    friend class NetObject;

    NetComponent* component_;
    WrittenBy writer_;
    uint8_t index_;
};

}  // namespace engine
