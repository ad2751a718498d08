#include "game/guild/hub/WalletAction.h"

#include "game/backend/core/Failures.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/UpdateGuildEventData.h"
#include "game/ui/SpecialExtensionUI.h"

using namespace engine;

namespace game {

static Task<> WaitForWallet(std::function<Task<>(CancelToken)> action) {
    CancelSource cancel;
    ApiLoading loading({.showWithButtonCancel = true, .cts = cancel});
    co_await action(cancel.Token());
}

Task<bool> SignedByWallet(std::function<Task<>(CancelToken)> action) {
    return Shown(WaitForWallet(std::move(action)));
}

void PostGuildUpdate(const char* action) {
    APIEventManager::Dispatcher().PostEvent(EventID::OnUpdateGuild, UpdateGuildEventData{action});
}

} // namespace game
