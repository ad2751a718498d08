#pragma once
#include "game/backend/models/RunModels.h"
#include "localserver/Belongings.h"
#include "localserver/Call.h"

namespace localserver {

enum class RunKind { Dungeon, Event, Challenge, GuildBoss, WorldBoss };
REFLECT_NAMED_ENUM(RunKind, Dungeon, Event, Challenge, GuildBoss, WorldBoss)

/// A run that the player has started. It can be reported once.
struct Run {
    std::int32_t id = 0;
    std::int32_t user_id = 0;
    RunKind kind{};
    std::int32_t dungeon_id = 0;
    std::int32_t start_floor = 1;
    std::string subject; // the event, challenge or boss
    std::int32_t hero_id = 0;
    bool ended = false;
    std::int32_t revives = 0;
    game::DropData drops;
    REFLECT(Run, id, user_id, kind, dungeon_id, start_floor, subject, hero_id, ended, revives, drops)

    static constexpr std::string_view table = "runs";
    std::int32_t Key() const { return id; }
};

const game::DungeonConfig& DungeonOf(const World& world, std::int32_t id);
Things PriceOf(const game::DungeonConfig& dungeon, std::int32_t times = 1);

/// Made when the player has none there yet.
game::DungeonProgress& ProgressIn(Account& player, int dungeon);

/// Opens a run; the oldest ones are forgotten.
Run& StartRun(World& world, Account& player, Run run);
/// The player's newest run; refuses when that is over.
Run& CurrentRun(Call& call);

/// The run that a report is about. Refuses one that is unknown, of another kind or reported already, and a report that
/// was not signed with what it says.
Run& ReportedRun(Call& call, RunKind kind, std::string_view signedText);

/// "7:3|9:1": the kills as they are signed.
std::string KillText(std::vector<game::MonsterDefeatExtraData> kills);

} // namespace localserver
