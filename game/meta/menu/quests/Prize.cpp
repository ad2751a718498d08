/*
 * Turns reward ids and amounts into prizes and carries them through display, popup and reload.
 * `Prize::Of` and `PrizesIn` settle the kind when a prize is made, and the later steps branch on
 * it, except for the `RewardItem` tile, which looks the id up itself. For a claim the prizes serve
 * twice: `ReloadAfterClaim` reads them to decide whether the roster must be fetched, and
 * `PresentPrizes` sorts them into the popup's lists.
 */
#include "game/meta/menu/quests/Prize.h"

#include "engine/data/Numbers.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/DailyModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/GameItem.h"
#include "game/core/GameItemHelper.h"
#include "game/core/events/APIEventManager.h"
#include "game/meta/heroes/inventory/ReloadBelongings.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/session/APIData.h"
#include "game/session/ListHeroViewModel.h"
#include "game/widgets/cells/RewardItem.h"

#include <algorithm>

using namespace engine;

namespace game {

// A rarity above 0 wins over the content row: 3 stays 3, while 0 takes the row's. Without a row
// the given value is returned as it is, so the result can be 0.
static int RarityOf(const Prize& equipment) {
    const EquipmentData* row = ContentManager::Instance()->GetEquipmentData(equipment.id);
    return equipment.rarity > 0 || !row ? equipment.rarity : static_cast<int>(row->Rarity);
}

Prize Prize::Of(std::string_view id, int amount, int rarity) {
    const auto number = ParseNumber<int>(id);
    return number ? Prize{GameItemIDHelper::GetTypeResourceOfItem(id), *number, amount, rarity} : Prize{};
}

Prize Prize::Of(int id, int amount, int rarity) {
    return Of(std::to_string(id), amount, rarity);
}

void Prize::ShowIn(RewardCell& cell, bool isClaimed) const {
    switch (kind) {
    case TypeResource::None: return cell.GetObject().SetActive(false);
    case TypeResource::NormalItem: cell.InitGameItem(id, amount); break;
    case TypeResource::Equipment: cell.InitEquip(id, RarityOf(*this)); break;
    case TypeResource::Hero: cell.InitHero(id); break;
    }
    cell.SetClaim(isClaimed);
}

// `kind` plays no part here: the id is sought among items first and then equipment, and the tile
// is hidden if neither has it. Equipment gets 0 in place of an amount.
void Prize::ShowIn(RewardItem& tile, bool isClaimed) const {
    const GameItem* item = ContentManager::Instance()->GetGameItem(id);
    const EquipmentData* equipment = ContentManager::Instance()->GetEquipmentData(id);
    tile.GetObject().SetActive(item || equipment);
    if (item) {
        tile.SetData(item->IconPath, RewardItem::FrameOf(static_cast<int>(item->Rarity)), amount, isClaimed);
    } else if (equipment) {
        tile.SetData(equipment->IconPath, RewardItem::FrameOf(RarityOf(*this)), 0, isClaimed);
    }
}

Prizes PrizesIn(const std::vector<ClaimedDailyRewardData>& rewards) {
    Prizes prizes;
    for (const ClaimedDailyRewardData& reward : rewards) {
        const auto id = ParseNumber<int>(reward.id);
        if (!id) continue;
        // An id that is a number but passes none of the three checks keeps the kind None, stays in
        // the result and is passed over by `PresentPrizes`.
        Prize prize{.id = *id, .amount = reward.amount, .rarity = reward.rarity.value_or(1)};
        if (GameItemHelper::CheckIfItemId(reward.id)) prize.kind = TypeResource::NormalItem;
        if (GameItemHelper::CheckIfEquipmentId(reward.id)) prize.kind = TypeResource::Equipment;
        if (GameItemHelper::CheckIfCharacterId(reward.id)) prize.kind = TypeResource::Hero;
        prizes.push_back(prize);
    }
    return prizes;
}

void PresentPrizes(const Prizes& prizes, int trophies) {
    RewardCollectedPopupProperties given;
    for (const Prize& prize : prizes) {
        if (prize.kind == TypeResource::NormalItem) given.items.emplace_back(prize.id, prize.amount);
        if (prize.kind == TypeResource::Equipment) given.AddEquipment(prize.id, RarityOf(prize), prize.amount);
        if (prize.kind == TypeResource::Hero) given.heroes.push_back(prize.id);
    }
    // Negative trophies count as 0, and trophies alone are enough to open the popup.
    given.trophy = std::max(0, trophies);
    if (given.items.empty() && given.equipments.empty() && given.heroes.empty() && given.trophy == 0) return;
    RewardCollectedPopup::Open(std::move(given));
}

Task<> ReloadAfterClaim(Prizes prizes) {
    co_await ReloadBelongings();
    if (std::ranges::count(prizes, TypeResource::Hero, &Prize::kind) > 0) {
        co_await Logged(APIManager::Data().VmListHero->ReloadHeroList());
    }
    // Posted after the fetches, so that listeners find the new data.
    APIEventManager::Dispatcher().PostEvent(EventID::UserInventoryItemUpdate);
}

} // namespace game
