#pragma once
#include <functional>

#include "engine/base/Log.h"
#include "engine/net/NetComponent.h"

namespace engine {

/// A value that is the same on all peers.
///
///     Synced<int> health_{this, 100, &Tower::OnHealthChanged};        the first value and the method may be left out
///     Synced<bool, WrittenBy::Owner> isReady_{this};
///
/// The method gets the old and the new value. It runs inside the assignment on the host, on arrival on the other peers,
/// and never on the client that made the change; never for an equal value, and not again for what it assigns itself.
template <class T, WrittenBy kWriter = WrittenBy::Server>
class Synced final : public SyncedState {
  public:
    explicit Synced(NetComponent* component, T value = {})
        : SyncedState(component, kWriter), first_(std::move(value)), value_(first_) {}

    template <class Class, class Argument>
    Synced(NetComponent* component, T value, void (Class::*onChanged)(Argument, Argument))
        : Synced(component, std::move(value)) {
        onChanged_ = [onChanged](NetComponent& self, const T& before, const T& now) {
            (static_cast<Class&>(self).*onChanged)(before, now);
        };
    }
    template <class Class, class Argument>
    Synced(NetComponent* component, void (Class::*onChanged)(Argument, Argument)) : Synced(component, T{}, onChanged) {}

    const T& Get() const { return value_; }
    operator const T&() const { return value_; }
    const T* operator->() const { return &value_; }

    void Set(T value) {
        if (value == value_) return;
        T before = std::exchange(value_, std::move(value));
        MarkChanged();
        if (IsToldAtOnce()) Tell(before);
    }
    Synced& operator=(T value) {
        Set(std::move(value));
        return *this;
    }
    Synced& operator=(const Synced& other) { return *this = other.value_; }

  private:
    void WriteAll(WireWriter& writer) const override { writer(value_); }
    void ReadAll(WireReader& reader) override {
        T value = reader.Get<T>();
        if (reader.HasFailed() || value == value_) return;
        Tell(std::exchange(value_, std::move(value)));
    }
    void Reset() override { value_ = first_; }
    void Tell(const T& before) {
        if (!onChanged_ || isTelling_) return;
        isTelling_ = true;
        T now = value_;
        Guarded("change of a synchronised value", [&] { onChanged_(Component(), before, now); });
        isTelling_ = false;
    }

    const T first_;
    T value_;
    std::function<void(NetComponent&, const T& before, const T& now)> onChanged_;
    bool isTelling_ = false;
};

}  // namespace engine
