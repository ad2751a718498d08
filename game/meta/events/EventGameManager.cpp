#include "game/meta/events/EventGameManager.h"

#include "game/backend/core/APIManager.h"
#include "game/core/Logger.h"
#include "game/session/APIData.h"
#include "game/session/BaseEventViewModel.h"
#include "game/session/MonsterDefeatViewModel.h"
#include "game/session/OnlineGiftViewModel.h"

using engine::Task;

namespace game {

template <class T>
static Task<> Settle(Task<T> fetching) {
    try {
        co_await fetching;
    } catch (const engine::Cancelled&) {
        // A newer fetch brings it.
    } catch (const std::exception& failure) {
        Logger::LogException(failure);
    }
}

Task<> EventGameManager::FetchAll() {
    // All under way at once: the lobby waits for them.
    auto session = APIManager::Instance().data;
    Task<> plays = Settle(session->EventViewModel->GetAllEvent());
    Task<> hunts = Settle(session->VmMonsterDefeat->VmListMonsterDefeat->Fetch());
    Task<> gifts = Settle(session->OnlineGiftViewModel->GetOnlineGiftData());
    co_await plays;
    co_await hunts;
    co_await gifts;
    if (APIManager::Instance().data != session) throw engine::Cancelled(); // the player has logged out
}

} // namespace game
