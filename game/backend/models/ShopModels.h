#pragma once
#include "engine/data/Reflect.h"
#include "game/backend/models/RewardModels.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace game {

// The shop

struct ShopSectionDataModel {
    std::int32_t Id = 0;
    std::string Name;
    std::string Category; // of the shop that shows it; empty for all
    std::optional<std::int32_t> Order;
    std::string LayoutCode;   // "grid", "horizontal" or "special"
    std::string TemplateCode; // names its view
    bool ListInShop = false;
    REFLECT(ShopSectionDataModel, (Id, Key{"id"}), (Name, Key{"name"}), (Category, Key{"category"}),
            (Order, Key{"order"}), (LayoutCode, Key{"layoutCode"}), (TemplateCode, Key{"templateCode"}),
            (ListInShop, Key{"listInShop"}))
};

struct PurchaseCountData {
    std::int32_t purchased_count = 0;
    REFLECT(PurchaseCountData, purchased_count)
};

/// One thing that can be bought. What it grants stands in lists that pair by position.
struct ShopBundleDataModel {
    std::string Id;
    std::string Pack; // "razer" for those of that payment path
    std::vector<std::string> HeroIds;
    std::vector<std::string> ItemIds;
    std::vector<std::int32_t> ItemAmount;
    std::vector<std::int32_t> ItemAmountDisplay;
    std::vector<std::string> EquipmentIds;
    std::vector<std::int32_t> EquipmentsAmount;
    std::vector<std::int32_t> EquipmentRarity;
    std::int32_t SectionId = 0;
    std::string Name;
    float Price = 0; // in US dollars, or in units of `ItemTypePrice`
    std::string PlayStoreProductCode;
    std::string AppStoreProductCode;
    bool HasSaleOffPrice = false;
    std::int32_t SaleOffPrice = 0;  // percent
    bool UseGameItem = false;       // paid with an item
    std::int32_t ItemTypePrice = 0; // that item
    bool UseAd = false;             // paid by watching an ad
    std::string AdItemName;
    std::int32_t Limit = 0; // below 1: none
    std::string LimitType;  // the limit's period as players read it
    std::string IconPath;
    std::string VfxBackPath;
    std::string VfxFrontPath;
    std::int64_t TimeEnd = 0;           // Unix milliseconds; 0: never
    std::vector<std::string> BonusItem; // on top of the first purchase
    std::vector<std::int32_t> BonusItemAmount;
    std::string ItemLayout; // names its view
    PurchaseCountData today;
    PurchaseCountData all_time;
    std::int64_t RefreshAt = 0; // seconds from the answer until it can be bought again
    bool IsSoldOut = false;
    REFLECT(ShopBundleDataModel, (Id, Key{"id"}), (Pack, Key{"pack"}), (HeroIds, Key{"heroIds"}),
            (ItemIds, Key{"itemIds"}), (ItemAmount, Key{"itemAmount"}), (ItemAmountDisplay, Key{"itemAmountDisplay"}),
            (EquipmentIds, Key{"equipmentIds"}), (EquipmentsAmount, Key{"equipmentsAmount"}),
            (EquipmentRarity, Key{"equipmentRarity"}), (SectionId, Key{"sectionId"}), (Name, Key{"name"}),
            (Price, Key{"price"}), (PlayStoreProductCode, Key{"playStoreProductCode"}),
            (AppStoreProductCode, Key{"appStoreProductCode"}), (HasSaleOffPrice, Key{"hasSaleOffPrice"}),
            (SaleOffPrice, Key{"saleOffPrice"}), (UseGameItem, Key{"useGameItem"}),
            (ItemTypePrice, Key{"itemTypePrice"}), (UseAd, Key{"useAd"}), (AdItemName, Key{"adItemName"}),
            (Limit, Key{"limit"}), (LimitType, Key{"limitType"}), (IconPath, Key{"iconPath"}),
            (VfxBackPath, Key{"vfxBackPath"}), (VfxFrontPath, Key{"vfxFrontPath"}), (TimeEnd, Key{"timeEnd"}),
            (BonusItem, Key{"bonusItem"}), (BonusItemAmount, Key{"bonusItemAmount"}), (ItemLayout, Key{"itemLayout"}),
            today, all_time, (RefreshAt, Key{"refresh_at"}), (IsSoldOut, Key{"sold_out"}))

    const std::string& GetStoreIapProduct() const { return PlayStoreProductCode; }
    std::int32_t TodayPurchasedCount() const { return today.purchased_count; }
    std::int32_t AllPurchaseCount() const { return all_time.purchased_count; }
    /// The player has bought it. It is known at once, so that nobody pays twice for it until the next fetch.
    void CountPurchase();
    /// Takes over what the server has given for it. That may differ from what was listed: gems stand in for a hero who
    /// has come meanwhile. Nothing changes if it is another bundle.
    void TakeContents(const ShopBundleDataModel& given);
};

/// The whole shop.
struct ShopListDataModel {
    using Bundles = std::vector<std::shared_ptr<ShopBundleDataModel>>;

    std::vector<ShopSectionDataModel> SectionDatas;
    Bundles BundleDatas;
    std::vector<std::string> PurchasedIds; // of bundles that the player has bought
    REFLECT(ShopListDataModel, (SectionDatas, Key{"sectionDatas"}), (BundleDatas, Key{"bundleDatas"}),
            (PurchasedIds, Key{"purchased"}))

    /// Leaves only these on sale.
    void UpdateBundleData(Bundles newShop) { BundleDatas = std::move(newShop); }
};

struct ShopPurchasedItem {
    std::int32_t amount = 0;
    std::string item_id;
    REFLECT(ShopPurchasedItem, amount, item_id)
};

struct ShopPurchaseDataModel {
    std::int32_t id = 0;
    bool processed = false; // the player has got the goods
    std::string bundle_id;
    std::string source;         // the store, or who else took the order
    std::string transaction_id; // the store's
    std::int32_t user_id = 0;
    std::vector<ShopPurchasedItem> items;
    std::string game_transaction_id;
    ShopBundleDataModel bundle_data;
    REFLECT(ShopPurchaseDataModel, id, processed, bundle_id, source, transaction_id, user_id, items,
            game_transaction_id, bundle_data)
};

// Payments on a page in the browser

struct RazerBuyExtraData {
    std::string razer_payment_url;
    REFLECT(RazerBuyExtraData, razer_payment_url)
};

/// An order that waits to be paid.
struct RazerBuyModel {
    std::int32_t id = 0;
    std::string bundle_id;
    std::string source;
    std::string transaction_id;
    std::string user_id;
    RazerBuyExtraData extra_data;
    std::string updatedAt, createdAt, deletedAt;
    REFLECT(RazerBuyModel, id, bundle_id, source, transaction_id, user_id, extra_data, updatedAt, createdAt, deletedAt)
};

struct RazerVerifyModel {
    std::string bundle_id; // empty while it is not paid
    REFLECT(RazerVerifyModel, bundle_id)
};

// The mystical shop and the shop of the lunar event

/// A shop that opens for a while. All times are Unix seconds.
struct BaseSpecialShopData {
    std::string EventID;
    std::int64_t DateTimeStart = 0; // of the sale
    std::int64_t DateTimeEnd = 0;
    std::int64_t ShowTimeStart = 0; // of the shop's place on the screen
    std::int64_t ShowTimeEnd = 0;
    REFLECT(BaseSpecialShopData, EventID, DateTimeStart, DateTimeEnd, ShowTimeStart, ShowTimeEnd)
};

struct BaseItemSpecialShopData {
    bool UseAds = false; // paid by watching an ad
    bool CanBuy = false;
    std::int32_t Sales = 0;
    std::int32_t Limit = 0;
    std::int32_t BuyCount = 0;
    std::int32_t ItemPriceID = 0; // the item that it is paid with
    std::int32_t ItemPriceValue = 0;
    std::vector<ItemRewardData> ItemRewards;
    std::vector<SpeicalShopEquipmentRewardData> EquipmentRewards;
    REFLECT(BaseItemSpecialShopData, UseAds, CanBuy, Sales, Limit, BuyCount, ItemPriceID, ItemPriceValue, ItemRewards,
            EquipmentRewards)
};

struct MysticalItemShopData : BaseItemSpecialShopData {
    std::string MysticalItemID;
    REFLECT_DERIVED(MysticalItemShopData, BaseItemSpecialShopData, MysticalItemID)
};

struct MysticalShopData : BaseSpecialShopData {
    std::vector<MysticalItemShopData> Data;
    REFLECT_DERIVED(MysticalShopData, BaseSpecialShopData, Data)
};

struct LunarEventItemData : BaseItemSpecialShopData {
    std::string ValentineLunarItemId;
    REFLECT_DERIVED(LunarEventItemData, BaseItemSpecialShopData, ValentineLunarItemId)
};

struct LunarEventData : BaseSpecialShopData {
    std::vector<LunarEventItemData> Data;
    REFLECT_DERIVED(LunarEventData, BaseSpecialShopData, Data)
};

/// What the device remembers of the lunar event.
struct LunarEventSavedData {
    std::string lunarEventId;
    bool isAlreadyShow = false; // the player has closed its announcement
    REFLECT(LunarEventSavedData, lunarEventId, isAlreadyShow)

    std::string_view GetKey() const { return "LunarEventData"; }
    static constexpr bool isPlayers = true;
};

class LunarEventSaveDataHelper {
public:
    static LunarEventSavedData GetSavedData();
    static void SavedData(const LunarEventSavedData& data);
};

// The maker's marketplace

struct KovexShopAttributeData {
    std::string trait_type;
    std::string value;
    REFLECT(KovexShopAttributeData, trait_type, value)
};

struct KovexListingMetaData {
    std::string name;
    std::vector<KovexShopAttributeData> attributes;
    REFLECT(KovexListingMetaData, name, attributes)
};

struct KovexItemListingData {
    KovexListingMetaData metadata;
    REFLECT(KovexItemListingData, metadata)
};

/// Something that is for sale there.
struct KovexListingData {
    std::string id;
    std::int32_t listingId = 0;
    double amount = 0; // the price in 10^-18 of the marketplace's token
    KovexItemListingData item;
    REFLECT(KovexListingData, id, listingId, amount, item)
};

struct KovexShopItemData {
    std::string item_id;
    std::int32_t amount = 0;
    REFLECT(KovexShopItemData, item_id, amount)
};

/// What something bought there gives in the game.
struct KovexShopData {
    std::string name;
    std::string image;
    std::vector<KovexShopItemData> datas;
    REFLECT(KovexShopData, name, image, datas)
};

} // namespace game
