#pragma once
#include "engine/core/Task.h"

// The end of a run in a timed event, which races and survival share.

namespace game {

struct BaseEventModel;
struct RunResult;

/// True, and a popup tells the player, when the event is over or there is none: then the run is not reported.
bool ShowIfEventHasEnded(const BaseEventModel* event);

/// Reports the current run with the selected hero. Reaches the server even when the scene is left meanwhile.
engine::Task<> ReportEventRun(int highestFloor, float seconds, bool isWin);

/// The window shows the player's rank in the event as soon as the run has been reported.
void OpenEventResultWindow(const RunResult& result, int playedCharacterId, engine::Task<> report,
                           const BaseEventModel* event);

} // namespace game
