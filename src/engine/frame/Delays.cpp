/*
 * Holds calls back until their clock reaches the set time, then runs them in order of time. Update
 * first copies what is due into a list of its own and calls back only afterwards, so a callback
 * may schedule, cancel or clear without disturbing the walk over waiting_. An entry, its due
 * copies and the handle share one flag, so a cancellation reaches all of them.
 */
#include "engine/frame/Delays.h"

namespace engine {

DelayHandle Delays::Call(float seconds, Callback<> callback, TimeKind time, int times) {
    auto isActive = std::make_shared<bool>(true);
    waiting_.push_back(
        {Clock::Get().NowIn(time) + seconds, seconds, time, times == 0 ? 1 : times, std::move(callback), isActive});
    DelayHandle handle;
    handle.isActive_ = isActive;
    return handle;
}

void Delays::Clear() {
    ++clearCount_;
    const std::vector<Entry> dropped = std::exchange(waiting_, {});  // what was captured may come here when it goes
}

bool Delays::IsOver(const Entry& entry) {
    return !*entry.isActive || entry.timesLeft == 0 || entry.callback.IsStale();
}

void Delays::TakeDue(Entry& entry, std::vector<Entry>& due) {
    const double now = Clock::Get().NowIn(entry.time);
    const int most = entry.gap > 0 ? kMostAtOnce : 1;
    // With a gap of 0.1 from 0.1 on and now at 0.25, copies for 0.1 and 0.2 go out and the next is
    // due at 0.3.
    for (int calls = 0; calls < most && entry.at <= now && entry.timesLeft != 0; ++calls) {
        if (entry.timesLeft > 0) --entry.timesLeft;
        due.push_back(entry);
        entry.at += entry.gap;
    }
    // Drops the rest of a backlog: the next call is due now, not in the past.
    entry.at = std::max(entry.at, now);
}

void Delays::Update() {
    std::vector<Entry> due;
    std::vector<Entry> over;  // goes last, as in Clear
    for (Entry& entry : waiting_) {
        if (!IsOver(entry)) TakeDue(entry, due);
        if (IsOver(entry)) over.push_back(std::move(entry));
    }
    // Moving an entry into over left its isActive null, which marks it here.
    std::erase_if(waiting_, [](const Entry& entry) { return !entry.isActive; });
    std::stable_sort(due.begin(), due.end(), [](const Entry& a, const Entry& b) { return a.at < b.at; });
    const int clearCount = clearCount_;
    for (const Entry& entry : due) {
        if (clearCount != clearCount_) return;
        if (!*entry.isActive) continue;
        // Set before the last call, so that its handle no longer counts as waiting inside the
        // callback.
        if (entry.timesLeft == 0) *entry.isActive = false;
        Guarded("delayed call", [&] { entry.callback(); });
    }
}

}  // namespace engine
