#pragma once
#include "localserver/Call.h"
#include "localserver/Scores.h"

// Monster-defeat events. They come again each week; `events.json` gives their four times in days from the week's start.

namespace localserver {

/// Those that are announced, run or can be claimed now, as the player sees them. Running ones come first.
std::vector<game::ModelApiMonsterDefeat> MonsterEventsOf(const World& world, const Account& player);
/// An event of the offers with its dates in a week from this one.
game::ModelApiMonsterDefeat HuntInWeek(const game::ModelApiMonsterDefeat& offered, int weeksAhead);
Board HuntBoardOf(const game::ModelApiMonsterDefeat& event);
/// A player who joined and defeated nothing gets nothing, and the result counts as claimed.
void RefuseClaimWithoutKills(Call& call, const game::ModelApiMonsterDefeat& event);

} // namespace localserver
