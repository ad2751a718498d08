#pragma once
#include "engine/core/Wait.h"
#include "engine/core/Watched.h"

#include <concepts>
#include <coroutine>
#include <exception>
#include <memory>
#include <optional>

namespace engine {

template <class T>
class Task;

/// The status of a task and the coroutines that await it. Shared by the coroutine and all copies of its `Task`.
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
    bool wasTold = false; // the exception was rethrown to a caller, so it needn't be logged
};

template <class T>
class TaskResult : public TaskState {
public:
    T Take() {
        ThrowIfFailed();
        if (!value) throw Cancelled(); // a default-constructed task has no value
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

/// Knows the owner of a coroutine: the object of a member function, or else a first parameter taken by reference.
/// The task is cancelled when its owner ends. An owner with `std::enable_shared_from_this` is kept alive by the task.
class PromiseBase {
public:
    PromiseBase(const PromiseBase&) = delete;
    bool OwnerIsGone() const { return life.IsGone(); }

    /// Makes `owner` the owner of the coroutine that `start` begins. A lambda can't name its owner by itself.
    template <class F>
    static auto StartFor(Destroyable& owner, F& start) {
        struct Reset {
            ~Reset() { nextOwner = nullptr; }
        } reset;
        nextOwner = &owner;
        return start();
    }

protected:
    PromiseBase() { SetOwner(nullptr); }
    template <class O>
    explicit PromiseBase(O& first) {
        using Plain = std::remove_const_t<O>;
        if constexpr (std::derived_from<Plain, Destroyable>) {
            SetOwner(const_cast<Plain*>(std::addressof(first)));
            if constexpr (requires { first.weak_from_this(); }) kept = first.weak_from_this().lock();
        } else {
            SetOwner(nullptr);
        }
    }
    ~PromiseBase();
    static void Attach(Wait& wait, PromiseBase* promise) { wait.promise = promise; }

private:
    friend class Wait;
    void SetOwner(Destroyable* object);

    static inline thread_local Destroyable* nextOwner = nullptr;
    std::shared_ptr<const void> kept;
    Destroyable* owner = nullptr; // counted in its `holds`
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

    /// Destroys the coroutine frame before the awaiting tasks resume, so that a lock held by a parameter is free by
    /// then.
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
/// It can be stored, polled, and awaited by several callers, who all get the same result or the same exception.
/// A failure that nobody awaits is logged once. When its owner is gone, the task ends as cancelled.
///
///     Task<> ShopWindow::Open() {
///         auto offers = co_await LoadOffers();
///         co_await Delay(0.5f);
///         Show(offers);
///     }
///
/// The class of a member task must be a component or derive from `Watched`. Take parameters by value. Start a lambda
/// with captures through `Launch`, which keeps the captures alive.
template <class T = void>
class [[nodiscard]] Task {
public:
    using promise_type = TaskPromise<T>;

    /// A task that is done already, for members that are assigned later.
    Task() : result(std::make_shared<TaskResult<T>>()) { result->Finish(); }
    explicit Task(std::shared_ptr<TaskResult<T>> result) : result(std::move(result)) {}

    bool IsRunning() const { return result->status == TaskState::Status::Running; }
    bool IsDone() const { return result->status == TaskState::Status::Done; }
    bool HasFailed() const { return result->status == TaskState::Status::Failed; }
    bool WasCancelled() const { return result->status == TaskState::Status::Cancelled; }

    /// The result of a finished task, or its exception.
    T Result() const { return result->Take(); }

    /// Waits for the task until the token is cancelled. Cancelling ends only this wait, not the task.
    TaskWait<T> Within(CancelToken token) const { return TaskWait<T>(result, std::move(token)); }

private:
    template <class U>
    friend class TaskPromiseBase;
    std::shared_ptr<TaskResult<T>> result;
};

/// Fire and forget: marks a task that is not awaited on purpose.
template <class T>
void Start(const Task<T>&) {}

/// A result that comes from outside, such as a player's choice or a network answer. Copies share one result.
/// If the last copy is destroyed before the result is set, the awaiting tasks are cancelled.
template <class T = void>
class Completion {
public:
    template <class... A>
    void Set(A&&... value) const {
        if (IsSet()) return;
        auto kept = source; // a resumed task may destroy this object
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

/// Starts a lambda coroutine that is cancelled when `owner` ends.
template <std::derived_from<Destroyable> O, class F>
// NOLINTNEXTLINE(*-coroutine-parameters): the task is cancelled when the owner ends
std::invoke_result_t<F> Launch(O& owner, F body) {
    // The captures lie in a frame without an owner, which outlives the lambda's own frame in any order of cancellation.
    auto task = Launch([&owner, body = std::move(body)]() mutable { return PromiseBase::StartFor(owner, body); });
    co_return co_await task;
}

/// The type of a lambda, which may still be incomplete while its body is compiled.
template <class O>
concept Closure = !requires { sizeof(O); } || requires { &O::operator(); };

} // namespace engine

/// Refuses member tasks of objects whose end the engine can't notice. Closures are left to `Launch`.
template <class T, class O, class... A>
struct std::coroutine_traits<engine::Task<T>, O&, A...> {
    static_assert(engine::Closure<O> || std::is_convertible_v<O*, const engine::Destroyable*>,
                  "a task would outlive this object: derive its class from engine::Watched, or pass it by value");
    using promise_type = engine::TaskPromise<T>;
};
