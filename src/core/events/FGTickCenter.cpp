/*
 * Holds the tickables in three lists and calls them from TickFrame, primary ones before secondary
 * ones. No list loses entries while it is walked: a removal sets a mark, and Run takes the marked
 * ones out after its loop. A pause that begins during the calls takes effect with the next frame.
 */
#include "core/events/FGTickCenter.h"

#include "core/FGLog.h"

namespace fg {

void FGTickCenter::AddTickable(IFGTickable& tickable, bool primary) {
    if (isRegistrationLocked_) return;
    if (isTicking_ && !primary) {
        FGLog::LogError("A secondary tickable can't be added while others are being called");
        return;
    }
    // A component's own life also tells when it has gone back to its pool.
    Trackable* component = dynamic_cast<Trackable*>(&tickable);
    Entries& entries = !primary ? secondaryEntries_ : isTicking_ ? pendingEntries_ : primaryEntries_;
    entries.push_back({&tickable, Owner(component ? component : &tickable.life_)});
}

void FGTickCenter::SetTickableRemoved(const IFGTickable& tickable, bool primary) {
    if (primary) {
        MarkRemoved(primaryEntries_, tickable);
        MarkRemoved(pendingEntries_, tickable);
    } else {
        MarkRemoved(secondaryEntries_, tickable);
    }
}

void FGTickCenter::MarkRemoved(Entries& entries, const IFGTickable& tickable) {
    // Entries already marked are passed over, so a tickable added twice needs two removals.
    auto found = std::find_if(entries.begin(), entries.end(), [&](const FGTickEntry& entry) {
        return entry.tickable == &tickable && !entry.isRemoved;
    });
    if (found != entries.end()) found->isRemoved = true;
}

void FGTickCenter::DropPrimaryEntries() {
    pendingEntries_.clear();
    // Somebody may be walking through them.
    for (FGTickEntry& entry : primaryEntries_) entry.isRemoved = true;
}

void FGTickCenter::TickFrame() {
    if (isPaused_) return;
    // Joined before the calls begin, because growing the vector inside Run would leave its entry
    // reference dangling.
    primaryEntries_.insert(primaryEntries_.end(), pendingEntries_.begin(), pendingEntries_.end());
    pendingEntries_.clear();
    isTicking_ = true;
    Run(primaryEntries_);
    Run(secondaryEntries_);
    isTicking_ = false;
}

/// No entry is added or taken out meanwhile.
void FGTickCenter::Run(Entries& entries) {
    bool hasRemoved = false;
    for (size_t i = entries.size(); i-- > 0;) {
        FGTickEntry& entry = entries[i];
        // The owner is asked before the pointer is used, as the tickable may be gone by now.
        if (!entry.isRemoved && entry.owner.IsSameUse()) {
            // The mark is combined with the result after the call, so a removal asked for inside
            // Tick survives a false result.
            Guarded("Tick", [&] { entry.isRemoved |= entry.tickable->Tick(); });
        } else {
            entry.isRemoved = true;
        }
        hasRemoved |= entry.isRemoved;
    }
    if (hasRemoved) std::erase_if(entries, [](const FGTickEntry& entry) { return entry.isRemoved; });
}

}  // namespace fg
