#pragma once
#include "engine/core/Task.h"
#include "engine/ui/UiRect.h"
#include "game/meta/heroes/widgets/HeroEquipmentItem.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/ui/panels/BasePanel.h"

namespace game {

struct FuseItemPanelProperties {
    HeroEquipmentItem::Item equipSavedData;
    std::shared_ptr<HeroInfoViewModel> vmHeroInfo = std::make_shared<HeroInfoViewModel>();
};

/// Makes one item of the next rarity out of three equal ones. The one of the highest level survives.
class FuseItemPanel final : public BasePanel {
public:
    using Item = HeroEquipmentItem::Item;

    engine::Ref<HeroEquipmentItem> equipItem; // what it will become
    engine::Ref<HeroEquipmentItem> mainMat;
    std::vector<engine::Ref<HeroEquipmentItem>> subMat;
    engine::Ref<engine::SceneObject> gridContent; // its first child is the pattern of the candidates' cards
    engine::Ref<engine::SceneObject> empty;
    engine::Ref<engine::UiRect> posSeeItemInfo;
    engine::Ref<engine::Text> txtStats;
    engine::Ref<engine::Button> btnFusion, btnClose;
    REFLECT_DERIVED(FuseItemPanel, BasePanel, equipItem, mainMat, subMat, gridContent, empty, posSeeItemInfo, txtStats,
                    btnFusion, btnClose)

    void Setup(FuseItemPanelProperties shown);
    /// It can become rarer, and there are enough copies for it.
    static bool CanFuse(const EquipmentDataModel& item);

    void AddListener() override;

private:
    static constexpr std::size_t copiesNeeded = 2;

    bool CanFusion() const { return chosen.size() == copiesNeeded; }
    Item Survivor() const;
    void FindCandidates();
    void Choose(const Item& candidate);
    void ShowChoice();
    void ShowStats();
    void OnClickFuseItem();
    void OnFused(const Item& fused);

    FuseItemPanelProperties properties;
    std::vector<Item> candidates;
    std::vector<Item> chosen; // in the order of the taps
};

/// Shows three items becoming one, and stays until that is over.
class RewardFusePanel final : public BasePanel {
public:
    engine::Ref<HeroEquipmentItem> equipItem;
    std::vector<engine::Ref<HeroEquipmentItem>> equipItemMats;
    engine::Ref<engine::SceneObject> goTapToPlay;
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(RewardFusePanel, BasePanel, equipItem, equipItemMats, goTapToPlay, btnClose)

    engine::Task<> Setup(HeroEquipmentItem::Item fused, std::function<void()> onClose);

    void AddListener() override;
    void TurnOff() override;

private:
    bool canClose = true;
    std::function<void()> closeCallBack;
};

} // namespace game
