#include "game/session/ListHeroViewModel.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/HeroModels.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/InventoryEventData.h"
#include "game/session/APIData.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"

#include <algorithm>
#include <stdexcept>

namespace game {

using engine::Task;

bool ListHeroViewModel::CheckIsWeaponItem(EquipmentType type) const {
    if (type != EquipmentType::Weapon) return false;
    ToastNew::Show("Can not equip Weapon! You only can swap weapon");
    return true;
}

ListHeroViewModel::Hero ListHeroViewModel::NeedSelectedHero() {
    if (Hero hero = SelectedHero()) return hero;
    throw std::runtime_error("No hero is selected");
}

/// A copy: those who hear of a change may change the list.
std::vector<ListHeroViewModel::Hero> ListHeroViewModel::AllHeroes() const {
    std::vector<Hero> heroes;
    for (auto& [id, hero] : cached) heroes.push_back(hero);
    return heroes;
}

Task<> ListHeroViewModel::PostEquipItem(Item newEquipData, std::function<void()> callBack) {
    if (CheckIsWeaponItem(newEquipData->equipment_type)) co_return;
    co_await Shown(Equip(std::move(newEquipData), std::move(callBack)));
}

Task<> ListHeroViewModel::Equip(Item item, std::function<void()> callBack) {
    {
        ApiLoading loading;
        Hero wearer = NeedSelectedHero();
        co_await APIManager::Data().EquipmentViewModel->PostEquipItem(wearer->HeroData->id, item->id);
        std::int32_t former = wearer->Wear(item);
        for (const Hero& hero : AllHeroes()) {
            hero->Wear(item);
            hero->HeroDataOnPropertyChanged();
        }
        APIEventManager::Dispatcher().PostEvent(EventID::ChangeEquip,
                                                ChangeEquipEventData(item->id, wearer->HeroData, former));
    }
    if (callBack) callBack();
}

Task<> ListHeroViewModel::PostUnEquipItem(Item equipNeedUnWear, std::function<void()> callBack) {
    if (CheckIsWeaponItem(equipNeedUnWear->equipment_type)) co_return;
    co_await Shown(TakeOff(std::move(equipNeedUnWear), std::move(callBack)));
}

Task<> ListHeroViewModel::TakeOff(Item item, std::function<void()> callBack) {
    Hero wearer = NeedSelectedHero();
    if (!wearer->Worn(item->equipment_type)) {
        ToastNew::Show("Can not un equip empty slot");
        co_return;
    }
    {
        ApiLoading loading;
        co_await APIManager::Data().EquipmentViewModel->PostUnequipItem(wearer->HeroData->id, item->id);
        wearer->TakeOff(item->equipment_type);
        for (const Hero& hero : AllHeroes()) {
            hero->TakeOff(item->equipment_type);
            hero->HeroDataOnPropertyChanged();
        }
        APIEventManager::Dispatcher().PostEvent(
            EventID::ChangeEquip, ChangeEquipEventData(item->id, wearer->HeroData, HeroInfoViewModel::noItem));
    }
    if (callBack) callBack();
}

void ListHeroViewModel::VerifyItemIsEquipped(const EquipmentDataModel& oldEquip, Hero vmHeroInfo, Item newEquip) {
    EquipmentType slot = oldEquip.equipment_type;
    bool isWeapon = slot == EquipmentType::Weapon;
    Hero wearer = isWeapon && vmHeroInfo && vmHeroInfo->HeroData ? vmHeroInfo : SelectedHero();
    Item worn = wearer ? wearer->Worn(slot) : nullptr;
    if (!worn || worn->id != oldEquip.id) return;

    wearer->Wear(newEquip);
    if (!isWeapon) {
        for (const Hero& hero : AllHeroes()) {
            if (hero->Worn(slot)) hero->Wear(newEquip);
        }
    }
    wearer->HeroDataOnPropertyChanged();
}

/// The list and each hero who wears the item have a record of their own.
static void UpdateRecordsOf(const EquipmentDataModel& upgraded, const std::vector<ListHeroViewModel::Hero>& heroes) {
    const auto& owned = APIManager::Data().EquipmentViewModel->DicEquipById();
    if (auto listed = owned.find(upgraded.id); listed != owned.end()) listed->second->Clone(upgraded);
    for (const auto& hero : heroes) {
        const auto worn = hero->Worn(upgraded.equipment_type);
        if (worn && worn->id == upgraded.id) worn->Clone(upgraded);
    }
}

Task<> ListHeroViewModel::PostLevelUpItem(Item itemEquip, Hero vmHeroInfo, std::function<void(Item)> callBack) {
    co_await Shown(LevelUp(std::move(itemEquip), std::move(vmHeroInfo), std::move(callBack)));
}

Task<> ListHeroViewModel::LevelUp(Item item, Hero hero, std::function<void(Item)> callBack) {
    ApiLoading loading;
    Item upgraded = co_await APIManager::Data().EquipmentViewModel->PostLevelUpItem(item->id);
    if (!upgraded) throw std::runtime_error("The server sent no item");
    UpdateRecordsOf(*upgraded, AllHeroes());
    VerifyItemIsEquipped(*item, hero, upgraded);
    co_await APIManager::Data().VmMyInfo->FetchMyInfo();
    if (callBack) callBack(upgraded);
}

Task<> ListHeroViewModel::PostUpgradeRarityItem(Item itemEquip, std::vector<std::int32_t> burnMatList, Hero vmHeroInfo,
                                                std::function<void(Item)> callBack) {
    co_await Shown(
        UpgradeRarity(std::move(itemEquip), std::move(burnMatList), std::move(vmHeroInfo), std::move(callBack)));
}

Task<> ListHeroViewModel::UpgradeRarity(Item item, std::vector<std::int32_t> burnt, Hero hero,
                                        std::function<void(Item)> callBack) {
    ApiLoading loading;
    auto equipment = APIManager::Data().EquipmentViewModel;
    Item upgraded = co_await equipment->PostRarityUpItem(item->id, burnt);
    if (!upgraded) throw std::runtime_error("The server sent no item");
    UpdateRecordsOf(*upgraded, AllHeroes());
    equipment->RemoveItems(burnt);
    co_await Logged(equipment->GetListEquipmentDataModelAsync()); // the upgrade stands even if this fails
    const auto wearsBurnt = [&](const Hero& wearer) {
        const Item worn = wearer->Worn(item->equipment_type);
        return worn && std::ranges::find(burnt, worn->id) != burnt.end();
    };
    if (std::ranges::any_of(AllHeroes(), wearsBurnt)) co_await Logged(ReloadHeroList());
    VerifyItemIsEquipped(*item, hero, upgraded);
    if (callBack) callBack(upgraded);
}

} // namespace game
