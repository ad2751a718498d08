#include "game/guild/office/GuildOfficeMemberOptionPopup.h"

#include "engine/data/TextFormat.h"
#include "game/core/extensions/ExtensionColorText.h"
#include "game/sdk/SdkGuildHelper.h"

using namespace engine;

namespace game {

void GuildOfficeMemberOptionPopup::OnCreated() {
    buttonClose->onClick.Add(this, [this] { GetObject().SetActive(false); });
    buttonKick->onClick.Add(this, &GuildOfficeMemberOptionPopup::OnKickUser);
    buttonPromoteToGuildMaster->onClick.Add(this, [this] {
        if (properties.onPromoteToMaster) properties.onPromoteToMaster();
    });
}

void GuildOfficeMemberOptionPopup::Show(GuildOfficeMemberOptionPopupProperties shown) {
    properties = std::move(shown);
    GetObject().SetActive(true);
    panelHolder->GetTransform().SetPosition(properties.panelPosition);
    avatarComponent->ApplyImageIcon(SdkGuildHelper::GetUserAvatarUrl(properties.userAvatarUrl));
    textUsername->text = properties.username;
    const Color& trophyColor = properties.canKick ? normalColor : notEnoughColor;
    imageTrophy->color = trophyColor;
    textTrophiesLast3Days->text = FormatText(textTrophiesFormat, properties.lastTrophies3Days,
                                             "#" + ExtensionColorText::ToHexStringWithAlpha(trophyColor));
    buttonKick->SetState(properties.canKick ? UltimateButton::State::red : UltimateButton::State::grey,
                         properties.canKick);
    buttonKick->SetText(buttonKickText);
    const bool offersKick = properties.canKick && !properties.isBanned && !properties.isSellingSlot;
    buttonKick->GetObject().SetActive(offersKick);
    contentHolderTransform->SetSize(offersKick ? defaultSize : minimalSize);
}

void GuildOfficeMemberOptionPopup::OnKickUser() {
    if (!properties.canKick) return;
    GetObject().SetActive(false);
    if (properties.onKickCallback) properties.onKickCallback();
}

} // namespace game
