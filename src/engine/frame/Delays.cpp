#include "engine/frame/Delays.h"

#include "engine/frame/Clock.h"

namespace engine {
namespace {

double NowOf(TimeKind time) {
    return time == TimeKind::Game ? Clock::Get().Now() : Clock::Get().RealNow();
}

}  // namespace

DelayHandle Delays::Call(float seconds, Callback<> callback, TimeKind time, int times) {
    auto isActive = std::make_shared<bool>(true);
    waiting_.push_back({NowOf(time) + seconds, seconds, time, times == 0 ? 1 : times, std::move(callback), isActive});
    DelayHandle handle;
    handle.isActive_ = isActive;
    return handle;
}

void Delays::Update() {
    std::vector<Entry> due;
    std::erase_if(waiting_, [&](Entry& entry) {
        if (!*entry.isActive || entry.callback.IsStale()) return true;
        if (entry.at > NowOf(entry.time)) return false;
        due.push_back(entry);
        entry.at += entry.gap;
        return entry.timesLeft > 0 && --entry.timesLeft == 0;
    });
    std::stable_sort(due.begin(), due.end(), [](const Entry& a, const Entry& b) { return a.at < b.at; });
    int clearCount = clearCount_;
    for (const Entry& entry : due) {
        if (clearCount != clearCount_) return;
        if (!*entry.isActive) continue;
        if (entry.timesLeft == 1) *entry.isActive = false;
        Guarded("delayed call", [&] { entry.callback(); });
    }
}

}  // namespace engine
