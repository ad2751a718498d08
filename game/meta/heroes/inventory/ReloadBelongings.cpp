/*
 * Runs two fetches in turn, the equipment and then the profile, so the second request starts only
 * once the first has finished.
 */
#include "game/meta/heroes/inventory/ReloadBelongings.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/session/APIData.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/MyInfoViewModel.h"

namespace game {

engine::Task<> ReloadBelongings() {
    co_await APIManager::Data().EquipmentViewModel->Refetch();
    co_await Logged(APIManager::Data().VmMyInfo->FetchMyInfo());
}

} // namespace game
