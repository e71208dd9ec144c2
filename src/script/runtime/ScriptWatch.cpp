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

/// Whoever did well for some minutes is as good as new.
ScriptWatch::Frame& ScriptWatch::ThisFrame() {
    constexpr double kForgiven = 300;
    if (frame_.number == Clock::Get().Frame()) return frame_;
    frame_ = {.number = Clock::Get().Frame()};
    const double longAgo = Clock::Get().RealNow() - kForgiven;
    std::erase_if(rests_, [longAgo](const auto& rest) { return rest.second.end < longAgo; });
    return frame_;
}

/// Goes on while scripts work, unlike the clock, which stands still within a frame.
double ScriptWatch::Now() {
    return Clock::Get().RealNow() + std::chrono::duration<double>(ThisFrame().work).count();
}

bool ScriptWatch::MayRun(const std::string& worker) {
    constexpr Time kLongestFrame = std::chrono::seconds(3);
    const Frame& frame = ThisFrame();
    if (frame.work >= kLongestFrame) return false;
    const auto rest = rests_.find(worker);
    return rest == rests_.end() || (Now() >= rest->second.end && !frame.hasHung);
}

std::chrono::milliseconds ScriptWatch::TimeForCall(const std::string& worker) {
    constexpr std::chrono::milliseconds kUsual(1000), kUnnoticed(50);  // players hardly feel that
    constexpr size_t kSeveral = 3;
    constexpr size_t kMany = 10;  // then nobody knows how many more will hang
    return rests_.size() >= (rests_.contains(worker) ? kSeveral : kMany) ? kUnnoticed : kUsual;
}

bool ScriptWatch::NoteTimeout(const std::string& worker) {
    constexpr double kLongest = 30;  // seconds, for one in which the game stands still
    ThisFrame().hasHung = true;
    return LetRest(worker, kLongest);
}

void ScriptWatch::Forget(const std::string& script) {
    std::erase_if(rests_,
                  [&](const auto& rest) { return rest.first == script || rest.first.starts_with(script + ":"); });
}

/// For 2 seconds, then 4, 8 and so on.
bool ScriptWatch::LetRest(const std::string& worker, double longest) {
    const double now = Now();
    Rest& rest = rests_[worker];
    const double seconds = std::min(longest, std::exp2(++rest.times));
    rest.end = std::max(rest.end, now + seconds);
    FGLog::LogWarning("{} takes too long, and rests for {} s", worker, seconds);
    return rest.times == 1;
}

/// When all of them together take more than half of the time, the one that takes most has to rest.
void ScriptWatch::Count(const std::string& worker, Time work) {
    constexpr double kCounted = 10, kLongestRest = 10;  // real seconds
    constexpr Time kMostWork = std::chrono::seconds(5);
    ThisFrame().work += work;
    const double now = Now();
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
