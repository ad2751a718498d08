#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

namespace engine {

/// A worker thread with a job queue; jobs send their results back through the `Inbox`. The thread starts with the first
/// job. The destructor waits for the running job and drops the queued ones.
class BackgroundThread {
public:
    BackgroundThread() = default;
    ~BackgroundThread();
    BackgroundThread(const BackgroundThread&) = delete;

    /// `work` must not throw.
    void Add(std::function<void()> work);

private:
    void Run();

    std::mutex lock;
    std::condition_variable changed;
    std::deque<std::function<void()>> waiting;
    bool isEnding = false;
    std::thread thread;
};

} // namespace engine
