#pragma once

namespace fg {

class Mono_OSO_Container_Core;

/// For components that want to hear of trains: those that stop at their object, or go into it. On the host.
class ITrainStop {
  public:
    virtual void OnTrainEnter(const Mono_OSO_Container_Core& train) = 0;

  protected:
    ~ITrainStop() = default;
};

}  // namespace fg
