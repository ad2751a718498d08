#pragma once
#include "engine/data/Reflect.h"
#include "game/content/EquipmentType.h"
#include "game/core/ModelLessorRenterInfo.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

/// An item that the player owns. Whoever wears or shows it holds the same record.
struct EquipmentDataModel {
    std::int32_t id = 0;        // names the item in every request
    std::int32_t ingame_id = 0; // of its content row
    std::optional<std::int32_t> owner_id;
    EquipmentType equipment_type{};
    std::int32_t level = 0;
    bool is_new = false; // never looked at
    std::int32_t rarity = 0;
    REFLECT(EquipmentDataModel, id, ingame_id, owner_id, equipment_type, level, is_new, rarity)

    bool IsNew() const { return is_new; }
    /// Takes over another record's values, for everyone who holds this one.
    void Clone(const EquipmentDataModel& source) { *this = source; }
};

/// An item that a hero wears.
struct HeroEquipmentDataModel {
    std::int32_t id = 0; // of the item
    std::int32_t hero_id = 0;
    std::int32_t equipment_id = 0; // of the item's content row
    EquipmentType equipment_type{};
    std::shared_ptr<EquipmentDataModel> equipment;
    REFLECT(HeroEquipmentDataModel, id, hero_id, equipment_id, equipment_type, equipment)

    HeroEquipmentDataModel() = default;
    HeroEquipmentDataModel(std::int32_t heroId, std::shared_ptr<EquipmentDataModel> item)
        : id(item->id), hero_id(heroId), equipment_id(item->ingame_id), equipment_type(item->equipment_type),
          equipment(std::move(item)) {}
};

/// A bonus on one of a hero's base stats.
struct NftBonusStatDataModel {
    std::int32_t id = 0; // of the stat
    std::string name;
    float value = 0; // percent
    REFLECT(NftBonusStatDataModel, id, name, value)
};

/// What a blockchain hero has beyond an ordinary one.
struct NftDataModel {
    std::int32_t nft_rarity = 0;
    std::vector<NftBonusStatDataModel> stats;
    std::vector<std::int32_t> passive_skill_ids;
    REFLECT(NftDataModel, nft_rarity, stats, passive_skill_ids)
};

/// How the player holds a hero.
enum class TypeHeroStatus : std::int32_t {
    owner,  // an own one
    leased, // lent to another player, or offered for it
    rented, // of another player
};
REFLECT_ENUM(TypeHeroStatus, owner, leased, rented)

/// A hero that the player holds.
struct HeroDataModel {
    std::int32_t id = 0;        // names the hero in every request
    std::int32_t ingame_id = 0; // of its content row
    std::int32_t owner_id = 0;
    std::string hero_type;
    std::string hero_class;
    bool default_own = false;
    bool shown = false; // the player's chosen hero
    std::int32_t default_skin_id = 0;
    std::int32_t level = 0;
    std::int32_t rarity = 0;
    std::vector<HeroEquipmentDataModel> equipped;
    std::optional<std::int32_t> nft_id; // only of blockchain heroes, like `nft_data`
    std::optional<NftDataModel> nft_data;
    std::string createdAt;
    bool is_nft_display_reward = false; // the player is still to be shown the blockchain hero
    TypeHeroStatus state{};
    ModelLessorRenterInfo lessor;
    ModelLessorRenterInfo renter;
    std::optional<std::int32_t> nft_weapon_id;
    REFLECT(HeroDataModel, id, ingame_id, owner_id, hero_type, hero_class, default_own, shown, default_skin_id, level,
            rarity, equipped, nft_id, nft_data, createdAt, is_nft_display_reward, state, lessor, renter, nft_weapon_id)
};

/// An upgraded hero in short. No request answers with it: upgrades bring the whole `HeroDataModel`.
struct UpgradeHeroResultDataModel {
    std::int32_t id = 0;
    std::string ingame_id; // of its content row
    std::int32_t owner_id = 0;
    std::string hero_type;
    std::string hero_class;
    bool default_own = false;
    bool shown = false;
    std::int32_t default_skin_id = 0;
    std::int32_t level = 0;
    std::int32_t rarity = 0;
    REFLECT(UpgradeHeroResultDataModel, id, ingame_id, owner_id, hero_type, hero_class, default_own, shown,
            default_skin_id, level, rarity)
};

/// One page of heroes.
struct ListHeroDataModel {
    std::int32_t offset = 0;
    std::int32_t limit = 0;
    std::int32_t total = 0; // of all pages
    std::vector<std::shared_ptr<HeroDataModel>> data;
    REFLECT(ListHeroDataModel, offset, limit, total, data)
};

/// One page of the player's items.
struct ListEquipmentDataModel {
    std::int32_t offset = 0;
    std::int32_t limit = 0;
    std::int32_t total = 0; // of all pages
    std::vector<std::shared_ptr<EquipmentDataModel>> data;
    REFLECT(ListEquipmentDataModel, offset, limit, total, data)
};

struct ExtractEquipDataModel {
    std::int32_t id = 0; // of a content item
    std::int32_t amount = 0;
    REFLECT(ExtractEquipDataModel, id, amount)
};

/// What came out of items that were broken down; an id may stand there several times.
struct ListExtractEquipDataModel {
    std::vector<ExtractEquipDataModel> data;
    REFLECT(ListExtractEquipDataModel, data)
};

struct OpenBoxReward {
    std::int32_t id = 0; // of a content item
    std::int32_t amount = 0;
    std::int32_t rarity = 0;
    REFLECT(OpenBoxReward, id, amount, rarity)
};

/// The server's description of an item.
struct ItemDetailData {
    std::string ItemID;
    std::string Name;
    std::string Description;
    std::string Type;
    std::string IdPackageItem; // of the package that the item comes from
    REFLECT(ItemDetailData, ItemID, Name, Description, Type, IdPackageItem)
};

} // namespace game
