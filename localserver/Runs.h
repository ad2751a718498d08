#pragma once
#include "localserver/Belongings.h"
#include "localserver/Call.h"

namespace localserver {

const game::DungeonConfig& DungeonOf(World& world, std::int32_t id);
Things PriceOf(const game::DungeonConfig& dungeon, std::int32_t times = 1);

/// Opens a run; the oldest ones are forgotten.
Run& StartRun(World& world, Account& player, Run run);

/// The run that a report is about. Refuses one that is unknown, of another kind or reported already, and a report that
/// was not signed with what it says.
Run& ReportedRun(Call& call, RunKind kind, std::string_view signedText);

/// "7:3|9:1": the kills as they are signed.
std::string KillText(std::vector<game::MonsterDefeatExtraData> kills);

} // namespace localserver
