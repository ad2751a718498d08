#pragma once
#include "engine/core/Cancel.h"

#include <coroutine>
#include <exception>

namespace engine {

class PromiseBase;
class Wait;

/// A wait's place in a ring of waits; without a wait it is a mark of somebody who walks the ring.
struct WaitNode : Link {
    Wait* wait = nullptr;
};

/// One suspended coroutine. What it waits for, its owner and its cancel token each know it and can make it go on.
/// Lives in the coroutine's own frame, so waiting allocates nothing. Base of everything that can be awaited.
class Wait {
public:
    explicit Wait(CancelToken token = {}, PromiseBase* promise = nullptr);
    Wait(const Wait&) = delete;
    Wait& operator=(const Wait&) = delete;
    virtual ~Wait() = default;

    /// The wait is over: the coroutine goes on in this call.
    void Resume();
    /// The wait is over and failed: the coroutine goes on with this exception.
    void Fail(std::exception_ptr reason);
    void Cancel();

    bool await_ready();
    void await_suspend(std::coroutine_handle<> handle);

protected:
    /// Already over, so the coroutine goes on in the same call.
    virtual bool IsReady() { return false; }
    /// Joins the ring of whatever will end this wait.
    virtual void Begin(WaitNode& place) = 0;
    /// First part of every `await_resume`: throws what ended the wait.
    void ThrowIfFailed();

private:
    friend class PromiseBase;
    struct Cancelling final : CancelHook {
        explicit Cancelling(Wait& wait) : wait(wait) {}
        void OnCancel() override { wait.Cancel(); }
        Wait& wait;
    };

    std::coroutine_handle<> coroutine;
    PromiseBase* promise;
    std::exception_ptr failure;
    CancelToken token;
    WaitNode place, placeAtOwner;
    Cancelling cancelling{*this};
};

/// Coroutines that wait for one thing, in the order in which they came. While the ring is walked, any of them may
/// begin new waits here, which are not part of this walk, and end others.
class WaitRing {
public:
    void Add(WaitNode& node) { node.JoinBefore(head); }
    bool IsEmpty() const { return !head.IsLinked(); }

    template <class IsDue>
    void ResumeIf(IsDue&& isDue) {
        Walk([&](Wait& wait, const WaitNode& node, const Link& mark) {
            bool due = false;
            std::exception_ptr failure;
            try {
                due = isDue(wait);
            } catch (...) {
                failure = std::current_exception();
            }
            bool wasEnded = mark.Previous() != &node; // by the test itself
            if (wasEnded) return;
            if (failure) return wait.Fail(std::move(failure));
            if (due) wait.Resume();
        });
    }
    void ResumeAll() {
        Walk([](Wait& wait, auto&...) { wait.Resume(); });
    }
    void CancelAll() {
        Walk([](Wait& wait, auto&...) { wait.Cancel(); });
    }

private:
    template <class Visit>
    void Walk(Visit&& visit) {
        WaitNode last, mark;
        last.JoinBefore(head);
        mark.JoinBefore(*head.Next());
        while (mark.Next() != &last) {
            auto* node = static_cast<WaitNode*>(mark.Next());
            mark.JoinBefore(*node->Next());
            if (node->wait) visit(*node->wait, *node, mark);
        }
    }

    WaitNode head;
};

} // namespace engine
