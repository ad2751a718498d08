#include "localserver/Find.h"
#include "localserver/Guilds.h"
#include "localserver/Profile.h"
#include "localserver/Quests.h"
#include "localserver/Routes.h"
#include "localserver/Runs.h"
#include "localserver/Scores.h"

// Bosses that the members of a guild fight together. Each week they are back as new.

using namespace engine;
using namespace game;

namespace localserver {
namespace {

struct Boss {
    const BossData& data;
    const GuildBossConfig& config;
    std::int32_t id = 0; // of the fight
};

std::vector<Boss> Bosses(World& world) {
    const GuildOffer& offer = world.GetOffers().guilds;
    std::vector<Boss> bosses;
    for (const BossData& data : offer.bosses) {
        const auto* config = Find(offer.bossConfigs, data.boss_id, &GuildBossConfig::boss_id);
        if (config) bosses.push_back({data, *config, static_cast<std::int32_t>(bosses.size() + 1)});
    }
    return bosses;
}

Boss BossIn(World& world, std::int32_t dungeon) {
    for (const Boss& boss : Bosses(world)) {
        if (boss.config.dungeon_id == dungeon) return boss;
    }
    throw Refusal("There is no boss", 404);
}

/// This week's fight.
GuildFight& FightOf(World& world, Guild& guild, const Boss& boss) {
    GuildFight* fight = Find(guild.fights, boss.data.boss_id, &GuildFight::boss_id);
    if (!fight) fight = &guild.fights.emplace_back(GuildFight{.boss_id = boss.data.boss_id, .week = -1});
    std::int64_t now = world.ThisWeek().number;
    if (fight->week != now) *fight = {.boss_id = boss.data.boss_id, .week = now, .hp = boss.config.hp};
    return *fight;
}

std::string BoardOf(World& world, const Guild& guild, const Boss& boss) {
    return fmt::format("guild:{}:{}:{}", guild.info.id, boss.data.boss_id, world.ThisWeek().number);
}

std::int32_t& PlaysOf(World& world, Account& player, const Boss& boss) {
    return world.CountOf(player, "guild boss:" + boss.data.boss_id, world.Today());
}

/// The members' damage, the most first. Rivals don't fight here.
std::vector<GuildBossLeaderboardRecord> DamageOf(World& world, const Guild& guild, const Boss& boss) {
    std::vector<GuildBossLeaderboardRecord> rows;
    for (const GuildMember& member : guild.members) {
        const Score* score = ScoreOf(world, BoardOf(world, guild, boss), member.user_id);
        const Account* account = score ? world.FindAccount(member.user_id) : nullptr;
        if (!account) continue;
        rows.push_back({.guild_id = guild.info.id,
                        .total_damage = static_cast<std::int32_t>(score->value),
                        .user = {.id = account->Id(),
                                 .name = NameOf(*account),
                                 .extra_data = {.avatar_code = account->profile.extra_data->avatar_code}}});
    }
    std::ranges::stable_sort(rows, std::greater(), &GuildBossLeaderboardRecord::total_damage);
    for (std::size_t i = 0; i < rows.size(); i++) rows[i].rank = static_cast<int>(i + 1);
    return rows;
}

Answer GetBosses(Call& call) {
    Guild& guild = GuildAt(call);
    Season season = call.world.ThisWeek();
    GuildBossData answer;
    for (const Boss& boss : Bosses(call.world)) {
        answer.boss_datas.push_back(boss.data);
        answer.guild_boss_play_count.data.push_back({boss.id, PlaysOf(call.world, call.Player(), boss)});
        GuildBossDataInfo& info = answer.guild_boss.emplace_back();
        info.id = boss.id;
        info.guild_id = guild.info.id;
        info.dungeon_id = boss.config.dungeon_id;
        info.hp = FightOf(call.world, guild, boss).hp;
        info.date = season.start;
        info.latest = true;
        info.time_remain = season.gone - call.world.Now();
        info.extra_data.max_hp = boss.config.hp;
        info.extra_data.boss_id = boss.data.boss_id;
        info.extra_data.reset_at = season.gone;
        info.extra_data.level_unlock = boss.data.unlock_level_guild;
        std::vector<GuildBossLeaderboardRecord> rows = DamageOf(call.world, guild, boss);
        if (rows.empty()) continue;
        const GuildBossRankUser& best = rows[0].user;
        info.extra_data.top = {best.id, best.name, rows[0].total_damage, best.extra_data.avatar_code};
    }
    return Data(answer);
}

Answer GetRanking(Call& call) {
    const Guild& guild = GuildAt(call);
    Boss boss = BossIn(call.world, call.Query("dungeon_id", 0));
    GuildBossLeaderboardData answer{.leaderboard = DamageOf(call.world, guild, boss), .boss_config = boss.config};
    for (const GuildBossRewardData& reward : call.world.GetOffers().guilds.bossRewards) {
        if (reward.bossID == boss.data.boss_id) answer.reward_config.push_back(reward);
    }
    return Data(answer);
}

Answer Start(Call& call) {
    Account& player = call.Player();
    Guild* guild = call.world.GuildOf(player.Id());
    if (!guild) throw Refusal("You have no guild");
    Boss boss = BossIn(call.world, call.Get<std::int32_t>("dungeon_id"));
    if (guild->info.level < boss.data.unlock_level_guild) throw Refusal("Your guild can't fight this boss yet");
    if (FightOf(call.world, *guild, boss).hp <= 0) throw Refusal("The boss is defeated");
    std::int32_t& plays = PlaysOf(call.world, player, boss);
    if (plays >= boss.data.limit_per_day) throw Refusal("No plays left today");
    plays++;
    CountForQuests(call.world, player, DailyQuestType::GuildBoss);
    const Run& run =
        StartRun(call.world, player,
                 {.kind = RunKind::GuildBoss, .dungeon_id = boss.config.dungeon_id, .subject = boss.data.boss_id});
    return Data(GuildNewBossGameData{
        .id = run.id, .guild_boss_id = boss.id, .guild_id = guild->info.id, .user_id = player.Id()});
}

Answer End(Call& call) {
    Account& player = call.Player();
    auto damage = call.Get<std::int32_t>("damage");
    Run& run = ReportedRun(call, RunKind::GuildBoss,
                           fmt::format("end-game-guild-boss:{}:{}", call.Get<std::int32_t>("game_id"), damage));
    Boss boss = BossIn(call.world, run.dungeon_id);
    run.ended = true;
    GuildEndGameBossData answer{.id = run.id, .user_id = player.Id(), .guild_boss_id = boss.id, .ended = true};
    Guild* guild = call.world.GuildOf(player.Id());
    if (!guild) return Data(answer);

    GuildFight& fight = FightOf(call.world, *guild, boss);
    answer.guild_id = guild->info.id;
    answer.damage = std::clamp(damage, 0, fight.hp);
    fight.hp -= answer.damage;
    AddDamage(call.world, BoardOf(call.world, *guild, boss), player, answer.damage);
    if (fight.hp == 0 && answer.damage > 0) GiveTrophies(call.world, player, boss.config.kill_boss_trophies);
    return Data(answer);
}

constexpr Route routes[]{
    {"GET", "v1/guild/{}/boss", GetBosses},
    {"GET", "v1/guild/{}/boss-leaderboard", GetRanking},
    {"POST", "v2/game/new-game-guild-boss", Start},
    {"POST", "v2/game/end-game-guild-boss", End},
};

} // namespace

std::span<const Route> GuildBossRoutes() {
    return routes;
}

} // namespace localserver
