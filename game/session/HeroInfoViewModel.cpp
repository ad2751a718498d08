/*
 * Wraps one hero record: looks up its content rows, sends its changes to the server and tracks
 * what it wears. Level, rarity and selection share StoreAnswer, which replaces the record with the
 * server's answer. A weapon change instead edits the current record through Wear, and only after
 * the server has accepted it. Listeners are told after the record has changed, so they read the
 * new state. Lookups cope with a missing hero, whereas changes go through Record() and throw.
 */
#include "game/session/HeroInfoViewModel.h"

#include "engine/data/TextFormat.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/NFTSpellPassiveData.h"
#include "game/content/rows/RarityData.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/InventoryEventData.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/HeroModelHelper.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"

#include <algorithm>
#include <stdexcept>

namespace game {

using engine::Task;

static constexpr std::int32_t megaRarity = 4; // of blockchain heroes

HeroInfoViewModel::HeroInfoViewModel(std::shared_ptr<HeroDataModel> heroData) : HeroData(std::move(heroData)) {}

HeroDataModel& HeroInfoViewModel::Record() const {
    if (!HeroData) throw std::logic_error("No hero is selected");
    // The method is const but the record isn't: the pointer's constness doesn't reach the hero, so
    // callers may change it through this reference.
    return *HeroData;
}

bool HeroInfoViewModel::isNFt() const {
    // True means that both the hero and its nft_data are set, so code behind this check may follow
    // both without testing again.
    return HeroData && HeroData->nft_data;
}

bool HeroInfoViewModel::IsMegaNft() const {
    return isNFt() && HeroData->nft_data->nft_rarity == megaRarity;
}

std::string HeroInfoViewModel::GetAvatarSprite() const {
    // The namespace is needed because CharacterData alone names the method inside this class; the
    // other row types here are qualified for the same reason.
    const game::CharacterData* character = CharacterData();
    return character ? character->GetAvatarName(IsMegaNft()) : "";
}

std::string HeroInfoViewModel::GetLevelString(std::string_view maxLevelColorHex) const {
    if (!HeroData) return "";
    // When the rarity has no row, the hero's own level stands in for the highest one, so level 7
    // reads as 7/7.
    const game::RarityData* rarity = RarityData();
    return engine::FormatText("Level {0}/<color={1}>{2}</color>", HeroData->level, maxLevelColorHex,
                              rarity ? rarity->MaxLevelUnlock : HeroData->level);
}

const CharacterData* HeroInfoViewModel::CharacterData() const {
    return HeroData ? ContentManager::Instance()->GetCharacterData(HeroData->ingame_id) : nullptr;
}

const CharacterStatsData* HeroInfoViewModel::CharacterStatData() const {
    return HeroData ? ContentManager::Instance()->GetCharacterStatData(HeroData->ingame_id) : nullptr;
}

const RarityData* HeroInfoViewModel::RarityData() const {
    // The row depends on the kind of hero as well as on the rarity number, hence the second
    // argument.
    return HeroData ? RarityService::GetRarityData(HeroData->rarity, isNFt()) : nullptr;
}

const NFTSpellPassiveData* HeroInfoViewModel::PassiveSpellData() const {
    if (!isNFt()) return nullptr;
    const std::vector<std::int32_t>& own = HeroData->nft_data->passive_skill_ids;
    // The order of the content rows decides, not that of the hero's ids: with ids 7 and 3 and rows
    // listed as 3, 7, the result is row 3.
    for (const NFTSpellPassiveData* passive : ContentManager::Instance()->Storage.NftSpellPassiveDatas.Rows()) {
        if (std::ranges::find(own, passive->ID) != own.end()) return passive;
    }
    return nullptr;
}

std::vector<const EquipmentData*> HeroInfoViewModel::Equips() const {
    // Entries can be null where an item or its row is missing, so check each before use.
    return HeroData ? HeroModelHelper::GetEquipmentBasedHeroData(*HeroData) : std::vector<const EquipmentData*>();
}

const ScriptableUserEquipInventory& HeroInfoViewModel::EquipInventory() {
    return UserInventoryManager::Instance().EquipInventoryData;
}

Task<> HeroInfoViewModel::PostLevelUpHero() {
    co_await StoreAnswer(API::APIGame->PostLevelUpHero(Record().id), Property::PostLevelUpHero);
}

Task<> HeroInfoViewModel::PostRarityUpHero() {
    co_await StoreAnswer(API::APIGame->PostRarityUpHero(Record().id), Property::PostRarityUpHero);
}

Task<> HeroInfoViewModel::PostSelectThisHero() {
    co_await StoreAnswer(API::APIGame->PostSelectHero(Record().id, true), Property::PostSelectThisHero);
}

Task<> HeroInfoViewModel::StoreAnswer(Task<std::shared_ptr<HeroDataModel>> changing, std::string_view property) {
    // The property name is a view that has to outlive this wait. The callers pass constants of
    // Property, which do.
    auto answer = co_await changing;
    if (!answer) throw std::runtime_error("The server sent no hero");
    // Has to happen before HeroData is replaced, while the old record is still at hand. Reading it
    // after the wait also keeps an item that was put on in the meantime.
    answer->equipped = Record().equipped;
    HeroData = answer;
    OnPropertyChanged(property);
}

Task<> HeroInfoViewModel::PostChangeWeapon(std::shared_ptr<EquipmentDataModel> newEquipData,
                                           std::function<void()> callBack) {
    // Checked before anything is sent. The item must not be null, and with another type the task
    // ends normally without calling callBack.
    if (newEquipData->equipment_type != EquipmentType::Weapon) {
        ToastNew::Show("Can not equip normal item for Weapon slot");
        co_return;
    }
    co_await Shown(ChangeWeapon(std::move(newEquipData), std::move(callBack)));
}

Task<> HeroInfoViewModel::ChangeWeapon(std::shared_ptr<EquipmentDataModel> weapon, std::function<void()> callBack) {
    {
        // The guard lives until the end of this block, so loading is over before callBack runs,
        // and it is also released when a step throws.
        ApiLoading loading;
        // The server comes first: if it refuses, the exception skips the steps below and the local
        // record stays as it was.
        co_await APIManager::Data().EquipmentViewModel->PostEquipItem(Record().id, weapon->id);
        // The pointer is copied rather than moved, because the weapon's id is still needed for the
        // search and the event.
        std::int32_t former = Wear(weapon);
        ListHeroViewModel& roster = *APIManager::Data().VmListHero;
        // Finds another hero whose record still shows this weapon. If hero 2 wore item 50 and hero
        // 1 takes it, hero 2's record is out of date and the roster is loaded again. This hero is
        // excluded, since Wear has just given it the weapon.
        const auto isFormerHolder = [&](const auto& owned) {
            const auto held = owned.second->Worn(EquipmentType::Weapon);
            return held && held->id == weapon->id && owned.first != HeroData->id;
        };
        if (roster.IsAnyHeroKnown() && std::ranges::any_of(roster.DictCachedHero(), isFormerHolder))
            co_await Logged(roster.ReloadHeroList()); // the change stands even if this fails
        OnPropertyChanged(Property::PostChangeWeapon);
        APIEventManager::Dispatcher().PostEvent(EventID::ChangeEquip,
                                                ChangeEquipEventData(weapon->id, HeroData, former));
    }
    if (callBack) callBack();
}

// Changes the local record and announces nothing; the caller does that.
std::int32_t HeroInfoViewModel::Wear(std::shared_ptr<EquipmentDataModel> item) {
    auto& equipped = Record().equipped;
    auto slot = std::ranges::find(equipped, item->equipment_type, &HeroEquipmentDataModel::equipment_type);
    // Read before the slot is overwritten: replacing item 12 returns 12, and filling an empty slot
    // returns -1.
    std::int32_t former = slot == equipped.end() ? noItem : slot->id;
    // Appends a blank entry and takes the new iterator, as growing the vector makes the old one
    // invalid.
    if (slot == equipped.end()) slot = equipped.emplace(slot);
    *slot = HeroEquipmentDataModel(HeroData->id, std::move(item));
    return former;
}

void HeroInfoViewModel::TakeOff(EquipmentType slot) {
    if (!HeroData) return;
    auto& equipped = HeroData->equipped;
    auto worn = std::ranges::find(equipped, slot, &HeroEquipmentDataModel::equipment_type);
    // The entry is removed rather than emptied, because loops over the worn items log an error for
    // an entry without equipment. An empty slot is left alone.
    if (worn != equipped.end()) equipped.erase(worn);
}

std::shared_ptr<EquipmentDataModel> HeroInfoViewModel::Worn(EquipmentType slot) const {
    if (!HeroData) return nullptr;
    const auto& equipped = HeroData->equipped;
    auto worn = std::ranges::find(equipped, slot, &HeroEquipmentDataModel::equipment_type);
    // Null can mean that the slot has no entry or that its entry carries no equipment record.
    return worn == equipped.end() ? nullptr : worn->equipment;
}

} // namespace game
