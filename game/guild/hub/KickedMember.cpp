/*
 * Asks the profile whether the player was kicked from the guild and, if so, puts up a confirm
 * popup that runs the caller's callback. The second form only builds such a callback and hands
 * over to the first.
 */
#include "game/guild/hub/KickedMember.h"

#include "engine/screens/ScreenController.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/UINameType.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/popups/ConfirmPopup.h"

namespace game {

engine::Task<bool> CheckAndShowKickedMember(std::function<void()> onConfirmed) {
    const auto profile = APIManager::Data().VmMyInfo;
    // After a failure the optional is empty, which value_or turns into "not kicked".
    const bool isKicked = (co_await Shown(profile->CheckIfGotGuildKicked())).value_or(false);
    if (isKicked) {
        SpecialExtensionUI::ShowConfirm({.message = "You have been kicked from this guild",
                                         .title = "Notice",
                                         .onConfirm = std::move(onConfirmed)});
    }
    // The popup isn't awaited: the caller gets its answer without waiting for "Ok".
    co_return isKicked;
}

engine::Task<bool> CheckAndShowKickedMember(engine::Ref<engine::ScreenController> window) {
    return CheckAndShowKickedMember([window] {
        window->UI_Close();
        SpecialExtensionUI::ShowAfWindow(UINameType::GuildWindow);
    });
}

} // namespace game
