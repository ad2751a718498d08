#pragma once
#include "engine/core/Cancel.h"

#include <coroutine>
#include <exception>

namespace engine {

class PromiseBase;
class Wait;

/// A node of a `WaitRing`. A node without a wait is the cursor of an iteration.
struct WaitNode : Link {
    Wait* wait = nullptr;
};

/// One suspended coroutine. The awaited thing, the task's owner and the cancel token can each resume it.
/// Base of all awaitables. It lives in the coroutine's frame, so waiting allocates nothing.
class Wait {
public:
    explicit Wait(CancelToken token = {}, PromiseBase* promise = nullptr);
    Wait(const Wait&) = delete;
    Wait& operator=(const Wait&) = delete;
    virtual ~Wait() = default;

    /// Resumes the coroutine inside this call.
    void Resume();
    /// Resumes the coroutine and makes its `co_await` throw this exception.
    void Fail(std::exception_ptr reason);
    void Cancel();

    bool await_ready();
    void await_suspend(std::coroutine_handle<> handle);

protected:
    /// True if there is nothing to wait for; the coroutine is then not suspended.
    virtual bool IsReady() { return false; }
    /// Adds `place` to the ring of the object that will resume this wait.
    virtual void Begin(WaitNode& place) = 0;
    /// Every `await_resume` calls this first: it throws if the wait failed or was cancelled.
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

/// An intrusive first-in, first-out list of the coroutines that wait for one thing. A resumed coroutine may end other
/// waits and add new ones; new ones are not visited by the iteration that is under way.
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
            bool wasEnded = mark.Previous() != &node; // `isDue` has cancelled its own wait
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
