#include "game/guild/office/GuildKickMemberPopup.h"

#include "engine/data/TextFormat.h"

using namespace engine;

namespace game {

void GuildKickMemberPopup::AddListeners() {
    buttonConfirm->onClick.Add(this, &GuildKickMemberPopup::OnClickConfirm);
    buttonCancel->onClick.Add(this, &GuildKickMemberPopup::UI_Close);
    buttonClose->onClick.Add(this, &GuildKickMemberPopup::UI_Close);
}

void GuildKickMemberPopup::OnPropertiesSet() {
    textContent->text = FormatText(textContentFormat, EscapeMarkup(Properties().userName));
    inputReason->SetText(defaultReason);
}

void GuildKickMemberPopup::OnClickConfirm() {
    const auto confirm = Properties().onConfirmKick;
    const std::string reason = inputReason->GetText();
    UI_Close();
    if (confirm) confirm(reason);
}

} // namespace game
