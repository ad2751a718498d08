#include "game/guild/browser/GuildBrowserItem.h"

#include "game/backend/core/Failures.h"

using namespace engine;

namespace game {

void GuildBrowserItem::OnCreated() {
    buttonSelect->onClick.Add(this, [this] { onSelect.Post(); });
}

void GuildBrowserItem::ApplyData(Task<GuildViewDataModel> guild) {
    loadingObject->SetActive(true);
    Start(ShowWhenKnown(std::move(guild), loading.Restart()));
}

Task<> GuildBrowserItem::ShowWhenKnown(Task<GuildViewDataModel> guild, CancelToken replaced) {
    const auto known = co_await Logged(guild);
    if (!known || replaced.IsCancelled()) co_return;
    ShowGuild(*known);
    loadingObject->SetActive(false);
}

void GuildBrowserItem::ShowGuild(const GuildViewDataModel& guild) {
    rankComponent->SetRank(guild.guildRank == SdkGuildHelper::tbdRank ? -1 : guild.guildRank);
    guild.isCurrentGuild ? itemTheme->SetSpecial() : itemTheme->SetNormalTheme();
    textGuildName->text = guild.guildName;
    textGuildLeader->text = guild.guildLeader;
    textGuildLevel->text = fmt::format("Level {}", guild.guildLevel);
    textGuildMember->text = fmt::format("{}/{}", guild.guildMember, guild.guildMaxMember);
    textGuildMember->color = guild.guildMember < guild.guildMaxMember ? normalMemberGuildColor : fullMemberGuildColor;
    textGuildTrophies->SetNumber(guild.guildTrophy);
    avatarComponent->ApplyImageIcon(SdkGuildHelper::GetGuildIconPath(guild.guildAvatar));
    avatarComponent->ShowFrameLevel(guild.guildLevel);
}

} // namespace game
