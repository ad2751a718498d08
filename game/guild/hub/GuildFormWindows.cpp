#include "game/guild/hub/GuildFormWindows.h"

#include "engine/data/TextFormat.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/core/time/ServiceTime.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/ui/panels/ToastNew.h"

#include <utility>

namespace game {

// Founding

void CreateGuildWindow::AddListeners() {
    form->SetPicker(*avatarSelectHolder);
    btnClose->onClick.Add(this, &CreateGuildWindow::UI_Close);
    buttonCreate->onClick.Add(this, &CreateGuildWindow::OnClickCreateGuild);
}

void CreateGuildWindow::OnPropertiesSet() {
    textCreatePrice->text = SdkGuildHelper::GetGuildCreatePriceText();
    form->SetData(Properties());
}

void CreateGuildWindow::OnClickCreateGuild() {
    const std::optional<CreateGuildForm> guild = form->Accept();
    if (!guild) return;
    const auto submit = std::exchange(Properties().onSubmitCreateGuild, {}); // a second tap finds nothing
    UI_Close();
    if (submit) submit(*guild);
}

// Changing

void GuildSettingWindow::AddListeners() {
    form->SetPicker(*avatarSelectHolder);
    btnClose->onClick.Add(this, &GuildSettingWindow::UI_Close);
    buttonUpdate->onClick.Add(this, &GuildSettingWindow::OnClickConfirmUpdateGuild);
    buttonDisband->onClick.Add(this, &GuildSettingWindow::OnDisbandClicked);
    form->inputFieldGuildName->onEndEdit.Add(this, &GuildSettingWindow::OnNameEndEdit);
}

void GuildSettingWindow::OnPropertiesSet() {
    const GuildSettingWindowProperties& guild = Properties();
    textTitle->text = guild.title;
    form->SetData(guild);
    textGuildEditLimit->text =
        engine::FormatText(guild.numberAllowUpdate < 1 ? "Guild earning edit <color=#FF6161>{0}</color>" //
                                                       : "Guild earning edit {0}",
                           guild.numberAllowUpdate);
    buttonDisband->SetState(AbleToDisband() ? UltimateButton::State::red : UltimateButton::State::grey);
    ShowEditPeriod();
}

void GuildSettingWindow::ShowEditPeriod() {
    const GuildSettingWindowProperties& guild = Properties();
    const std::int64_t now = ServiceTime::CurrentUnixTime();
    const bool isWaiting = now < guild.startAllowUpdateTimestamp;
    const bool isOpen = !isWaiting && now < guild.endAllowUpdateTimestamp;
    if (isWaiting) {
        CountDownTo(guild.startAllowUpdateTimestamp, "Available in");
    } else if (isOpen) {
        CountDownTo(guild.endAllowUpdateTimestamp, "Expired in");
    } else {
        editPeriod.Stop();
        textGuildEditTimeLimit->text = "<color=#FF6161>00:00:00</color>";
    }

    const bool isEditable = isOpen && guild.numberAllowUpdate > 0;
    form->inputFieldGuildName->interactable = isEditable;
    form->inputGuildMasterEarnings->input->interactable = isEditable;
    form->inputFractionOwnerEarnings->input->interactable = isEditable;
    for (const auto& icon : editIcons) icon->SetActive(isEditable);
}

void GuildSettingWindow::CountDownTo(std::int64_t deadline, const std::string& title) {
    textGuildEditTimeTitle->text = title;
    editPeriod.Start(
        deadline, [this](std::int64_t left) { textGuildEditTimeLimit->text = Countdown::Clock(left); },
        [this] { ShowEditPeriod(); });
}

void GuildSettingWindow::OnNameEndEdit(const std::string& text) {
    if (!ExtensionString::Trim(text).empty()) return;
    ToastNew::Show("This input cannot be empty");
    form->inputFieldGuildName->SetText(Properties().guildName);
}

void GuildSettingWindow::OnClickConfirmUpdateGuild() {
    const std::optional<CreateGuildForm> changed = form->Accept();
    if (!changed) return;
    const auto submit = std::exchange(Properties().onSubmitUpdateGuildOnChain, {}); // a second tap finds nothing
    UI_Close();
    if (submit) submit({*changed, Properties().guildId});
}

bool GuildSettingWindow::AbleToDisband() const {
    return Properties().currentMemberCount == 0 && Properties().seatOnSelling == 0;
}

void GuildSettingWindow::OnDisbandClicked() {
    if (Properties().currentMemberCount >= 1) {
        return ToastNew::Show("You can only disband a guild when there are no members.");
    }
    if (!AbleToDisband()) {
        return ToastNew::Show("You cannot disband this guild because there is a member selling their seat.");
    }
    const auto disband = std::exchange(Properties().onDisbandGuild, {}); // a second tap finds nothing
    UI_Close();
    if (disband) disband();
}

} // namespace game
