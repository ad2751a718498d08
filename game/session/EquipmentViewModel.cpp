#include "game/session/EquipmentViewModel.h"

#include "engine/core/Log.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/ReadCurrent.h"
#include "game/backend/models/HeroModels.h"
#include "game/player/UserInventoryManager.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

namespace game {

using engine::CancelToken;
using engine::Task;

static auto ReadPage(std::int32_t index, std::int32_t size, CancelToken cancel) {
    return ReadCurrent({"v1/equipment"},
                       [=] { return API::APIGame->GetUserListEquipment(index * size, size, cancel); });
}

std::shared_ptr<ListEquipmentDataModel> EquipmentViewModel::ListEquipmentDataModel() const {
    if (!listEquipmentDataModel) engine::Log::Error("Null Data equipment");
    return listEquipmentDataModel;
}

Task<std::shared_ptr<ListEquipmentDataModel>>
EquipmentViewModel::GetListEquipmentDataModelAsync(std::int32_t pageIndex, std::int32_t pageSize) {
    CancelToken replaced = loading.Restart();
    auto loaded = co_await ReadPage(pageIndex, pageSize, replaced);
    if (!loaded) throw std::runtime_error("The server sent no equipment");
    listEquipmentDataModel = loaded;
    dicEquipById.clear();
    for (const Item& item : loaded->data) dicEquipById.try_emplace(item->id, item);
    UserInventoryManager::ResortEquipment();

    auto exceed = loaded->total - static_cast<std::int32_t>(dicEquipById.size());
    try {
        if (exceed > 0) co_await GetAllEquip(exceed, pageSize, replaced);
    } catch (const engine::Cancelled&) {
        if (!replaced.IsCancelled()) throw; // the session has ended
        // The newer load brings the rest.
    }
    co_return listEquipmentDataModel;
}

Task<> EquipmentViewModel::Refetch() {
    auto fetching = GetListEquipmentDataModelAsync();
    return LoggedIfNotReplaced(std::move(fetching), loading.Token());
}

Task<> EquipmentViewModel::GetAllEquip(std::int32_t exceed, std::int32_t pageSize, CancelToken replaced) {
    std::int32_t lastPage = exceed / pageSize + 1;
    for (std::int32_t page = 1; page <= lastPage; page++) {
        auto loaded = co_await ReadPage(page, pageSize, replaced);
        if (!loaded || loaded->data.empty()) co_return;
        // Items move to the next page when others are won meanwhile.
        std::erase_if(loaded->data,
                      [this](const Item& item) { return !dicEquipById.try_emplace(item->id, item).second; });
        std::ranges::copy(loaded->data, std::back_inserter(listEquipmentDataModel->data));
        UserInventoryManager::AddEquipment(loaded->data);
    }
}

void EquipmentViewModel::RemoveItems(const std::vector<std::int32_t>& equipmentIds) {
    if (!listEquipmentDataModel) return;
    for (std::int32_t id : equipmentIds) listEquipmentDataModel->total -= static_cast<int>(dicEquipById.erase(id));
    std::erase_if(listEquipmentDataModel->data, [this](const Item& item) { return !dicEquipById.contains(item->id); });
    UserInventoryManager::ResortEquipment();
}

Task<> EquipmentViewModel::PostEquipItem(std::int32_t heroId, std::int32_t equipmentId) const {
    return API::APIGame->PostEquipItem(heroId, equipmentId);
}

Task<> EquipmentViewModel::PostUnequipItem(std::int32_t heroId, std::int32_t equipmentId) const {
    return API::APIGame->PostUnequipItem(heroId, equipmentId);
}

Task<EquipmentViewModel::Item> EquipmentViewModel::PostLevelUpItem(std::int32_t equipmentId) const {
    return API::APIGame->PostLevelUpEquipment(equipmentId);
}

Task<EquipmentViewModel::Item> EquipmentViewModel::PostRarityUpItem(std::int32_t equipmentId,
                                                                    std::vector<std::int32_t> burnIds) const {
    return API::APIGame->PostRarityUpEquipment(equipmentId, std::move(burnIds));
}

Task<std::shared_ptr<ListExtractEquipDataModel>>
EquipmentViewModel::PostExtractItem(std::vector<std::int32_t> equipmentIds) const {
    return API::APIGame->PostExtractItem(std::move(equipmentIds));
}

Task<> EquipmentViewModel::PostEquipIsNew(std::int32_t equipmentId, bool isNew) const {
    return API::APIGame->PostUpdateEquipIsNew(equipmentId, isNew);
}

} // namespace game
