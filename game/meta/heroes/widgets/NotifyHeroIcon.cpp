#include "game/meta/heroes/widgets/NotifyHeroIcon.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/helpers/EquipmentDataHelper.h"
#include "game/content/progression/EquipService.h"
#include "game/content/progression/LevelUpService.h"
#include "game/content/progression/RarityService.h"
#include "game/content/progression/UpgradeCost.h"
#include "game/content/rows/EquipLevelUpData.h"
#include "game/content/rows/LevelUpData.h"
#include "game/content/rows/RarityData.h"
#include "game/content/rows/RarityUpData.h"
#include "game/core/events/APIEventManager.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/HeroModelHelper.h"
#include "game/session/ListHeroViewModel.h"

#include <algorithm>

namespace game {
namespace {

bool IsBelowTopLevel(int level, int rarity, bool isNft) {
    const RarityData* row = RarityService::GetRarityData(rarity, isNft);
    return row && level < row->MaxLevelUnlock;
}

bool CanImproveHero(const HeroDataModel& hero) {
    return IsBelowTopLevel(hero.level, hero.rarity, hero.nft_data.has_value())
               ? CanPay(UserInventoryManager::Instance().UserInventory,
                        LevelUpService::GetLevelUp(hero.level + 1, hero.ingame_id))
               : CanPay(UserInventoryManager::Instance().UserInventory,
                        RarityService::GetRarityUp(hero.ingame_id, hero.rarity + 1));
}

bool CanImproveItem(const EquipmentDataModel& item) {
    return IsBelowTopLevel(item.level, item.rarity, false) &&
           CanPay(UserInventoryManager::Instance().UserInventory,
                  EquipService::GetELevelUp(item.ingame_id, item.level + 1));
}

} // namespace

void NotifyHeroIcon::OnEnabled() {
    APIEventManager::Dispatcher().RegisterListener(EventID::UserInventoryItemUpdate, this, &NotifyHeroIcon::Reload);
    APIEventManager::Dispatcher().RegisterListener(EventID::LevelUpHero, this, &NotifyHeroIcon::Reload);
    Reload();
}

void NotifyHeroIcon::OnDisabled() {
    APIEventManager::Dispatcher().RemoveListener(EventID::UserInventoryItemUpdate, this, &NotifyHeroIcon::Reload);
    APIEventManager::Dispatcher().RemoveListener(EventID::LevelUpHero, this, &NotifyHeroIcon::Reload);
}

void NotifyHeroIcon::Reload() {
    goNotify->SetActive(isNotify());
}

bool NotifyHeroIcon::isNotify() const {
    APIData& session = APIManager::Data();
    const auto selected = session.VmListHero->SelectedHero();
    if (!selected || !selected->HeroData || session.EquipmentViewModel->DicEquipById().empty()) return false;
    const ScriptableUserEquipInventory& gear = UserInventoryManager::Instance().EquipInventoryData;
    auto canImproveHero = [](const auto& owned) {
        return owned.second->HeroData && CanImproveHero(*owned.second->HeroData);
    };
    auto canImproveItem = [](const HeroEquipmentDataModel& worn) {
        return worn.equipment && CanImproveItem(*worn.equipment);
    };
    return gear.IsEmtpyEquipedItem() || HeroModelHelper::IsHighestEquip(gear, selected->CharacterData()) ||
           std::ranges::any_of(session.VmListHero->DictCachedHero(), canImproveHero) ||
           std::ranges::any_of(selected->HeroData->equipped, canImproveItem);
}

bool NotifyInventoryIcon::isNotify() const {
    const auto& items = APIManager::Data().EquipmentViewModel->DicEquipById();
    return std::ranges::any_of(items, [](const auto& entry) { return entry.second->is_new; });
}

} // namespace game
