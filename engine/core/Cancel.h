#pragma once
#include "engine/core/Links.h"

#include <exception>
#include <functional>
#include <memory>

namespace engine {

/// Thrown into a task to cancel it. It is neither logged nor shown to the player.
struct Cancelled : std::exception {
    const char* what() const noexcept override { return "cancelled"; }
};

/// A callback that runs once when a token is cancelled. Destroying it unregisters it.
class CancelHook : public Link {
public:
    virtual void OnCancel() = 0;

protected:
    ~CancelHook() = default;
};

/// The observing side of a `CancelSource`. A default-constructed token is never cancelled.
class CancelToken {
public:
    CancelToken() = default;

    bool IsCancelled() const { return state && state->isCancelled; }
    void ThrowIfCancelled() const {
        if (IsCancelled()) throw Cancelled();
    }

    /// Calls `action` when the source is cancelled, or at once if it already is. Dropping the result unregisters it.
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

    /// Cancels all tokens handed out so far and returns a fresh one.
    CancelToken Restart();

private:
    std::shared_ptr<CancelToken::State> state = std::make_shared<CancelToken::State>();
};

} // namespace engine
