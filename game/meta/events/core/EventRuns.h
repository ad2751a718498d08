#pragma once
#include "engine/core/Task.h"
#include "game/core/TypeEventGameName.h"

#include <memory>
#include <vector>

namespace game {

struct BaseEventModel;
struct DataEventLeaderboardReward;
struct PlayGameEventData;

enum class HeroCheck { Skip, Enforce };

/// False for a guest, or for a hero that the event doesn't ask for. Then a toast says why.
bool MayEnterEvent(const BaseEventModel& event, HeroCheck check);
/// The toast that names the heroes that the event asks for.
void ShowHeroCondition(const BaseEventModel& event);

/// Has the server open a run of a race or a survival, and says which scene plays it.
engine::Task<PlayGameEventData> OpenEventRun(std::shared_ptr<const BaseEventModel> event, TypeEventGameName type);
/// The same behind the loading screen; then the battle starts. A failure is shown and gives false.
engine::Task<bool> EnterEventRun(std::shared_ptr<const BaseEventModel> event, TypeEventGameName type);

/// Claims the reward of the player's rank, and fetches the events and the player's belongings again.
engine::Task<> ClaimEventResult(std::shared_ptr<BaseEventModel> event);
/// Opens the reward popup for each of the rows that is for this rank.
void ShowRankReward(const std::vector<DataEventLeaderboardReward>& rewards, int rank);

} // namespace game
