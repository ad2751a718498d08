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
    std::string subject;          // the event, challenge or boss
    std::string guild_id;         // against whose boss it is
    std::int32_t most_damage = 0; // what the boss had left at the start
    std::int32_t hero_id = 0;
    std::int64_t since = 0;
    bool ended = false;
    std::string report; // the number of the request that has ended it
    std::int32_t revives = 0;
    game::DropData drops;
    REFLECT(Run, id, user_id, kind, dungeon_id, start_floor, subject, guild_id, most_damage, hero_id, since, ended,
            report, revives, drops)

    static constexpr std::string_view table = "runs";
    std::int32_t Key() const { return id; }

    static constexpr std::int64_t longest = 30 * 60; // seconds; later, a run counts as closed midway
    std::int64_t HalfHour() const { return since / longest; }
};

const game::DungeonConfig& DungeonOf(const World& world, std::int32_t id);
Things PriceOf(const game::DungeonConfig& dungeon, std::int32_t times = 1);

/// Whether the player has come far enough in the dungeons before it.
bool IsOpen(const World& world, const Account& player, const game::DungeonConfig& dungeon);

/// Made when the player has none there yet.
game::DungeonProgress& ProgressIn(Account& player, int dungeon);

/// Opens a run; the oldest ones are forgotten.
Run& StartRun(World& world, Account& player, Run run);
/// The newest run that isn't over; refuses when there is none.
Run& CurrentRun(Call& call);

/// The runs that players may be in just now.
Records<Run> RunsUnderWay(const World& world);
using RunFilter = std::function<bool(const Run&)>;
/// Ranks are paid once they can't change any more. They can while their event runs, and while somebody but the claimant
/// is in a run that was begun before its end and counts for it.
bool CanRanksChange(const World& world, std::int32_t claimant, std::int64_t end, const RunFilter& counts);

/// The run that a report is about. Refuses one that is unknown, of another kind or reported already, and a report that
/// was not signed with what it says. Who sends a report again, because its answer was lost, only hears that it is done.
Run& ReportedRun(Call& call, RunKind kind, std::string_view signedText);

/// "7:3|9:1": the kills as they are signed.
std::string KillText(std::vector<game::MonsterDefeatExtraData> kills);

} // namespace localserver
