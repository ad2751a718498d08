#include "game/session/EquipmentViewModel.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/models/HeroModels.h"

namespace game {

using engine::Task;

Task<std::shared_ptr<ListEquipmentDataModel>>
EquipmentViewModel::GetListEquipmentDataModelAsync(std::int32_t pageIndex, std::int32_t pageSize) {
    listEquipmentDataModel = co_await API::APIGame->GetUserListEquipment(pageIndex * pageSize, pageSize);
    co_return listEquipmentDataModel;
}

Task<> EquipmentViewModel::PostEquipItem(std::int32_t heroId, std::int32_t equipmentId) const {
    return API::APIGame->PostEquipItem(heroId, equipmentId);
}

Task<> EquipmentViewModel::PostUnequipItem(std::int32_t heroId, std::int32_t equipmentId) const {
    return API::APIGame->PostUnequipItem(heroId, equipmentId);
}

Task<std::shared_ptr<EquipmentDataModel>> EquipmentViewModel::PostLevelUpItem(std::int32_t equipmentId) const {
    return API::APIGame->PostLevelUpEquipment(equipmentId);
}

Task<std::shared_ptr<EquipmentDataModel>>
EquipmentViewModel::PostRarityUpItem(std::int32_t equipmentId, std::vector<std::int32_t> burnIds) const {
    return API::APIGame->PostRarityUpEquipment(equipmentId, std::move(burnIds));
}

} // namespace game
