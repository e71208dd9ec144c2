#pragma once
#include <functional>
#include <mutex>
#include <vector>

#include "engine/base/Service.h"

namespace engine {

/// Brings work from other threads to the main one, at the start of the next frame and in the order of posting.
class MainThread : public Service<MainThread> {
  public:
    /// From any thread, as long as the engine lives.
    void Post(std::function<void()> work);

    /// For the frame loop.
    void RunPosted();

  private:
    std::mutex mutex_;
    std::vector<std::function<void()>> posted_;
};

}  // namespace engine
