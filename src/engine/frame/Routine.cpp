/*
 * Drives coroutines through their RoutineRun: a wait notes there what it needs and since when, and
 * RunReady resumes the routine once that has come. Start runs a new routine up to its first wait;
 * Update and UpdateFrameEnd look after it from then on. Ended routines are destroyed only in the
 * outermost RunReady, which depth_ tells apart.
 */
#include "engine/frame/Routine.h"

#include "engine/frame/Clock.h"

namespace engine {

using detail::RoutineRun;

void detail::WaitAwaiter::Begin(RoutineRun& run, std::coroutine_handle<> handle) const {
    const Clock& clock = Clock::Get();
    run.innermost = handle;
    run.wait = wait;
    run.waitingSince = clock.Frame();
    run.until = (wait == RoutineRun::Wait::RealTime ? clock.RealNow() : clock.Now()) + seconds;
}

namespace {

bool IsReady(const RoutineRun& run, bool isFrameEnd) {
    const Clock& clock = Clock::Get();
    if (isFrameEnd) return run.wait == RoutineRun::Wait::FrameEnd;
    // Without this, a Seconds(0) begun earlier in the frame would already end in this frame's
    // Update.
    if (clock.Frame() == run.waitingSince) return false;
    switch (run.wait) {
        case RoutineRun::Wait::None:
        case RoutineRun::Wait::NextFrame:
            return true;
        case RoutineRun::Wait::GameTime:
            return clock.Now() >= run.until;
        case RoutineRun::Wait::RealTime:
            return clock.RealNow() >= run.until;
        case RoutineRun::Wait::FrameEnd:
        // An answer isn't polled: its WakeUp changes the wait to NextFrame, which is then judged
        // above.
        case RoutineRun::Wait::Answer:
            return false;
    }
    return false;
}

bool IsOver(const RoutineRun& run) {
    return run.isDone || run.isStopped || !run.owner.IsSameUse();
}

}  // namespace

RoutineHandle Routines::Start(Owner owner, Routine<> routine) {
    auto entry = std::make_unique<Entry>(Entry{std::make_shared<RoutineRun>(), std::move(routine)});
    RoutineRun& run = *entry->run;
    run.owner = std::move(owner);
    run.innermost = entry->routine.handle_;
    // Must come before the first resume, as awaiters find the run through the promise.
    entry->routine.handle_.promise().run = entry->run;

    RoutineHandle handle;
    handle.run_ = entry->run;
    // The entry is on the heap, so this reference holds even if the routine starts others and
    // entries_ grows.
    Entry& started = *entry;
    entries_.push_back(std::move(entry));
    ++depth_;
    GoOn(*started.run);
    --depth_;
    return handle;
}

/// Resumes until the routine waits for something that isn't here yet. Nested routines hand over through `innermost`,
/// not by calling each other, so that no stack grows.
void Routines::GoOn(RoutineRun& run) {
    // A nested routine that begins or ends changes innermost and leaves the wait at None, so the
    // loop goes straight on with it; a real wait ends the loop.
    run.wait = RoutineRun::Wait::None;
    while (!IsOver(run) && run.wait == RoutineRun::Wait::None) run.innermost.resume();
}

void Routines::RunReady(bool isFrameEnd) {
    ++depth_;
    // The count is taken beforehand: routines started on the way have already run to their first
    // wait. While depth_ is above 0 nothing is erased, so the index stays right.
    for (size_t i = 0, count = entries_.size(); i < count; ++i) {
        RoutineRun& run = *entries_[i]->run;
        if (!IsOver(run) && IsReady(run, isFrameEnd)) GoOn(run);
    }
    --depth_;
    if (depth_ > 0) return;
    // Locals of ended routines may start new ones, so take the ended ones out before they go.
    std::vector<std::unique_ptr<Entry>> over;
    for (auto& entry : entries_) {
        if (!IsOver(*entry->run)) continue;
        // Only what the outermost routine threw is reported here; an inner error is rethrown to
        // the routine that awaits it.
        std::exception_ptr error = entry->routine.handle_.promise().error;
        if (error) Guarded("routine", [&] { std::rethrow_exception(error); });
        over.push_back(std::move(entry));
    }
    std::erase(entries_, nullptr);
}

void Routines::Update() {
    RunReady(false);
}
void Routines::UpdateFrameEnd() {
    RunReady(true);
}

}  // namespace engine
