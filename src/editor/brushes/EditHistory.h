#pragma once
#include <functional>
#include <vector>

#include "core/Common.h"

namespace fg {

/// Everything that was done to the map and can be undone, land and things alike. A manager of the world editor.
class EditHistory {
  public:
    /// What is done from now on is undone together.
    void Begin();
    /// How to take back what has just been done.
    void Add(std::function<void()> undo);
    /// Takes back the latest step, its parts in reverse order. What is done next is another step.
    void Undo();

  private:
    static constexpr size_t kMostSteps = 100;
    using Step = std::vector<std::function<void()>>;

    std::vector<Step> steps_{1};  ///< the last one is open
};

}  // namespace fg
