/*
 * Runs coroutines and delayed calls through frames that the test advances by hand. StartRoutine
 * runs a routine up to its first wait; after that Routines resumes it during a frame, or at its
 * end. Delays makes its calls once their time on the clock has come. Both are tied to an owner and
 * stop when it is gone. The string story records what ran, and in which order.
 */
#include "engine/frame/Routine.h"

#include <gtest/gtest.h>

#include "engine/frame/Clock.h"
#include "engine/frame/Delays.h"

namespace engine {
namespace {

struct RoutineTest : testing::Test {
    Clock clock;
    Routines routines;
    Delays delays;
    Trackable owner;
    std::string story;

    // The clock goes first, so that routines and delays see the new time. The frame end comes
    // last, so a routine that reaches FrameEnd in Update goes on within the same frame.
    void Frame(float seconds = 0.1f) {
        clock.Advance(seconds);
        routines.Update();
        delays.Update();
        routines.UpdateFrameEnd();
    }

    // Gives its result or throws one frame after its start, never at once, so the caller has to be
    // resumed through it.
    Routine<int> Inner(int depth) {
        co_await NextFrame();
        if (depth == 0) throw std::runtime_error("deep down");
        co_return depth;
    }
    Routine<> Outer() {
        story += "a";
        int value = co_await Inner(7);
        story += std::to_string(value);
        try {
            co_await Inner(0);
        } catch (const std::exception& error) {
            story += error.what();
        }
        co_await FrameEnd();
        story += "!";
    }
    Routine<> Waiting() {
        co_await Seconds(0);
        story += "z";
        co_await Seconds(0.25f);
        story += "g";
        co_await RealSeconds(0.25f);
        story += "r";
    }
    // Stop does not cut the running code off: "s" is still added, and the routine ends at its next
    // wait.
    Routine<> StopsItself(RoutineHandle* handle) {
        co_await NextFrame();
        handle->Stop();
        story += "s";
        co_await Inner(1);
        story += "never";
    }
    // The copy shares its state with the original, which is how a Give from outside arrives here.
    Routine<> Asks(Answer<int> answer) { story += std::to_string(co_await answer); }
};

TEST_F(RoutineTest, NestedOnesReturnThrowAndRunUpToTheirFirstWaitAtOnce) {
    StartRoutine(owner, Outer());
    EXPECT_EQ(story, "a");
    Frame();
    EXPECT_EQ(story, "a7");
    // One frame is enough for the exception, the handler and the frame end.
    Frame();
    EXPECT_EQ(story, "a7deep down!");
}

TEST_F(RoutineTest, GameTimeStopsInAPauseAndRealTimeDoesNot) {
    StartRoutine(owner, Waiting());
    EXPECT_EQ(story, "");
    Frame();
    EXPECT_EQ(story, "z");
    clock.SetTimeScale(0);
    // Half a second of real time passes, twice the wait, but no game time.
    for (int i = 0; i < 5; ++i) Frame();
    EXPECT_EQ(story, "z");
    clock.SetTimeScale(1);
    // Two frames make only 0.2 seconds; the third passes 0.25.
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_EQ(story, "zg");
    clock.SetTimeScale(0);
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_EQ(story, "zgr");
}

TEST_F(RoutineTest, EndsFromInsideAndWithItsOwner) {
    RoutineHandle handle;
    // The address is taken before the handle is set. That works because the routine waits for a
    // frame before it uses it.
    handle = StartRoutine(owner, StopsItself(&handle));
    auto mortal = std::make_unique<Trackable>();
    StartRoutine(mortal.get(), Waiting());
    Frame();
    EXPECT_EQ(story, "sz");
    mortal.reset();
    // Long enough for "g", had the routine outlived its owner.
    for (int i = 0; i < 5; ++i) Frame();
    EXPECT_EQ(story, "sz");
    EXPECT_FALSE(handle.IsRunning());
}

TEST_F(RoutineTest, AwaitsAnAnswerThatComesFromOutside) {
    Answer<int> answer, given;
    given.Give(1);
    StartRoutine(owner, Asks(answer));
    StartRoutine(owner, Asks(given));
    Frame();
    EXPECT_EQ(story, "1");
    answer.Give(42);
    // The first answer counts, a second is ignored.
    answer.Give(43);
    EXPECT_EQ(story, "1");
    Frame();
    EXPECT_EQ(story, "142");
}

TEST_F(RoutineTest, DelayedCallsComeInOrderAndCanBeCancelled) {
    auto tell = [&](const char* what) { return Callback<>(&owner, [this, what] { story += what; }); };
    delays.Call(0.2f, tell("late "));
    delays.Call(0.1f, tell("early "));
    delays.Call(0, tell("now "));
    DelayHandle cancelled = delays.Call(0.1f, tell("never "));
    delays.Call(0.15f, tell("twice "), TimeKind::Real, 2);
    cancelled.Cancel();
    EXPECT_EQ(story, "");
    // All are due in this one long frame and come by their time, 0, 0.1, 0.15 and 0.2, not in the
    // order they were asked for.
    Frame(0.2f);
    EXPECT_EQ(story, "now early twice late ");
    // The second "twice " is due at 0.3. Two is the number of calls in all, so the last frame adds
    // nothing.
    Frame(0.2f);
    Frame(0.2f);
    EXPECT_EQ(story, "now early twice late twice ");
}

TEST_F(RoutineTest, RepeatedCallsKeepTheirRhythmInLongFrames) {
    int calls = 0;
    delays.Call(0.1f, &owner, [&] { ++calls; }, TimeKind::Game, Delays::kEndless);
    // 8 * 0.25 = 2 seconds hold 20 calls. A frame owes two or three of them and has to make up for
    // all; the tolerance is for rounding.
    for (int i = 0; i < 8; ++i) Frame(0.25f);
    EXPECT_NEAR(calls, 20, 1);
    calls = 0;
    delays.Clear();
    delays.Call(0.001f, &owner, [&] { ++calls; }, TimeKind::Game, Delays::kEndless);
    // This frame alone would owe about 250 calls.
    Frame(0.25f);
    Frame(0.0001f);
    EXPECT_LE(calls, 2 * Delays::kMostAtOnce) << "but a machine that can't keep up isn't buried in them";
}

TEST_F(RoutineTest, ADroppedCallMayLeaveOthersBehind) {
    struct Will {
        RoutineTest* test;
        ~Will() {
            // Runs while a call is being dropped, so the delays get 20 new ones at a moment when
            // they may be busy with their own list. The pointer is copied because the Will is gone
            // when they run.
            for (int i = 0; i < 20; ++i) test->delays.Call(0, &test->owner, [test = test] { test->story += "w"; });
        }
    };
    auto mortal = std::make_unique<Trackable>();
    // Shared, so that copies of the callback don't each run the destructor: it runs once, with the
    // last of them.
    delays.Call(1, mortal.get(), [will = std::make_shared<Will>(this)] {});
    mortal.reset();
    Frame();
    Frame();
    EXPECT_EQ(story, std::string(20, 'w'));
}

}  // namespace
}  // namespace engine
