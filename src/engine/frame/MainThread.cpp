/*
 * Collects work under a lock but runs it outside, so that work may post more without a deadlock;
 * that waits for the next RunPosted.
 */
#include "engine/frame/MainThread.h"

#include "engine/base/Log.h"

namespace engine {

void MainThread::Post(std::function<void()> work) {
    std::lock_guard lock(mutex_);
    posted_.push_back(std::move(work));
}

void MainThread::RunPosted() {
    std::vector<std::function<void()>> work;
    {
        std::lock_guard lock(mutex_);
        work.swap(posted_);
    }
    for (auto& one : work) Guarded("posted work", one);
}

}  // namespace engine
