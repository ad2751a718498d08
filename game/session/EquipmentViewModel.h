#pragma once
#include "game/session/ViewModel.h"

#include <cstdint>
#include <unordered_map>

namespace game {

struct EquipmentDataModel;
struct ListEquipmentDataModel;
struct ListExtractEquipDataModel;

/// The player's equipment. Items and heroes are named by the id that the server gave them.
class EquipmentViewModel : public ViewModel<> {
public:
    using Item = std::shared_ptr<EquipmentDataModel>;

    /// None before the first load.
    std::shared_ptr<game::ListEquipmentDataModel> ListEquipmentDataModel() const;
    /// The same items by id.
    const std::unordered_map<std::int32_t, Item>& DicEquipById() const { return dicEquipById; }

    /// Loads everything, a page at a time. A newer load takes over from the one before, which is cancelled if it has
    /// brought nothing yet.
    engine::Task<std::shared_ptr<game::ListEquipmentDataModel>>
    GetListEquipmentDataModelAsync(std::int32_t pageIndex = 0, std::int32_t pageSize = usualPageSize);

    /// The same for a caller who goes on when it fails or a newer load takes over.
    engine::Task<> Refetch();

    /// Takes items that are gone at the server out of the lists, without a load.
    void RemoveItems(const std::vector<std::int32_t>& equipmentIds);

    // These only ask the server; the callers change what the player sees.
    engine::Task<> PostEquipItem(std::int32_t heroId, std::int32_t equipmentId) const;
    engine::Task<> PostUnequipItem(std::int32_t heroId, std::int32_t equipmentId) const;
    engine::Task<Item> PostLevelUpItem(std::int32_t equipmentId) const;
    engine::Task<Item> PostRarityUpItem(std::int32_t equipmentId, std::vector<std::int32_t> burnIds) const;
    /// Gives what the items were turned into.
    engine::Task<std::shared_ptr<ListExtractEquipDataModel>>
    PostExtractItem(std::vector<std::int32_t> equipmentIds) const;
    engine::Task<> PostEquipIsNew(std::int32_t equipmentId, bool isNew) const;

    static constexpr std::int32_t usualPageSize = 50;

private:
    engine::Task<> GetAllEquip(std::int32_t exceed, std::int32_t pageSize, engine::CancelToken replaced);

    std::shared_ptr<game::ListEquipmentDataModel> listEquipmentDataModel;
    std::unordered_map<std::int32_t, Item> dicEquipById;
    engine::CancelSource loading;
};

} // namespace game
