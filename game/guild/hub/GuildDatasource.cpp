/*
 * Gathers what the guild window's panels show, joining the platform's guild record with the game
 * server's record and the player's profile. Data that a panel can't do without is turned into an
 * exception when it is missing, while lesser parts fall back to a default or stay unset. Several
 * helpers are awaited only to refresh state that is read by plain calls afterwards, so the order
 * of the awaits matters.
 */
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Droppable.h"
#include "game/backend/core/Failures.h"
#include "game/guild/hub/GuildWindow.h"
#include "game/session/APIData.h"
#include "game/session/GuildViewModel.h"
#include "game/session/MyInfoViewModel.h"

#include <algorithm>
#include <set>

// What the guild window asks both services for its panels.

using engine::Task;

namespace game {
namespace {

/// The platform's record of the player's guild.
MyGuildData HeldGuild(const std::shared_ptr<MyGuildData>& guild) {
    if (!guild) throw std::runtime_error("You are in no guild");
    // Returns a copy, so the caller's data doesn't change under it if the held guild is replaced
    // during a later await.
    return *guild;
}

// Turns a missing record into an error, so callers can use the result without a null check.
std::shared_ptr<GameServerGuildInfo> Known(std::shared_ptr<GameServerGuildInfo> guild) {
    if (!guild) throw std::runtime_error("The guild can't be read right now");
    return guild;
}

Task<std::string> FetchOwnerName(GuildData guild) {
    const auto owners = co_await SdkGuildHelper::SearchUserDatas({SdkGuildHelper::GetGuildLeader(guild)});
    // Thrown so that GetGuildOwnerName can log which guild it was before it falls back.
    if (owners.empty()) throw std::runtime_error("The owner of guild " + guild._id + " has no account in the game");
    co_return SdkGuildHelper::GetUserName(owners.front());
}

} // namespace

bool GuildMemberViewData::IsMaster() const {
    return role == GuildViewModel::GUILD_MASTER;
}

Task<std::string> GetGuildOwnerName(GuildData guild) {
    // A failed search ends here: it is logged and the name becomes "New user", so a panel doesn't
    // fail for want of the owner's name.
    co_return (co_await Logged(FetchOwnerName(std::move(guild)))).value_or("New user");
}

std::shared_ptr<GuildInfoMetadata> MetadataOf(const GuildData& guild) {
    // The result is never null, and callers dereference it at once. A guild without metadata
    // counts as level 1 with the undecided rank.
    if (auto metadata = SdkGuildHelper::GetGuildMetadata(&guild)) return metadata;
    return std::make_shared<GuildInfoMetadata>(GuildInfoMetadata{.rank = SdkGuildHelper::tbdRank, .level = 1});
}

int CountMembers(const std::vector<GuildMemberModelData>& members) {
    // Banned members stay in the list but take no part in the count: five members with one banned
    // count as four.
    return static_cast<int>(
        std::ranges::count_if(members, [](const GuildMemberModelData& member) { return !member.is_banned; }));
}

Task<GuildViewDataModel> CreateGuildViewDataModel(GuildData guild) {
    // Awaited first, since the members below are asked for by the game server's own id, which only
    // this record holds.
    const auto record = Known(co_await SdkGuildHelper::GetGameServerGuildInfo(guild._id));
    const auto members = Droppable(APIManager::Data().GuildViewModel->GetGuildMember(record->id));
    const auto leader = Droppable(GetGuildOwnerName(guild));
    const auto seatOnSale = SdkGuildHelper::GetGuildBuySlotPrice(guild._id, false);
    const auto metadata = MetadataOf(guild);
    const ProfitPercentConfig earnings = guild.ProfitPercentConfig();
    // Trophies and the number of seats come from the game server's record; rank, avatar and level
    // come from the metadata and can therefore be its fallback values. The tasks made above are
    // awaited here, so a failure in one of them fails the whole model.
    co_return GuildViewDataModel{.metadata = metadata,
                                 .socialViewData = SdkGuildHelper::GetGuildVerifiedSocial(guild),
                                 .guildId = guild._id,
                                 .guildTrophy = record->trophy,
                                 .guildRank = metadata->rank,
                                 .guildAddress = guild.address,
                                 .guildName = guild.name,
                                 .guildAvatar = metadata->avatar,
                                 .guildLeader = co_await leader,
                                 .guildLevel = metadata->level,
                                 .guildMember = CountMembers(co_await members),
                                 .guildMaxMember = record->slot,
                                 .defaultSlotPrice = guild.seatPrice,
                                 .sellSlotData = co_await seatOnSale,
                                 .isCurrentGuild = SdkGuildHelper::IsInGuild(guild.address),
                                 .guildFractionOwnersEarnings = earnings.FractionsOwnerPercent,
                                 .guildMasterEarnings = earnings.GuildOwnerPercent};
}

Task<GuildViewDataModel> GuildWindow::GetMyGuildData() {
    // Works from the guild already held, whereas GetMyGuildDetailData fetches it first.
    co_return co_await CreateGuildViewDataModel(HeldGuild(SdkGuildHelper::GetMyGuild()));
}

Task<GuildOfficeDetailData> GuildWindow::GetMyGuildDetailData() {
    // Fetched before the role is read further down, as GetMyRoleInGuild is a plain call that takes
    // no guild.
    const MyGuildData guild = HeldGuild(co_await FetchMyGuild());
    const auto record = Known(co_await SdkGuildHelper::GetGameServerGuildInfo(guild._id, true));
    const auto config = co_await SdkGuildHelper::GetGuildGameConfigData(guild._id);
    const auto profile = co_await APIManager::Data().VmMyInfo->FetchMyInfo();
    co_await SdkGuildHelper::FetchOnlineMembers();
    const ProfitPercentConfig earnings = guild.ProfitPercentConfig();

    GuildOfficeDetailData detail{.gameServerGuildInfo = record,
                                 .metadata = MetadataOf(guild),
                                 .verifySocialData = SdkGuildHelper::GetGuildVerifiedSocial(guild),
                                 .guildId = guild._id,
                                 .guildName = guild.name,
                                 .defaultGuildPrice = guild.seatPrice,
                                 .maxMember = record->slot,
                                 .numberAllowUpdate = guild.numberAllowUpdate,
                                 .startAllowUpdateTimestamp = guild.startAllowUpdateTimestamp,
                                 .endAllowUpdateTimestamp = guild.endAllowUpdateTimestamp,
                                 .guildRole = SdkGuildHelper::GetMyRoleInGuild(),
                                 .guildFractionOwnersEarnings = earnings.FractionsOwnerPercent,
                                 .guildMasterEarnings = earnings.GuildOwnerPercent,
                                 .guildSeatOwnerEarnings = earnings.SeatsOwnerPercent()};
    // Neither the profile nor its guild part is required here. Without them the donated trophies
    // keep their default.
    if (profile && profile->user_guild_profile) {
        detail.todayDonatedTrophies = profile->user_guild_profile->extra_data.donate.trophy_amount;
    }
    if (config) {
        // The entry is found by its level and not by its index, so the order of the configuration
        // doesn't matter. A level that isn't listed leaves the default configuration in place.
        const auto level = std::ranges::find(config->level_up_config, record->level, &LevelUpConfig::level);
        if (level != config->level_up_config.end()) detail.currentGuildLevelConfig = *level;
    }
    detail.guildMaster = co_await GetGuildOwnerName(guild);
    detail.buySlotPrice = co_await SdkGuildHelper::GetGuildBuySlotPrice(guild._id, false);
    co_return detail;
}

Task<GuildUserProfileDetailDataModel> GuildWindow::GetUserProfile() {
    // Must come before GetTotalShares and GetUniqueGuildShares, which are read below without
    // waiting.
    co_await SdkGuildHelper::FetchBoughtGuildShares();
    const auto guild = co_await FetchMyGuild();
    const auto profile = co_await APIManager::Data().VmMyInfo->FetchMyInfo();
    // Unlike in the guild's details, the profile is essential here, as the id, name and avatar
    // come from it.
    if (!profile) throw std::runtime_error("Your profile can't be read right now");
    GuildUserProfileDetailDataModel detail{.userId = profile->kovex_id,
                                           .userAvatarUrl = SdkGuildHelper::GetUserAvatarUrl(*profile),
                                           .userName = profile->GetName(),
                                           .totalShares = SdkGuildHelper::GetTotalShares(),
                                           .uniqueShares = SdkGuildHelper::GetUniqueGuildShares(),
                                           .isInGuild = guild != nullptr};
    // Being in no guild is a normal result, not an error: the share counts are filled in, and
    // myGuildData stays unset.
    if (!guild) co_return detail;

    // The game server's record isn't passed through Known here, so it can be null, and whoever
    // reads it must check.
    detail.myGuildData = std::make_shared<UserProfileMyGuildData>(
        UserProfileMyGuildData{.gameServerGuildInfo = co_await SdkGuildHelper::GetGameServerGuildInfo(guild->_id),
                               .guildId = guild->_id,
                               .guildAvatar = MetadataOf(*guild)->avatar,
                               .guildName = guild->name,
                               .guildRole = SdkGuildHelper::GetMyRoleInGuild(),
                               .currentUserCount = guild->UserCount(),
                               .maxUserCount = guild->maxMembers});
    // Trophies and join time stay at their defaults if the profile has no guild part yet.
    if (const auto& membership = profile->user_guild_profile) {
        detail.trophies = membership->trophy;
        detail.joinTime = membership->extra_data.join_time;
    }
    co_return detail;
}

Task<std::vector<GuildMemberViewData>> GuildWindow::GetGuildMembers(std::string guildId, bool isInThisGuild) {
    // An empty id stands for the player's own guild.
    if (guildId.empty()) guildId = SdkGuildHelper::GetMyGuildId();
    const auto record = Known(co_await SdkGuildHelper::GetGameServerGuildInfo(guildId, true));
    const auto members = co_await APIManager::Data().GuildViewModel->GetGuildMember(record->id);

    // Three services know a member by three ids: the account's is what joins them.
    // Who has just joined can be made the master at once, so the player's own guild is asked for anew.
    const std::vector<QuorrentTechUser> platformUsers =
        co_await SdkGuildHelper::GetUsersOfGuild(guildId, isInThisGuild);
    // Collects the account ids to search for. The search is what links an account to a game user,
    // so an account left out here can't be matched to a member below.
    std::vector<std::string> accounts;
    for (const QuorrentTechUser& user : platformUsers) accounts.push_back(user.userId);
    std::set<std::string> online;
    if (isInThisGuild) {
        co_await SdkGuildHelper::FetchOnlineMembers();
        online.insert(SdkGuildHelper::onlineMembers().begin(), SdkGuildHelper::onlineMembers().end());
        // Online accounts are added as well, so that a member missing from the platform's list can
        // still be matched. The same account may then be in the list twice, which does no harm:
        // emplace below keeps the first entry for a game user.
        accounts.insert(accounts.end(), online.begin(), online.end());
    }
    // Leads from the id in the member list to the account id. A member with user_id 7 finds the
    // account "a" here; "a" is then looked up among the online accounts and among the platform's
    // users, whose _id goes into the row.
    std::map<std::int32_t, std::string> accountOf; // by game user
    for (const SearchedUserData& user : co_await SdkGuildHelper::SearchUserDatas(accounts)) {
        accountOf.emplace(user.id, user.kovex_id);
    }

    std::vector<GuildMemberViewData> rows;
    for (const GuildMemberModelData& member : members) {
        GuildMemberViewData& row = rows.emplace_back(GuildMemberViewData{member});
        const auto account = accountOf.find(member.user_id);
        // The row has been added already, so a member without a known account is still listed, in
        // the same place, but without online state or platform id.
        if (account == accountOf.end()) continue;
        // For another guild the online set is left empty, so its members are not marked as online.
        row.isOnline = online.contains(account->second);
        const auto user = std::ranges::find(platformUsers, account->second, &QuorrentTechUser::userId);
        if (user != platformUsers.end()) row.quorrent_id = user->_id;
    }
    co_return rows;
}

} // namespace game
