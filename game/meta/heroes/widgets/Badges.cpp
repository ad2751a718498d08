#include "game/meta/heroes/widgets/Badges.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/progression/EquipService.h"
#include "game/content/progression/UpgradeCost.h"
#include "game/content/rows/EquipLevelUpData.h"
#include "game/core/events/APIEventManager.h"
#include "game/meta/heroes/HeroProgress.h"
#include "game/player/ScriptableUserData.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/HeroModelHelper.h"
#include "game/session/ListHeroViewModel.h"

#include <algorithm>

using namespace engine;

namespace game {

bool BadgeRules::IsEquipmentUnlocked() {
    constexpr int equipmentFeature = 3;
    return ScriptableUserData::GetInstance()->IsUnlockFeature(equipmentFeature);
}

bool BadgeRules::CanImproveHero(const HeroInfoViewModel& hero) {
    return hero.CharacterData() && hero.HeroData->state == TypeHeroStatus::owner &&
           HeroProgress(*hero.HeroData).CanAffordStep();
}

bool BadgeRules::CanImproveAnyHero() {
    return std::ranges::any_of(APIManager::Data().VmListHero->DictCachedHero(),
                               [](const auto& owned) { return CanImproveHero(*owned.second); });
}

bool BadgeRules::CanLevelUp(const EquipmentDataModel* item) {
    return item && !EquipService::IsMaxLevel(item->ingame_id, item->level, item->rarity) &&
           CanPay(UserInventoryManager::Instance().UserInventory,
                  EquipService::GetELevelUp(item->ingame_id, item->level + 1));
}

bool BadgeRules::HasBetterGear() {
    const auto selected = APIManager::Data().VmListHero->SelectedHero();
    const ScriptableUserEquipInventory& gear = UserInventoryManager::Instance().EquipInventoryData;
    return selected && (gear.IsEmtpyEquipedItem() || HeroModelHelper::IsHighestEquip(gear, selected->CharacterData()));
}

void HandleNotifyHero::Enable() {
    for (EventID event : {EventID::UserInventoryItemUpdate, EventID::LevelUpHero}) {
        APIEventManager::Dispatcher().RegisterListener(event, this, &HandleNotifyHero::Refresh);
    }
    Refresh();
}

void HandleNotifyHero::Disable() {
    for (EventID event : {EventID::UserInventoryItemUpdate, EventID::LevelUpHero}) {
        APIEventManager::Dispatcher().RemoveListener(event, this, &HandleNotifyHero::Refresh);
    }
}

bool HandleEquipNotify::isNotify() const {
    const ScriptableUserEquipInventory& gear = UserInventoryManager::Instance().EquipInventoryData;
    if (!isEmpty) return CurSavedData && gear.IsHighestRarity(*CurSavedData);
    if (!BadgeRules::IsEquipmentUnlocked()) return false;
    const bool isFilled = CurSavedData && ContentManager::Instance()->GetEquipmentData(CurSavedData->ingame_id);
    return isFilled ? BadgeRules::CanLevelUp(CurSavedData.get()) : gear.BestFreeItem(equipType) != nullptr;
}

void NotifyEquip::OnEnabled() {
    Refresh();
    APIEventManager::Dispatcher().RegisterListener(EventID::ChangeEquip, this, &NotifyEquip::Refresh);
}

void NotifyEquip::OnDisabled() {
    APIEventManager::Dispatcher().RemoveListener(EventID::ChangeEquip, this, &NotifyEquip::Refresh);
}

} // namespace game
