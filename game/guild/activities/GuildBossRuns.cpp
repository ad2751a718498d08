/*
 * Builds the models of the boss cards from the server's list, and opens a run against one of them.
 * GuildBossItemsOf() joins the fights with the play counts and the bosses' configurations.
 * OpenGuildBossRun() takes one such model and leaves the run, the boss and the dungeon in the
 * session before it returns the scene to load.
 */
#include "game/guild/activities/GuildBossRuns.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/GuildModels.h"
#include "game/backend/models/RunModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/DungeonConfig.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/GuildViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/widgets/Countdown.h"

#include <algorithm>

namespace game {
namespace {

GuildBossItemModel LiveBossOf(const GuildBossDataInfo& fight, const GuildBossData& list, int currentTicket) {
    // The remaining seconds become a moment here, so the model doesn't age while it waits. 0
    // stands for no time left.
    GuildBossItemModel item{.id = fight.id,
                            .bossId = fight.extra_data.boss_id,
                            .inGameGuildBossCampaignId = fight.dungeon_id,
                            .bossMaxHp = fight.extra_data.max_hp,
                            .bossCurrentHp = fight.hp,
                            .startDate = fight.date,
                            .periodEnd = fight.time_remain > 0 ? Countdown::In(fight.time_remain) : 0,
                            .ticketRequired = 1,
                            .currentTicket = currentTicket};
    if (const DungeonConfig* dungeon = ContentManager::Instance()->GetDungeonConfig(fight.dungeon_id)) {
        item.bossName = dungeon->Name;
    }
    if (fight.extra_data.top) item.topUser = std::make_shared<GuildBossTopUserData>(*fight.extra_data.top);

    const auto& plays = list.guild_boss_play_count.data;
    // Play counts are matched by the id of the fight, but the configuration below by the id of the
    // boss. Without a match the count keeps its default.
    const auto played = std::ranges::find(plays, fight.id, &GuildBossPlayData::guild_boss_id);
    if (played != plays.end()) item.playCount = played->count;

    // Without a configuration the daily limit stays 0, and the boss can't be fought.
    const auto config = std::ranges::find(list.boss_datas, item.bossId, &BossData::boss_id);
    if (config == list.boss_datas.end()) return item;
    if (config->in_game_guild_boss_i_d != 0) item.ingameBossCharId = config->in_game_guild_boss_i_d;
    item.bossBannerImageUrl = config->boss_banner;
    item.limitPlayPerDay = config->limit_per_day;
    return item;
}

} // namespace

std::vector<GuildBossItemModel> GuildBossItemsOf(const GuildBossData& list, int currentTicket) {
    std::vector<GuildBossItemModel> items;
    for (const GuildBossDataInfo& fight : list.guild_boss) items.push_back(LiveBossOf(fight, list, currentTicket));
    for (const BossData& boss : list.boss_datas) {
        auto fights = [&](const GuildBossDataInfo& fight) { return fight.extra_data.boss_id == boss.boss_id; };
        // A boss is locked simply because no fight names it; the guild's level isn't compared
        // here.
        if (std::ranges::any_of(list.guild_boss, fights)) continue;
        items.push_back(
            {.isLock = true,
             .lockContent = fmt::format("Opens when your guild reaches level {}", boss.unlock_level_guild)});
    }
    // Fights 7 and 9 come out as 9, 7. The sort is stable, so locked bosses keep the order of
    // their configurations.
    std::ranges::stable_sort(items, std::greater(), &GuildBossItemModel::id); // locked ones have the id 0
    return items;
}

engine::Task<PlayGameEventData> OpenGuildBossRun(GuildBossItemModel boss) {
    const auto session = APIManager::Instance().data;
    DungeonGameViewModel& dungeons = *session->GameViewModel;

    // Opening the run costs a ticket, so the dungeon is found first.
    co_await dungeons.FetchAllDungeon();
    // If the boss's own dungeon is unknown, the first one stands in for it. The server is still
    // asked for the boss's own id below.
    auto dungeon = dungeons.GetDungeonConfigById(boss.inGameGuildBossCampaignId);
    if (!dungeon && !dungeons.allDungeons().empty()) {
        dungeon = dungeons.GetDungeonConfigById(dungeons.allDungeons().front().ID);
    }
    if (!dungeon) throw std::runtime_error("There is no dungeon to fight this boss in");

    // The selections below change only once the server has opened the run, so a failure here
    // leaves the earlier ones in place.
    const auto run = co_await session->GuildViewModel->PostNewGuildBossGame(boss.inGameGuildBossCampaignId);
    session->GuildViewModel->SelectedGuildBossItemModel = run;
    session->GuildViewModel->GuildBossData = std::make_shared<GuildBossItemModel>(std::move(boss));
    dungeons.SelectedDungeon = dungeon;
    co_await Logged(session->VmMyInfo->FetchMyInfo());
    co_return PlayGameEventData{GameplayModes::GuildBoss, SceneNameType::Gameplay_GuildBoss};
}

} // namespace game
