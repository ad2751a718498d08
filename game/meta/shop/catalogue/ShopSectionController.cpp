/*
 * Builds the shop's strip of sections and scrolls it. SetData discards the old sections, makes new
 * ones from the listed data, gives each its bundles and keeps the strip invisible until all report
 * their final width. ScrollToSection and ForceScroll wait for the same moment, because they
 * compute their goals from the sections' laid-out positions. In the other direction, OnScrolled
 * tells listeners which section the player has dragged to. Indexes are positions in the list of
 * built sections, not section ids; IndexOf turns one into the other.
 */
#include "game/meta/shop/catalogue/ShopSectionController.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/ui/ScreenTree.h"
#include "engine/ui/UiInput.h"
#include "game/account/payments/InAppPurchaseInstance.h"
#include "game/backend/models/ShopModels.h"

#include <algorithm>

using namespace engine;

namespace game {

static LayoutType LayoutOfSection(const ShopSectionDataModel& section) {
    for (LayoutType layout : {LayoutType::grid, LayoutType::horizontal, LayoutType::special}) {
        // The code must match the enum's name exactly, as in "grid". Anything else is logged and
        // laid out horizontally.
        if (section.LayoutCode == EnumName(layout)) return layout;
    }
    Log::Error("Layout not config");
    return LayoutType::horizontal;
}

static bool IsOwnedForGood(const ShopBundleDataModel& bundle) {
    // The store is asked only about bundles sold through it, since the first test cuts the second
    // short.
    return UsesStore(bundle) && InAppPurchaseInstance::CheckPurchasedNonConsumable(bundle.GetStoreIapProduct());
}

void ShopSectionController::OnCreated() {
    scrollRect->onScrolled.Add(this, &ShopSectionController::OnScrolled);
    // Without this a running animation would go on setting the offset against the player's finger.
    scrollRect->onDragBegan.Add(this, [this] { tween.Kill(); });
}

// Building

void ShopSectionController::Initialize() {
    for (const auto& [name, prefab] : shopSectionPrefabs) {
        // For a repeated name the first prefab stays and the later one is only logged.
        if (!dicSectionPrefab.emplace(name, prefab).second) Log::Error("section item prefab {} was registered ", name);
    }
    for (const auto& [name, prefab] : shopItemPrefabs) {
        if (!dicShopItemPrefab.emplace(name, prefab).second) Log::Error("shop item prefab {} was registered ", name);
    }
    isInitialized = true;
}

void ShopSectionController::SetData(const std::vector<ShopSectionDataModel>& sectionData,
                                    const std::vector<ShopBundle>& bundles) {
    // An animation still running aims at a section that is about to go.
    tween.Kill();
    for (const auto& section : sections) {
        section->GetObject().SetActive(false); // it must take no room in this frame's layout
        Destroy(&section->GetObject());
    }
    sections.clear();
    if (!isInitialized) Initialize();
    for (const ShopSectionDataModel& section : sectionData) BuildSection(section, bundles);
    Start(Reveal());
}

bool ShopSectionController::IsBuilt(const ShopSectionDataModel& section, const std::vector<ShopBundle>& bundles) const {
    // Bundles owned for good count here too, although BuildSection leaves them out, so a section
    // may be built with an empty list.
    return section.ListInShop && dicSectionPrefab.contains(section.TemplateCode) &&
           std::ranges::count(bundles, section.Id, &ShopBundleDataModel::SectionId) > 0;
}

void ShopSectionController::BuildSection(const ShopSectionDataModel& data, const std::vector<ShopBundle>& bundles) {
    if (!data.ListInShop) return;
    // An id that appears twice in the data makes no second section; the existing one is filled
    // again.
    if (IndexOf(data.Id) < 0) {
        if (!IsBuilt(data, bundles)) return;
        AShopSection& made = Instantiate(*dicSectionPrefab.at(data.TemplateCode), &sectionHolder->GetObject());
        made.SectionId = data.Id;
        // The marketplace may answer after this controller is gone, so the callback holds a Ref
        // and tests it.
        made.onKovexShopCallback = [self = Ref(this)](const auto& result) {
            if (self && self->onKovexShopCallback) self->onKovexShopCallback(result);
        };
        made.onItemSelect = [this](AShopItem& cell, const ShopBundle& bundle) {
            if (onItemSelect) onItemSelect(cell, bundle);
        };
        sections.emplace_back(&made);
    }
    ShopSectionContent content{.id = data.Id, .name = data.Name, .layoutType = LayoutOfSection(data)};
    for (const ShopBundle& bundle : bundles) {
        if (bundle->SectionId == data.Id && !IsOwnedForGood(*bundle)) content.bundles.push_back(bundle);
    }
    content.getLocalItemPrice = [](const ShopBundleDataModel& bundle) { return UsesStore(bundle) ? "USD" : ""; };
    content.isItemPurchased = [](const ShopBundleDataModel&) { return false; };
    // Null for an unknown layout makes FillPool pass over the bundle.
    content.getItemPrefab = [this](const ShopBundleDataModel& bundle) -> const AShopItem* {
        auto found = dicShopItemPrefab.find(bundle.ItemLayout);
        return found == dicShopItemPrefab.end() ? nullptr : found->second.Get();
    };
    // The index is valid here: the section was either found above or has just been added with this
    // id.
    sections[IndexOf(data.Id)]->SetData(content);
}

bool ShopSectionController::IsCompleteLayout() const {
    // True at once when there are no sections, so an empty shop doesn't wait for ever.
    return std::ranges::all_of(sections, [](const auto& section) { return section->IsInitComplete; });
}

Task<> ShopSectionController::WaitForLayout() {
    auto canLayOut = [this] { return IsActive() && IsCompleteLayout(); };
    if (!canLayOut()) co_await Until(canLayOut);
    LayOutScreens();
}

Task<> ShopSectionController::Reveal() {
    // Alpha hides the strip but leaves it active, which WaitForLayout needs in order to finish.
    canvasGroup->alpha = 0;
    co_await WaitForLayout();
    canvasGroup->alpha = 1;
}

// Scrolling

int ShopSectionController::IndexOf(std::int32_t sectionId) const {
    auto found = std::ranges::find(sections, sectionId, [](const auto& section) { return section->SectionId; });
    return found == sections.end() ? -1 : static_cast<int>(found - sections.begin());
}

float ShopSectionController::StartOf(int index) const {
    // The padding is taken off so that the first section starts at offset 0: with a left padding
    // of 20 its edge lies at 20, and 20 - 20 = 0.
    return sections[index]->GetComponent<UiRect>()->OffsetMin().x - layoutGroup->padding.left;
}

float ShopSectionController::DistanceFrom(int index) const {
    // At offset 500, a section that starts at 300 gives 200. Passed to ForceScroll as beyond, that
    // leads back to the same place.
    return Has(index) ? scrollRect->Offset().x - StartOf(index) : 0;
}

Task<> ShopSectionController::ScrollToSection(int index) {
    co_await WaitForLayout();
    // Tested only after the wait, during which the sections may have been replaced.
    if (!Has(index)) co_return;
    tween.Kill();
    scrollRect->StopMoving();
    // The last sections may start further on than the strip can scroll: a start of 900 with a
    // maximum of 700 stops at 700.
    const float goal = std::min(StartOf(index), scrollRect->MaxOffset().x);
    auto move = [this](float offset) { scrollRect->SetOffset({offset, 0}); };
    tween = TweenValue(*this, scrollRect->Offset().x, goal, tweenAnimateTime, move).OnComplete([this, index] {
        // Posts the section that was asked for, even when the goal was cut short and the offset
        // alone wouldn't tell.
        onScrollingIndexChanged.Post(index);
    });
}

Task<> ShopSectionController::ForceScroll(int index, float beyond) {
    co_await WaitForLayout();
    if (!Has(index)) co_return;
    scrollRect->StopMoving();
    // Jumps without an animation and posts no index itself. The clamp matters when the strip has
    // become shorter since the distance was measured.
    scrollRect->SetOffset({std::clamp(StartOf(index) + beyond, 0.0f, scrollRect->MaxOffset().x), 0});
}

void ShopSectionController::OnScrolled() {
    // Only a strip the player holds changes the index; movement by code must not.
    if (!uiInput->HeldAt()) return;
    const float place = std::abs(scrollRect->Offset().x);
    for (int index = 0; index < Count(); ++index) {
        const float half = sections[index]->GetComponent<UiRect>()->Width() / 2;
        const float start = StartOf(index) - (index > 0 ? half : 0);
        // The first section answers over its first half, a later one from half its width before
        // its start up to the start. With widths 400 and 300 and starts 0 and 400, offsets between
        // 0 and 200 post 0, those between 250 and 400 post 1, and those between 200 and 250 post
        // nothing.
        if (start < place && place < start + half) return onScrollingIndexChanged.Post(index);
    }
}

} // namespace game
