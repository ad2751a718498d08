#include "game/guild/seasons/GuildSeasonRows.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/extensions/ExtensionCurrency.h"
#include "game/guild/hub/IGuildDatasource.h"
#include "game/session/APIData.h"
#include "game/session/GuildViewModel.h"

using namespace engine;

namespace game {

void ItemUIRowGuildActivity::LoadData(const ActivityUserData& entry) {
    SetItemRank(entry.rank);
    txtName->text = entry.user.name.empty() ? fmt::format("User {}", entry.user.id) : entry.user.name;
    txtGuildName->text = entry.guild.name;
    txtTrophies->text = ExtensionCurrency::FormatWithCommas(entry.trophy);
    avatarComponent->ApplyImageIcon(SdkGuildHelper::GetUserAvatarUrl(entry.user.extra_data.avatar_code));
}

void ItemUIRowGuildSeason::LoadData(const GuildScoreData& entry) {
    const GuildData guild = entry.guild ? *entry.guild : GuildData{};
    const auto metadata = MetadataOf(guild);
    SetItemRank(-1);
    txtGuildName->text = guild.name;
    txtGuildMaster->text = "";
    txtLevel->text = fmt::format("Level {}", metadata->level);
    txtMember->text = txtTrophies->text = "--";
    avatarComponent->ShowFrameLevel(metadata->level);
    avatarComponent->ApplyImageIcon(SdkGuildHelper::GetGuildIconPath(metadata->avatar));
    Start(ShowMaster(guild));
    Start(Logged(ShowDetails(guild)));
}

Task<> ItemUIRowGuildSeason::ShowMaster(GuildData guild) {
    const auto masters = co_await Logged(SdkGuildHelper::SearchUserDatas({SdkGuildHelper::GetGuildLeader(guild)}));
    const bool isKnown = masters && !masters->empty();
    txtGuildMaster->text = isKnown ? SdkGuildHelper::GetUserName(masters->front()) : "Undefined";
}

Task<> ItemUIRowGuildSeason::ShowDetails(GuildData guild) {
    const auto record = co_await SdkGuildHelper::GetGameServerGuildInfo(guild._id);
    if (!record) co_return;
    txtTrophies->text = ExtensionCurrency::FormatWithCommas(record->trophy);
    ShowRecord(*record);
    txtMember->text = fmt::format("{}/{}", co_await CountSeats(guild), record->slot);
}

Task<int> ItemUIRowGuildSeason::CountSeats(GuildData guild) {
    co_return CountMembers(co_await APIManager::Data().GuildViewModel->GetGuildMember(guild._id));
}

Task<int> ItemUIGuildSeasonEndRow::CountSeats(GuildData guild) {
    co_return guild.userCount;
}

void ItemUIGuildSeasonEndRow::ShowRecord(const GameServerGuildInfo& record) {
    SetItemRank(record.rank);
}

} // namespace game
