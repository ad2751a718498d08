#pragma once
#include "game/session/EnumShopPackage.h"
#include "game/session/ViewModel.h"

#include <cstdint>

namespace game {

struct OpenBoxReward;
struct ShopBundleDataModel;
struct ShopListDataModel;
struct ShopPurchaseDataModel;

/// What is on sale, and every way to buy it. After a purchase the player is shown the goods, unless the caller has an
/// action of its own for that. Then the shop and the profile are fetched anew.
class ShopViewModel : public ViewModel<> {
public:
    using Bundle = std::shared_ptr<ShopBundleDataModel>;
    using Purchase = std::shared_ptr<ShopPurchaseDataModel>;
    using Action = std::function<void()>;
    template <class T = void>
    using Task = engine::Task<T>;

    struct Property {
        static constexpr std::string_view ShopModel = "ShopModel"; // after every fetch
    };

    ShopViewModel();

    std::shared_ptr<ShopListDataModel> shopModel;               // none before the first fetch
    std::map<std::string, Bundle, std::less<>> DicShopItemById; // its bundles
    Bundle FirstPurchaseShopItemData;                           // the last one of `GetShopInfo`
    std::int64_t fetchedAt = 0; // Unix seconds of the server, from which the bundles' `RefreshAt` counts

    /// A newer call cancels the one before.
    Task<std::shared_ptr<ShopListDataModel>> FetchShopList();
    /// For a refresh that nobody waits for: it cancels no other fetch.
    Task<> Refresh();
    Task<Bundle> GetShopInfo(std::string bundleId);
    /// Leaves only these on sale, until the next fetch.
    void FilterShopList(std::vector<Bundle> newShop);

    /// Whether the lobby shows its button.
    bool IsHavePackage(EnumShopPackage typePackage) const;
    /// None without the button.
    Bundle GetItemPackage(EnumShopPackage typePackage) const;

    /// Whether the player may watch another ad for it: its limit allows that today, and what the last ad has paid for
    /// is there. If not, the player is told so.
    bool CheckAdsLeft(const ShopBundleDataModel& item) const;

    // These show their failures themselves.
    void PostBuyIAP(Bundle item, Action callBack = {}); // with real money
    void PostWatchAds(Bundle item, Action successCallback = {});
    /// In the way that the bundle asks for.
    Task<> PostBuyTriggerPackage(EnumShopPackage typePackage, Action successCallBack = {}, Action failedCallBack = {});

    /// With what the player has in the game. Who can't pay is told so, and the call ends as cancelled.
    Task<Purchase> PostBuyNonIAP(Bundle item, Action manualCompleteCallBack = {});
    Task<Purchase> PostBuyTest(Bundle item, Action callback = {}); // for developers
    /// What follows a purchase: the goods first, since the player may be elsewhere once everything is fetched anew. A
    /// failure here is none of the purchase, so it is only logged.
    Task<> ProcessSuccessBuy(Bundle item);
    // A fetch that fails, or that a newer one replaces, doesn't end the caller of these.
    Task<> RefetchShop();
    Task<> RefetchBelongings(Bundle bought); // the profile, and the equipment if there was some in the bundle

    /// Has the game server check what the store says, and grant it. Nothing cancels that: the goods are paid for.
    Task<Purchase> PostVerifyIapReceipt(std::string receipt, std::string source) const;
    Task<std::vector<OpenBoxReward>> PostOpenBoxes(std::string boxId, std::int32_t amount) const;

private:
    Task<std::shared_ptr<ShopListDataModel>> FetchShop(engine::CancelToken cancel);
    void IndexBundles();
    bool IsOfThisLogin() const;
    Task<> ProcessDoneAds(bool isRewarded, Bundle item, Action successCallBack);
    static Task<Purchase> BuyWithWatchedAd(std::string bundleId);
    void ShowAnsweredLate(const std::string& path, const std::string& answer) const;
    Task<Purchase> Buy(Task<Purchase> buying, Bundle item, Action complete);

    engine::CancelSource fetchingShop;
};

} // namespace game
