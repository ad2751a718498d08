/*
 * Suspends, resumes and ends coroutine tasks. A wait is listed with what it waits for, with its
 * owner and with its token; the first of them to act resumes it, and a stored failure is thrown
 * inside the coroutine. `TaskState` sorts the exception that ends a task into failed or cancelled,
 * then resumes those who await it.
 */
#include "engine/core/Task.h"

#include "engine/core/Faults.h"
#include "engine/core/Log.h"

namespace engine {
namespace {

const std::exception_ptr& CancelledError() {
    static const std::exception_ptr error = std::make_exception_ptr(Cancelled());
    return error;
}

/// Unwinds a task whose owner's destructor has run. It is no `std::exception`, so that it passes the task's own catch
/// blocks, which would use the owner's members.
struct OwnerFreed {};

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
    // Checked before `IsReady`, so a cancelled task doesn't go on even if its result is there.
    if ((promise && promise->OwnerIsGone()) || token.IsCancelled()) {
        failure = CancelledError();
        return true;
    }
    return IsReady();
}

void Wait::await_suspend(std::coroutine_handle<> handle) {
    coroutine = handle;
    if (promise && promise->owner) promise->owner->waits.Add(placeAtOwner);
    token.Add(cancelling);
    Begin(place);
}

void Wait::Resume() {
    if (promise && promise->OwnerIsGone()) failure = CancelledError();
    // The wait leaves all lists first: resuming may destroy it along with the coroutine, and
    // nothing may resume it twice.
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
    if (promise && promise->life.WasFreed()) {
        // The owner's memory is gone, so the destructor of the promise must not release it.
        promise->owner = nullptr;
        throw OwnerFreed();
    }
    if (failure) std::rethrow_exception(failure);
}

TaskState::~TaskState() {
    if (status == Status::Failed && !wasTold) Faults::Report("A task failed: {}", Describe(error));
}

void TaskState::Finish() {
    status = Status::Done;
    waiters.ResumeAll();
}

void TaskState::Fail(std::exception_ptr reason) {
    error = std::move(reason);
    // Holds unless the last catch block finds a real failure. `OwnerFreed` is replaced, so
    // awaiting tasks see an ordinary `Cancelled`.
    status = Status::Cancelled;
    try {
        std::rethrow_exception(error);
    } catch (const Cancelled&) { // NOLINT(bugprone-empty-catch): the status is set already
    } catch (const OwnerFreed&) {
        error = CancelledError();
    } catch (const Gone& gone) {
        gone.LogOnce("A task");
    } catch (...) {
        status = Status::Failed;
    }
    waiters.ResumeAll();
}

void TaskState::ThrowIfFailed() {
    if (!error) return;
    wasTold = true;
    std::rethrow_exception(error);
}

PromiseBase::~PromiseBase() {
    if (!owner) return;
    if (life.WasFreed()) {
        Log::Warning("An object was freed by its own task; it should use std::enable_shared_from_this");
    } else {
        owner->Release();
    }
}

void PromiseBase::SetOwner(Destroyable* object) {
    // Taken only once, so that coroutines started further inside don't inherit the owner. An
    // object named by the coroutine itself goes first.
    Destroyable* launcher = std::exchange(nextOwner, nullptr);
    owner = object ? object : launcher;
    if (!owner) return;
    ++owner->holds;
    life = LifeRef::ToPresentLife(*owner->GetAnchor());
}

} // namespace engine
