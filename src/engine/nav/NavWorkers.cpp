/*
 * Runs queued work on a few threads, with builds ahead of searches. One mutex guards the queues,
 * the counters and the flags, and is let go while work runs. Sleeping threads wait on hasWork_;
 * whoever pauses searches or waits for idleness waits on hasFinished_.
 */
#include "engine/nav/NavWorkers.h"

#include "engine/nav/NavSearch.h"

namespace engine {

NavWorkers::NavWorkers(int threadCount) {
    // The threads start at once and use the other members, which are complete because threads_ is
    // declared last.
    for (int i = 0; i < threadCount; ++i) threads_.emplace_back([this] { Run(); });
}

NavWorkers::~NavWorkers() {
    {
        std::lock_guard lock(mutex_);
        isEnding_ = true;
    }
    hasWork_.notify_all();
    for (std::thread& thread : threads_) thread.join();
}

void NavWorkers::AddBuilds(std::vector<Work>&& works) {
    std::lock_guard lock(mutex_);
    for (Work& work : works) builds_.push_back(std::move(work));
    hasWork_.notify_one();
}

void NavWorkers::AddSearch(Work work, bool isFirst) {
    std::lock_guard lock(mutex_);
    const bool isAlone = searches_.empty();  // else somebody has been woken, who wakes the next
    searches_.insert(isFirst ? searches_.begin() : searches_.end(), std::move(work));
    if (isAlone && !isPaused_) hasWork_.notify_one();
}

bool NavWorkers::PauseSearches(bool waits) {
    std::unique_lock lock(mutex_);
    isPaused_ = true;
    if (waits) hasFinished_.wait(lock, [this] { return runningSearches_ == 0; });
    return runningSearches_ == 0;
}

void NavWorkers::ResumeSearches() {
    std::lock_guard lock(mutex_);
    isPaused_ = false;
    if (!searches_.empty()) hasWork_.notify_one();
}

void NavWorkers::WaitUntilIdle() {
    std::unique_lock lock(mutex_);
    hasFinished_.wait(
        lock, [this] { return builds_.empty() && searches_.empty() && runningBuilds_ == 0 && runningSearches_ == 0; });
}

void NavWorkers::Run() {
    // One for each thread, kept from one work to the next so that its memory is reused.
    NavSearch search;
    std::unique_lock lock(mutex_);
    while (true) {
        hasWork_.wait(lock, [this] { return isEnding_ || HasWork(); });
        if (isEnding_) return;
        bool isBuild = !builds_.empty();
        std::deque<Work>& queue = isBuild ? builds_ : searches_;
        int& running = isBuild ? runningBuilds_ : runningSearches_;
        Work work = std::move(queue.front());
        queue.pop_front();
        ++running;
        // Each wakes the next, so that the main thread has to wake but one.
        if (HasWork()) hasWork_.notify_one();
        lock.unlock();
        Guarded("navigation", [&] { work(search); });
        // Frees what the work captured while the lock is open, and before the count falls: whoever
        // waits for idleness finds it gone.
        work = nullptr;
        lock.lock();
        --running;
        // A build that ends while searches run wakes nobody. That is enough, since WaitUntilIdle
        // needs those searches to end too, and the last of them notifies.
        if (runningSearches_ == 0) hasFinished_.notify_all();
    }
}

}  // namespace engine
