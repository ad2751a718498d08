#include "game/account/payments/LateGoods.h"

#include "engine/core/Loop.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/ShopModels.h"
#include "game/core/OfLogin.h"
#include "game/session/APIData.h"
#include "game/session/ShopViewModel.h"

namespace game {

using engine::Task;

Task<bool> ComesToLobby() {
    const int logoutsBefore = *logoutCount;
    auto isOver = [logoutsBefore] { return *logoutCount != logoutsBefore; };
    if (!*openLobby) co_await engine::Until([isOver] { return *openLobby || isOver(); });
    co_return !isOver();
}

Task<> ShowLateGoods(std::shared_ptr<ShopBundleDataModel> given) {
    if (!co_await ComesToLobby()) co_return;
    const auto shop = APIManager::Data().ShopViewModel;
    const auto listed = shop->DicShopItemById.find(given->Id);
    if (listed != shop->DicShopItemById.end()) listed->second->CountPurchase(); // some are sold only once
    co_await shop->ProcessSuccessBuy(given);
}

} // namespace game
