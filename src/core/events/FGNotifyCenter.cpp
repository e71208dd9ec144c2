/*
 * Keeps one set of listeners per key, each tied to one argument signature, and settles what
 * happens when a caller's signature differs. AddListener gets its set from SlotFor, while removing
 * and broadcasting come to the Check functions on a mismatch, which throws if listeners are left.
 * Broadcasts for the frame's end pass through RunAtFrameEnd, which starts a routine on the host
 * unless the same token is already pending.
 */
#include "core/events/FGNotifyCenter.h"

#include "core/TypeName.h"
#include "engine/frame/Routine.h"

namespace fg {
namespace {

// Takes the call by value, so that the suspended routine owns it; a reference would dangle by the
// frame's end.
Routine<> CallAtFrameEnd(std::function<void()> call) {
    co_await FrameEnd();
    call();
}

}  // namespace

/// Empty for a key without living listeners.
std::unique_ptr<detail::NotifyListenersBase>& FGNotifyCenter::SlotFor(std::string_view key,
                                                                      const std::type_info& kind) {
    auto found = listenerTable_.find(key);
    // The caller has to fill this empty slot at once, since Broadcast and RemoveListener
    // dereference whatever they find.
    if (found == listenerTable_.end()) return listenerTable_[std::string(key)];
    std::unique_ptr<Listeners>& slot = found->second;
    if (slot->kind == kind) return slot;
    if (!slot->IsEmpty()) {
        throw FGNotifyListenerException(
            fmt::format("Attempting to add listener with inconsistent signature for event type {}. Current listeners "
                        "have type {} and listener being added has type {}",
                        key, TypeName(slot->kind), TypeName(kind)));
    }
    // The old set has another type, so it must go before the caller builds its own in the same
    // slot.
    slot.reset();
    return slot;
}

void FGNotifyCenter::CheckRemoval(std::string_view key, const Listeners& listeners, const std::type_info& kind) {
    if (listeners.IsEmpty()) return;
    throw FGNotifyListenerException(
        fmt::format("Attempting to remove listener with inconsistent signature for event type {}. Current listeners "
                    "have type {} and listener being removed has type {}",
                    key, TypeName(listeners.kind), TypeName(kind)));
}

void FGNotifyCenter::CheckBroadcast(std::string_view key, const Listeners& listeners) {
    if (listeners.IsEmpty()) return;
    throw FGNotifyBroadcastException(
        fmt::format("Broadcasting message \"{}\" but listeners have a different signature than the broadcaster.", key));
}

void FGNotifyCenter::BroadcastAtFrameEnd(std::string_view key) {
    RunAtFrameEnd(std::string(key), [this, key = std::string(key)] { Broadcast(key); });
}

void FGNotifyCenter::RunAtFrameEnd(std::string token, std::function<void()> broadcast) {
    if (!host_ ||
        std::find(pendingFrameEndKeys_.begin(), pendingFrameEndKeys_.end(), token) != pendingFrameEndKeys_.end())
        return;
    pendingFrameEndKeys_.push_back(token);
    StartRoutine(host_, CallAtFrameEnd([this, token = std::move(token), broadcast = std::move(broadcast)] {
                     Guarded("broadcast at the frame's end", broadcast);
                     // Only now, or a listener that asks for the same broadcast again would never come to rest.
                     std::erase(pendingFrameEndKeys_, token);
                 }));
}

void FGNotifyCenter::Cleanup() {
    // Cleared first, so that what the clean listeners add again stays.
    listenerTable_.clear();
    cleanListeners_();
}

}  // namespace fg
