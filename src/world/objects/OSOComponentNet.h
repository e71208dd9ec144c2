#pragma once
#include <functional>
#include <string>
#include <tuple>
#include <vector>

#include "core/Common.h"
#include "engine/base/Log.h"
#include "engine/net/NetComponent.h"

namespace fg {

class OSOComponent;
class OSOComponentNet;

// How a component of a scene object talks to its copies on the other peers. What it shares stands among its members:
//
//     class ShootsAtTarget final : public OSOComponent {
//         void Shoot(Vec3 target, float speed);                   shows the shot; hits count elsewhere
//         void OnLoaded(bool before, bool now);
//
//         OSOSynced<bool> isLoaded_{this, true, &ShootsAtTarget::OnLoaded};
//         OSORemote<Vec3, float> shoot_{this, &ShootsAtTarget::Shoot};
//     };
//     isLoaded_ = false;
//     shoot_(target->Position(), 2);
//
// Whoever decides for the object writes and calls: the host, and the player whose own it is. All of a frame travels
// together, a few bytes for each; values come before calls. What they are is told by their order among all such members
// of the object, so every peer's copy must get its components that have some in the same order: add them in Install.

/// What OSOSynced and OSORemote have in common.
class OSONetMember {
  public:
    OSONetMember(const OSONetMember&) = delete;
    OSONetMember& operator=(const OSONetMember&) = delete;

  protected:
    explicit OSONetMember(OSOComponent* component);
    virtual ~OSONetMember() = default;

    virtual void Write(WireWriter&) const {}
    virtual void Read(WireReader& reader, bool isFirst) = 0;

    /// Its copies get the new value with this frame.
    void SendValue();
    /// False when this peer doesn't decide for the object.
    bool SendCall(WireWriter& arguments);

    OSOComponent& component_;

  private:
    friend class OSOComponentNet;

    OSOComponentNet* net_ = nullptr;  // while the object lives
    uint32_t index_ = 0;              // in net_
    bool isChanged_ = false;          // since it was sent
    bool isOwnValue_ = false;         // no longer the first one, which all peers know
};

/// A value that is the same on all peers. The method gets the old and the new one, on every peer; a guest's copy that
/// begins later has the value already in OnBegin, without being told.
template <class T>
class OSOSynced final : public OSONetMember {
  public:
    explicit OSOSynced(OSOComponent* component, T value = {}) : OSONetMember(component), value_(std::move(value)) {}
    template <class Class, class Argument>
    OSOSynced(OSOComponent* component, T value, void (Class::*onChanged)(Argument before, Argument now))
        : OSOSynced(component, std::move(value)) {
        onChanged_ = [onChanged](OSOComponent& self, const T& before, const T& now) {
            (static_cast<Class&>(self).*onChanged)(before, now);
        };
    }

    const T& Get() const { return value_; }
    operator const T&() const { return value_; }
    const T* operator->() const { return &value_; }

    void Set(T value) {
        if (value == value_) return;
        SendValue();
        Change(std::move(value));
    }
    OSOSynced& operator=(T value) {
        Set(std::move(value));
        return *this;
    }

  private:
    void Write(WireWriter& writer) const override { writer(value_); }
    void Read(WireReader& reader, bool isFirst) override {
        T value = reader.Get<T>();
        if (!reader.IsComplete() || value == value_) return;
        if (isFirst) {
            value_ = std::move(value);
        } else {
            Change(std::move(value));
        }
    }
    void Change(T value) {
        const T before = std::exchange(value_, std::move(value));
        if (onChanged_) Guarded("change of a component's value", [&] { onChanged_(component_, before, T(value_)); });
    }

    T value_;
    std::function<void(OSOComponent&, const T& before, const T& now)> onChanged_;
};

/// A method that runs on all peers that have the object: here at once, on the others on arrival. Where another peer
/// decides for the object, calling it does nothing.
template <class... Arguments>
class OSORemote final : public OSONetMember {
  public:
    template <class Class, class... Parameters>
    OSORemote(OSOComponent* component, void (Class::*method)(Parameters...))
        : OSONetMember(component), method_([method](OSOComponent& self, const Arguments&... arguments) {
              (static_cast<Class&>(self).*method)(arguments...);
          }) {}

    void operator()(const Arguments&... arguments) {
        WireWriter writer;
        writer(arguments...);
        if (SendCall(writer)) method_(component_, arguments...);
    }

  private:
    void Read(WireReader& reader, bool) override {
        std::tuple<Arguments...> arguments;
        std::apply([&](Arguments&... each) { reader(each...); }, arguments);
        if (!reader.IsComplete()) return;
        Guarded("call of a component",
                [&] { std::apply([&](const Arguments&... each) { method_(component_, each...); }, arguments); });
    }

    std::function<void(OSOComponent&, const Arguments&...)> method_;
};

/// Stands in the object's container and carries what its components share.
class OSOComponentNet final : public SyncedState {
  public:
    explicit OSOComponentNet(NetComponent* container) : SyncedState(container, WrittenBy::Owner) {}

    // For the object
    /// Takes in what the component shares, before it begins.
    void Add(OSOComponent& component);
    void EndLife();

  private:
    friend class OSONetMember;

    bool IsWrittenHere() const;

    // Records of a member's number, the size and the bytes
    void WriteValues(WireWriter& writer, bool OSONetMember::* isWanted) const;
    static void WriteRecord(WireWriter& writer, uint32_t index, std::string_view bytes);
    void ReadRecord(WireReader& records);
    void ReadFirstValue(OSONetMember& member) const;

    void WriteAll(WireWriter& writer) const override;
    void ReadAll(WireReader& reader) override;
    void WriteChanges(WireWriter& writer) const override;
    void ReadChanges(WireReader& reader) override;
    void ForgetChanges() override;

    std::vector<OSONetMember*> members_;
    WireWriter calls_;         // records, not sent yet
    std::string firstValues_;  // records; they come before the components that they are for
    uint32_t life_ = 0;
};

}  // namespace fg
