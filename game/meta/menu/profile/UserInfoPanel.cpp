/*
 * Fills and places the card of one guild member and runs what its buttons ask for. Setup stores
 * the properties and the button handlers read them at the moment of the press, so one set of
 * listeners serves every member shown. Kick and promote close the card before their callback runs,
 * while the profile opens after a short wait that a new Setup cancels.
 */
#include "game/meta/menu/profile/UserInfoPanel.h"

#include "engine/core/Loop.h"
#include "engine/data/TextFormat.h"
#include "engine/ui/Layout.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiRect.h"
#include "game/core/extensions/ExtensionColorText.h"
#include "game/meta/menu/profile/OtherUserProfilePopup.h"
#include "game/sdk/SdkGuildHelper.h"

#include <algorithm>

using namespace engine;

namespace game {

void UserInfoPanel::AddListener() {
    buttonKick->onClick.Add(this, [this] { CloseAndRun(_properties.onKickCallback); });
    buttonPromoteMaster->onClick.Add(this, [this] { CloseAndRun(_properties.onPromoteMasterCallback); });
    buttonViewProfile->onClick.Add(this, &UserInfoPanel::OnClickViewProfile);
}

void UserInfoPanel::Setup(UserInfoPanelProperties properties) {
    // A pending OnClickViewProfile reads _properties after its wait; left running, it would close
    // the refilled card and open the new member's profile.
    opening.Cancel();
    _properties = std::move(properties);
    const UserInfoPanelProperties& user = _properties;
    avatarComponent->ApplyImageIcon(SdkGuildHelper::GetUserAvatarUrl(user.avatarPath));
    textUsername->text = user.userName;
    panelHolder->GetTransform().SetPosition(user.panelPosition);
    // Index 1 is the right arrow. With showRightArrow false, index 0 gives false == false and is
    // shown, and index 1 is hidden.
    for (std::size_t i = 0; i < arrObjArrow.size(); i++) arrObjArrow[i]->SetActive((i == 1) == user.showRightArrow);

    const Color& trophyColor = user.canKick ? normalColor : notEnoughColor;
    imageTrophy->color = trophyColor;
    textTrophiesLast3Days->text =
        FormatText(textTrophiesFormat, user.trophy, "#" + ExtensionColorText::ToHexStringWithAlpha(trophyColor));

    const bool isSeated = !user.isBanned && !user.isSellingSlot;
    user.canKick ? buttonKick->SetRed() : buttonKick->SetGrey(false);
    buttonKick->SetText(buttonKickText);
    buttonKick->GetObject().SetActive(user.canKick && isSeated);
    buttonPromoteMaster->GetObject().SetActive(user.canPromote && isSeated);
    // Comes after the position and texts are set, since it measures the card.
    KeepOnScreen();
}

void UserInfoPanel::KeepOnScreen() {
    constexpr float margin = 24;
    UiRect& card = *panelHolder->rect;
    const Rect screen = GetObject().rect->CanvasArea();
    const float wished = card.CanvasArea().Center().y;
    const float reach = WishedLength(card, 1) / 2 + margin;
    // On a screen from 0 to 1000, a card 300 long has a reach of 174, so a centre at 900 is kept
    // at 826. The card then moves by +74 and the arrows by -74, which leaves them at 900. The
    // inner max keeps the bounds in order when the card is taller than the screen.
    const float kept = std::clamp(wished, screen.y + reach, std::max(screen.y + reach, screen.Bottom() - reach));
    card.anchoredPosition.y += wished - kept;
    for (const auto& arrow : arrObjArrow) arrow->rect->anchoredPosition.y = kept - wished; // points at the row
}

void UserInfoPanel::OnFrame() {
    const std::optional<glm::vec2> finger = uiInput->HeldAt();
    if (finger && IsVisible() && !panelHolder->rect->CanvasArea().Contains(*finger)) TurnOff();
}

// The action is a copy, so it survives a Setup that it may itself trigger.
void UserInfoPanel::CloseAndRun(std::function<void()> action) {
    TurnOff();
    if (action) action();
}

Task<> UserInfoPanel::OnClickViewProfile() {
    constexpr double pause = 0.25; // seconds
    co_await Delay(pause, TimeKind::Scaled, opening.Restart());
    TurnOff();
    OtherUserProfilePopup::Open(_properties.userId, _properties.userName);
}

} // namespace game
