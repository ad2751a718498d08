/*
 * Saves all storages on pause as well as on quit, and starts refreshing the service time on
 * resume.
 */
#include "game/core/GameMgr.h"

#include "game/core/storage/FactoryStorage.h"
#include "game/core/time/ServiceTime.h"

namespace game {

void GameMgr::OnAppPaused(bool isPaused) {
    if (isPaused) {
        FactoryStorage::SaveAll();
    } else {
        Start(ServiceTime::Refresh());
    }
}

void GameMgr::OnAppQuit() {
    FactoryStorage::SaveAll();
}

} // namespace game
