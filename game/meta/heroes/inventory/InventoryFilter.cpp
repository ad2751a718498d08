/*
 * Decides which entries the bag's grid shows, in which order, and which filter buttons carry a
 * dot. A button press, a change of order or a switch of mode ends in Run, which remembers the
 * button, gathers equipment and item stacks, pads the list and hands it to the grid. Only then is
 * OnFilter posted, as its listener reads the grid's entries. The sort menu writes the order into
 * the filter and asks for another run, which does nothing until a button has been chosen.
 */
#include "game/meta/heroes/inventory/InventoryFilter.h"

#include "game/backend/core/APIManager.h"
#include "game/content/ContentManager.h"
#include "game/content/helpers/EquipmentDataHelper.h"
#include "game/meta/heroes/EquipSortComparer.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"

#include <algorithm>
#include <unordered_set>

using namespace engine;

namespace game {
namespace {

constexpr std::size_t fewestCells = 24;

// A view, not a copy: don't hold it across anything that may replace the equipment list.
std::span<const HeroEquipmentItem::Item> OwnedEquipment() {
    const auto& equipment = APIManager::Data().EquipmentViewModel;
    if (equipment->DicEquipById().empty()) return {};
    return equipment->ListEquipmentDataModel()->data;
}

// The selected hero is added besides the cached ones, as it may not be among them; the set absorbs
// the overlap.
std::unordered_set<std::int32_t> WornIds() {
    std::unordered_set<std::int32_t> ids;
    const auto add = [&ids](const std::shared_ptr<HeroInfoViewModel>& hero) {
        if (!hero) return;
        for (const auto& item : ScriptableUserEquipInventory::GetEquippedBasedHero(hero->HeroData.get()))
            ids.insert(item->id);
    };
    ListHeroViewModel& roster = *APIManager::Data().VmListHero;
    for (const auto& [id, hero] : roster.DictCachedHero()) add(hero);
    add(roster.SelectedHero());
    return ids;
}

// An item without a content row is of no type, so it shows up under filterAll alone.
bool HasRowOfType(const EquipmentDataModel& item, EquipmentType type) {
    const EquipmentData* row = ContentManager::Instance()->GetEquipmentData(item.ingame_id);
    return row && row->EquipmentType == type;
}

bool IsSpecialGameItem(int id) {
    using Bag = ScriptableUserInventory;
    return id == Bag::energyId || id == Bag::coinId || id == Bag::gemId;
}

void AppendGameItems(std::vector<InventoryEntry>& entries) {
    for (const auto& [id, saved] : UserInventoryManager::Instance().UserInventory.DicItemByItem()) {
        // Energy, coins and gems are kept in the same inventory, but get no cell in the bag.
        if (saved.count == 0 || IsSpecialGameItem(id)) continue;
        entries.push_back(std::make_shared<InventoryItemData>(InventoryItemData{.gameItemId = id}));
    }
}

} // namespace

void FilterItem::ActiveChoose(bool isChosen) {
    choose->SetActive(isChosen);
    imgIcon->sprite = isChosen ? sprSelect : sprNormal;
    imgIcon->color = txtName->color = isChosen ? colorsSelect : colorNormal;
}

std::vector<InventoryFilter::TypeButton> InventoryFilter::TypeButtons() const {
    using enum EquipmentType;
    std::vector<TypeButton> buttons{{Weapon, filterWeapon.Get()},    {Gloves, filterGloves.Get()},
                                    {Armor, filterArmor.Get()},      {Boots, filterBoost.Get()},
                                    {Necklace, filterNecklec.Get()}, {Backpack, filterRing.Get()},
                                    {Hat, filterHat.Get()}};
    // A missing pet button is left out here, so callers can use each button without a null check.
    if (filterPet) buttons.push_back({Pet, filterPet.Get()});
    return buttons;
}

std::vector<FilterItem*> InventoryFilter::Buttons() const {
    std::vector<FilterItem*> buttons{filterAll.Get(), filterSpecial.Get()};
    for (const TypeButton& filter : TypeButtons()) buttons.push_back(filter.button);
    return buttons;
}

void InventoryFilter::OnCreated() {
    for (FilterItem* button : Buttons()) button->btnClick->onClick.Add(this, [this, button] { Run(*button); });
}

void InventoryFilter::Init(std::optional<EquipmentType> onlyType) {
    FilterItem* first = filterAll.Get();
    bool hasNewItems = OnNotifySpecilal();
    for (const TypeButton& filter : TypeButtons()) {
        // With |= the call is made for every type; a short-circuiting || would leave later dots
        // unset after the first hit.
        hasNewItems |= OnNotifyEquipment(filter);
        // A type without a button, or none at all, leaves filterAll as the first.
        if (filter.type == onlyType) first = filter.button;
    }
    filterAll->ActiveNotify(hasNewItems);
    Run(*first);
}

void InventoryFilter::Run(FilterItem& button) {
    curFilter = &button;
    for (FilterItem* each : Buttons()) each->ActiveChoose(each == &button);

    // The type stays empty for filterAll and filterSpecial. So filterAll lists equipment and
    // stacks, filterSpecial stacks alone, and a type button equipment alone; extract mode drops
    // the stacks.
    std::optional<EquipmentType> type;
    for (const TypeButton& filter : TypeButtons()) {
        if (filter.button == &button) type = filter.type;
    }
    std::vector<InventoryEntry> entries;
    if (&button != filterSpecial.Get()) entries = ListEquipment(type);
    if (!type && !isExtractMode) AppendGameItems(entries);

    // Counted before the padding: 5 entries are reported as 5 though the grid gets 24, and 30 stay
    // 30.
    const int amount = static_cast<int>(entries.size());
    while (entries.size() < fewestCells) entries.push_back(std::make_shared<InventoryItemData>());
    gridView->ShowEntries(std::move(entries));
    OnFilter.Post(amount);
}

std::vector<InventoryEntry> InventoryFilter::ListEquipment(std::optional<EquipmentType> type) const {
    if (OwnedEquipment().empty()) return {};
    const auto wornIds = WornIds();
    // Worn and unworn pieces are sorted apart and then joined, so a worn piece precedes an unworn
    // one whatever the comparer says. Stable sorting keeps the list's order among equals.
    std::vector<InventoryEntry> worn, unworn;
    for (const auto& item : OwnedEquipment()) {
        const bool isWorn = wornIds.contains(item->id);
        if ((isWorn && isExtractMode) || (type && !HasRowOfType(*item, *type))) continue;
        (isWorn ? worn : unworn).push_back(std::make_shared<InventoryItemData>(InventoryItemData{item}));
    }
    const auto compare = order == InventoryOrder::Level ? SavedEquipSortComparer::CompareLevelRarity
                                                        : SavedEquipSortComparer::CompareRarityLevel;
    const auto comesFirst = [compare](const InventoryEntry& x, const InventoryEntry& y) {
        return std::is_lt(compare(*x->EquipmentSaveData, *y->EquipmentSaveData));
    };
    std::ranges::stable_sort(worn, comesFirst);
    std::ranges::stable_sort(unworn, comesFirst);
    unworn.insert(unworn.begin(), worn.begin(), worn.end());
    return unworn;
}

void InventoryFilter::ResetCurFilter() {
    if (curFilter) Run(*curFilter);
}

void InventoryFilter::OnActiveExtractMode(bool isOn) {
    isExtractMode = isOn;
    filterSpecial->GetObject().SetActive(!isOn);
    // The special button is hidden in extract mode, so it can't stay the current one.
    if (curFilter.Get() == filterSpecial.Get()) curFilter = filterAll;
    ResetCurFilter();
}

bool InventoryFilter::OnNotifyEquipment(const TypeButton& filter) {
    const bool hasNewItems = std::ranges::any_of(
        OwnedEquipment(), [&](const auto& item) { return item->is_new && HasRowOfType(*item, filter.type); });
    filter.button->ActiveNotify(hasNewItems);
    return hasNewItems;
}

bool InventoryFilter::OnNotifySpecilal() {
    const bool hasNewItems = EquipmentDataHelper::IsHaveNewGameItem(UserInventoryManager::Instance().UserInventory);
    filterSpecial->ActiveNotify(hasNewItems);
    return hasNewItems;
}

void InventoryFilter::OnNotifySeen(const InventoryItemData& entry) {
    const bool hasNewEquipment = std::ranges::any_of(OwnedEquipment(), &EquipmentDataModel::IsNew);
    const HeroEquipmentItem::Item& item = entry.EquipmentSaveData;
    // The call comes before || so that the special dot is updated even when new equipment already
    // settles the result.
    if (!item) return filterAll->ActiveNotify(OnNotifySpecilal() || hasNewEquipment);
    if (!ContentManager::Instance()->GetEquipmentData(item->ingame_id)) return;
    for (const TypeButton& filter : TypeButtons()) {
        if (HasRowOfType(*item, filter.type)) OnNotifyEquipment(filter);
    }
    filterAll->ActiveNotify(hasNewEquipment);
}

void InventorySort::OnCreated() {
    btnSort->onClick.Add(this, [this] { sortItems->SetActive(!sortItems->IsActiveSelf()); });
    for (const auto& line : sortToggles) {
        line->toggle->onValueChanged.Add(this, [this, order = line->keySort](bool isOn) {
            if (isOn) OnToggle(order);
        });
    }
}

void InventorySort::OnToggle(InventoryOrder order) {
    // Set silently, or turning a toggle on would raise onValueChanged and lead back here.
    for (const auto& line : sortToggles) line->toggle->SetOnSilently(line->keySort == order);
    txtBtnSort->text = fmt::format("Sort by {}", EnumName(order));
    sortItems->SetActive(false);
    // The order has to be in place before the list is built again.
    filter->order = order;
    filter->ResetCurFilter();
}

} // namespace game
