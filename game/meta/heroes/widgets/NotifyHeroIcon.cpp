#include "game/meta/heroes/widgets/NotifyHeroIcon.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/HeroModels.h"
#include "game/core/events/APIEventManager.h"
#include "game/meta/heroes/widgets/Badges.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"

#include <algorithm>

namespace game {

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
    auto canLevelUp = [&gear](const HeroEquipmentDataModel& worn) {
        return worn.equipment && BadgeRules::CanLevelUp(gear.GetEquipSavedByKey(worn.equipment->id).get());
    };
    return BadgeRules::HasBetterGear() || BadgeRules::CanImproveAnyHero() ||
           std::ranges::any_of(selected->HeroData->equipped, canLevelUp);
}

bool NotifyInventoryIcon::isNotify() const {
    const auto& items = APIManager::Data().EquipmentViewModel->DicEquipById();
    return std::ranges::any_of(items, [](const auto& entry) { return entry.second->is_new; });
}

} // namespace game
