/*
 * Fills the bag's sheets for items and packs, and carries a pack from the tap on its button to the
 * display of what came out. `OpenClick` settles the amount, directly or through
 * `PickQuantityPanel`, and starts `OpenPacks` with it. That posts the opening, lowers the local
 * stack, reloads, and shows either the chest window or the popup filled by `SortRewards`. The
 * event comes last, so its listeners find the stack already reduced.
 */
#include "game/meta/heroes/inventory/ItemInfoPanels.h"

#include "engine/data/Numbers.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/content/ContentManager.h"
#include "game/content/progression/ItemPackService.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/RarityData.h"
#include "game/core/UINameType.h"
#include "game/core/events/APIEventManager.h"
#include "game/meta/heroes/inventory/ReloadBelongings.h"
#include "game/meta/shop/cells/BoxOpenProperties.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/ShopViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ExtensionUI.h"
#include "game/ui/panels/PanelM.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace game {

/// Whether its opening is shown as that of a chest, and not as a plain list of rewards.
static bool IsEquipBox(int packId) {
    using enum ResourceType;
    // The id is cast only to compare it with the three material boxes, which get the plain list.
    // An id without an item row gets the plain list too.
    const auto pack = static_cast<ResourceType>(packId);
    return ContentManager::Instance()->GetGameItem(packId) && pack != MaterialBoxSmall && pack != MaterialBoxMedium &&
           pack != MaterialBoxLarge;
}

static Task<> OpenPacks(int packId, int amount) {
    std::vector<OpenBoxReward> rewards;
    {
        // This block ends the loading state before a result is shown. Should the post throw,
        // nothing after it runs: the stack keeps its count and no event is posted.
        ApiLoading loading;
        rewards = co_await APIManager::Data().ShopViewModel->PostOpenBoxes(std::to_string(packId), amount);
        UserInventoryManager::Instance().UserInventory.RemoveItem(packId, amount); // in case the reload fails
        co_await ReloadBelongings();
    }
    if (IsEquipBox(packId)) {
        SpecialExtensionUI::ShowAfWindow(UINameType::BoxOpenPanel,
                                         std::make_shared<BoxOpenProperties>(std::move(rewards), "", packId));
    } else {
        RewardCollectedPopup::Open(PackNormalItemInfoPanel::SortRewards(rewards));
    }
    APIEventManager::Dispatcher().PostEvent(EventID::OnOpenBoxSuccess);
}

void PanelGameItemDetail::Init(const SavedInventoryItem& saved) {
    const GameItem* row = ContentManager::Instance()->GetGameItem(saved.id);
    if (!row) return;
    partItemUpgardeMat->Init(saved);
    txtName->text = row->Name;
    txtDescription->text = row->Description;
    if (const RarityData* rarity = RarityService::GetRarityData(static_cast<int>(row->Rarity), false))
        txtName->color = rarity->color;
    txtAmount->text = fmt::format("Own: {}", saved.count);
}

// A cell is filled again for other lines, so both views go off before one comes on. A null item
// therefore leaves the cell blank.
void PackItemCell::ResetPart() {
    gameItemView->GetObject().SetActive(false);
    equipItemView->GetObject().SetActive(false);
}

void PackItemCell::Init(const GameItem* item, int amount) {
    ResetPart();
    if (!item) return;
    gameItemView->GetObject().SetActive(true);
    gameItemView->Init(*item, amount);
}

void PackItemCell::Init(int equipmentId, int rarity) {
    ResetPart();
    equipItemView->GetObject().SetActive(true);
    equipItemView->InitForReward(equipmentId, rarity);
}

void PackNormalItemInfoPanel::Setup(const SavedInventoryItem& saved, const ItemPack& pack) {
    header->Init(saved);
    packId = saved.id;
    // Items come first and equipment after them, so the index alone tells the kind: with 3 items
    // and 2 pieces of equipment, 0 to 2 are items, 3 and 4 equipment.
    std::vector<ElementItemPack> lines = pack.GameItemElements;
    lines.insert(lines.end(), pack.EquipElements.begin(), pack.EquipElements.end());
    ExtensionUI::FillData<PackItemCell>(*container, lines, [&](const ElementItemPack& line, auto& cell, int index) {
        if (index >= std::ssize(pack.GameItemElements)) return cell.Init(line.Id, line.Rarity);
        cell.Init(ContentManager::Instance()->GetGameItem(line.Id), line.Amount);
    });
    // The panel is reused, and would otherwise keep the scroll position of the pack shown before.
    scollRect->SetOffset({0, 0});
}

void PackNormalItemInfoPanel::OpenClick() const {
    // Captures the id and not the panel, so the choice still opens the pack that was tapped if the
    // panel is set up for another one meanwhile.
    const auto open = [id = packId](int amount) { Start(Shown(OpenPacks(id, amount))); };
    const SavedInventoryItem* owned = UserInventoryManager::Instance().UserInventory.TryGetItem(packId);
    // With a single pack, or no record of one, there is nothing to choose, so the question is
    // skipped.
    if (!owned || owned->count < 2) return open(1);
    if (auto* picker = PanelM::OpenOnTop<PickQuantityPanel>()) picker->Setup(owned->count, open);
}

// Items are summed by id, while equipment and heroes are repeated once per unit. Two lines of one
// item with amounts 2 and 3 give one entry of 5; an equipment line with amount 2 gives two
// entries.
RewardCollectedPopupProperties PackNormalItemInfoPanel::SortRewards(std::span<const OpenBoxReward> rewards) {
    const auto& content = ContentManager::Instance();
    RewardCollectedPopupProperties sorted;
    OrderedMap<int, int> amounts;
    for (const OpenBoxReward& line : rewards) {
        // A negative amount would turn into a huge count when converted to an unsigned size, so it
        // becomes 0 first.
        const auto units = static_cast<std::size_t>(std::max(line.amount, 0));
        if (content->GetGameItem(line.id)) amounts[line.id] += line.amount;
        if (content->GetEquipmentData(line.id))
            sorted.equipments.insert(sorted.equipments.end(), units, {line.id, line.rarity});
        if (content->GetCharacterData(line.id)) sorted.heroes.insert(sorted.heroes.end(), units, line.id);
    }
    sorted.items.assign(amounts.begin(), amounts.end());
    return sorted;
}

void PickQuantityPanel::AddListener() {
    // With a `Max` of 5, adding at 5 gives 1, and subtracting at 1 gives 5.
    btnAdd->onClick.Add(this, [this] { SetAmount(CurAmount < Max ? CurAmount + 1 : 1); });
    btnSub->onClick.Add(this, [this] { SetAmount(CurAmount > 1 ? CurAmount - 1 : Max); });
    btnSelect->onClick.Add(this, &PickQuantityPanel::OnClickUse);
    btnClose->onClick.Add(this, [this] { TurnOff(); });
    ipfQuantity->onValueChanged.Add(this, &PickQuantityPanel::OnTyped);
    // Writes the amount in force back into the field, replacing text that was out of range or no
    // number.
    ipfQuantity->onEndEdit.Add(this, [this](const std::string&) { SetAmount(CurAmount); });
}

void PickQuantityPanel::Setup(unsigned maxValue, std::function<void(int)> onChosen) {
    constexpr unsigned mostAtOnce = 20;
    onChooseValue = std::move(onChosen);
    // Clamped while still unsigned, so a large count can't turn negative in the cast. 0 gives 1, 7
    // stays 7 and 35 gives 20.
    Max = static_cast<int>(std::clamp(maxValue, 1u, mostAtOnce));
    SetAmount(Max);
}

void PickQuantityPanel::SetAmount(int amount) {
    CurAmount = amount;
    // Set silently, as a change made here must not come back through `OnTyped`.
    ipfQuantity->SetTextSilently(std::to_string(amount));
}

void PickQuantityPanel::OnTyped(const std::string& text) {
    // Only the amount is clamped, not the text, so typing isn't disturbed: with a `Max` of 20,
    // "35" stays visible while 20 counts, until editing ends. Text that is no number keeps the
    // last amount.
    if (const auto typed = ParseNumber<int>(text)) CurAmount = std::clamp(*typed, 1, Max);
}

void PickQuantityPanel::OnClickUse() {
    // The callback is taken out before it is called, so a second tap can't open packs twice.
    if (const auto onChosen = std::exchange(onChooseValue, nullptr)) onChosen(CurAmount);
    TurnOff();
}

} // namespace game
