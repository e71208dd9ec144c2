#pragma once
#include <string>

namespace fg {

/// For components that scripts can start by an event. On the host of the game.
class IOSO_EventReceiver {
  public:
    /// True when the event was meant for it; else the object's own scripts get it.
    virtual bool OnReceiveEvent(const std::string& event) = 0;

  protected:
    ~IOSO_EventReceiver() = default;
};

}  // namespace fg
