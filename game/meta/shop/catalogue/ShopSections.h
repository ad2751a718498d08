#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "game/meta/shop/catalogue/AShopSection.h"

namespace game {

/// A titled grid or row of cells, as wide as they need.
class ShopSection final : public AShopSection {
public:
    engine::Ref<engine::Text> textSection;
    engine::Ref<engine::GridLayout> gridLayoutGroup;
    int gridRowNum = 2;
    int minItemCount = 3; // columns that the grid has at least
    engine::Ref<engine::HorizontalLayout> horizontalLayoutGroup;
    engine::Ref<engine::UiRect> sectionRectTransform;
    bool showKovexBonusObject = false; // it may lead to the marketplace
    engine::Ref<engine::Button> buttonBonus;
    REFLECT(ShopSection, textSection, gridLayoutGroup, gridRowNum, minItemCount, horizontalLayoutGroup,
            sectionRectTransform, showKovexBonusObject, buttonBonus)

    void SetData(const ShopSectionContent& content) override;
    void OnCreated() override;

private:
    void ChooseHolder(LayoutType layout);
    void Resize(LayoutType layout, int cells);

    engine::Ref<engine::SceneObject> itemHolder;
};

/// A row of large cards; hidden while it has none.
class SpecialPackSection final : public AShopSection {
public:
    engine::Ref<engine::SceneObject> itemHolder;
    engine::Ref<engine::HorizontalLayout> horizontalLayoutGroup;
    engine::Ref<engine::UiRect> sectionRectTransform;
    REFLECT(SpecialPackSection, itemHolder, horizontalLayoutGroup, sectionRectTransform)

    void SetData(const ShopSectionContent& content) override;
};

/// Base of sections whose container decides how wide they are.
class FittedShopSection : public AShopSection {
public:
    engine::Ref<engine::Text> txtSection;
    engine::Ref<engine::LayoutGroup> container;
    engine::Ref<engine::UiRect> main;
    REFLECT(FittedShopSection, txtSection, container, main)

    void SetData(const ShopSectionContent& content) final;

protected:
    virtual void ApplyItems(const ShopSectionContent& content) = 0;
};

/// The packs of the campaign's chapters.
class ShopCampaignSection final : public FittedShopSection {
public:
    REFLECT_DERIVED(ShopCampaignSection, FittedShopSection)

private:
    void ApplyItems(const ShopSectionContent& content) override;
};

/// One cell for each kind of chest: "rare_chest_1" and "rare_chest_10" share one.
class ShopChetsSection final : public FittedShopSection {
public:
    REFLECT_DERIVED(ShopChetsSection, FittedShopSection)

private:
    void ApplyItems(const ShopSectionContent& content) override;
};

} // namespace game
