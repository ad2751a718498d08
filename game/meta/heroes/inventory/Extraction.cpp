/*
 * Lets the player mark equipment, shows the materials it would give back, and sends the marked ids
 * to the server. The mode switch posts an event that the bag's window answers by listing equipment
 * for marking. Marks gather in PanelExtractDetail until a confirmation starts the request. The
 * items are then dropped from the local list and the belongings reloaded before PostExtractItem is
 * posted, so its listeners read the new state.
 */
#include "game/meta/heroes/inventory/Extraction.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/content/progression/EquipService.h"
#include "game/content/rows/GameItem.h"
#include "game/core/events/APIEventManager.h"
#include "game/meta/heroes/inventory/ReloadBelongings.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/session/APIData.h"
#include "game/session/EquipmentViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/popups/ConfirmPopup.h"

#include <map>

using namespace engine;

namespace game {

// Lines with the same id are merged: (5, 2), (9, 1), (5, 3) become (9, 1), (5, 5).
std::vector<std::pair<int, int>> GetItemFromExtraction(const ListExtractEquipDataModel& returned) {
    std::map<int, int, std::greater<>> amounts;
    for (const ExtractEquipDataModel& line : returned.data) amounts[line.id] += line.amount;
    return {amounts.begin(), amounts.end()};
}

static Task<> ExtractEquipment(std::vector<std::int32_t> ids) {
    RewardCollectedPopupProperties received;
    {
        // The loading lasts to the end of this block, so it is gone before the popup opens.
        ApiLoading loading;
        const auto equipment = APIManager::Data().EquipmentViewModel;
        const auto returned = co_await equipment->PostExtractItem(ids);
        if (returned) received.items = GetItemFromExtraction(*returned);
        equipment->RemoveItems(ids);
        co_await ReloadBelongings();
    }
    RewardCollectedPopup::Open(std::move(received));
    APIEventManager::Dispatcher().PostEvent(EventID::PostExtractItem);
}

void InventoryExtract::OnCreated() {
    btnExtract->onClick.Add(this, [this] { ActiveExtractMode(true); });
    btnCancleExtract->onClick.Add(this, [this] { ActiveExtractMode(false); });
}

void InventoryExtract::ActiveExtractMode(bool isOn) {
    partExtract->SetActive(!isOn);
    partCancleExtract->SetActive(isOn);
    OnActiveExtractMode.Post(isOn);
}

void InventoryExtract::SetItemOwned(int count) {
    txtItemOwned->text = fmt::format("Item owned <color=#8D693E>{}", count);
}

void PanelExtractDetail::Add(const EquipmentDataModel& item) {
    if (marked.contains(item.id)) return;
    // The returns are kept per item, so Remove subtracts exactly what was added even if the item
    // has changed since.
    ItemCounts& returned = marked[item.id] = EquipService::DetachItems(item.ingame_id, item.level, item.rarity);
    returned.Sort([](const auto& x, const auto& y) { return x.first->ID > y.first->ID; });
    for (const auto& [material, count] : returned) {
        if (count > 0) dicItemDetach[material] += count;
    }
    materials->Init(dicItemDetach);
}

void PanelExtractDetail::Remove(const EquipmentDataModel& item) {
    if (!marked.contains(item.id)) return;
    for (const auto& [material, count] : marked[item.id]) {
        // With 30 and 20 of a material from two items, removing the first leaves 20; removing the
        // second reaches 0 and drops the entry, so the sum keeps no zero counts.
        if (count > 0 && (dicItemDetach[material] -= count) < 1) dicItemDetach.erase(material);
    }
    marked.erase(item.id);
    materials->Init(dicItemDetach);
}

void PanelExtractDetail::ClearAll() {
    marked.clear();
    dicItemDetach.clear();
    materials->Init(dicItemDetach);
}

void PanelExtractDetail::ExtractClick() {
    // The panel may be gone by the time the player answers; the Ref then tests false and nothing
    // is sent.
    const auto extract = [panel = Ref<PanelExtractDetail>(this)] {
        if (panel) panel->ExtractSuccess();
    };
    SpecialExtensionUI::ShowConfirm({.message = "Items when Extract will not be recoverable, do you agree?",
                                     .title = "Notice",
                                     .textConfirm = "Confirm",
                                     .onConfirm = extract,
                                     .isShowCancel = true});
}

void PanelExtractDetail::ExtractSuccess() const {
    std::vector<std::int32_t> ids;
    for (const auto& [id, returned] : marked) ids.push_back(id);
    if (!ids.empty()) Start(Shown(ExtractEquipment(std::move(ids))));
}

void ExtractItemPanel::TurnOff() {
    detail->ClearAll();
    BasePanel::TurnOff();
}

} // namespace game
