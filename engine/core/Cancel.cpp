/*
 * Runs each hook once on cancellation, through a state that the source shares with its tokens. The
 * flag is set before the hooks are called, so an action registered meanwhile runs at once instead
 * of joining the list.
 */
#include "engine/core/Cancel.h"

namespace engine {
namespace {

class CancelCallback final : public CancelHook {
public:
    explicit CancelCallback(std::function<void()> action) : action(std::move(action)) {}
    void OnCancel() override {
        auto called = std::move(action); // the action may destroy this object
        called();
    }

private:
    std::function<void()> action;
};

} // namespace

std::shared_ptr<void> CancelToken::OnCancel(std::function<void()> action) const {
    auto callback = std::make_shared<CancelCallback>(std::move(action));
    if (IsCancelled()) {
        callback->OnCancel();
    } else {
        Add(*callback);
    }
    return callback;
}

void CancelSource::Cancel() {
    auto kept = state; // a hook may restart or drop this source
    kept->isCancelled = true;
    while (kept->hooks.IsLinked()) {
        auto* hook = static_cast<CancelHook*>(kept->hooks.Next());
        // Unlinked before the call, as the hook may destroy itself.
        hook->Leave();
        hook->OnCancel();
    }
}

CancelToken CancelSource::Restart() {
    auto next = std::make_shared<CancelToken::State>();
    // The copy keeps the old state, so hooks that ask this source for a token already get one of
    // the new state.
    CancelSource former = *this;
    state = next;
    former.Cancel();
    return CancelToken(next);
}

} // namespace engine
