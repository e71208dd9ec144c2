#include "script/runtime/ScriptWatch.h"

#include <algorithm>

#include "engine/frame/Clock.h"
#include "engine/os/System.h"

namespace fg {
namespace {

constexpr int kMostTimeouts = 5;        // of one script
constexpr int kMostTimeoutsInAll = 10;  // then the whole map is meant to hang

}  // namespace

ScriptWatch::Turn::Turn(ScriptWatch& watch, const std::string& script)
    : watch_(watch), script_(script), outerWork_(std::exchange(watch.innerWork_, {})), begin_(WorkTime()) {}

ScriptWatch::Turn::~Turn() {
    const Time all = WorkTime() - begin_;
    watch_.Count(script_, all - watch_.innerWork_);
    watch_.innerWork_ = outerWork_ + all;
}

bool ScriptWatch::MayRun(const std::string& script) const {
    int all = 0;
    for (const auto& [name, record] : records_) {
        all += record.timeouts;
        if (name == script && (record.isSlow || record.timeouts >= kMostTimeouts)) return false;
    }
    return all < kMostTimeoutsInAll;
}

/// When all of them together take more than half of the time, the one that takes most is stopped.
void ScriptWatch::Count(const std::string& script, Time work) {
    constexpr double kCounted = 10;  // real seconds
    constexpr Time kMostWork = std::chrono::seconds(5);
    const double now = Clock::Get().RealNow();
    if (now > countedUntil_) {
        countedUntil_ = now + kCounted;
        work_.clear();
        allWork_ = {};
    }
    work_[script] += work;
    allWork_ += work;
    if (allWork_ < kMostWork) return;
    slowest_ = std::ranges::max_element(work_, {}, [](const auto& each) { return each.second; })->first;
    records_[slowest_].isSlow = true;
    countedUntil_ = 0;
}

}  // namespace fg
