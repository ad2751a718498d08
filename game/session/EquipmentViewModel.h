#pragma once
#include "game/session/ViewModel.h"

#include <cstdint>

namespace game {

struct EquipmentDataModel;
struct ListEquipmentDataModel;

/// The player's equipment. Items and heroes are named by the id that the server gave them.
class EquipmentViewModel : public ViewModel<> {
public:
    /// None before the first load.
    std::shared_ptr<game::ListEquipmentDataModel> ListEquipmentDataModel() const { return listEquipmentDataModel; }
    engine::Task<std::shared_ptr<game::ListEquipmentDataModel>> GetListEquipmentDataModelAsync(std::int32_t pageIndex,
                                                                                               std::int32_t pageSize);

    // These only ask the server; the callers change what the player sees.
    engine::Task<> PostEquipItem(std::int32_t heroId, std::int32_t equipmentId) const;
    engine::Task<> PostUnequipItem(std::int32_t heroId, std::int32_t equipmentId) const;
    engine::Task<std::shared_ptr<EquipmentDataModel>> PostLevelUpItem(std::int32_t equipmentId) const;
    engine::Task<std::shared_ptr<EquipmentDataModel>> PostRarityUpItem(std::int32_t equipmentId,
                                                                       std::vector<std::int32_t> burnIds) const;

private:
    std::shared_ptr<game::ListEquipmentDataModel> listEquipmentDataModel;
};

} // namespace game
