/*
 * Queues closures under a lock and runs them outside it, so that work may post again.
 * `DeliverAllPending` sleeps on `changed`, which both a post and the end of a `Pending` signal.
 */
#include "engine/core/Inbox.h"

#include "engine/core/Faults.h"

namespace engine {

Inbox::Pending::Pending(Inbox& inbox) : inbox(inbox) {
    std::lock_guard guard(inbox.lock);
    ++inbox.pending;
}

Inbox::Pending::~Pending() {
    std::lock_guard guard(inbox.lock);
    --inbox.pending;
    inbox.changed.notify_all();
}

void Inbox::Post(std::function<void()> work) {
    std::lock_guard guard(lock);
    arrived.push_back(std::move(work));
    changed.notify_all();
}

std::vector<std::function<void()>> Inbox::Take() {
    std::lock_guard guard(lock);
    return std::exchange(arrived, {});
}

void Inbox::Deliver() {
    for (auto& work : Take()) {
        try {
            work();
        } catch (const std::exception& error) {
            Faults::Report("A result from the background failed: {}", error.what());
        }
    }
}

// Repeats because destroying a discarded closure may post more work.
void Inbox::Forget() {
    while (!Take().empty()) continue;
}

// Returns only when nothing is queued and nothing pending, so a result must be posted before its
// `Pending` ends.
void Inbox::DeliverAllPending() {
    while (true) {
        Deliver();
        std::unique_lock guard(lock);
        changed.wait(guard, [this] { return !arrived.empty() || pending == 0; });
        if (arrived.empty()) return;
    }
}

} // namespace engine
