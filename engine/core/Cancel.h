#pragma once
#include "engine/core/Links.h"

#include <exception>
#include <functional>
#include <memory>

namespace engine {

/// Ends a task that is no longer wanted. The log and the error popups ignore it.
struct Cancelled : std::exception {
    const char* what() const noexcept override { return "cancelled"; }
};

/// Something that is told of a cancellation once, unless it goes before.
class CancelHook : public Link {
public:
    virtual void OnCancel() = 0;

protected:
    ~CancelHook() = default;
};

/// Hears of one `CancelSource`. A default-made token is never cancelled.
class CancelToken {
public:
    CancelToken() = default;

    bool IsCancelled() const { return state && state->isCancelled; }
    void ThrowIfCancelled() const {
        if (IsCancelled()) throw Cancelled();
    }

    /// Calls `action` when the source is cancelled, at once if it already is, as long as the returned object lives.
    std::shared_ptr<void> OnCancel(std::function<void()> action) const;

    void Add(CancelHook& hook) const {
        if (state) hook.JoinBefore(state->hooks);
    }

private:
    friend class CancelSource;
    struct State {
        Link hooks;
        bool isCancelled = false;
    };
    explicit CancelToken(std::shared_ptr<State> state) : state(std::move(state)) {}
    std::shared_ptr<State> state;
};

/// Cancels an operation and everything that was given its token. Make a new source for the next operation.
class CancelSource {
public:
    CancelToken Token() const { return CancelToken(state); }
    bool IsCancelled() const { return state->isCancelled; }
    void Cancel();

    /// Cancels what ran under this source and returns the token of a new operation.
    CancelToken Restart();

private:
    std::shared_ptr<CancelToken::State> state = std::make_shared<CancelToken::State>();
};

} // namespace engine
