#pragma once
#include "engine/core/Cancel.h"
#include "engine/screens/ScreenController.h"
#include "game/backend/models/ShopModels.h"
#include "game/meta/shop/rewards/RewardCell.h"
#include "game/ui/widgets/Countdown.h"
#include "game/ui/widgets/PageUIComponent.h"

#include <functional>
#include <span>
#include <string>
#include <vector>

namespace game {

/// An item of either timed shop, with the id by which it is bought.
struct SpecialShopItem : BaseItemSpecialShopData {
    std::string id;
};

/// The cell of an item in the holiday shop or the mystical shop.
class ItemUISpecialShopEvent final : public engine::Component {
public:
    engine::Ref<engine::Text> txtLimit, txtPrice;
    engine::Ref<engine::Image> imgPrice;
    engine::Ref<RewardCell> itemReward;
    engine::Ref<engine::Button> btnBuy, btnInfo;
    engine::Ref<engine::SceneObject> objSoldOut;
    std::vector<engine::Color> arrColorBuyStatus = {{}, {}}; // of the limit: while it can be bought, and afterwards
    REFLECT(ItemUISpecialShopEvent, txtLimit, txtPrice, imgPrice, itemReward, btnBuy, btnInfo, objSoldOut,
            arrColorBuyStatus)

    std::function<void(const SpecialShopItem&)> OnBuyItem;

    /// `index` is its place among the cells that are shown.
    void LoadData(const SpecialShopItem& item, int index);

    void OnCreated() override;

private:
    void ShowFirstReward();
    void OnClickSeeInfo();

    SpecialShopItem _data;
    int _itemId = 0, _itemRarity = 0; // of the reward that it shows
    int _index = 0;
};

/// What both timed shops share: a grid of items, the player's tokens that only they take, and the time until they
/// close.
class BaseSpecialShopPopup : public engine::WindowController<> {
public:
    engine::Ref<engine::SceneObject> posContainItem; // its first child is the pattern of the cells
    engine::Ref<engine::Text> txtTime, txtToken;
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(BaseSpecialShopPopup, WindowScreen, posContainItem, txtTime, txtToken, btnClose)

    void AddListeners() override;
    void UI_Close() override;

protected:
    void ShowCells(std::span<const SpecialShopItem> items);
    /// Days and hours; on the last day a countdown, after which `onEnd` runs.
    void ShowTimeLeft(std::int64_t end, std::function<void()> onEnd = {});
    void ShowBalance();
    virtual int OwnedTokens() const = 0;
    virtual void ProcessBuy(const SpecialShopItem& item) = 0;

    std::string _eventID;

private:
    engine::Task<> CountTo(std::int64_t end, std::function<void()> onEnd, engine::CancelToken cancel);

    Countdown untilEnd{*this};
    engine::CancelSource askingTime;
};

/// Sells a short list of items for any currency.
class MysticalShopPopup final : public BaseSpecialShopPopup {
public:
    REFLECT_DERIVED(MysticalShopPopup, BaseSpecialShopPopup)

    void OnPropertiesSet() override;
    void UI_Close() override;

private:
    void ShowItems();
    int OwnedTokens() const override;
    void ProcessBuy(const SpecialShopItem& item) override;
};

/// Sells items for the holiday's envelopes, ten to a page. It closes when the event ends.
class LunarEventShopPopup final : public BaseSpecialShopPopup {
public:
    engine::Ref<PageUIComponent> pageComponent;
    engine::Ref<engine::Button> btnGuide;
    REFLECT_DERIVED(LunarEventShopPopup, BaseSpecialShopPopup, pageComponent, btnGuide)

    void AddListeners() override;
    void OnPropertiesSet() override;
    void UI_Close() override;
    void OnBackKey() override { btnClose->Click(); } // not the pager's `btnBack`

private:
    void ShowItems();
    void ProcessChangePage(int page);
    int OwnedTokens() const override;
    void ProcessBuy(const SpecialShopItem& item) override;
    void OnClickGuide();

    std::vector<SpecialShopItem> _listItem; // in the order shown
};

/// Introduces the holiday shop. However it is closed, the shop follows.
class LunarEventTriggerPopup final : public engine::WindowController<> {
public:
    engine::Ref<engine::Button> btnClose, btnContinue;
    REFLECT_DERIVED(LunarEventTriggerPopup, WindowScreen, btnClose, btnContinue)

    void AddListeners() override;
    void UI_Close() override;
};

} // namespace game
