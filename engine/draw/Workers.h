#pragma once
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

/// A few threads that share out a piece of work; whoever calls takes part. They sleep in between.
class Workers {
public:
    explicit Workers(int helperCount);
    ~Workers();

    /// Calls `work(0)` to `work(count - 1)`, several at a time, and returns when all are done. `work` must not throw.
    void Run(int count, const std::function<void(int)>& work);

private:
    void Help();
    void TakeShare(std::unique_lock<std::mutex>& guard);

    std::mutex lock;
    std::condition_variable begins;
    std::condition_variable ends;
    const std::function<void(int)>* work = nullptr;
    int next = 0;
    int end = 0;
    int unfinished = 0;
    bool isEnding = false;
    std::vector<std::thread> helpers;
};

} // namespace engine
