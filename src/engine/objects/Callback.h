#pragma once
#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/objects/Ref.h"

namespace engine {

/// A function that belongs to an owner and is silent once the owner is gone or has gone back to its pool. What a
/// component made in its OnCreate or OnStart only rests there, since these run once for all its lives.
///
///     Callback<int>(this, &Door::OnTap)          equal to every other one of the same object and method
///     Callback<int>(this, [this](int) { ... })   equal to its own copies alone
///     Callback<int>::Unowned(function)           for what lives as long as the program, and for tests
template <class... Args>
class Callback {
  public:
    Callback() = default;

    /// A method that can be called with Args; it may take them by value or by reference.
    template <class Object, class Class, class... Taken,
              class = std::enable_if_t<std::is_invocable_v<void (Class::*)(Taken...), Class*, Args...>>>
    Callback(Object* object, void (Class::*method)(Taken...)) : owner_(detail::AsTrackable(object)) {
        static_assert(sizeof(method) <= sizeof(method_));
        Class* target = object;
        target_ = target;
        std::memcpy(method_, &method, sizeof(method));
        invoke_ = [](const Callback& self, Args... args) {
            void (Class::*called)(Taken...);
            std::memcpy(&called, self.method_, sizeof(called));
            (static_cast<Class*>(self.target_)->*called)(std::forward<Args>(args)...);
        };
    }

    template <class Object, class Function, class = std::enable_if_t<std::is_invocable_v<Function&, Args...>>>
    Callback(Object* owner, Function function) : Callback(Wrapped{}, std::move(function)) {
        owner_ = Owner(detail::AsTrackable(owner));
    }

    template <class Function>
    static Callback Unowned(Function function) {
        Callback callback(Wrapped{}, std::move(function));
        callback.isOwned_ = false;
        return callback;
    }

    explicit operator bool() const { return invoke_ != nullptr; }

    /// This will never be called again.
    bool IsDead() const { return isOwned_ && !owner_.IsListening(); }

    /// The owner has gone, or has gone back to its pool since, however this was made: for what is awaited once.
    bool IsStale() const { return isOwned_ && !owner_.IsSameUse(); }

    /// Does nothing when empty, dead or resting. What the function throws reaches the caller. The callback itself may
    /// be changed or destroyed during the call.
    void operator()(Args... args) const {
        if (!invoke_ || IsDead() || (isOwned_ && !owner_.IsInUse())) return;
        if (function_) {
            auto keptAlive = function_;
            invoke_(*this, std::forward<Args>(args)...);
        } else {
            invoke_(*this, std::forward<Args>(args)...);
        }
    }

    friend bool operator==(const Callback& a, const Callback& b) {
        return a.invoke_ == b.invoke_ && a.target_ == b.target_ && a.function_ == b.function_ &&
               std::memcmp(a.method_, b.method_, sizeof(a.method_)) == 0;
    }

  private:
    struct Wrapped {};

    template <class Function>
    Callback(Wrapped, Function function) : function_(std::make_shared<Function>(std::move(function))) {
        invoke_ = [](const Callback& self, Args... args) {
            (*static_cast<Function*>(self.function_.get()))(std::forward<Args>(args)...);
        };
    }

    Owner owner_;
    bool isOwned_ = true;
    void* target_ = nullptr;
    std::byte method_[2 * sizeof(void*)] = {};
    std::shared_ptr<void> function_;
    void (*invoke_)(const Callback&, Args...) = nullptr;
};

/// Listeners that are called in the order in which they came. They may come and go, and the event itself may be
/// destroyed, while it is being called: whoever has left is not called any more, whoever comes waits for the next time.
/// What one throws is logged and keeps nothing from the others.
template <class... Args>
class Event {
  public:
    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;
    ~Event() {
        if (goneFlag_) *goneFlag_ = true;
    }

    void Add(Callback<Args...> listener) {
        // Those whose owners went without a word don't pile up, even when nobody ever calls.
        if (listeners_.size() == listeners_.capacity() && !goneFlag_) Sweep();
        listeners_.push_back(std::move(listener));
    }

    /// Takes what the constructors of Callback take.
    template <class Object, class Function>
    void Add(Object* owner, Function function) {
        Add(Callback<Args...>(owner, std::move(function)));
    }

    /// Removes the latest one that is equal; an unknown one is no mistake.
    void Remove(const Callback<Args...>& listener) {
        for (size_t i = listeners_.size(); i-- > 0;) {
            if (!(listeners_[i] == listener)) continue;
            const Callback<Args...> removed = std::exchange(listeners_[i], {});
            if (!goneFlag_) Sweep();
            return;
        }
    }

    template <class Object, class Class>
    void Remove(Object* owner, void (Class::*method)(Args...)) {
        Remove(Callback<Args...>(owner, method));
    }

    void Clear() {
        std::vector<Callback<Args...>> removed;
        for (auto& listener : listeners_) removed.push_back(std::exchange(listener, {}));
        if (!goneFlag_) listeners_.clear();
    }

    bool IsEmpty() const {
        for (const auto& listener : listeners_) {
            if (listener && !listener.IsDead()) return false;
        }
        return true;
    }

    void operator()(Args... args) {
        if (listeners_.empty()) return;
        bool gone = false;
        bool* outer = std::exchange(goneFlag_, &gone);
        bool sawDead = false;
        for (size_t i = 0, count = listeners_.size(); i < count; ++i) {
            if (!listeners_[i] || listeners_[i].IsDead()) {
                sawDead = true;
                continue;
            }
            Guarded("listener", [&] { listeners_[i](args...); });
            if (gone) {
                if (outer) *outer = true;
                return;
            }
        }
        goneFlag_ = outer;
        if (!outer && sawDead) Sweep();
    }

  private:
    /// What a listener has captured may add or remove others when it goes, so it goes last.
    void Sweep() {
        std::vector<Callback<Args...>> dead;
        for (auto& listener : listeners_) {
            if (listener && listener.IsDead()) dead.push_back(std::exchange(listener, {}));
        }
        std::erase_if(listeners_, [](const auto& listener) { return !listener; });
    }

    std::vector<Callback<Args...>> listeners_;
    bool* goneFlag_ = nullptr;  ///< set while calling; tells the caller that the event was destroyed under it
};

}  // namespace engine
