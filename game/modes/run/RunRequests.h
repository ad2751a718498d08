#pragma once
#include "engine/core/Task.h"

#include <functional>
#include <memory>

namespace game {

struct DungeonConfig;
struct DungeonGameModel;
struct PlayGameEventData;

/// Waits for a request behind the request loading screen. A failure gives false, and a "Notice" popup whose button runs
/// `onConfirm`.
engine::Task<bool> Requested(engine::Task<> request, std::function<void()> onConfirm);

/// For the report of a run. While the server can't take it, it waits on the device, which is no failure: the result
/// window says so.
engine::Task<> TakenOrKept(engine::Task<> reporting);

/// Makes a run that the server opens the current one, and refreshes the profile that has paid for it.
engine::Task<> StoreNewRun(engine::Task<std::shared_ptr<DungeonGameModel>> opening,
                           std::shared_ptr<const DungeonConfig> dungeon);

/// From the main menu: waits behind the loading screen until the server has opened a run, then starts its battle.
engine::Task<> EnterRun(engine::Task<PlayGameEventData> opening);

/// Only waits.
template <class T>
engine::Task<> WithoutResult(engine::Task<T> task) {
    co_await task;
}

/// Truncates, and holds the value within what the server's numbers can carry.
int ToReportedNumber(float value);

} // namespace game
