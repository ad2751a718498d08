#include "game/modes/run/RunRequests.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/BackendRequestException.h"
#include "game/backend/core/Failures.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/RunEventData.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

using namespace engine;

namespace game {

Task<bool> Requested(Task<> request, std::function<void()> onConfirm) {
    ApiLoading loading;
    co_return co_await Reported(request, [&](const std::exception& failure) {
        ExtensionException::ShowException(failure, {.confirmCallback = onConfirm});
    });
}

Task<> TakenOrKept(Task<> reporting) {
    constexpr int loginRefused = 401;
    try {
        co_await reporting;
    } catch (const BackendRequestException& failure) {
        if (IsFinalStatus(failure.statusCode) || failure.statusCode == loginRefused) throw;
    }
}

Task<> StoreNewRun(Task<std::shared_ptr<DungeonGameModel>> opening, std::shared_ptr<const DungeonConfig> dungeon) {
    const auto games = APIManager::Data().GameViewModel;
    games->SelectedDungeonGameData = co_await opening;
    games->SelectedDungeon = dungeon;
    co_await Logged(APIManager::Data().VmMyInfo->FetchMyInfo());
}

Task<> EnterRun(Task<PlayGameEventData> opening) {
    PlayGameEventData battle;
    {
        ApiLoading loading;
        battle = co_await opening;
    }
    APIEventManager::Dispatcher().PostEvent(EventID::PlayGame, battle);
}

int ToReportedNumber(float value) {
    constexpr double highest = std::numeric_limits<int>::max();
    return value > 0 ? static_cast<int>(std::min<double>(value, highest)) : 0;
}

} // namespace game
