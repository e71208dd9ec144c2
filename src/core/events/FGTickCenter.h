#pragma once
#include <vector>

#include "core/Common.h"
#include "engine/objects/Ref.h"

namespace fg {

/// What does something every frame without being a component.
class IFGTickable {
  public:
    virtual ~IFGTickable() = default;
    /// True when it has finished and wants no more calls.
    virtual bool Tick() = 0;

  private:
    friend class FGTickCenter;
    Trackable life_;  ///< by which the centre knows that it is gone
};

/// Calls what registered with it once a frame, the latest first. Primary entries belong to the scene and go with it;
/// secondary ones stay through scene switches and come after them. Whoever is destroyed, or a component that goes back
/// to its pool, is called no more.
class FGTickCenter {
  public:
    /// A primary entry that comes during a frame's calls waits for the next frame; a secondary one is refused then.
    void AddTickable(IFGTickable& tickable, bool primary = true);
    /// Ends its oldest entry in that list. Any time, from inside its Tick too.
    void SetTickableRemoved(const IFGTickable& tickable, bool primary = true);

    /// While it is locked, new entries are left out, and nothing is logged.
    bool IsRegistrationLocked() const { return isRegistrationLocked_; }
    void SetIsRegistrationLocked(bool isLocked) { isRegistrationLocked_ = isLocked; }

    void Pause() { isPaused_ = true; }
    void Resume() { isPaused_ = false; }
    void DropPrimaryEntries();

    /// For the facade, once a frame.
    void TickFrame();

  private:
    struct FGTickEntry {
        IFGTickable* tickable;
        Owner owner;
        bool isRemoved = false;
    };
    using Entries = std::vector<FGTickEntry>;

    static void MarkRemoved(Entries& entries, const IFGTickable& tickable);
    static void Run(Entries& entries);

    Entries primaryEntries_;
    Entries secondaryEntries_;
    Entries pendingEntries_;  ///< primary ones that came during a frame's calls
    bool isPaused_ = false;
    bool isTicking_ = false;
    bool isRegistrationLocked_ = false;
};

}  // namespace fg
