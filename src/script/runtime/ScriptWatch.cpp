#include "script/runtime/ScriptWatch.h"

#include <algorithm>
#include <cmath>

#include "core/FGLog.h"
#include "engine/frame/Clock.h"
#include "engine/os/System.h"

namespace fg {
namespace {

constexpr std::chrono::milliseconds kMostWork(5000);  // of all scripts in ten seconds, or half of longer times

/// Frames in which the game stands still hardly count: nobody has rested in them.
double Now() {
    return Clock::Get().SinceSceneLoad();
}

}  // namespace

ScriptWatch::Turn::Turn(ScriptWatch& watch, std::string worker)
    : watch_(watch), worker_(std::move(worker)), outerWork_(std::exchange(watch.innerWork_, {})), begin_(WorkTime()) {}

ScriptWatch::Turn::~Turn() {
    const Time all = WorkTime() - begin_;
    const Time own = all - watch_.innerWork_;
    watch_.innerWork_ = outerWork_ + all;
    watch_.frameWork_ += own;
    if (hasHung_) {
        watch_.lostWork_ += own;
    } else {
        watch_.Count(worker_, own);
    }
}

/// For 2 seconds, then 4, 8 and so on.
void ScriptWatch::Turn::NoteHung(const std::string& place) {
    constexpr double kLongest = 30;
    hasHung_ = true;
    Rest& rest = watch_.rests_[worker_];
    const double seconds = std::min(kLongest, std::exp2(++rest.times));
    rest.end = Now() + seconds;
    FGLog::LogWarning("{} takes too long, and rests for {} s: {}", worker_, seconds, place);
    watch_.Tell(place);
}

void ScriptWatch::Tick() {
    constexpr double kForgiven = 300, kCounted = 10;  // seconds
    const double longAgo = Now() - kForgiven;
    std::erase_if(rests_, [longAgo](const auto& rest) { return rest.second.end < longAgo; });
    frameWork_ = {};
    lostWork_ *= 1 - Clock::Get().DeltaIn(TimeKind::Real) / kCounted;
    if (Now() < countedSince_ + std::max(kCounted, 2 * Seconds(allWork_).count())) return;
    countedSince_ = Now();
    work_.clear();
    allWork_ = {};
}

std::chrono::milliseconds ScriptWatch::TimeFor(const std::string& worker, bool canComeLater) const {
    using std::chrono::milliseconds;
    constexpr milliseconds kWait(0), kLeast(5), kUnnoticed(50), kFelt(200), kUsual(1000);
    const auto work = work_.find(worker);
    const bool hasTakenMuch = work != work_.end() && work->second >= kMostWork / 10;
    if (hasTakenMuch && allWork_ >= kMostWork) return kWait;
    const auto rest = rests_.find(worker);
    const bool hasHung = rest != rests_.end();
    if (hasHung && (Now() < rest->second.end || lostWork_ >= kUsual)) return kWait;
    const milliseconds most = hasHung ? kUnnoticed : lostWork_ >= 3 * kUsual ? kFelt : kUsual;
    const bool isFrameTaken = frameWork_ >= std::min(most, kFelt);
    if (isFrameTaken && (hasHung || canComeLater)) return kWait;
    const auto leftOfFrame = std::chrono::duration_cast<milliseconds>(2 * kUsual - frameWork_);
    return std::clamp(leftOfFrame, kLeast, most);
}

void ScriptWatch::Count(const std::string& worker, Time work) {
    work_[worker] += work;
    if (allWork_ < kMostWork && allWork_ + work >= kMostWork) {
        const auto busiest = std::ranges::max_element(work_, {}, [](const auto& each) { return each.second; });
        FGLog::LogWarning("{} takes most of the time, and has to wait", busiest->first);
        Tell(busiest->first);
    }
    allWork_ += work;
}

void ScriptWatch::Tell(const std::string& what) {
    if (!std::exchange(hasTold_, true)) news_ = what;
}

}  // namespace fg
