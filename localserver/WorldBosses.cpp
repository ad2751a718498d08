#include "localserver/Belongings.h"
#include "localserver/Find.h"
#include "localserver/GuildHistory.h"
#include "localserver/Leases.h"
#include "localserver/Profile.h"
#include "localserver/Rivals.h"
#include "localserver/Routes.h"
#include "localserver/Runs.h"
#include "localserver/Scores.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

WorldBossSeasonData ThisSeason(const World& world) {
    Season season = world.ThisWeek();
    WorldBossSeasonData data = world.GetOffers().events.season;
    data.id = static_cast<std::int32_t>(season.number);
    data.code = fmt::format("{}-{}", data.code, season.number);
    data.time_start = data.show_time_start = static_cast<std::int32_t>(season.start);
    data.time_end = static_cast<std::int32_t>(season.end);
    data.show_time_end = static_cast<std::int32_t>(season.gone);
    return data;
}

const WorldBossConfigModel& BossOf(const World& world, std::int32_t id) {
    const auto* boss = Find(world.GetOffers().events.bosses, id, &WorldBossConfigModel::id);
    if (!boss) throw Refusal("There is no such boss", 404);
    return *boss;
}

Board WorldBossBoard(const World& world, const WorldBossConfigModel& boss) {
    // The best rivals have fought all week, so one fight doesn't pass them. However many rivals there are, together
    // they leave most of the boss to the players.
    auto rivals = static_cast<float>(std::max<std::size_t>(200, Rivals(world).size()));
    return {.id = fmt::format("boss:{}:{}", boss.id, ThisSeason(world).code),
            .usual = static_cast<std::int64_t>(7 * boss.hp / rivals),
            .steepness = 5};
}

Counter WorldBossPlaysOf(Account& player) {
    return Counter(player, "world boss", Per::Day);
}

WorldBossModel DescribeWorldBoss(const World& world, const WorldBossConfigModel& boss) {
    Season season = world.ThisWeek();
    std::vector<Place> ranking = Ranking(world, WorldBossBoard(world, boss));
    std::int64_t damage = 0;
    for (const Place& place : ranking) damage += place.score.value;
    WorldBossModel model{.id = boss.id, .dungeon_id = boss.dungeon_i_d, .latest = true, .order = boss.order};
    model.hp = std::max(0.f, boss.hp - static_cast<float>(damage));
    model.is_dead = model.hp == 0;
    model.date = static_cast<std::int32_t>(season.start);
    model.code = boss.code;
    model.time_remain = static_cast<std::int32_t>(std::max<std::int64_t>(0, season.end - world.Now()));
    model.extra_data = {.max_hp = boss.hp,
                        .boss_id = boss.id,
                        .reset_at = static_cast<std::int32_t>(season.gone),
                        .boss_name = boss.boss_name,
                        .limit_per_day = boss.limit_per_day};
    if (!ranking.empty()) {
        const Account& best = *ranking[0].account;
        model.extra_data.top = {best.Id(), NameOf(best), static_cast<float>(ranking[0].score.value)};
    }
    return model;
}

/// A boss with a lock description sleeps until all bosses before it are defeated.
bool IsLocked(const World& world, const WorldBossConfigModel& boss) {
    if (boss.lock_description.empty()) return false;
    return std::ranges::any_of(world.GetOffers().events.bosses, [&](const WorldBossConfigModel& other) {
        return other.order < boss.order && !DescribeWorldBoss(world, other).is_dead;
    });
}

Answer GetSeason(Call& call) {
    return Data(WorldBossSeasonModel{.season = std::make_shared<WorldBossSeasonData>(ThisSeason(call.world))});
}

Answer GetWorldBosses(Call& call) {
    if (call.places[0] != ThisSeason(call.world).code) throw Refusal("This season is over", 404);
    WorldBossListModel list{.all_boss = call.world.GetOffers().events.bosses};
    for (const WorldBossConfigModel& boss : list.all_boss) {
        if (!IsLocked(call.world, boss)) list.current_bosses.push_back(DescribeWorldBoss(call.world, boss));
    }
    list.user_data = {.date = call.world.Today() * day, .count = WorldBossPlaysOf(call.Player())};
    return Data(list);
}

Answer StartWorldBoss(Call& call) {
    Account& player = call.Player();
    WorldBossSeasonData season = ThisSeason(call.world);
    if (call.Get<std::string>("code") != season.code || call.world.Now() > season.time_end) {
        throw Refusal("This season is over");
    }
    const WorldBossConfigModel& boss = BossOf(call.world, call.Get<std::int32_t>("boss_id"));
    if (IsLocked(call.world, boss)) throw Refusal("The boss is still locked");
    if (DescribeWorldBoss(call.world, boss).is_dead) throw Refusal("The boss is defeated");
    if (WorldBossPlaysOf(player) >= boss.limit_per_day) throw Refusal("No plays left today");
    Pay(player, {{.id = ContentId(season.play_cost_item), .amount = season.play_cost_item_amount}});
    WorldBossPlaysOf(player)++;
    const Run& run =
        StartRun(call.world, player,
                 {.kind = RunKind::WorldBoss, .dungeon_id = boss.dungeon_i_d, .subject = std::to_string(boss.id)});
    return Data(WorldBossGameModel{.id = run.id, .world_boss_id = boss.id, .user_id = player.Id()});
}

Answer EndWorldBoss(Call& call) {
    Account& player = call.Player();
    auto damage = call.Get<std::int32_t>("damage");
    auto hero = call.Get<std::int32_t>("hero_id");
    Run& run = ReportedRun(call, RunKind::WorldBoss,
                           fmt::format("end-game-world-boss:{}:{}", call.Get<std::int32_t>("game_id"), damage));
    const WorldBossConfigModel& boss = BossOf(call.world, ContentId(run.subject));
    run.ended = true;
    // Others may have done the rest meanwhile.
    std::int64_t counted =
        std::clamp<std::int64_t>(damage, 0, static_cast<std::int64_t>(DescribeWorldBoss(call.world, boss).hp));
    AddToScore(call.world, WorldBossBoard(call.world, boss), player, counted, hero);
    return Data(WorldBossGameModel{.id = run.id,
                                   .damage = static_cast<std::int32_t>(counted),
                                   .ended = true,
                                   .world_boss_id = boss.id,
                                   .user_id = player.Id()});
}

// Players

WorldBossPersonalLeaderboardReward RewardOfRank(const World& world, std::int32_t rank) {
    for (const auto& reward : world.GetOffers().events.bossRewards) {
        if (CoversRank(reward.rank, rank)) return reward;
    }
    return {};
}

std::vector<WorldBossPersonalLeaderboardRankData> PlayersAgainst(const World& world, const WorldBossConfigModel& boss) {
    std::vector<WorldBossPersonalLeaderboardRankData> rows;
    for (const Place& place : Ranking(world, WorldBossBoard(world, boss))) {
        const DataMyInfo::ExtraData& extra = *place.account->profile.extra_data;
        WorldBossPersonalLeaderboardRankData& row = rows.emplace_back();
        row.id = row.user_id = row.user.id = place.account->Id();
        row.total_damage = static_cast<std::int32_t>(place.score.value);
        row.world_boss_id = boss.id;
        row.claimed = place.score.claimed;
        row.hero_id = place.score.hero_id;
        row.user.name = NameOf(*place.account);
        row.user.extra_data = {extra.nickname, extra.avatar_code, extra.leaderboard_intro};
        row.rank = place.rank;
        row.reward = RewardOfRank(world, place.rank);
        if (const Guild* guild = GuildOf(world, place.account->Id())) {
            row.guild_id = row.guild.id = guild->info.id;
            row.guild.name = guild->info.name;
            row.guild.level = guild->info.level;
            row.guild.extra_data = {guild->info.extra_data.description, guild->info.extra_data.guild_symbol};
        }
    }
    return rows;
}

Answer GetPlayers(Call& call) {
    WorldBossPersonalLeaderboardModel board{.ranks = PlayersAgainst(call.world, BossOf(call.world, call.Number(0)))};
    const auto* own = Find(board.ranks, call.Player().Id(), &WorldBossPersonalLeaderboardRankData::user_id);
    if (own) board.userRank = *own;
    return Data(board);
}

bool IsOver(const World& world) {
    return world.Now() > world.ThisWeek().end;
}

Answer GetPlayerReward(Call& call) {
    auto rows = PlayersAgainst(call.world, BossOf(call.world, call.Number(0)));
    const auto* own = Find(rows, call.Player().Id(), &WorldBossPersonalLeaderboardRankData::user_id);
    if (!own) return Data(WorldBossPersonalRewardModel{});
    WorldBossPersonalRewardModel answer{.rank = own->rank, .reward = own->reward};
    answer.user_data.id = answer.user_data.user_id = own->user_id;
    answer.user_data.total_damage = own->total_damage;
    answer.user_data.world_boss_id = own->world_boss_id;
    answer.user_data.claimed = own->claimed;
    answer.user_data.user = own->user;
    answer.user_data.hero_id = own->hero_id;
    answer.user_data.hero = HeroCell(call.world, call.Player(), own->hero_id);
    answer.show_claim = IsOver(call.world) && !own->claimed;
    return Data(answer);
}

Answer ClaimPlayerReward(Call& call) {
    const WorldBossConfigModel& boss = BossOf(call.world, call.Number(0));
    auto rows = PlayersAgainst(call.world, boss);
    const auto* own = Find(rows, call.Player().Id(), &WorldBossPersonalLeaderboardRankData::user_id);
    if (!own || own->claimed || !IsOver(call.world)) throw Refusal("There is nothing to claim");
    call.world.Edit(*ScoreOf(call.world, WorldBossBoard(call.world, boss).id, call.playerId)).claimed = true;
    for (auto& rewards : {own->reward.GetItemRewards(), own->reward.GetEquipmentRewards()}) {
        for (const RankingRewardItemModel& item : rewards) {
            Give(call.world, call.Player(), {ContentId(item.itemId), item.itemCount, item.rarity});
        }
    }
    GiveEventTrophies(call.world, call.Player(), own->reward.trophies, "World Boss");
    return Status();
}

// Guilds

std::vector<WorldBossGuildLeaderboardRankData> GuildsAgainst(const World& world, const WorldBossConfigModel& boss) {
    std::vector<WorldBossGuildLeaderboardRankData> rows;
    std::map<std::string, std::int64_t> damageByGuild;
    for (const Place& place : Ranking(world, WorldBossBoard(world, boss))) {
        if (const Guild* guild = GuildOf(world, place.account->Id())) damageByGuild[guild->Key()] += place.score.value;
    }
    for (const auto& [guild, damage] : damageByGuild) {
        if (damage == 0) continue;
        GameServerGuildInfo info = Describe(world, *world.Find<Guild>(guild));
        WorldBossGuildLeaderboardRankData& row = rows.emplace_back();
        row.guild_id = row.guild.id = info.id;
        row.max_total_damage = static_cast<std::int32_t>(damage);
        row.guild.name = info.name;
        row.guild.level = info.level;
        row.guild.rank = info.rank;
        row.guild.extra_data = {info.extra_data.description, info.extra_data.guild_symbol,
                                info.extra_data.contract_address};
        row.guild.owner = {info.owner.name};
    }
    std::ranges::stable_sort(rows, std::greater(), &WorldBossGuildLeaderboardRankData::max_total_damage);
    for (std::size_t i = 0; i < rows.size(); i++) {
        rows[i].rank = static_cast<int>(i + 1);
        WorldBossPersonalLeaderboardReward reward = RewardOfRank(world, rows[i].rank);
        rows[i].reward = {reward.id, reward.rank, reward.trophies, reward.boss_order};
    }
    return rows;
}

/// The row of the player's guild.
std::optional<WorldBossGuildLeaderboardRankData> OwnGuildRank(Call& call, const WorldBossConfigModel& boss) {
    const Guild* guild = GuildOf(call.world, call.Player().Id());
    auto rows = GuildsAgainst(call.world, boss);
    const auto* own = guild ? Find(rows, guild->info.id, &WorldBossGuildLeaderboardRankData::guild_id) : nullptr;
    return own ? std::optional(*own) : std::nullopt;
}

Counter GuildClaims(Call& call, const WorldBossConfigModel& boss) {
    return Counter(call.Player(), "guild claim:" + WorldBossBoard(call.world, boss).id, Per::Week);
}

/// Only the master claims for a guild, or each member would bring the trophies again.
bool CanClaimForGuild(Call& call, const WorldBossConfigModel& boss) {
    const Guild* guild = GuildOf(call.world, call.playerId);
    return guild && guild->info.owner_id == call.playerId && IsOver(call.world) && GuildClaims(call, boss) == 0;
}

Answer GetGuilds(Call& call) {
    const WorldBossConfigModel& boss = BossOf(call.world, call.Number(0));
    return Data(WorldBossGuildLeaderboardModel{.ranks = GuildsAgainst(call.world, boss),
                                               .guildRank = OwnGuildRank(call, boss)});
}

Answer GetGuildReward(Call& call) {
    const WorldBossConfigModel& boss = BossOf(call.world, call.Number(0));
    auto own = OwnGuildRank(call, boss);
    if (!own) return Data(WorldBossGuildRewardModel{});
    WorldBossGuildRewardModel answer{.rank = own->rank};
    answer.reward = {own->reward.id, own->reward.rank, own->reward.trophies, own->reward.boss_order};
    answer.guild_data.id = own->guild.id;
    answer.guild_data.name = own->guild.name;
    answer.guild_data.level = own->guild.level;
    answer.guild_data.rank = own->guild.rank;
    answer.guild_data.extra_data.guild_symbol = own->guild.extra_data.guild_symbol;
    answer.show_claim = CanClaimForGuild(call, boss);
    return Data(answer);
}

Answer ClaimGuildReward(Call& call) {
    const WorldBossConfigModel& boss = BossOf(call.world, call.Number(0));
    auto own = OwnGuildRank(call, boss);
    if (!own || !CanClaimForGuild(call, boss)) throw Refusal("There is nothing to claim");
    GuildClaims(call, boss) = 1;
    GiveEventTrophies(call.world, call.Player(), own->reward.trophies, "World Boss", own->rank);
    return Status();
}

constexpr Route worldBossRoutes[]{
    {"GET", "v2/world-boss/season", GetSeason},
    {"GET", "v2/world-boss/list/{}", GetWorldBosses},
    {"POST", "v2/world-boss/new-game", StartWorldBoss},
    {"POST", "v2/world-boss/end-game", EndWorldBoss},
    {"GET", "v2/world-boss/rank/personal/{}", GetPlayers},
    {"GET", "v2/world-boss/rank/personal-info/{}", GetPlayerReward},
    {"POST", "v2/world-boss/rank/personal/claim/{}", ClaimPlayerReward},
    {"GET", "v2/world-boss/rank/guild/{}", GetGuilds},
    {"GET", "v2/world-boss/rank/guild-info/{}", GetGuildReward},
    {"POST", "v2/world-boss/rank/guild/claim/{}", ClaimGuildReward},
};

} // namespace

Family WorldBossFamily() {
    return {.routes = worldBossRoutes};
}

} // namespace localserver
