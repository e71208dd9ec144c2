#pragma once
#include <functional>
#include <tuple>

#include "engine/base/Log.h"
#include "engine/net/NetComponent.h"

namespace engine {

/// See Remote.
class RemoteCall {
  public:
    RemoteCall(const RemoteCall&) = delete;
    RemoteCall& operator=(const RemoteCall&) = delete;

  protected:
    explicit RemoteCall(NetComponent* component);
    virtual ~RemoteCall() = default;

    void Send(WireWriter& arguments);
    virtual void Run(WireReader& arguments) = 0;

    NetComponent* component_;

  private:
    friend class NetObject;
    uint8_t index_;
};

/// A method that the server calls on all clients, its own one included:
///
///     Remote<Vec3, float> playShot_{this, &Tower::PlayShot};
///     playShot_(target, 0.5f);
///
/// It runs at the beginning of the host's next frame and in the same order among spawns, changes and messages on all
/// peers. On a client, or while the object isn't spawned, calling it does nothing.
template <class... Arguments>
class Remote final : public RemoteCall {
  public:
    template <class Class, class... Parameters>
    Remote(NetComponent* component, void (Class::*method)(Parameters...))
        : RemoteCall(component), method_([method](NetComponent& self, Arguments&... arguments) {
              (static_cast<Class&>(self).*method)(arguments...);
          }) {}

    void operator()(const Arguments&... arguments) {
        WireWriter writer;
        writer(arguments...);
        Send(writer);
    }

  private:
    void Run(WireReader& reader) override {
        std::tuple<Arguments...> arguments;
        std::apply([&](Arguments&... each) { reader(each...); }, arguments);
        if (!reader.IsComplete()) return reader.Fail();
        std::apply([&](Arguments&... each) { Guarded("remote call", [&] { method_(*component_, each...); }); },
                   arguments);
    }

    std::function<void(NetComponent&, Arguments&...)> method_;
};

}  // namespace engine
