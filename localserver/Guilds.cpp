#include "localserver/Guilds.h"

#include "localserver/Belongings.h"
#include "localserver/Find.h"
#include "localserver/Profile.h"
#include "localserver/Quests.h"
#include "localserver/Rivals.h"
#include "localserver/Routes.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

constexpr std::string_view master = "GUILD_MASTER";
constexpr std::int64_t waitAfterRefusal = day;
constexpr std::size_t longestDescription = 1000; // bytes

// Who may do what

const GuildMember& MemberOf(const Guild& guild, std::int32_t user) {
    if (const GuildMember* member = Find(guild.members, user, &GuildMember::user_id)) return *member;
    throw Refusal("Only members can do that", 400);
}

Guild& OwnGuild(Call& call) {
    Guild& guild = call.world.Edit(GuildAt(call));
    MemberOf(guild, call.Player().Id());
    return guild;
}

Guild& LedGuild(Call& call) {
    Guild& guild = call.world.Edit(GuildAt(call));
    if (MemberOf(guild, call.Player().Id()).role != master) throw Refusal("Only the guild master can do that");
    return guild;
}

const LevelUpConfig* LevelOf(World& world, std::int32_t level) {
    return Find(world.GetOffers().guilds.config.level_up_config, level, &LevelUpConfig::level);
}

std::int32_t SlotsOf(World& world, const Guild& guild) {
    const LevelUpConfig* level = LevelOf(world, guild.info.level);
    return level ? level->slot : 0;
}

// The guild

Answer GetGuild(Call& call) {
    const Guild* guild = FindGuild(call.world, call.request.Query("guild_kovex_id"));
    if (!guild) throw Refusal("There is no such guild", 404);
    return Data(Describe(call.world, *guild));
}

Answer UpdateGuild(Call& call) {
    Guild& guild = LedGuild(call);
    auto description = call.Get<std::string>("description");
    auto symbol = call.Get<std::string>("guild_symbol");
    if (description.size() > longestDescription || symbol.size() > longestDescription)
        throw Refusal("This is too long");
    guild.info.extra_data.description = description;
    guild.info.extra_data.guild_symbol = symbol;
    return Data(Describe(call.world, guild));
}

Answer Donate(Call& call) {
    Guild& guild = OwnGuild(call);
    Account& player = call.Player();
    auto item = call.Get<std::string>("item_id");
    auto amount = call.Get<std::int32_t>("amount");
    const auto* terms = Find(call.world.GetOffers().guilds.config.donate_config, item, &DonateConfig::item_id);
    if (!terms || amount < terms->quantity) throw Refusal("That can't be donated");
    std::int32_t trophies = amount / terms->quantity * std::max(1, terms->trophies);
    const LevelUpConfig* level = LevelOf(call.world, guild.info.level);
    Counter today(player, "donated", Per::Day);
    if (level && today + trophies > level->max_trophies_user_donate) throw Refusal("You have donated enough today");
    Pay(player, {{.id = ContentId(item), .amount = amount}});
    today += trophies;
    (ContentId(item) == gemItem ? guild.info.gem_donated : guild.info.coin_donated) += amount;
    GiveTrophies(call.world, player, trophies);
    CountForQuests(call.world, player,
                   ContentId(item) == gemItem ? DailyQuestType::DonateGem : DailyQuestType::DonateGold, amount);

    GameServerGuildInfo info = Describe(call.world, guild);
    DonateResultData result{.id = info.id, .name = info.name, .guild_kovex_id = info.guild_kovex_id};
    result.owner_id = info.owner_id;
    static_cast<GuildInfoExtraData&>(result.extra_data) = info.extra_data;
    result.extra_data.donate = {.date = call.world.Now(), .trophy_amount = trophies};
    result.trophy = info.trophy;
    result.coin_donated = info.coin_donated;
    result.gem_donated = info.gem_donated;
    result.level = info.level;
    result.member_count = info.member_count;
    result.rank = info.rank;
    return Data(result);
}

Answer LevelUpGuild(Call& call) {
    Guild& guild = LedGuild(call);
    const LevelUpConfig* next = LevelOf(call.world, guild.info.level + 1);
    if (!next) throw Refusal("This is the highest level");
    if (guild.info.trophy < next->trophies) throw Refusal("Not enough trophies");
    Pay(call.Player(), {{.id = gemItem, .amount = next->gem}});
    guild.info.level++;
    return Data(Describe(call.world, guild));
}

Answer GetGuildConfig(Call& call) {
    return Data(call.world.GetOffers().guilds.config);
}

// Members

Answer GetMembers(Call& call) {
    const Guild& guild = GuildAt(call);
    bool isOfficer = call.request.Query("officer") == "True";
    std::vector<GuildMemberModelData> members;
    for (const GuildMember& member : guild.members) {
        const Account* account = call.world.FindAccount(member.user_id);
        if (!account || (isOfficer && member.role != master)) continue;
        GuildMemberModelData& row = members.emplace_back();
        row.id = row.user_id = row.user.id = account->Id();
        row.role = member.role;
        row.trophy = member.trophy;
        row.user.name = NameOf(*account);
        row.user.extraData = {.nickname = account->profile.extra_data->nickname,
                              .avatar_code = account->profile.extra_data->avatar_code,
                              .guild_id = guild.info.id,
                              .guild_name = guild.info.name};
    }
    return Data(members);
}

Answer GetMember(Call& call) {
    Guild& guild = OwnGuild(call);
    const GuildMember& member = MemberOf(guild, call.Number(1));
    const Account* account = call.world.FindAccount(member.user_id);
    if (!account) throw Refusal("There is no such player", 404);
    const DataMyInfo& profile = account->profile;
    bool isMaster = MemberOf(guild, call.Player().Id()).role == master;
    return Data(GuildMemberInfo{.can_kick = isMaster && member.role != master,
                                .trophies_check = {.day_check = week, .amount = member.trophy},
                                .user = {.id = account->Id(),
                                         .name = NameOf(*account),
                                         .address = profile.address,
                                         .kovex_id = profile.kovex_id,
                                         .extra_data = {.avatar_code = profile.extra_data->avatar_code}}});
}

Answer Kick(Call& call) {
    Guild& guild = LedGuild(call);
    std::int32_t user = MemberOf(guild, call.Get<std::int32_t>("member_id")).user_id;
    if (user == call.Player().Id()) throw Refusal("The guild needs its master");
    std::erase_if(guild.members, [user](const GuildMember& member) { return member.user_id == user; });
    return Status();
}

// Requests to join

void ForgetRequest(Guild& guild, std::int32_t user) {
    std::erase_if(guild.requests, [user](const GuildUserJoinRequestData& request) { return request.id == user; });
    std::erase_if(guild.decisions, [user](const UserJoinGuildStatus& former) { return former.user_id == user; });
}

void Decide(Call& call, Guild& guild, std::int32_t user, std::string decision) {
    ForgetRequest(guild, user);
    guild.decisions.push_back({.status = std::move(decision),
                               .user_id = user,
                               .created_at = call.world.Now(),
                               .updated_at = call.world.Now()});
}

/// Who asks to join the master's guild.
std::int32_t Applicant(Call& call, const Guild& guild) {
    const auto* request = Find(guild.requests, call.Number(1), &GuildUserJoinRequestData::id);
    if (!request || !call.world.FindAccount(request->id)) throw Refusal("There is no such request", 404);
    return request->id;
}

Answer GetRequests(Call& call) {
    const Guild& guild = LedGuild(call);
    std::int32_t limit = std::clamp(call.Query("limit", 100), 1, 1000);
    std::int32_t page = std::clamp(call.Query("page", 1), 1, 1'000'000);
    return Data(GuildJoinRequestData{.total = static_cast<int>(guild.requests.size()),
                                     .users = PageOf(guild.requests, (page - 1) * limit, limit)});
}

Answer Accept(Call& call) {
    Guild& guild = LedGuild(call);
    std::int32_t user = Applicant(call, guild);
    if (GuildOf(call.world, user)) throw Refusal("This player has a guild");
    if (std::cmp_greater_equal(guild.members.size(), SlotsOf(call.world, guild))) throw Refusal("The guild is full");
    Decide(call, guild, user, "accepted");
    guild.members.push_back({.user_id = user, .role = std::string(plainMember), .since = call.world.Now()});
    return Status();
}

Answer Reject(Call& call) {
    Guild& guild = LedGuild(call);
    Decide(call, guild, Applicant(call, guild), "rejected");
    return Status();
}

Answer GetRequestStatus(Call& call) {
    const Guild& guild = GuildAt(call);
    std::int32_t user = call.Player().Id();
    UserGuildJoinRequestStatus answer;
    if (const auto* request = Find(guild.requests, user, &GuildUserJoinRequestData::id)) {
        answer.state = {.status = "pending", .user_id = user, .created_at = request->join_date};
    } else if (const auto* decision = Find(guild.decisions, user, &UserJoinGuildStatus::user_id)) {
        answer.state = *decision;
        bool isRejected = decision->status == "rejected";
        std::int64_t left = decision->updated_at + waitAfterRefusal - call.world.Now();
        answer.state->remain_time = isRejected ? std::max<std::int64_t>(0, left) : 0;
    }
    return Data(answer);
}

// Quests

Progress GuildQuestProgress(Account& player, const GuildQuestDetailData& quest) {
    return {Counter(player, "guild quest:" + quest.quest_id, Per::Day), quest.quantity};
}

Answer GetQuests(Call& call) {
    GuildAt(call);
    std::vector<GuildQuestData> quests;
    for (const GuildQuestDetailData& detail : call.world.GetOffers().guilds.quests) {
        Progress progress = GuildQuestProgress(call.Player(), detail);
        quests.push_back({.id = detail.quest_id,
                          .claimed = progress.IsClaimed(),
                          .processed = progress.Shown(),
                          .quantity = detail.quantity,
                          .ingame_event = detail.ingame_event,
                          .data_event = detail.data_event,
                          .data = detail,
                          .can_claim = progress.CanClaim()});
    }
    return Data(quests);
}

Answer ClaimQuest(Call& call) {
    OwnGuild(call);
    const auto& quests = call.world.GetOffers().guilds.quests;
    const auto* quest = Find(quests, call.Get<std::string>("quest_id"), &GuildQuestDetailData::quest_id);
    if (!quest) throw Refusal("There is no such quest", 404);
    GuildQuestProgress(call.Player(), *quest).Claim();
    Give(call.world, call.Player(), {ContentId(quest->item_id), quest->item_value, quest->item_rarity});
    Give(call.world, call.Player(), {ContentId(quest->equipment_id), quest->equipment_value, quest->equipment_rarity});
    GiveTrophies(call.world, call.Player(), quest->trophies);
    return Status();
}

// Seasons

constexpr int seasonLength = 28; // days
constexpr int seasonsPerYear = 13;

Answer GetSeasons(Call& call) {
    Season season = call.world.SeasonOf(seasonLength);
    auto date = [](std::int64_t seconds) { return DateTime(std::chrono::seconds(seconds)); };
    return Data(std::vector{GuildSeasonDataModel{.id = static_cast<std::int32_t>(season.number),
                                                 .time_start = date(season.start),
                                                 .time_end = date(season.end),
                                                 .description = "The guild with the most trophies wins.",
                                                 .name = fmt::format("Season {}", season.number % seasonsPerYear + 1),
                                                 .leaderboard_id = "trophy"}});
}

Answer GetSeasonRanking(Call& call) {
    ActivityData board;
    for (const Guild& guild : call.world.All<Guild>()) {
        for (const GuildMember& member : guild.members) {
            const Account* account = call.world.FindAccount(member.user_id);
            if (!account) continue;
            ActivityUserData& row = board.data.emplace_back();
            row.id = row.user.id = account->Id();
            row.trophy = member.trophy;
            row.guild = {.name = guild.info.name, .id = guild.info.id};
            row.user.name = NameOf(*account);
            row.user.kovex_id = account->profile.kovex_id;
            row.user.extra_data = *account->profile.extra_data;
        }
    }
    std::ranges::stable_sort(board.data, std::greater(), &ActivityUserData::trophy);
    for (std::size_t i = 0; i < board.data.size(); i++) {
        board.data[i].rank = static_cast<int>(i + 1);
        if (board.data[i].id == call.Player().Id()) board.player = board.data[i];
    }
    board.total = static_cast<int>(board.data.size());
    board.data = PageOf(board.data, call.Query("offset", 0), call.Query("limit", 100));
    return Data(board);
}

// Upkeep

void PopulateGuilds(World& world) {
    const GuildOffer& offer = world.GetOffers().guilds;
    std::vector<std::int32_t> followers; // rivals who lead no guild
    for (const Account& rival : Rivals(world)) {
        if (!Find(offer.guilds, rival.Id(), &GameServerGuildInfo::owner_id)) followers.push_back(rival.Id());
    }
    for (const GameServerGuildInfo& info : offer.guilds) {
        Guild guild{.info = info};
        guild.members.push_back({.user_id = info.owner_id, .role = std::string(master), .trophy = info.trophy});
        for (; std::ssize(guild.members) < info.member_count && !followers.empty(); followers.pop_back()) {
            guild.members.push_back({.user_id = followers.back(), .role = std::string(plainMember)});
        }
        world.Preset(std::move(guild));
    }
}

void LeaveGuilds(World& world, std::int32_t user) {
    for (const Guild& found : world.All<Guild>()) {
        Guild& guild = world.Edit(found);
        std::erase_if(guild.members, [user](const GuildMember& member) { return member.user_id == user; });
        ForgetRequest(guild, user);
    }
}

constexpr Route guildRoutes[]{
    {"GET", "v1/guild", GetGuild},
    {"GET", "v1/guild/{}/member", GetMembers},
    {"POST", "v1/guild/{}/update-info", UpdateGuild},
    {"POST", "v1/guild/{}/donate", Donate},
    {"POST", "v1/guild/{}/level-up", LevelUpGuild},
    {"GET", "v1/guild/{}/game-config", GetGuildConfig},
    {"GET", "v1/guild/{}/member-info/{}", GetMember},
    {"POST", "v1/guild/{}/kick-member", Kick},
    {"GET", "v1/guild/{}/list-request-join-guild", GetRequests},
    {"POST", "v1/guild/{}/accept-join/{}", Accept},
    {"POST", "v1/guild/{}/reject-join/{}", Reject},
    {"GET", "v1/guild/{}/request-join-status", GetRequestStatus},
    {"GET", "v1/guild/{}/quests/today", GetQuests},
    {"POST", "v1/guild/{}/quests/claim-reward", ClaimQuest},
    {"GET", "v1/guild/{}/guild-season", GetSeasons},
    {"GET", "v1/guild/{}/leaderboard", GetSeasonRanking},
};

} // namespace

Family GuildFamily() {
    return {.routes = guildRoutes, .populate = PopulateGuilds, .forget = LeaveGuilds};
}

std::vector<std::int32_t> Guild::MemberIds() const {
    std::vector<std::int32_t> ids;
    for (const GuildMember& member : members) ids.push_back(member.user_id);
    return ids;
}

const Guild* FindGuild(const World& world, std::string_view id) {
    const Guild* guild = world.Find<Guild>(id);
    return guild ? guild : world.FindBy<&Guild::PlatformId>(id);
}

const Guild* GuildOf(const World& world, std::int32_t user) {
    return world.FindBy<&Guild::MemberIds>(user);
}

const Guild& GuildAt(Call& call) {
    if (const Guild* guild = FindGuild(call.world, call.places.at(0))) return *guild;
    throw Refusal("There is no such guild", 404);
}

GameServerGuildInfo Describe(World& world, const Guild& guild) {
    GameServerGuildInfo info = guild.info;
    info.member_count = static_cast<int>(guild.members.size());
    info.rank = 1;
    for (const Guild& other : world.All<Guild>()) info.rank += other.info.trophy > guild.info.trophy;
    info.extra_data.rank = info.rank;
    info.slot = SlotsOf(world, guild);
    if (const LevelUpConfig* next = LevelOf(world, guild.info.level + 1)) info.next_level = *next;
    if (const Account* owner = world.FindAccount(guild.info.owner_id)) info.owner = {owner->Id(), NameOf(*owner)};
    return info;
}

void GiveTrophies(World& world, Account& player, std::int32_t trophies) {
    const Guild* own = GuildOf(world, player.Id());
    if (!own) return;
    Guild& guild = world.Edit(*own);
    guild.info.trophy += trophies;
    Find(guild.members, player.Id(), &GuildMember::user_id)->trophy += trophies;
}

void CountForGuild(World& world, Account& player, DailyQuestType what, std::int32_t times) {
    for (const GuildQuestDetailData& quest : world.GetOffers().guilds.quests) {
        if (quest.type == EnumName(what)) GuildQuestProgress(player, quest).Add(times);
    }
}

} // namespace localserver
