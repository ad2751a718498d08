#pragma once
#include <condition_variable>
#include <functional>
#include <mutex>
#include <vector>

namespace engine {

/// Hands the results of background threads to the main thread, in the order in which they came.
/// Virtual time stands still while a `Pending` lives, so that no time-out fires because the machine is busy.
class Inbox {
public:
    /// Marks work that is under way elsewhere, from its start until its result was posted or it was given up.
    class Pending {
    public:
        explicit Pending(Inbox& inbox);
        ~Pending();
        Pending(const Pending&) = delete;
        Pending& operator=(const Pending&) = delete;

    private:
        Inbox& inbox;
    };

    /// From any thread: runs `work` on the main thread at the start of the next frame.
    void Post(std::function<void()> work);

    /// Main thread: runs the posted work. An exception is logged and doesn't stop the remaining work.
    void Deliver();

    /// Main thread, virtual clock: blocks and delivers until no `Pending` is left.
    void DeliverAllPending();

    /// Main thread: discards the posted work without running it, which cancels the tasks that await it.
    void Forget();

private:
    std::vector<std::function<void()>> Take();

    std::mutex lock;
    std::condition_variable changed;
    std::vector<std::function<void()>> arrived;
    int pending = 0;
};

} // namespace engine
