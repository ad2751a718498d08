/*
 * Shares numbered pieces of work between sleeping helper threads and the caller. `Run` publishes
 * the work under the lock, everybody draws numbers from one counter in `TakeShare`, and whoever
 * finishes the last piece wakes the caller.
 */
#include "engine/draw/Workers.h"

namespace engine {

Workers::Workers(int helperCount) {
    for (int i = 0; i < helperCount; ++i) helpers.emplace_back([this] { Help(); });
}

Workers::~Workers() {
    {
        // Set under the lock: a helper that has tested the flag but doesn't sleep yet would
        // otherwise miss the wake-up, and the join would hang.
        std::lock_guard guard(lock);
        isEnding = true;
    }
    begins.notify_all();
    for (std::thread& helper : helpers) helper.join();
}

void Workers::Run(int count, const std::function<void(int)>& newWork) {
    std::unique_lock guard(lock);
    work = &newWork;
    next = 0;
    end = unfinished = count;
    begins.notify_all();
    TakeShare(guard);
    // Helpers that wake up only now find nothing left and are not waited for.
    ends.wait(guard, [this] { return unfinished == 0; });
}

void Workers::Help() {
    std::unique_lock guard(lock);
    while (!isEnding) {
        TakeShare(guard);
        begins.wait(guard, [this] { return isEnding || next < end; });
    }
}

void Workers::TakeShare(std::unique_lock<std::mutex>& guard) {
    while (next < end) {
        int mine = next++;
        guard.unlock();
        (*work)(mine);
        guard.lock();
        if (--unfinished == 0) ends.notify_one();
    }
}

} // namespace engine
