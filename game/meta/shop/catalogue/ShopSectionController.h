#pragma once
#include "engine/core/Event.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiGroup.h"
#include "game/meta/shop/catalogue/AShopSection.h"

#include <map>

namespace game {

struct ShopSectionDataModel;

/// The shop's strip: its sections side by side. The server names the view of each section and of each bundle.
class ShopSectionController final : public engine::Component {
public:
    struct ShopSectionInfo {
        std::string sectionNameType; // a section's `TemplateCode`
        engine::Ref<AShopSection> shopSectionPrefab;
        REFLECT(ShopSectionInfo, sectionNameType, shopSectionPrefab)
    };
    struct ShopItemInfo {
        std::string itemNameType; // a bundle's `ItemLayout`
        engine::Ref<AShopItem> shopItemPrefab;
        REFLECT(ShopItemInfo, itemNameType, shopItemPrefab)
    };
    std::vector<ShopSectionInfo> shopSectionPrefabs;
    std::vector<ShopItemInfo> shopItemPrefabs;
    engine::Ref<engine::UiRect> sectionHolder;
    engine::Ref<engine::HorizontalLayout> layoutGroup;
    engine::Ref<engine::ScrollView> scrollRect;
    engine::Ref<engine::UiGroup> canvasGroup;
    float tweenAnimateTime = 0.35f; // seconds of a scroll to a section
    REFLECT(ShopSectionController, shopSectionPrefabs, shopItemPrefabs, sectionHolder, layoutGroup, scrollRect,
            canvasGroup, tweenAnimateTime)

    AShopItem::Select onItemSelect;
    MarketplaceCallback onKovexShopCallback;
    /// The player drags another section into view, or a scroll has arrived.
    engine::Event<int> onScrollingIndexChanged;

    /// Builds the strip anew. It is invisible until it is laid out.
    void SetData(const std::vector<ShopSectionDataModel>& sectionData, const std::vector<ShopBundle>& bundles);
    /// Whether such a section gets a view, and so a tab.
    bool IsBuilt(const ShopSectionDataModel& section, const std::vector<ShopBundle>& bundles) const;
    bool IsCompleteLayout() const;

    int Count() const { return static_cast<int>(sections.size()); }
    /// -1 for a section that has no view.
    int IndexOf(std::int32_t sectionId) const;
    /// How far the strip has moved beyond the start of a section.
    float DistanceFrom(int index) const;

    // These wait for the layout, and ignore an index that there is no section for.
    engine::Task<> ScrollToSection(int index);
    engine::Task<> ForceScroll(int index, float beyond = 0);

    void OnCreated() override;

private:
    void Initialize();
    void BuildSection(const ShopSectionDataModel& data, const std::vector<ShopBundle>& bundles);
    engine::Task<> Reveal();
    engine::Task<> WaitForLayout();
    bool Has(int index) const { return index >= 0 && index < Count(); }
    float StartOf(int index) const;
    void OnScrolled();

    std::vector<engine::Ref<AShopSection>> sections;
    std::map<std::string, engine::Ref<AShopSection>> dicSectionPrefab;
    std::map<std::string, engine::Ref<AShopItem>> dicShopItemPrefab;
    bool isInitialized = false;
    engine::Tween tween;
};

} // namespace game
