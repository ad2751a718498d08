#pragma once
#include "engine/core/Destroyable.h"
#include "engine/core/Wait.h"

#include <concepts>
#include <coroutine>
#include <exception>
#include <memory>
#include <optional>

namespace engine {

template <class T>
class Task;

/// What a task has come to, and who waits for it. Shared by the coroutine and everybody who keeps its `Task`.
class TaskState {
public:
    enum class Status { Running, Done, Failed, Cancelled };

    virtual ~TaskState();
    void Finish();
    void Fail(std::exception_ptr reason);
    void ThrowIfFailed();

    Status status = Status::Running;
    WaitRing waiters;

private:
    std::exception_ptr error;
    bool wasTold = false; // somebody has had the exception
};

template <class T>
class TaskResult : public TaskState {
public:
    T Take() {
        ThrowIfFailed();
        if (!value) throw Cancelled(); // there never was a task
        if constexpr (std::copy_constructible<T>) {
            return *value;
        } else {
            return std::move(*value);
        }
    }
    std::optional<T> value;
};
template <>
class TaskResult<void> : public TaskState {
public:
    void Take() { ThrowIfFailed(); }
};

template <class T>
class TaskWait final : public Wait {
public:
    TaskWait(std::shared_ptr<TaskResult<T>> result, CancelToken token, PromiseBase* promise = nullptr)
        : Wait(std::move(token), promise), result(std::move(result)) {}
    T await_resume() {
        ThrowIfFailed();
        return result->Take();
    }

private:
    bool IsReady() override { return result->status != TaskState::Status::Running; }
    void Begin(WaitNode& place) override { result->waiters.Add(place); }
    std::shared_ptr<TaskResult<T>> result;
};

/// Knows whom a coroutine belongs to: the object that comes first among its parameters, which for a member function
/// is its own object. A scene object, component or other `Destroyable` ends its tasks when it ends; an object that
/// knows its `std::shared_ptr` is kept alive by them.
class PromiseBase {
public:
    bool OwnerIsGone() const { return life.IsSet() && !life.IsAlive(); }

protected:
    PromiseBase() = default;
    template <class O>
    explicit PromiseBase(O& first) {
        using Plain = std::remove_const_t<O>;
        if constexpr (std::derived_from<Plain, Destroyable>) {
            SetOwner(const_cast<Plain&>(first));
        }
        if constexpr (requires { first.weak_from_this(); }) kept = first.weak_from_this().lock();
    }
    static void Attach(Wait& wait, PromiseBase* promise) { wait.promise = promise; }

private:
    friend class Wait;
    void SetOwner(Destroyable& object) {
        owner = Hold<Destroyable>(&object);
        life = LifeRef::ToPresentLife(*object.GetAnchor());
    }
    std::shared_ptr<const void> kept; // may be the owner, so it goes last
    Hold<Destroyable> owner;
    LifeRef life;
};

template <class T>
class TaskPromiseBase : public PromiseBase {
public:
    TaskPromiseBase() = default;
    template <class O, class... A>
        requires std::is_class_v<O>
    explicit TaskPromiseBase(O& first, A&...) : PromiseBase(first) {}

    Task<T> get_return_object() { return Task<T>(result); }
    std::suspend_never initial_suspend() noexcept { return {}; }
    void unhandled_exception() { error = std::current_exception(); }

    /// The coroutine's memory goes before those who waited go on: a lock held by a parameter is free by then.
    struct LastStep {
        bool await_ready() noexcept { return false; }
        template <class Promise>
        void await_suspend(std::coroutine_handle<Promise> handle) noexcept {
            TaskPromiseBase& promise = handle.promise();
            auto result = std::move(promise.result);
            auto error = std::move(promise.error);
            handle.destroy();
            if (error) {
                result->Fail(std::move(error));
            } else {
                result->Finish();
            }
        }
        void await_resume() noexcept {}
    };
    LastStep final_suspend() noexcept { return {}; }

    template <class W>
        requires std::derived_from<std::remove_cvref_t<W>, Wait>
    W&& await_transform(W&& wait) {
        Attach(wait, this);
        return std::forward<W>(wait);
    }
    template <class U>
    TaskWait<U> await_transform(const Task<U>& task) {
        return TaskWait<U>(task.result, {}, this);
    }

protected:
    std::shared_ptr<TaskResult<T>> result = std::make_shared<TaskResult<T>>();
    std::exception_ptr error;
};

template <class T>
class TaskPromise : public TaskPromiseBase<T> {
public:
    using TaskPromiseBase<T>::TaskPromiseBase;
    template <class U>
    void return_value(U&& value) {
        this->result->value.emplace(std::forward<U>(value));
    }
};
template <>
class TaskPromise<void> : public TaskPromiseBase<void> {
public:
    using TaskPromiseBase<void>::TaskPromiseBase;
    void return_void() {}
};

/// A coroutine that starts at once and runs to its first real wait before the caller goes on.
/// It can be kept, asked, and awaited by several callers, who all get the same result or the same exception.
/// A failure that nobody awaits is logged once. When its owner is gone, the task ends as cancelled.
///
///     Task<> ShopWindow::Open() {
///         auto offers = co_await LoadOffers();
///         co_await Delay(0.5f);
///         Show(offers);
///     }
///
/// Parameters are taken by value. A lambda with captures is started with `Launch`, which keeps it alive.
template <class T = void>
class [[nodiscard]] Task {
public:
    using promise_type = TaskPromise<T>;

    /// A task that has nothing to do and is done, for members that are set later.
    Task() : result(std::make_shared<TaskResult<T>>()) { result->Finish(); }
    explicit Task(std::shared_ptr<TaskResult<T>> result) : result(std::move(result)) {}

    bool IsRunning() const { return result->status == TaskState::Status::Running; }
    bool IsDone() const { return result->status == TaskState::Status::Done; }
    bool HasFailed() const { return result->status == TaskState::Status::Failed; }
    bool WasCancelled() const { return result->status == TaskState::Status::Cancelled; }

    /// The result of a finished task, or its exception.
    T Result() const { return result->Take(); }

    /// Waits for the task as long as the token allows; the task itself goes on.
    TaskWait<T> Within(CancelToken token) const { return TaskWait<T>(result, std::move(token)); }

private:
    template <class U>
    friend class TaskPromiseBase;
    std::shared_ptr<TaskResult<T>> result;
};

/// Says that nobody waits for this task.
template <class T>
void Start(const Task<T>&) {}

/// A result that comes from outside, such as a player's choice or a network answer. Copies set the same result;
/// when the last of them goes without having set it, whoever waits is cancelled.
template <class T = void>
class Completion {
public:
    template <class... A>
    void Set(A&&... value) const {
        if (IsSet()) return;
        auto kept = source; // whoever goes on may drop this object
        if constexpr (!std::is_void_v<T>) kept->result->value.emplace(std::forward<A>(value)...);
        kept->result->Finish();
    }
    void Fail(std::exception_ptr reason) const {
        if (IsSet()) return;
        auto kept = source;
        kept->result->Fail(std::move(reason));
    }
    void Cancel() const { Fail(std::make_exception_ptr(Cancelled())); }

    bool IsSet() const { return source->result->status != TaskState::Status::Running; }
    Task<T> Result() const { return Task<T>(source->result); }

private:
    struct Source {
        ~Source() {
            if (result->status == TaskState::Status::Running) result->Fail(std::make_exception_ptr(Cancelled()));
        }
        std::shared_ptr<TaskResult<T>> result = std::make_shared<TaskResult<T>>();
    };
    std::shared_ptr<Source> source = std::make_shared<Source>();
};

/// Starts a lambda coroutine and keeps its captures until it ends.
template <class F>
std::invoke_result_t<F> Launch(F body) {
    co_return co_await body();
}

/// The same, ending when `owner` ends.
template <class F>
std::invoke_result_t<F> Launch(Destroyable& owner, F body) {
    co_return co_await body();
}

} // namespace engine
