#include "game/guild/hub/GuildInfoWindows.h"

#include "engine/data/TextFormat.h"

namespace game {

// The player's own guild

void GuildInformationWindow::AddListeners() {
    btnClose->onClick.Add(this, &GuildInformationWindow::UI_Close);
}

void GuildInformationWindow::OnPropertiesSet() {
    const GuildInformationWindowProperties& guild = Properties();
    const double seats = 100 - (guild.guildMasterEarning + guild.guildFractionOwnerEarnings);
    guildAvatarComponent->ApplyImageIcon(SdkGuildHelper::GetGuildIconPath(guild.avatarCode));
    guildAvatarComponent->ShowFrameLevel(guild.guildLevel);
    textGuildName->text = guild.guildName;
    textGuildDescription->text = guild.guildDescription;
    textGuildMasterEarnings->text = SdkGuildHelper::FormatPercentInput(static_cast<float>(guild.guildMasterEarning));
    textFractionOwnerEarnings->text =
        SdkGuildHelper::FormatPercentInput(static_cast<float>(guild.guildFractionOwnerEarnings));
    textSeatOwnerEarnings->text = SdkGuildHelper::FormatPercentInput(static_cast<float>(seats));
    textSlotPrice->text = SdkGuildHelper::FormatSeatPrice(guild.guildSeatPrice);
}

// Any guild

void GuildInfoWindow::AddListeners() {
    buttonClose->onClick.Add(this, &GuildInfoWindow::UI_Close);
}

void GuildInfoWindow::OnPropertiesSet() {
    using enum SdkGuildHelper::GuildRole;
    const GuildInfoWindowProperties& guild = Properties();
    guildIcon->ApplyImageIcon(SdkGuildHelper::GetGuildIconPath(guild.guildIconPath));
    guildIcon->ShowFrameLevel(guild.guildLevel);
    textGuildName->text = guild.guildName;
    textGuildLevel->SetNumber(guild.guildLevel);
    guildLevelProgressBar->fill =
        guild.guildMaxExp == 0 ? 0 : static_cast<float>(guild.guildCurrentExp) / static_cast<float>(guild.guildMaxExp);
    textGuildDescription->text = guild.guildDescription;
    textGuildRank->text = guild.guildRank == 0 ? "--" : std::to_string(guild.guildRank);
    textGuildMember->text = engine::FormatText("{0}/{1}", guild.guildCurrentMember, guild.guildMaxMember);
    textShare->text = engine::FormatText("${0}", guild.guildSharePrice);
    textSlot->text = engine::FormatText("${0}", guild.guildSlotPrice);
    buttonBuyShare->GetObject().SetActive(guild.guildRole != Leader);
    buttonBuySlot->GetObject().SetActive(guild.guildRole == Guest);
}

} // namespace game
