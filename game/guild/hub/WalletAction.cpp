/*
 * Runs an action that the wallet signs behind a loading screen, then reports success or looks
 * whether the player's guild changed all the same. The guild id is read before the action and
 * again after a failure, and a difference is posted as an event.
 */
#include "game/guild/hub/WalletAction.h"

#include "game/backend/core/Failures.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/UpdateGuildEventData.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/ui/SpecialExtensionUI.h"

using namespace engine;

namespace game {

static Task<> WaitForWallet(std::function<Task<>(CancelToken)> action) {
    CancelSource cancel;
    // The screen lives as long as this coroutine, so it goes when the action ends and also when it
    // throws.
    ApiLoading loading({.showWithButtonCancel = true, .cts = cancel});
    co_await action(cancel.Token());
}

Task<bool> SignedByWallet(std::function<Task<>(CancelToken)> action) {
    const std::string guildId = SdkGuildHelper::GetMyGuildId();
    const bool isDone = co_await Shown(WaitForWallet(std::move(action)));
    if (isDone) co_return true;
    // It may be refused because an earlier one, which the player had cancelled, was signed after all.
    co_await SdkGuildHelper::FetchMyGuildData();
    // No guild before and one now, for example, means an earlier request went through. The result
    // stays false, as this action failed.
    if (SdkGuildHelper::GetMyGuildId() != guildId) PostGuildUpdate(UpdateGuildEventData::UPDATE_GUILD_INFO);
    co_return false;
}

void PostGuildUpdate(const char* action) {
    APIEventManager::Dispatcher().PostEvent(EventID::OnUpdateGuild, UpdateGuildEventData{action});
}

} // namespace game
