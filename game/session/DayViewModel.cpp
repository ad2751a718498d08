#include "game/session/DayViewModel.h"

#include "engine/core/Loop.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/time/ServiceTime.h"
#include "game/session/APIData.h"
#include "game/session/ArenaViewModel.h"
#include "game/session/DailyRewardViewModel.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/OnlineGiftViewModel.h"
#include "game/session/QuestViewModel.h"
#include "game/session/ShopViewModel.h"

#include <algorithm>
#include <array>

using namespace std::chrono;

namespace game {

using engine::Task;

namespace {

constexpr seconds leap = minutes(1); // by which a clock doesn't differ by itself

sys_days Today() {
    return floor<days>(ServiceTime::CurrentTime());
}

/// By how much the device's date is ahead of the server's.
seconds DateError() {
    return round<seconds>(ServiceTime::LocalTime() - ServiceTime::CurrentTime());
}

/// Whether it was fetched, or a newer fetch brings it.
template <class T>
Task<bool> IsFetched(Task<T> fetching) {
    try {
        co_await fetching;
    } catch (const engine::Cancelled&) { // NOLINT(bugprone-empty-catch)
    } catch (const std::exception& failure) {
        Logger::LogException(failure);
        co_return false;
    }
    co_return true;
}

/// None of these cancels a fetch that the player is waiting for.
Task<bool> FetchAll(std::shared_ptr<APIData> session) {
    const std::array fetches{IsFetched(session->QuestViewModel->GetDailyQuestData()),
                             IsFetched(session->QuestViewModel->GetDailyQuestUserData()),
                             IsFetched(session->DailyRewardViewModel->Refresh()),
                             IsFetched(session->OnlineGiftViewModel->Refresh()),
                             IsFetched(session->GameViewModel->FetchDungeonUserData()),
                             IsFetched(session->ShopViewModel->Refresh()),
                             IsFetched(session->ArenaViewModel->Refresh())};
    bool areAllFetched = true;
    for (const Task<bool>& fetch : fetches) {
        if (!co_await fetch) areAllFetched = false;
    }
    co_return areAllFetched;
}

} // namespace

Task<> DayViewModel::Follow() {
    co_await ServiceTime::Refresh(); // the game may have started without a connection
    known = Today();
    if (!watching.IsRunning()) watching = Watch();
}

bool DayViewModel::IsOfToday() const {
    return !known || known == Today();
}

Task<> DayViewModel::Watch() {
    constexpr double firstPause = 5, longestPause = 60; // seconds between attempts
    while (true) {
        // Who sets the device's date turns the day as well, if the game server runs on the same device.
        const seconds error = DateError();
        co_await engine::Until([this, error] { return !IsOfToday() || abs(DateError() - error) > leap; });
        co_await ServiceTime::Refresh(); // the server has the last word
        for (double pause = firstPause; !IsOfToday(); pause = std::min(pause * 2, longestPause)) {
            co_await CatchUp();
            if (!IsOfToday()) co_await engine::Delay(pause, engine::TimeKind::Unscaled);
        }
    }
}

Task<> DayViewModel::CatchUp() {
    if (IsOfToday()) co_return;
    if (!fetching.IsRunning()) fetching = Fetch();
    co_await Task<>(fetching);
}

Task<> DayViewModel::Fetch() {
    const sys_days today = Today();
    const auto session = APIManager::Instance().data;
    const bool isComplete = co_await FetchAll(session);
    if (!isComplete || session != APIManager::Instance().data) co_return;
    known = today;
    onNewDay->Post();
}

} // namespace game
