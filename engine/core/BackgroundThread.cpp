/*
 * Runs queued jobs one at a time on a thread that `Add` starts on demand; `lock` guards the queue
 * and the end flag but is released while a job runs, so a job may itself add more.
 */
#include "engine/core/BackgroundThread.h"

namespace engine {

BackgroundThread::~BackgroundThread() {
    {
        std::lock_guard guard(lock);
        // Set under the lock, or `Run` could test the flag, miss the notification and sleep on.
        isEnding = true;
    }
    changed.notify_all();
    if (thread.joinable()) thread.join();
}

void BackgroundThread::Add(std::function<void()> work) {
    std::lock_guard guard(lock);
    if (!thread.joinable()) thread = std::thread([this] { Run(); });
    waiting.push_back(std::move(work));
    changed.notify_all();
}

void BackgroundThread::Run() {
    std::unique_lock guard(lock);
    while (true) {
        changed.wait(guard, [this] { return isEnding || !waiting.empty(); });
        if (isEnding) return;
        auto work = std::move(waiting.front());
        waiting.pop_front();
        guard.unlock();
        work();
        work = nullptr; // what it held may take the lock as it goes
        guard.lock();
    }
}

} // namespace engine
