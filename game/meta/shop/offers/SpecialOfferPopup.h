#pragma once
#include "engine/ui/Button.h"
#include "game/backend/core/Refresher.h"
#include "game/meta/shop/rewards/RewardCell.h"
#include "game/ui/popups/BaseTabPopup.h"
#include "game/ui/widgets/Countdown.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

struct ShopBundleDataModel;

/// Sells a few fixed bundles outside the shop: the gift for the first purchase, and packs whose limit starts anew.
class SpecialOfferPopup final : public BaseTabPopup {
public:
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(SpecialOfferPopup, BaseTabPopup, btnClose)

    void OnCreated() override;
};

/// The gift that can be claimed once the player has bought something for money.
class SpecialOfferPanelFirstPurchase final : public BaseFetchPanel {
public:
    enum class PurchaseStatus { None, CanClaim, Claimed };
    static constexpr std::string_view firstPurchaseId = "first_purchase_reward";

    engine::Ref<engine::Button> btnClaim, btnGotoShop;
    engine::Ref<engine::SceneObject> btnClaimed, containerReward;
    engine::Ref<RewardCell> rewardCellPrefab;
    REFLECT_DERIVED(SpecialOfferPanelFirstPurchase, BaseFetchPanel, btnClaim, btnGotoShop, btnClaimed, containerReward,
                    rewardCellPrefab)

    void SetButtonStatus(PurchaseStatus status);

    void OnCreated() override;

private:
    engine::Task<> OnFetchData() override;
    void SetButton();
    engine::Task<> SetReward();
    void OnClickClaim();
    void OnClickGoToShop();

    bool _isClaimed = false;
    bool _isInitialData = false; // its rewards were asked for
};

/// One pack of a `SpecialOfferPanelBasePack`: on sale, sold out until its limit starts anew, or not in the catalogue.
class PackItem final : public engine::Component {
public:
    engine::Ref<RewardCell> rewardCellPrefab;
    engine::Ref<engine::Button> btnBuy, btnADs;
    engine::Ref<engine::Text> txtCost;
    engine::Ref<engine::Image> imgCost;
    engine::Ref<engine::Text> txtRefreshAt; // its parent is hidden for a pack that doesn't come back
    engine::Ref<engine::SceneObject> containerReward, contentMain, contentSoldOut, contentNotYetOpen;
    engine::Ref<engine::SceneObject> vfx; // a shine
    REFLECT(PackItem, rewardCellPrefab, btnBuy, btnADs, txtCost, imgCost, txtRefreshAt, containerReward, contentMain,
            contentSoldOut, contentNotYetOpen, vfx)

    engine::Event<std::shared_ptr<ShopBundleDataModel>> OnClick;
    engine::Event<> OnRestocked; // its countdown has ended, so the catalogue is out of date

    void Init(const std::string& bundleId);
    bool CanBuy() const { return contentMain->IsActiveSelf(); }

    void OnCreated() override;

private:
    void SetUpSale();
    void CountToRestock(std::int64_t catalogueTime);
    void BuyClicked();

    std::shared_ptr<ShopBundleDataModel> itemData; // none: not in the catalogue
    Countdown restock{*this};
    bool isInit = false; // buttons, cost and rewards are set up once
};

/// A tab of daily, weekly or monthly packs. It follows the catalogue.
class SpecialOfferPanelBasePack final : public BaseFetchPanel {
public:
    std::vector<std::string> dailyPackKey;             // ids of bundles
    std::vector<engine::Ref<PackItem>> dailyPackItems; // one for each id
    REFLECT_DERIVED(SpecialOfferPanelBasePack, BaseFetchPanel, dailyPackKey, dailyPackItems)

    void OnCreated() override;
    void OnDisabled() override;

private:
    engine::Task<> OnFetchData() override;
    void ShowPacks();
    void StartShiny(float gap);

    std::vector<std::pair<std::string, engine::Ref<PackItem>>> packs;
    Refresher refresher{*this, FetchCatalogue, Refresher::OnFailure::Log};
    static engine::Task<> FetchCatalogue();
};

} // namespace game
