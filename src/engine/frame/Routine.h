#pragma once
#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Service.h"
#include "engine/objects/Ref.h"

namespace engine {

template <class T>
class Routine;

namespace detail {

/// One routine that was started, with all that it waits for inside.
struct RoutineRun {
    enum class Wait { None, NextFrame, GameTime, RealTime, FrameEnd, Answer };

    Owner owner;
    std::coroutine_handle<> innermost;  ///< what goes on when the wait is over
    Wait wait = Wait::None;
    double until = 0;
    uint64_t waitingSince = 0;  ///< frame; a wait ends in a later one
    bool isStopped = false;
    bool isDone = false;
};

struct PromiseBase {
    std::shared_ptr<RoutineRun> run;
    std::coroutine_handle<> outer;  ///< the routine that waits for this one
    std::exception_ptr error;

    std::suspend_always initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
        struct GoOnOutside {
            bool await_ready() noexcept { return false; }
            void await_suspend(std::coroutine_handle<>) noexcept {
                if (promise->outer) {
                    promise->run->innermost = promise->outer;
                    promise->run->wait = RoutineRun::Wait::None;
                } else {
                    promise->run->isDone = true;
                }
            }
            void await_resume() noexcept {}
            PromiseBase* promise;
        };
        return GoOnOutside{this};
    }
    void unhandled_exception() { error = std::current_exception(); }
};

template <class T>
struct Promise : PromiseBase {
    std::optional<T> result;
    Routine<T> get_return_object();
    void return_value(T value) { result = std::move(value); }
    T TakeResult() { return std::move(*result); }
};

template <>
struct Promise<void> : PromiseBase {
    Routine<void> get_return_object();
    void return_void() {}
    void TakeResult() {}
};

}  // namespace detail

/// Work that goes over many frames, as a coroutine:
///
///     Routine<> OpenGate() {
///         co_await Seconds(0.5f);
///         bool isFree = co_await AskForSpace();      another Routine<bool>; what it throws comes out here
///         while (!IsOpen()) co_await NextFrame();
///     }
///     StartRoutine(this, OpenGate());
///
/// It runs at once up to its first wait, and ends silently when its owner is gone or back in its pool. Give it copies,
/// not references: it outlives the call that made it.
///
/// GCC 12 gets `!co_await x` wrong, and destroys a lambda twice that is made within a `co_await` and owns something:
/// put either into a variable first.
template <class T = void>
class [[nodiscard]] Routine {
  public:
    using promise_type = detail::Promise<T>;
    using Handle = std::coroutine_handle<promise_type>;

    explicit Routine(Handle handle) : handle_(handle) {}
    Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~Routine() {
        if (handle_) handle_.destroy();
    }

    // co_await from another routine
    bool await_ready() const { return false; }
    template <class OuterPromise>
    void await_suspend(std::coroutine_handle<OuterPromise> outer) {
        detail::PromiseBase& promise = handle_.promise();
        promise.run = outer.promise().run;
        promise.outer = outer;
        promise.run->innermost = handle_;
        promise.run->wait = detail::RoutineRun::Wait::None;
    }
    T await_resume() {
        if (handle_.promise().error) std::rethrow_exception(handle_.promise().error);
        return handle_.promise().TakeResult();
    }

  private:
    friend class Routines;
    Handle handle_;
};

/// What one can do with a routine that was started.
class RoutineHandle {
  public:
    RoutineHandle() = default;
    /// May be called from inside: then it ends at its next wait.
    void Stop() {
        if (auto run = run_.lock()) run->isStopped = true;
    }
    bool IsRunning() const {
        auto run = run_.lock();
        return run && !run->isDone && !run->isStopped && run->owner.IsSameUse();
    }

  private:
    friend class Routines;
    std::weak_ptr<detail::RoutineRun> run_;
};

/// Runs the started routines at their place in the frame.
class Routines : public Service<Routines> {
  public:
    RoutineHandle Start(Owner owner, Routine<> routine);

    /// For the frame loop: after the updates, and after drawing.
    void Update();
    void UpdateFrameEnd();

  private:
    struct Entry {
        std::shared_ptr<detail::RoutineRun> run;
        Routine<> routine;
    };
    void RunReady(bool isFrameEnd);
    static void GoOn(detail::RoutineRun& run);

    std::vector<std::unique_ptr<Entry>> entries_;
    int depth_ = 0;
};

inline RoutineHandle StartRoutine(Owner owner, Routine<> routine) {
    return Routines::Get().Start(std::move(owner), std::move(routine));
}

namespace detail {

struct WaitAwaiter {
    RoutineRun::Wait wait;
    double seconds = 0;

    bool await_ready() const { return false; }
    template <class AnyPromise>
    void await_suspend(std::coroutine_handle<AnyPromise> handle) const {
        Begin(*handle.promise().run, handle);
    }
    void await_resume() const {}
    void Begin(RoutineRun& run, std::coroutine_handle<> handle) const;
};

}  // namespace detail

/// Every wait lasts until a later frame, a zero one too; only FrameEnd comes in the same one, after drawing.
inline detail::WaitAwaiter NextFrame() {
    return {detail::RoutineRun::Wait::NextFrame};
}
inline detail::WaitAwaiter Seconds(float gameSeconds) {
    return {detail::RoutineRun::Wait::GameTime, gameSeconds};
}
inline detail::WaitAwaiter RealSeconds(float seconds) {
    return {detail::RoutineRun::Wait::RealTime, seconds};
}
inline detail::WaitAwaiter FrameEnd() {
    return {detail::RoutineRun::Wait::FrameEnd};
}

/// A result that comes later, from anywhere: one side keeps it and answers once, a routine awaits it. The routine goes
/// on in the main loop. Answer on the main thread; from another one, through MainThread::Post.
template <class T>
class Answer {
  public:
    void Give(T value) const {
        if (!IsGiven()) state_->value = std::move(value), state_->WakeUp();
    }
    void Fail(std::exception_ptr error) const {
        if (!IsGiven()) state_->error = error, state_->WakeUp();
    }
    bool IsGiven() const { return state_->value || state_->error; }

    bool await_ready() const { return false; }
    template <class AnyPromise>
    void await_suspend(std::coroutine_handle<AnyPromise> handle) const {
        detail::WaitAwaiter{IsGiven() ? detail::RoutineRun::Wait::NextFrame : detail::RoutineRun::Wait::Answer}.Begin(
            *handle.promise().run, handle);
        state_->waiting = handle.promise().run;
    }
    T await_resume() const {
        if (state_->error) std::rethrow_exception(state_->error);
        return *state_->value;
    }

  private:
    struct State {
        std::optional<T> value;
        std::exception_ptr error;
        std::weak_ptr<detail::RoutineRun> waiting;
        void WakeUp() {
            if (auto run = waiting.lock()) run->wait = detail::RoutineRun::Wait::NextFrame;
        }
    };
    std::shared_ptr<State> state_ = std::make_shared<State>();
};

template <class T>
Routine<T> detail::Promise<T>::get_return_object() {
    return Routine<T>(std::coroutine_handle<Promise<T>>::from_promise(*this));
}

inline Routine<void> detail::Promise<void>::get_return_object() {
    return Routine<void>(std::coroutine_handle<Promise<void>>::from_promise(*this));
}

}  // namespace engine
