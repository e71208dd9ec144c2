#include "script/runtime/ScriptWatch.h"

#include <algorithm>
#include <cmath>

#include "core/FGLog.h"
#include "engine/frame/Clock.h"
#include "engine/os/System.h"

namespace fg {

ScriptWatch::Turn::Turn(ScriptWatch& watch, const std::string& worker)
    : watch_(watch), worker_(worker), outerWork_(std::exchange(watch.innerWork_, {})), begin_(WorkTime()) {}

ScriptWatch::Turn::~Turn() {
    const Time all = WorkTime() - begin_;
    watch_.Count(worker_, all - watch_.innerWork_);
    watch_.innerWork_ = outerWork_ + all;
}

bool ScriptWatch::MayRun(const std::string& worker) const {
    const auto rest = rests_.find(worker);
    return rest == rests_.end() || Clock::Get().RealNow() >= rest->second.end;
}

bool ScriptWatch::NoteTimeout(const std::string& worker) {
    constexpr double kLongest = 30;  // seconds, for one in which the game stands still
    return LetRest(worker, kLongest);
}

void ScriptWatch::Forget(const std::string& script) {
    std::erase_if(rests_,
                  [&](const auto& rest) { return rest.first == script || rest.first.starts_with(script + ":"); });
}

/// For 2 seconds, then 4, 8 and so on. Whoever did well for some minutes begins anew.
bool ScriptWatch::LetRest(const std::string& worker, double longest) {
    constexpr double kForgiven = 300;
    const double now = Clock::Get().RealNow();
    Rest& rest = rests_[worker];
    if (now > rest.end + kForgiven) rest.times = 0;
    const double seconds = std::min(longest, std::exp2(++rest.times));
    rest.end = now + seconds;
    FGLog::LogWarning("{} takes too long, and rests for {} s", worker, seconds);
    return rest.times == 1;
}

/// When all of them together take more than half of the time, the one that takes most has to rest.
void ScriptWatch::Count(const std::string& worker, Time work) {
    constexpr double kCounted = 10, kLongestRest = 10;  // real seconds
    constexpr Time kMostWork = std::chrono::seconds(5);
    const double now = Clock::Get().RealNow();
    if (now > countedUntil_) {
        countedUntil_ = now + kCounted;
        work_.clear();
        allWork_ = {};
    }
    work_[worker] += work;
    allWork_ += work;
    if (allWork_ < kMostWork) return;
    const std::string& slowest =
        std::ranges::max_element(work_, {}, [](const auto& each) { return each.second; })->first;
    if (LetRest(slowest, kLongestRest)) slowest_ = slowest;
    countedUntil_ = 0;
}

}  // namespace fg
