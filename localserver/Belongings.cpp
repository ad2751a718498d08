#include "localserver/Belongings.h"

#include "engine/data/Numbers.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/ResourceType.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/HeroUnlockConfig.h"
#include "game/content/rows/RarityData.h"
#include "game/core/GameItemIDHelper.h"
#include "localserver/Answer.h"
#include "localserver/Find.h"
#include "localserver/Quests.h"
#include "localserver/TokenHeroes.h"
#include "localserver/World.h"

using namespace game;

namespace localserver {
namespace {

constexpr int mostEquipmentAtOnce = 100;
constexpr int secondsPerEnergy = 300;
constexpr int goldPerGem = 50;
constexpr int gemsForUnsoldHero = 100;

/// How often a point of energy was due since the profile's time stamp.
std::int64_t EnergySteps(const DataMyInfo& profile) {
    return std::max<std::int64_t>(0, (World::Now() - profile.last_update_energy) / secondsPerEnergy);
}

std::int32_t CurrentEnergy(const DataMyInfo& profile) {
    int room = std::max(0, DataMyInfo::fullEnergy - profile.energy);
    return profile.energy + static_cast<int>(std::min<std::int64_t>(EnergySteps(profile), room));
}

/// Where an item is counted. None for what the player has none of and what has no fixed place.
template <class AnyAccount>
auto FindBalance(AnyAccount& account, int item) -> decltype(&account.profile.gold) {
    auto& profile = account.profile;
    switch (static_cast<ResourceType>(item)) {
    case ResourceType::Energy: return &profile.energy;
    case ResourceType::Gold: return &profile.gold;
    case ResourceType::Diamond: return &profile.gem;
    case ResourceType::HeroUpgrade: return &profile.upgrade_material.hero;
    case ResourceType::WeaponUpgrade: return &profile.upgrade_material.weapon;
    case ResourceType::EquipmentUpgrade: return &profile.upgrade_material.equipment;
    case ResourceType::Envelope: return &profile.extra_data->envelope;
    case ResourceType::ZumboPoint: return &profile.kovex_point;
    case ResourceType::Zizeveva: return &profile.zizeveva;
    default: break;
    }
    if (auto* box = Find(profile.boxes, item, &DataMyInfo::Box::id)) return &box->amount;
    auto other = account.items.find(std::to_string(item));
    return other == account.items.end() ? nullptr : &other->second;
}

std::int32_t& BalanceToChange(Account& account, int item) {
    if (item == energyItem) GrowEnergy(account.profile);
    if (std::int32_t* balance = FindBalance(account, item)) return *balance;
    bool isBox = GameItemIDHelper::IsBoxId(item) || GameItemIDHelper::IsChestId(item);
    if (isBox) return account.profile.boxes.emplace_back(DataMyInfo::Box{.id = item}).amount;
    return account.items[std::to_string(item)];
}

EquipmentType SlotOf(int equipment) {
    using Type = GameItemIDHelper::IDType;
    switch (GameItemIDHelper::GetIDType(equipment)) {
    case Type::Backpack: return EquipmentType::Backpack;
    case Type::Gloves: return EquipmentType::Gloves;
    case Type::Armor: return EquipmentType::Armor;
    case Type::Boots: return EquipmentType::Boots;
    case Type::Necklace: return EquipmentType::Necklace;
    case Type::Hat: return EquipmentType::Hat;
    default: return EquipmentType::Weapon;
    }
}

Equipment& AddEquipment(const World& world, Account& account, const Thing& thing, std::int32_t id) {
    const EquipmentData* row = world.Rows().EquipmentDataDatas.Find(thing.id);
    Equipment item;
    item.id = id;
    item.ingame_id = thing.id;
    item.owner_id = account.Id();
    item.equipment_type = row ? row->EquipmentType : SlotOf(thing.id);
    item.level = 1;
    item.is_new = true;
    item.rarity = thing.rarity > 0 ? thing.rarity : row ? static_cast<int>(row->Rarity) : 1;
    return account.equipment.emplace_back(item);
}

/// The lowest rarity that lets a hero or an item reach the level.
int RarityFor(const World& world, int level) {
    for (const RarityData* rarity : world.Rows().RarityData.Rows()) {
        if (rarity->MaxLevelUnlock >= level) return rarity->ID;
    }
    throw std::runtime_error(fmt::format("no rarity reaches level {}", level));
}

} // namespace

HeroDataModel& AddHero(const World& world, Account& account, int hero, HeroIds ids) {
    const CharacterData* row = world.Rows().CharacterDatas.Find(hero);
    HeroDataModel added;
    added.id = ids.hero;
    added.ingame_id = hero;
    added.owner_id = account.Id();
    added.default_own = row && row->IsDefaultUnlock;
    added.shown = account.heroes.empty();
    added.level = 1;
    added.rarity = row && row->RarityId > 0 ? row->RarityId : 1;
    added.createdAt = engine::IsoText(engine::DateTime(std::chrono::seconds(world.Now())));
    if (row && row->IsNft) {
        added.nft_id = ids.token ? ids.token : ids.hero;
        added.nft_data = DrawToken(world, hero, *added.nft_id);
        added.is_nft_display_reward = true;
    }
    if (row && row->DefaultWeaponId) {
        Equipment& weapon = AddEquipment(world, account, {.id = row->DefaultWeaponId}, ids.weapon);
        weapon.hero_id = added.id;
        weapon.is_new = false;
    }
    return account.heroes.emplace_back(added);
}

void RaiseHero(const World& world, Account& account, HeroDataModel& hero, int level,
               const std::function<std::int32_t()>& newId, std::optional<int> gearLevel) {
    hero.level = level;
    hero.rarity = std::max(hero.rarity, RarityFor(world, level));
    std::erase_if(account.equipment,
                  [](const Equipment& item) { return item.equipment_type != EquipmentType::Weapon; });
    // A player finds a common piece of gear every other level.
    int pieces = level / 2;
    for (const EquipmentData* row : world.Rows().EquipmentDataDatas.Rows()) {
        const bool isSlotTaken = Find(account.equipment, row->EquipmentType, &Equipment::equipment_type);
        const bool isCommon = row->Rarity == EquipmentRarity::Common;
        if (isSlotTaken || !isCommon || row->EquipmentType == EquipmentType::Weapon || pieces-- <= 0) continue;
        AddEquipment(world, account, {.id = row->ID}, newId()).hero_id = hero.id;
    }
    for (Equipment& item : account.equipment) {
        if (item.hero_id != hero.id) continue;
        item.level = gearLevel.value_or(std::max(1, level * 3 / 4));
        item.rarity = std::max(item.rarity, RarityFor(world, item.level));
    }
}

void GrowEnergy(DataMyInfo& profile) {
    std::int64_t grownUntil = profile.last_update_energy + EnergySteps(profile) * secondsPerEnergy;
    profile.energy = CurrentEnergy(profile);
    profile.last_update_energy = static_cast<int>(profile.energy >= DataMyInfo::fullEnergy ? World::Now() : grownUntil);
}

int ContentId(std::string_view text) {
    return engine::ParseNumber<int>(text).value_or(0);
}

std::int32_t Owned(const Account& account, int item) {
    if (item == energyItem) return CurrentEnergy(account.profile);
    const std::int32_t* balance = FindBalance(account, item);
    return balance ? *balance : 0;
}

void Pay(World& world, Account& account, const Things& price) {
    engine::OrderedMap<int, std::int64_t> sums;
    for (const Thing& thing : price) sums[thing.id] += thing.amount;
    for (auto& [item, amount] : sums) {
        if (amount < 0 || Owned(account, item) < amount) throw Refusal("Insufficient Item");
    }
    for (auto& [item, amount] : sums) {
        if (amount > 0) BalanceToChange(account, item) -= static_cast<std::int32_t>(amount);
    }
    std::erase_if(account.profile.boxes, [](const DataMyInfo::Box& box) { return box.amount == 0; });
    if (const std::int64_t energy = sums[energyItem]; energy > 0) {
        CountForQuests(world, account, DailyQuestType::Energy, static_cast<std::int32_t>(energy));
    }
}

bool HasHero(const World& world, const Account& account, int hero) {
    const CharacterData* row = world.Rows().CharacterDatas.Find(hero);
    return (!row || !row->IsNft) && Find(account.heroes, hero, &HeroDataModel::ingame_id);
}

/// Half of the hero's price.
Thing GemsFor(const World& world, int hero) {
    const CharacterData* row = world.Rows().CharacterDatas.Find(hero);
    const auto* sale = row ? dynamic_cast<const HeroShopUnlockConfig*>(row->CoinUnlockConfig.Get()) : nullptr;
    if (!sale || sale->CostItemIds.empty() || sale->CostValue.empty()) return {gemItem, gemsForUnsoldHero};
    const int perGem = sale->CostItemIds.front() == goldItem ? goldPerGem : 1;
    return {gemItem, std::max(1, sale->CostValue.front() / perGem / 2)};
}

Thing Give(World& world, Account& account, const Thing& thing) {
    if (thing.id <= 0 || thing.amount <= 0) return {};
    const CharacterData* character = world.Rows().CharacterDatas.Find(thing.id);
    const bool isToken = character && character->IsNft; // their ids belong to no range of items
    switch (isToken ? TypeResource::Hero : GameItemIDHelper::GetTypeResourceOfItem(std::to_string(thing.id))) {
    case TypeResource::Hero:
        if (HasHero(world, account, thing.id)) return Give(world, account, GemsFor(world, thing.id));
        AddHero(world, account, thing.id, {.hero = world.NewId(), .weapon = world.NewId()});
        return thing;
    case TypeResource::Equipment:
        for (int i = 0; i < std::min(thing.amount, mostEquipmentAtOnce); i++) {
            AddEquipment(world, account, thing, world.NewId());
        }
        return thing;
    default: {
        std::int32_t& balance = BalanceToChange(account, thing.id);
        balance = engine::Saturate<std::int32_t>(std::int64_t(balance) + thing.amount);
        return thing;
    }
    }
}

Things Give(World& world, Account& account, const Things& things) {
    Things given;
    for (const Thing& thing : things) given.push_back(Give(world, account, thing));
    return given;
}

} // namespace localserver
