#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <utility>

namespace game {

struct HeroDataModel;

/// A hero put on another piece of equipment.
struct ChangeEquipEventData {
    int equipmentId = 0; // worn now
    int oldId = 0;       // worn before
    std::shared_ptr<HeroDataModel> heroDataModel;

    ChangeEquipEventData() = default;
    ChangeEquipEventData(int curEquipId, std::shared_ptr<HeroDataModel> heroDataModel, int oldEquipId)
        : equipmentId(curEquipId), oldId(oldEquipId), heroDataModel(std::move(heroDataModel)) {}
};

struct ChangeEquipGalleryEventData {
    int characterId = 0;
    int equipmentId = 0;
};

/// Shared.
struct EquipUpdateEventData {
    int id = 0; // in the content
    int amount = 0;
    int rarityId = 0;
};

struct InventoryUpdateData {
    enum class UpdateType : std::int32_t { Add, Remove };
    std::uint32_t count = 0;
    UpdateType updateType{};
};

/// Shared.
struct InventoryUpdateEventData {
    std::map<int, InventoryUpdateData> data; // by item
};

} // namespace game
