#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

class NavSearch;

/// Threads that rebuild ground and search it. Searches read what the main thread changes between them, so they can be
/// paused; builds come first and go on.
class NavWorkers {
  public:
    using Work = std::function<void(NavSearch&)>;

    explicit NavWorkers(int threadCount);
    /// Finishes what has begun and drops the rest.
    ~NavWorkers();

    void AddBuilds(std::vector<Work>&& works);
    void AddSearch(Work work, bool isFirst);

    /// Lets no search begin; true once none is running either. Otherwise ask again, or wait for it.
    bool PauseSearches(bool waits);
    void ResumeSearches();
    /// Not while searches are paused.
    void WaitUntilIdle();

  private:
    void Run();
    bool HasWork() const { return !builds_.empty() || (!isPaused_ && !searches_.empty()); }

    std::mutex mutex_;
    std::condition_variable hasWork_, hasFinished_;
    std::deque<Work> builds_, searches_;
    int runningBuilds_ = 0, runningSearches_ = 0;
    bool isPaused_ = false, isEnding_ = false;
    std::vector<std::thread> threads_;
};

}  // namespace engine
