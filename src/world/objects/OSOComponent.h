#pragma once
#include <string>
#include <vector>

#include "core/Common.h"
#include "engine/frame/Clock.h"
#include "engine/objects/Ref.h"
#include "world/objects/DeadReason.h"
#include "world/objects/OSOInitContext.h"

namespace engine {
class Node;
}

namespace fg {

class Mono_OSO_Container_Core;
class OSOHost;
class OSONetMember;
class OSOServices;

/// One thing that a scene object can do or be: stand on tiles, be a home base, heal. Its container adds it in Install,
/// and the host calls it:
///
///     /// Warms whoever stands near.
///     class OSO_CP_Campfire final : public OSOComponent {
///       public:
///         float TickInterval() const override { return 1; }
///         void OnTick() override;
///     };
///
/// A pooled object gets new components for each of its lives. Those of one object live equally long, so they may keep
/// plain pointers to each other.
class OSOComponent : public Trackable {
  public:
    static constexpr float kNever = -1;

    /// All components that the object begins with are there; those added before this one have begun already.
    virtual void OnBegin(const OSOInitContext&) {}
    /// The object goes while the scene goes on: leave no trace. Not called when the whole scene ends.
    virtual void OnEnd() {}
    /// The scene runs: players, factions and all stored objects are there. For whoever comes later, right behind
    /// OnBegin.
    virtual void OnSceneStarted() {}
    /// While the scene runs, every so many seconds; 0 is every frame. How many is asked after OnBegin and after every
    /// tick; kNever ends them.
    virtual void OnTick() {}
    virtual float TickInterval() const { return kNever; }
    /// Of game time, but for what only shows something: the player also looks around while the game stands still.
    virtual TimeKind TickTime() const { return TimeKind::Game; }
    /// Whether it ticks on this peer.
    virtual bool IsDriven() const { return true; }
    /// The object belongs to another faction now.
    virtual void OnInfluenceChanged() {}
    /// On every peer: the object has died, and its components tick no more unless they Wake. It may lie there for some
    /// seconds; then OnEnd follows.
    virtual void OnDead(DeadReason) {}

    /// Under this name SaveData is kept with the object, for OSOInitContext::SavedData; empty for what isn't saved.
    virtual std::string SaveKey() const { return {}; }
    virtual std::string SaveData() const { return {}; }
    /// All stored objects stand, so that others can be found by their ids.
    virtual void OnAllObjectsLoaded() {}

    OSOHost& Host() const { return *host_; }
    Mono_OSO_Container_Core& Container() const;
    /// Where the object stands, with its collider and its model.
    Node& Root() const;
    OSOServices& Services() const;

  protected:
    /// For one whose ticks have ended, or that wants the next one at once: it ticks in this frame or the next.
    void Wake();

  private:
    friend class OSOComponentNet;
    friend class OSOHost;
    friend class OSOHostRegistry;
    friend class OSONetMember;

    static constexpr uint32_t kNoSlot = ~0u;

    OSOHost* host_ = nullptr;
    uint32_t tickSlot_ = kNoSlot;            // where it stands among those that tick
    std::vector<OSONetMember*> netMembers_;  // what it shares with its copies, see OSOComponentNet.h
};

}  // namespace fg
