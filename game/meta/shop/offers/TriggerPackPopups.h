#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/session/EnumShopPackage.h"

namespace game {

struct ShopBundleDataModel;

/// Sells the one bundle that a button of the lobby advertises, and hides itself once that is bought.
class BaseTriggerPackPopup : public engine::Component {
public:
    engine::Ref<engine::Button> btnBuy, btnClose;
    engine::Ref<engine::Text> txtPrice;
    engine::Ref<engine::Image> imgPrice;
    EnumShopPackage typePackage{};
    REFLECT(BaseTriggerPackPopup, btnBuy, btnClose, txtPrice, imgPrice, typePackage)

    void OnCreated() override;
    void OnStarted() override { LoadData(); }

protected:
    virtual void ShowContents(const ShopBundleDataModel& bundle) = 0;

private:
    void LoadData();
    void OnClickBuy();
    void Hide();
};

/// A pack of one item, whose picture stands in the layout: the gold pack and the equipment pack.
class TriggerPackAmountPopup final : public BaseTriggerPackPopup {
public:
    engine::Ref<engine::Text> txtReward;
    REFLECT_DERIVED(TriggerPackAmountPopup, BaseTriggerPackPopup, txtReward)

private:
    void ShowContents(const ShopBundleDataModel& bundle) override;
};

/// A pack of several things: that of the seventh day and the growth pack.
class TriggerPackRewardsPopup final : public BaseTriggerPackPopup {
public:
    engine::Ref<engine::SceneObject> posContainReward;
    REFLECT_DERIVED(TriggerPackRewardsPopup, BaseTriggerPackPopup, posContainReward)

private:
    void ShowContents(const ShopBundleDataModel& bundle) override;
};

} // namespace game
