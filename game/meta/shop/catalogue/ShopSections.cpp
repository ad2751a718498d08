/*
 * Fills the sections of the shop's strip with cells and makes each section as wide as its cells
 * need. A SetData call stores the id, brings in the cells, then sets the size from them, and
 * raises IsInitComplete last. ShopSection and SpecialPackSection add up the width themselves,
 * while a FittedShopSection leaves the cells to ApplyItems and asks its container for the width.
 */
#include "game/meta/shop/catalogue/ShopSections.h"

#include "engine/assets/Instantiate.h"
#include "game/backend/models/ShopModels.h"
#include "game/meta/shop/catalogue/ShopMarketplace.h"
#include "game/meta/shop/cells/ShopChestItem.h"

#include <algorithm>

using namespace engine;

namespace game {

// Inactive cells take no room. Spacing follows each active cell, the last one too: three cells of
// 200 with a spacing of 10 and paddings of 20 give 40 + 3 * 210 = 670.
static float WidthOfRow(const HorizontalLayout& row, const std::vector<Ref<AShopItem>>& cells) {
    float width = row.padding.left + row.padding.right;
    for (const auto& cell : cells) {
        if (cell->GetObject().IsActiveSelf()) width += cell->GetSize().x + row.spacing;
    }
    return width;
}

void ShopSection::OnCreated() {
    // The callback is read at the tap, so it can be assigned after this has run.
    buttonBonus->onClick.Add(this, [this] { Start(VisitMarketplace(onKovexShopCallback)); });
}

void ShopSection::SetData(const ShopSectionContent& content) {
    SectionId = content.id;
    textSection->text = content.name;
    buttonBonus->GetObject().SetActive(showKovexBonusObject && IsMarketplaceOpen());
    // The holder has to be chosen before FillPool gets it, and Resize comes last because a row is
    // measured by its cells.
    ChooseHolder(content.layoutType);

    std::vector<ShopBundle> bundles = content.bundles;
    std::erase_if(bundles, [](const ShopBundle& bundle) { return bundle->Pack == "razer"; });
    // There is no holder yet if the first layout is special; then no cells are made and the count
    // is 0.
    const std::size_t cells = itemHolder ? FillPool(bundles, content, *itemHolder) : 0;
    Resize(content.layoutType, static_cast<int>(cells));
    IsInitComplete = true;
}

void ShopSection::ChooseHolder(LayoutType layout) {
    if (layout == LayoutType::special) return;
    SceneObject& grid = gridLayoutGroup->GetObject();
    SceneObject& row = horizontalLayoutGroup->GetObject();
    grid.SetActive(layout == LayoutType::grid);
    row.SetActive(layout == LayoutType::horizontal);
    itemHolder = layout == LayoutType::grid ? &grid : &row;
}

void ShopSection::Resize(LayoutType layout, int cells) {
    if (layout == LayoutType::special) return sectionRectTransform->SetSize({0, 0});
    if (layout == LayoutType::horizontal) {
        return sectionRectTransform->SetWidth(WidthOfRow(*horizontalLayoutGroup, shopItems));
    }
    GridLayout& grid = *gridLayoutGroup;
    // Rounds up to whole columns: with two rows, 7 cells need (7 + 1) / 2 = 4 columns, while 3
    // cells need 2 and are raised to a minItemCount of 3.
    grid.columns = std::max((cells + gridRowNum - 1) / gridRowNum, minItemCount);
    const float columns = static_cast<float>(grid.columns) * (grid.cellSize.x + grid.spacing.x);
    sectionRectTransform->SetWidth(columns + grid.padding.left + grid.padding.right);
}

void SpecialPackSection::SetData(const ShopSectionContent& content) {
    SectionId = content.id;
    GetObject().SetActive(!content.bundles.empty());
    FillPool(content.bundles, content, *itemHolder);
    sectionRectTransform->SetWidth(WidthOfRow(*horizontalLayoutGroup, shopItems));
    IsInitComplete = true;
}

void FittedShopSection::SetData(const ShopSectionContent& content) {
    SectionId = content.id;
    txtSection->text = content.name;
    // Old cells must go before ApplyItems adds new ones, and the container is asked for its width
    // only once those are in.
    DestroyCells();
    ApplyItems(content);
    main->SetWidth(container->Wished(0));
    IsInitComplete = true;
}

void ShopCampaignSection::ApplyItems(const ShopSectionContent& content) {
    FillPool(content.bundles, content, container->GetObject());
}

/// In the order of their first bundles.
static std::vector<std::vector<ShopBundle>> GroupChests(const std::vector<ShopBundle>& bundles) {
    std::vector<std::vector<ShopBundle>> groups;
    for (const ShopBundle& bundle : bundles) {
        // Only ids with exactly two underscores count: "rare_chest_10" is kept, "rare_chest" is
        // left out.
        if (std::ranges::count(bundle->Id, '_') != 2) continue;
        auto group = std::ranges::find(groups, ChestRarityName(*bundle),
                                       [](const auto& each) { return ChestRarityName(*each.front()); });
        (group == groups.end() ? groups.emplace_back() : *group).push_back(bundle);
    }
    return groups;
}

void ShopChetsSection::ApplyItems(const ShopSectionContent& content) {
    for (const std::vector<ShopBundle>& group : GroupChests(content.bundles)) {
        // The first bundle of a group decides the prefab. If that isn't a chest cell, the whole
        // group is left out.
        const auto* prefab = dynamic_cast<const ShopChestItem*>(content.getItemPrefab(*group.front()));
        if (!prefab) continue;
        ShopChestItem& cell = Instantiate(*prefab, &container->GetObject());
        shopItems.emplace_back(&cell);
        // The cell holds its whole group before it is filled with the first bundle.
        cell.shopItemDatas = group;
        Fill(cell, group.front(), content);
    }
}

} // namespace game
