#include "localserver/Find.h"
#include "localserver/GuildHistory.h"
#include "localserver/Mailbox.h"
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

/// The latest fight of a guild against a boss.
struct GuildFight {
    std::string guild_id;
    std::string boss_id;
    std::int64_t week = 0;
    std::int32_t hp = 0;
    REFLECT(GuildFight, guild_id, boss_id, week, hp)

    static constexpr std::string_view table = "guild_fights";
    std::string Key() const { return guild_id + "/" + boss_id; }
};

struct Boss {
    const BossData& data;
    const GuildBossConfig& config;
    std::int32_t id = 0; // of the fight
    std::int64_t week = 0;
};

/// As they are this week.
std::vector<Boss> Bosses(const World& world) {
    const GuildOffer& offer = world.GetOffers().guilds;
    std::vector<Boss> bosses;
    for (const BossData& data : offer.bosses) {
        const auto* config = Find(offer.bossConfigs, data.boss_id, &GuildBossConfig::boss_id);
        if (config)
            bosses.push_back({data, *config, static_cast<std::int32_t>(bosses.size() + 1), world.ThisWeek().number});
    }
    return bosses;
}

Boss BossIn(const World& world, std::int32_t dungeon) {
    for (const Boss& boss : Bosses(world)) {
        if (boss.config.dungeon_id == dungeon) return boss;
    }
    throw Refusal("There is no boss", 404);
}

Board GuildBossBoard(const Guild& guild, const Boss& boss) {
    return {.id = fmt::format("guild:{}:{}:{}", guild.info.id, boss.data.boss_id, boss.week)};
}

/// What the week's fights have left of the boss, also those of members who are gone.
std::int32_t HealthOf(const World& world, const Guild& guild, const Boss& boss) {
    const GuildFight* fight = world.Find<GuildFight>(GuildFight{guild.Key(), boss.data.boss_id}.Key());
    return fight && fight->week == boss.week ? fight->hp : boss.config.hp;
}

Counter GuildBossPlaysOf(Account& player, const Boss& boss) {
    return Counter(player, "guild boss:" + boss.data.boss_id, Per::Day);
}

/// The members' damage, the most first.
std::vector<GuildBossLeaderboardRecord> DamageOf(const World& world, const Guild& guild, const Boss& boss) {
    std::vector<GuildBossLeaderboardRecord> rows;
    for (const GuildMember& member : guild.members) {
        const Score* score = ScoreOf(world, GuildBossBoard(guild, boss).id, member.user_id);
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

bool IsUnlocked(const Guild& guild, const Boss& boss) {
    return guild.info.level >= boss.data.unlock_level_guild;
}

void Attach(Letter& letter, const std::vector<GuildBossRewardItem>& items) {
    for (const GuildBossRewardItem& item : items) letter.items.push_back({item.id, item.value, item.rarity});
}

void AttachKill(Letter& letter, const GuildBossConfig& config) {
    Attach(letter, config.kill_boss_items);
    for (std::int32_t piece : config.kill_boss_equipments) letter.items.push_back({std::to_string(piece), 1, 1});
}

/// Everybody who has fought gets the rewards of their rank, and those of the kill: the trophies at once, the rest by
/// mail.
void RewardFighters(World& world, const Guild& guild, const Boss& boss, bool isKilled) {
    for (const GuildBossLeaderboardRecord& row : DamageOf(world, guild, boss)) {
        const Account& fighter = *world.FindAccount(row.user.id);
        if (row.total_damage <= 0 || guild.Member(fighter.Id())->IsKicked()) continue;
        Letter letter{
            {.title = isKilled ? "The guild's boss has fallen" : "The guild's boss got away", .from = guild.info.name},
            fmt::format("{} {}. Your damage took rank {}.", boss.data.boss_name,
                        isKilled ? "is defeated" : "has outlived the week", row.rank)};
        if (isKilled) AttachKill(letter, boss.config);
        for (const GuildBossRewardData& reward : world.GetOffers().guilds.bossRewards) {
            if (reward.bossID != boss.data.boss_id || row.rank < reward.rank.from || row.rank > reward.rank.to)
                continue;
            Attach(letter, reward.rewards);
            GiveTrophies(world, fighter, reward.trophies, Activity::boss);
        }
        if (!fighter.is_rival && !letter.items.empty()) SendMail(world, fighter.Id(), letter);
    }
}

/// Who has fought a boss that outlived its week is paid for the rank.
void EndPastFights(World& world) {
    for (const GuildFight& fight : world.All<GuildFight>()) {
        if (fight.week == world.ThisWeek().number) continue;
        const Guild* guild = world.Find<Guild>(fight.guild_id);
        for (Boss boss : Bosses(world)) {
            if (!guild || fight.hp <= 0 || boss.data.boss_id != fight.boss_id) continue;
            boss.week = fight.week;
            RewardFighters(world, *guild, boss, false);
        }
        world.Remove(fight);
    }
}

/// Returns the damage that counted.
std::int32_t Strike(World& world, const Guild& guild, const Boss& boss, const Account& fighter, std::int32_t damage) {
    const std::int32_t health = HealthOf(world, guild, boss);
    damage = std::clamp(damage, 0, health);
    if (damage == 0) return 0;
    GuildFight& fight = world.EditOrAdd(GuildFight{guild.Key(), boss.data.boss_id});
    fight.week = boss.week;
    fight.hp = health - damage;
    AddToScore(world, GuildBossBoard(guild, boss), fighter, damage);
    const Json blow = Json::Object({{"boss_name", boss.data.boss_name}, {"damage", damage}});
    ChronicleGameEvent(world, guild, fighter.Id(), "user_deal_damage_boss", blow);
    if (fight.hp > 0) return damage;

    ChronicleGameEvent(world, guild, fighter.Id(), "user_kill_boss", blow);
    GiveTrophies(world, fighter, boss.config.kill_boss_trophies, Activity::boss);
    RewardFighters(world, guild, boss, true);
    return damage;
}

bool HasTicket(const World& world, const Guild& guild, std::int32_t user) {
    return CountOfToday(guild.Member(user)->tickets) < LevelOf(world, guild).bossTicket;
}

Answer GetGuildBosses(Call& call) {
    const Guild& guild = GuildAt(call);
    Season season = call.world.ThisWeek();
    GuildBossData answer;
    for (const Boss& boss : Bosses(call.world)) {
        answer.boss_datas.push_back(boss.data);
        if (!IsUnlocked(guild, boss)) continue;
        answer.guild_boss_play_count.data.push_back({boss.id, GuildBossPlaysOf(call.Player(), boss)});
        GuildBossDataInfo& info = answer.guild_boss.emplace_back();
        info.id = boss.id;
        info.guild_id = guild.info.id;
        info.dungeon_id = boss.config.dungeon_id;
        info.hp = HealthOf(call.world, guild, boss);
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

Answer GetGuildBossRanking(Call& call) {
    const Guild& guild = GuildAt(call);
    Boss boss = BossIn(call.world, call.Query("dungeon_id", 0));
    GuildBossLeaderboardData answer{.leaderboard = DamageOf(call.world, guild, boss), .boss_config = boss.config};
    for (const GuildBossRewardData& reward : call.world.GetOffers().guilds.bossRewards) {
        if (reward.bossID == boss.data.boss_id) answer.reward_config.push_back(reward);
    }
    return Data(answer);
}

Answer StartGuildBoss(Call& call) {
    Account& player = call.Player();
    const Guild* guild = ActiveGuildOf(call.world, player.Id());
    if (!guild) throw Refusal("You have no guild");
    Boss boss = BossIn(call.world, call.Get<std::int32_t>("dungeon_id"));
    if (!IsUnlocked(*guild, boss)) throw Refusal("Your guild can't fight this boss yet");
    if (HealthOf(call.world, *guild, boss) <= 0) throw Refusal("The boss is defeated");
    Counter plays = GuildBossPlaysOf(player, boss);
    if (plays >= boss.data.limit_per_day) throw Refusal("No plays left today");
    if (!HasTicket(call.world, *guild, player.Id())) throw Refusal("No tickets left today");
    plays++;
    AddToday(call.world.Edit(*guild).Member(player.Id())->tickets, 1);
    CountForQuests(call.world, player, DailyQuestType::GuildBoss);
    const Run& run =
        StartRun(call.world, player,
                 {.kind = RunKind::GuildBoss, .dungeon_id = boss.config.dungeon_id, .subject = boss.data.boss_id});
    return Data(GuildNewBossGameData{
        .id = run.id, .guild_boss_id = boss.id, .guild_id = guild->info.id, .user_id = player.Id()});
}

Answer EndGuildBoss(Call& call) {
    Account& player = call.Player();
    auto damage = call.Get<std::int32_t>("damage");
    Run& run = ReportedRun(call, RunKind::GuildBoss,
                           fmt::format("end-game-guild-boss:{}:{}", call.Get<std::int32_t>("game_id"), damage));
    Boss boss = BossIn(call.world, run.dungeon_id);
    run.ended = true;
    GuildEndGameBossData answer{.id = run.id, .user_id = player.Id(), .guild_boss_id = boss.id, .ended = true};
    const Guild* guild = ActiveGuildOf(call.world, player.Id());
    if (!guild) return Data(answer);

    answer.guild_id = guild->info.id;
    answer.damage = Strike(call.world, *guild, boss, player, damage);
    return Data(answer);
}

constexpr Route guildBossRoutes[]{
    {"GET", "v1/guild/{}/boss", GetGuildBosses},
    {"GET", "v1/guild/{}/boss-leaderboard", GetGuildBossRanking},
    {"POST", "v2/game/new-game-guild-boss", StartGuildBoss},
    {"POST", "v2/game/end-game-guild-boss", EndGuildBoss},
};

} // namespace

Family GuildBossFamily() {
    return {.routes = guildBossRoutes, .watch = EndPastFights};
}

void FightAsRival(World& world, const Guild& guild, const Account& rival, std::int32_t damage) {
    if (!HasTicket(world, guild, rival.Id())) return;
    for (const Boss& boss : Bosses(world)) {
        const std::int32_t spare = HealthOf(world, guild, boss) - boss.config.hp / 20;
        if (!IsUnlocked(guild, boss) || spare <= 0) continue;
        AddToday(world.Edit(guild).Member(rival.Id())->tickets, 1);
        Strike(world, guild, boss, rival, std::min(damage, spare));
        return;
    }
}

} // namespace localserver
