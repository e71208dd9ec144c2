#include "script/runtime/ScriptWatch.h"

#include <algorithm>
#include <cmath>

#include "core/FGLog.h"
#include "engine/frame/Clock.h"
#include "engine/os/System.h"

namespace fg {
namespace {

constexpr std::chrono::milliseconds kUnnoticed(50);  // players hardly feel that
constexpr double kHung = 25, kSlowed = 15;           // seconds until a script is forgiven that
constexpr double kPatience = 100;                    // seconds; one function alone never has as much to be forgiven

}  // namespace

ScriptWatch::Turn::Turn(ScriptWatch& watch, const std::string& worker)
    : watch_(watch), worker_(worker), outerWork_(std::exchange(watch.innerWork_, {})), begin_(WorkTime()) {}

ScriptWatch::Turn::~Turn() {
    const Time all = WorkTime() - begin_;
    watch_.Count(worker_, all - watch_.innerWork_);
    watch_.innerWork_ = outerWork_ + all;
}

ScriptWatch::Frame& ScriptWatch::ThisFrame() {
    if (frame_.number != Clock::Get().Frame()) frame_ = {.number = Clock::Get().Frame()};
    return frame_;
}

/// Goes on while scripts work, unlike the clock, which stands still within a frame.
double ScriptWatch::Now() {
    return Clock::Get().RealNow() + std::chrono::duration<double>(ThisFrame().work).count();
}

bool ScriptWatch::MayRun(const std::string& worker) {
    const auto rest = rests_.find(worker);
    return rest == rests_.end() || (Now() >= rest->second.end && !ThisFrame().hasHung);
}

std::chrono::milliseconds ScriptWatch::TimeForCall() {
    using std::chrono::milliseconds;
    constexpr Time kLongestFrame = std::chrono::seconds(3);
    constexpr milliseconds kLeast(2);
    const milliseconds most = forgivenAt_ - Now() > kPatience ? kUnnoticed : kWholeTime;
    const Time left = kLongestFrame - ThisFrame().work;
    return std::clamp(std::chrono::duration_cast<milliseconds>(left / 2), kLeast, most);
}

bool ScriptWatch::NoteTimeout(const std::string& worker, std::chrono::milliseconds time) {
    constexpr double kLongest = 30;  // seconds, for one in which the game stands still
    ThisFrame().hasHung = true;
    if (time > kUnnoticed) forgivenAt_ = std::max(forgivenAt_, Now()) + kHung;
    return LetRest(worker, kLongest);
}

void ScriptWatch::Forget(const std::string& script) {
    std::erase_if(rests_,
                  [&](const auto& rest) { return rest.first == script || rest.first.starts_with(script + ":"); });
}

/// For 2 seconds, then 4, 8 and so on. Whoever did well for some minutes begins anew.
bool ScriptWatch::LetRest(const std::string& worker, double longest) {
    constexpr double kForgiven = 300;
    const double now = Now();
    Rest& rest = rests_[worker];
    if (now > rest.end + kForgiven) rest.times = 0;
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
    forgivenAt_ = std::max(forgivenAt_, now) + kSlowed;
    countedUntil_ = 0;
}

}  // namespace fg
