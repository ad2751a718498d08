#include "engine/core/Task.h"

#include "engine/core/Log.h"

#include <cstdlib>

namespace engine {
namespace {

const std::exception_ptr& CancelledError() {
    static const std::exception_ptr error = std::make_exception_ptr(Cancelled());
    return error;
}

/// Whether the task merely lost its reason to go on.
bool IsQuiet(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const Cancelled&) {
        return true;
    } catch (const Gone&) {
        return true;
    } catch (...) {
        return false;
    }
}

std::string Describe(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        return exception.what();
    } catch (...) {
        return "unknown exception";
    }
}

} // namespace

Wait::Wait(CancelToken token, PromiseBase* promise) : promise(promise), token(std::move(token)) {
    place.wait = placeAtOwner.wait = this;
}

bool Wait::await_ready() {
    if ((promise && promise->OwnerIsGone()) || token.IsCancelled()) {
        failure = CancelledError();
        return true;
    }
    return IsReady();
}

void Wait::await_suspend(std::coroutine_handle<> handle) {
    coroutine = handle;
    if (promise && promise->owner.Get()) promise->owner->waits.Add(placeAtOwner);
    token.Add(cancelling);
    Begin(place);
}

void Wait::Resume() {
    if (promise && promise->OwnerIsGone()) failure = CancelledError();
    place.Leave();
    placeAtOwner.Leave();
    cancelling.Leave();
    coroutine.resume();
}

void Wait::Fail(std::exception_ptr reason) {
    failure = std::move(reason);
    Resume();
}

void Wait::Cancel() {
    Fail(CancelledError());
}

void Wait::ThrowIfFailed() {
    if (failure) std::rethrow_exception(failure);
}

TaskState::~TaskState() {
    if (status == Status::Failed && !wasTold) Log::Error("A task failed: {}", Describe(error));
}

void TaskState::Finish() {
    status = Status::Done;
    waiters.ResumeAll();
}

void TaskState::Fail(std::exception_ptr reason) {
    error = std::move(reason);
    status = IsQuiet(error) ? Status::Cancelled : Status::Failed;
    waiters.ResumeAll();
}

void TaskState::ThrowIfFailed() {
    if (!error) return;
    wasTold = true;
    std::rethrow_exception(error);
}

Destroyable::~Destroyable() {
    MarkDestroyed();
    EndTasks();
    if (holds > 1) {
        // Going on would corrupt memory: whoever owns it must let go by `Release` or be a std::shared_ptr.
        Log::Error("An object was deleted by a task of its own");
        std::abort();
    }
    if (--anchor->references == 0) delete anchor;
}

void Destroyable::BeginNewLife() {
    ++anchor->life;
    EndTasks();
}

} // namespace engine
