#pragma once
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "core/Common.h"
#include "engine/objects/Callback.h"

namespace fg {

/// A listener takes other arguments than those that its key has already.
class FGNotifyListenerException : public std::logic_error {
  public:
    using std::logic_error::logic_error;
};

/// A broadcast has other arguments than the listeners of its key take.
class FGNotifyBroadcastException : public std::logic_error {
  public:
    using std::logic_error::logic_error;
};

namespace detail {

/// What an argument counts as: texts of every sort are std::string, everything else is exactly what it is.
template <class T>
using NotifyValue =
    std::conditional_t<std::is_convertible_v<const std::decay_t<T>&, std::string_view>, std::string, std::decay_t<T>>;

struct NotifyListenersBase {
    explicit NotifyListenersBase(const std::type_info& listenerKind) : kind(listenerKind) {}
    virtual ~NotifyListenersBase() = default;
    virtual bool IsEmpty() const = 0;
    const std::type_info& kind;
};

template <class... Values>
struct NotifyListeners final : NotifyListenersBase {
    static const std::type_info& Kind() { return typeid(void(Values...)); }
    NotifyListeners() : NotifyListenersBase(Kind()) {}
    bool IsEmpty() const override { return event.IsEmpty(); }
    Event<const Values&...> event;
};

/// The listeners among which a method or a lambda belongs.
template <class Function>
struct ListenersFor : ListenersFor<decltype(&Function::operator())> {};
template <class Class, class... Args>
struct ListenersFor<void (Class::*)(Args...)> {
    using Type = NotifyListeners<NotifyValue<Args>...>;
};
template <class Class, class... Args>
struct ListenersFor<void (Class::*)(Args...) const> : ListenersFor<void (Class::*)(Args...)> {};

}  // namespace detail

/// A key, and the arguments that its broadcasts have. Notices.h names those of the game.
template <class... Args>
struct Notice {
    std::string_view key;
};

/// The bus on which the game's parts tell each other what happened:
///
///     FarrowgateFacade::NOTIFY().AddListener(Notices::kStoreChanged, this, &GoldBar::OnEconomy);
///     FarrowgateFacade::NOTIFY().Broadcast(Notices::kStoreChanged, amounts, factionId);
///
/// Listeners take the arguments of the notice by value or by reference. They go silently with their owners, may come
/// and go during a broadcast, and keep nothing from the others when they throw. A scene switch removes them all.
///
/// A key that is put together while the game runs is given as a text. All its listeners take the same arguments then;
/// others throw. A literal counts as std::string, an int never as a float.
class FGNotifyCenter {
  public:
    /// The host's routines carry the broadcasts of the frame's end. A centre without a host takes every call and does
    /// nothing.
    explicit FGNotifyCenter(Trackable* host) : host_(host) {}
    FGNotifyCenter(const FGNotifyCenter&) = delete;
    FGNotifyCenter& operator=(const FGNotifyCenter&) = delete;

    /// A method or a lambda. Whoever is added twice is called twice.
    template <class... Args, class Object, class Function>
    void AddListener(const Notice<Args...>& notice, Object* owner, Function function) {
        CheckListener<Function, Args...>();
        AddListener(notice.key, owner, std::move(function));
    }
    template <class Object, class Function>
    void AddListener(std::string_view key, Object* owner, Function function);
    /// Removes the latest one that is equal; an unknown one is no mistake.
    template <class... Args, class Object, class Method>
    void RemoveListener(const Notice<Args...>& notice, Object* owner, Method method) {
        CheckListener<Method, Args...>();
        RemoveListener(notice.key, owner, method);
    }
    template <class Object, class Method>
    void RemoveListener(std::string_view key, Object* owner, Method method);

    /// Calls the key's listeners now, in the order in which they came.
    template <class... Args>
    void Broadcast(const Notice<Args...>& notice, const std::type_identity_t<Args>&... args) {
        Broadcast(notice.key, args...);
    }
    template <class... Args>
    void Broadcast(std::string_view key, const Args&... args);

    /// Broadcasts after this frame was drawn, once, however often it is asked for meanwhile.
    void BroadcastAtFrameEnd(const Notice<>& notice) { BroadcastAtFrameEnd(notice.key); }
    void BroadcastAtFrameEnd(std::string_view key);
    /// With arguments, those of the first request. What counts as the same request: with one argument `uniqueKey`,
    /// with more of them `key`.
    template <class... Args>
    void BroadcastAtFrameEnd(std::string_view uniqueKey, std::string_view key, const Args&... args);

    /// Calls a method after every clean-up, so that what outlives scenes can listen again. A second time is no mistake.
    template <class Object, class Method>
    void AddCleanListener(Object* owner, Method method);
    /// Removes all listeners, then tells the clean listeners.
    void Cleanup();

  private:
    using Listeners = detail::NotifyListenersBase;
    struct KeyHash {
        using is_transparent = void;
        size_t operator()(std::string_view key) const { return std::hash<std::string_view>()(key); }
    };

    template <class Function, class... Args>
    static void CheckListener() {
        static_assert(std::is_same_v<typename detail::ListenersFor<Function>::Type,
                                     detail::NotifyListeners<detail::NotifyValue<Args>...>>,
                      "the listener takes other arguments than this notice has");
    }
    std::unique_ptr<Listeners>& SlotFor(std::string_view key, const std::type_info& kind);
    static void CheckRemoval(std::string_view key, const Listeners& listeners, const std::type_info& kind);
    static void CheckBroadcast(std::string_view key, const Listeners& listeners);
    void RunAtFrameEnd(std::string token, std::function<void()> broadcast);

    template <class Value, class T>
    static decltype(auto) As(const T& arg) {
        if constexpr (std::is_same_v<Value, T>) {
            return (arg);
        } else {
            return Value(arg);
        }
    }

    Trackable* host_;
    std::unordered_map<std::string, std::unique_ptr<Listeners>, KeyHash, std::equal_to<>> listenerTable_;
    std::vector<std::string> pendingFrameEndKeys_;
    Event<> cleanListeners_;
};

// ---------------------------------------------------------------------------------------------------------------------

template <class Object, class Function>
void FGNotifyCenter::AddListener(std::string_view key, Object* owner, Function function) {
    using Kind = typename detail::ListenersFor<Function>::Type;
    if (!host_) return;
    std::unique_ptr<Listeners>& slot = SlotFor(key, Kind::Kind());
    if (!slot) slot = std::make_unique<Kind>();
    static_cast<Kind&>(*slot).event.Add(owner, std::move(function));
}

template <class Object, class Method>
void FGNotifyCenter::RemoveListener(std::string_view key, Object* owner, Method method) {
    using Kind = typename detail::ListenersFor<Method>::Type;
    auto found = listenerTable_.find(key);
    if (found == listenerTable_.end()) return;
    if (found->second->kind == Kind::Kind()) {
        auto& event = static_cast<Kind&>(*found->second).event;
        event.Remove({owner, method});
    } else {
        CheckRemoval(key, *found->second, Kind::Kind());
    }
    if (found->second->IsEmpty()) listenerTable_.erase(found);
}

template <class... Args>
void FGNotifyCenter::Broadcast(std::string_view key, const Args&... args) {
    using Kind = detail::NotifyListeners<detail::NotifyValue<Args>...>;
    auto found = listenerTable_.find(key);
    if (found == listenerTable_.end()) return;
    if (found->second->kind == Kind::Kind()) {
        static_cast<Kind&>(*found->second).event(As<detail::NotifyValue<Args>>(args)...);
    } else {
        CheckBroadcast(key, *found->second);
    }
}

template <class... Args>
void FGNotifyCenter::BroadcastAtFrameEnd(std::string_view uniqueKey, std::string_view key, const Args&... args) {
    static_assert(sizeof...(Args) > 0, "without arguments there is no unique key");
    std::string_view token = sizeof...(Args) == 1 ? uniqueKey : key;
    RunAtFrameEnd(std::string(token), [this, key = std::string(key), ... values = detail::NotifyValue<Args>(args)] {
        Broadcast(key, values...);
    });
}

template <class Object, class Method>
void FGNotifyCenter::AddCleanListener(Object* owner, Method method) {
    if (!host_) return;
    cleanListeners_.Remove({owner, method});
    cleanListeners_.Add(owner, method);
}

}  // namespace fg
