#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

namespace engine {

/// Does one piece of work after another beside the main thread; results go back through the `Inbox`. Its thread starts
/// with the first piece. When this goes, it waits for the piece that is under way and drops the others.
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
