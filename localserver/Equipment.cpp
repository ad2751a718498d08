#include "engine/core/Random.h"
#include "game/content/rows/EquipLevelUpData.h"
#include "game/content/rows/EquipRarityUpData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/ItemPackData.h"
#include "game/content/rows/RarityData.h"
#include "localserver/Belongings.h"
#include "localserver/Find.h"
#include "localserver/Heroes.h"
#include "localserver/Leases.h"
#include "localserver/Quests.h"
#include "localserver/Routes.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

constexpr int highestRarity = 5;
constexpr std::size_t burnedForRarity = 2; // items of the same kind and rarity
constexpr int mostChestsAtOnce = 100;

const EquipRarityUpData* RarityStep(const ContentDataStorage& rows, const Equipment& item, int rarity) {
    for (const EquipRarityUpData* step : rows.EquipRarityUpData.Find(item.ingame_id)) {
        if (step->RarityID == rarity) return step;
    }
    return nullptr;
}

/// None above the highest level. The first step is level 1.
const EquipLevelUpData* LevelStep(const ContentDataStorage& rows, const Equipment& item, int level) {
    auto steps = rows.EquipLevelupData.Find(item.ingame_id);
    auto step = static_cast<std::size_t>(level - 1);
    return step < steps.size() ? steps[step] : nullptr;
}

DailyQuestType QuestOf(const Equipment& item) {
    return item.equipment_type == EquipmentType::Weapon ? DailyQuestType::Weapon : DailyQuestType::Equipment;
}

/// A hero that is lent, listed or offered keeps its weapon.
void CheckIsNotLent(const World& world, const Equipment& item) {
    const bool isWeapon = item.equipment_type == EquipmentType::Weapon;
    if (isWeapon && !OpenLeasesOf(world, item.hero_id).empty()) throw Refusal("A hero that is lent holds this");
}

Answer GetEquipment(Call& call) {
    const std::vector<Equipment>& items = call.world.FindAccount(call.playerId)->equipment; // not to be changed
    ListEquipmentDataModel page{
        .offset = call.Query("offset", 0), .limit = call.Query("limit", 50), .total = static_cast<int>(items.size())};
    for (const Equipment& item : PageOf(items, page.offset, page.limit)) {
        page.data.push_back(std::make_shared<EquipmentDataModel>(item));
    }
    return Data(page);
}

Answer Equip(Call& call) {
    Account& player = call.Player();
    Equipment& item = EquipmentOf(player, call.Get<std::int32_t>("equipment_id"));
    HeroDataModel& hero = OwnHero(call);
    const EquipmentData* row = call.world.Rows().EquipmentDataDatas.Find(item.ingame_id);
    if (row && !row->TargetHeros.empty() && !Contains(row->TargetHeros, hero.ingame_id)) {
        throw Refusal("This hero can't use that");
    }
    bool isWeapon = item.equipment_type == EquipmentType::Weapon;
    CheckIsNotLent(call.world, item);
    for (Equipment& other : player.equipment) {
        if (other.equipment_type != item.equipment_type) continue;
        // No hero is left without a weapon: two of them swap.
        if (isWeapon && other.hero_id == hero.id) other.hero_id = item.hero_id;
        if (!isWeapon) other.hero_id = 0;
    }
    item.hero_id = hero.id;
    return Status();
}

Answer Unequip(Call& call) {
    Equipment& item = EquipmentOf(call.Player(), call.Get<std::int32_t>("equipment_id"));
    HeroOf(call.Player(), call.Get<std::int32_t>("hero_id"));
    if (item.equipment_type == EquipmentType::Weapon) throw Refusal("You only can swap weapon");
    if (!item.hero_id) throw Refusal("Nobody wears that");
    item.hero_id = 0;
    return Status();
}

Answer LevelUpEquipment(Call& call) {
    Equipment& item = EquipmentOf(call.Player(), call.Get<std::int32_t>("equipment_id"));
    const ContentDataStorage& rows = call.world.Rows();
    const EquipLevelUpData* step = LevelStep(rows, item, item.level + 1);
    const RarityData* rarity = rows.RarityData.Find(item.rarity);
    if (!step || (rarity && item.level >= rarity->MaxLevelUnlock)) throw Refusal("Max Level");
    Pay(call.world, call.Player(), Paired(step->ItemIDs, step->ItemCounts));
    item.level++;
    CountForQuests(call.world, call.Player(), QuestOf(item));
    return Data<EquipmentDataModel>(item);
}

Answer RarityUpEquipment(Call& call) {
    Account& player = call.Player();
    Equipment kept = EquipmentOf(player, call.Get<std::int32_t>("equipment_id"));
    auto burned = call.Get<std::vector<std::int32_t>>("burn_equipment_ids");
    if (kept.rarity >= highestRarity) throw Refusal("This is the highest rarity");
    std::ranges::sort(burned);
    bool isTwice = std::ranges::adjacent_find(burned) != burned.end();
    if (burned.size() != burnedForRarity || isTwice || Contains(burned, kept.id)) {
        throw Refusal("It takes two other items");
    }
    for (std::int32_t id : burned) {
        const Equipment& item = EquipmentOf(player, id);
        if (item.ingame_id != kept.ingame_id || item.rarity != kept.rarity) {
            throw Refusal("It takes two items of the same kind and rarity");
        }
        CheckIsNotLent(call.world, item);
        if (!kept.hero_id) kept.hero_id = item.hero_id; // whoever wore it goes on with the better one
    }
    kept.rarity++;
    std::erase_if(player.equipment, [&](const Equipment& item) { return Contains(burned, item.id); });
    EquipmentOf(player, kept.id) = kept;
    CountForQuests(call.world, player, Deed::ItemFused);
    return Data<EquipmentDataModel>(kept);
}

Answer Extract(Call& call) {
    Account& player = call.Player();
    auto ids = call.Get<std::vector<std::int32_t>>("equipment_ids");
    std::ranges::sort(ids);
    if (ids.empty() || std::ranges::adjacent_find(ids) != ids.end()) throw Refusal("Choose some items");
    Things gained;
    for (std::int32_t id : ids) {
        const Equipment& item = EquipmentOf(player, id);
        if (item.hero_id) throw Refusal("A hero wears that");
        auto add = [&](const auto* step) {
            if (step)
                std::ranges::copy(Paired(step->ItemDetachIDs, step->ItemDetachCounts), std::back_inserter(gained));
        };
        add(LevelStep(call.world.Rows(), item, item.level));
        add(RarityStep(call.world.Rows(), item, item.rarity));
    }
    std::erase_if(player.equipment, [&](const Equipment& item) { return Contains(ids, item.id); });
    Give(call.world, player, gained);
    std::vector<ExtractEquipDataModel> answer;
    for (const Thing& thing : gained) answer.push_back({.id = thing.id, .amount = thing.amount});
    return Data(answer);
}

Answer SetNew(Call& call) {
    EquipmentOf(call.Player(), call.Get<std::int32_t>("equipment_id")).is_new = call.Get<bool>("is_new");
    return Status();
}

/// What a chest may hold; nothing when it is none.
Things ChestContents(const ContentDataStorage& rows, int chest) {
    const GameItem* item = rows.GameItemConfig.Find(chest);
    const ItemPackData* pack = item ? rows.ItemPackDatas.Find(item->IdPackageItem) : nullptr;
    if (!pack) return {};
    Things things;
    for (const ItemPackDetail* detail : {&pack->EquipDetail, &pack->GameItemDetail}) {
        int amount = detail->ItemAmounts.empty() ? 1 : detail->ItemAmounts[0];
        for (int rarity : detail->ItemRarities) {
            for (int id : detail->ItemIDs) things.push_back({id, amount, rarity});
        }
    }
    return things;
}

Answer OpenBox(Call& call) {
    int box = ContentId(call.Get<std::string>("box_id"));
    auto amount = call.Get<std::int32_t>("amount");
    const Things contents = ChestContents(call.world.Rows(), box);
    if (contents.empty()) throw Refusal("There is no such box", 404);
    if (amount < 1 || amount > mostChestsAtOnce) throw Refusal("That many can't be opened");
    Pay(call.world, call.Player(), {{.id = box, .amount = amount}});
    std::vector<OpenBoxReward> rewards;
    for (int i = 0; i < amount; i++) {
        const Thing reward = Give(call.world, call.Player(), Random::Pick(contents));
        rewards.push_back({.id = reward.id, .amount = reward.amount, .rarity = reward.rarity});
    }
    return Data(Json::Object({{"rewards", Json::From(rewards)}}));
}

constexpr Route equipmentRoutes[]{
    {"GET", "v1/equipment/my", GetEquipment},
    {"POST", "v1/equipment/equip", Equip},
    {"POST", "v1/equipment/unequip", Unequip},
    {"POST", "v1/equipment/level-up", LevelUpEquipment},
    {"POST", "v1/equipment/rarity-up", RarityUpEquipment},
    {"POST", "v1/equipment/extract", Extract},
    {"POST", "v1/equipment/update", SetNew},
    {"POST", "v1/box/open", OpenBox},
};

} // namespace

Family EquipmentFamily() {
    return {.routes = equipmentRoutes};
}

} // namespace localserver
