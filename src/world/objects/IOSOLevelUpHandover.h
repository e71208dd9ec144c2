#pragma once
#include <string>

namespace fg {

/// For components that know something that the next level of their building is to go on with. On the host of the game.
class IOSOLevelUpHandover {
  public:
    /// The next level takes its place now, and gets this instance id.
    virtual void OnLevelUpHandover(const std::string& successorID) = 0;

  protected:
    ~IOSOLevelUpHandover() = default;
};

}  // namespace fg
