/*
 * Shows the first-purchase gift and the packs on sale, both read from the session's shop
 * catalogue. A change of the catalogue's ShopModel runs ShowPacks, which gives each PackItem its
 * bundle anew. A click goes from the item through OnClick to BuyPack, which picks the way to pay,
 * and a finished restock countdown asks the refresher for a new catalogue. The gift has its own
 * path, where a successful claim is remembered by the panel itself.
 */
#include "game/meta/shop/offers/SpecialOfferPopup.h"

#include "engine/core/Log.h"
#include "engine/screens/Popup.h"
#include "engine/tween/Tween.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/ShopModels.h"
#include "game/meta/menu/quests/QuestHelper.h"
#include "game/meta/shop/offers/OfferPrice.h"
#include "game/meta/shop/offers/PurchaseHandle.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/session/APIData.h"
#include "game/session/CanAfford.h"
#include "game/session/ShopViewModel.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

using Bundle = ShopViewModel::Bundle;

ShopViewModel& Catalogue() {
    // Looked up at each call, because the session's data can be replaced by a logout.
    return *APIManager::Data().ShopViewModel;
}

/// None when the catalogue doesn't list it.
Bundle Listed(std::string_view id) {
    const auto found = Catalogue().DicShopItemById.find(id);
    return found == Catalogue().DicShopItemById.end() ? nullptr : found->second;
}

} // namespace

void SpecialOfferPopup::OnCreated() {
    btnClose->onClick.Add(this, [this] { GetComponent<Popup>()->Hide(); });
}

// The first purchase

void SpecialOfferPanelFirstPurchase::OnCreated() {
    btnClaim->onClick.Add(this, &SpecialOfferPanelFirstPurchase::OnClickClaim);
    btnGotoShop->onClick.Add(this, &SpecialOfferPanelFirstPurchase::OnClickGoToShop);
}

Task<> SpecialOfferPanelFirstPurchase::OnFetchData() {
    SetButton();
    // The flag is set before the wait, so a second call during the fetch doesn't fill the rewards
    // twice. The button is updated on every call.
    if (!std::exchange(_isInitialData, true)) co_await SetReward();
}

void SpecialOfferPanelFirstPurchase::SetButton() {
    const auto& shop = Catalogue().shopModel;
    // Being claimed wins over being listed and is never reset here. A gift that is neither claimed
    // nor listed leaves the way to the shop.
    if (shop && std::ranges::count(shop->PurchasedIds, firstPurchaseId)) _isClaimed = true;
    if (_isClaimed) return SetButtonStatus(PurchaseStatus::Claimed);
    SetButtonStatus(Listed(firstPurchaseId) ? PurchaseStatus::CanClaim : PurchaseStatus::None);
}

void SpecialOfferPanelFirstPurchase::SetButtonStatus(PurchaseStatus status) {
    // Each button answers to one status, so at most one of the three is visible.
    btnClaim->GetObject().SetActive(status == PurchaseStatus::CanClaim);
    btnGotoShop->GetObject().SetActive(status == PurchaseStatus::None);
    btnClaimed->SetActive(status == PurchaseStatus::Claimed);
}

static Bundle FirstPurchaseGift() {
    const Bundle& fetched = Catalogue().FirstPurchaseShopItemData;
    // The separately fetched gift is preferred to the catalogue's entry; the result is null when
    // there is neither.
    return fetched ? fetched : Listed(SpecialOfferPanelFirstPurchase::firstPurchaseId);
}

static Task<> FetchFirstPurchaseGift() {
    ApiLoading loading;
    co_await Catalogue().GetShopInfo(std::string(SpecialOfferPanelFirstPurchase::firstPurchaseId));
}

Task<> SpecialOfferPanelFirstPurchase::SetReward() {
    // Fetches only what is missing. Afterwards the catalogue's entry can still serve if the fetch
    // brought nothing.
    if (!Catalogue().FirstPurchaseShopItemData) co_await Shown(FetchFirstPurchaseGift());
    const Bundle gift = FirstPurchaseGift();
    if (gift) RewardCollectedPopup::SetRewardContainer(*gift, *rewardCellPrefab, *containerReward);
}

static Task<> ClaimGift(Bundle gift, std::function<void()> onClaimed) {
    if (co_await Shown(Catalogue().PostBuyNonIAP(gift))) onClaimed();
}

void SpecialOfferPanelFirstPurchase::OnClickClaim() {
    const Bundle gift = FirstPurchaseGift();
    // The gift is gone from the catalogue, so the buttons are brought up to date instead.
    if (!gift) return SetButton();
    // The claim may outlast the panel, hence the Ref that is tested before use.
    Start(ClaimGift(gift, [panel = Ref(this)] {
        if (!panel) return;
        panel->_isClaimed = true; // even if the catalogue could not be fetched anew
        panel->SetButton();
    }));
}

void SpecialOfferPanelFirstPurchase::OnClickGoToShop() {
    if (auto* popup = GetObject().GetInParents<Popup>()) popup->Hide();
    QuestHelper::GoToShop();
}

// Packs

void PackItem::OnCreated() {
    btnBuy->onClick.Add(this, &PackItem::BuyClicked);
    // Both buttons post the same event; BuyPack tells an advert from a payment by the bundle.
    btnADs->onClick.Add(this, &PackItem::BuyClicked);
}

void PackItem::Init(const std::string& bundleId) {
    // The shine and countdown of the previous bundle state end first, whatever the new state is.
    vfx->SetActive(false);
    restock.Stop();
    itemData = Listed(bundleId);
    // Exactly one of the three contents shows: unlisted, sold out or on sale.
    contentNotYetOpen->SetActive(!itemData);
    contentSoldOut->SetActive(itemData && itemData->IsSoldOut);
    contentMain->SetActive(itemData && !itemData->IsSoldOut);
    if (!itemData) return;
    if (itemData->IsSoldOut) return CountToRestock(Catalogue().fetchedAt);
    // Runs once, at the first Init that finds the pack on sale, even if earlier ones found it sold
    // out.
    if (!std::exchange(isInit, true)) SetUpSale();
}

void PackItem::SetUpSale() {
    btnBuy->GetObject().SetActive(!itemData->UseAd);
    btnADs->GetObject().SetActive(itemData->UseAd);
    ShowOfferPrice(*itemData, *txtCost, *imgCost);
    RewardCollectedPopup::SetRewardContainer(*itemData, *rewardCellPrefab, *containerReward);
}

void PackItem::CountToRestock(std::int64_t catalogueTime) {
    const bool comesBack = itemData->RefreshAt > 0;
    txtRefreshAt->GetObject().Parent()->SetActive(comesBack);
    if (!comesBack) return;
    restock.Start(
        catalogueTime + itemData->RefreshAt, [this](std::int64_t left) { txtRefreshAt->text = Countdown::Clock(left); },
        [this] { OnRestocked.Post(); });
}

void PackItem::BuyClicked() {
    if (itemData) OnClick.Post(itemData);
}

static void BuyPack(const Bundle& pack) {
    const auto shop = APIManager::Data().ShopViewModel;
    // Keeps the view model of the purchase, to compare it with the current one when the purchase
    // completes.
    const auto complete = [shop, pack] {
        if (shop == APIManager::Data().ShopViewModel) Start(shop->ProcessSuccessBuy(pack)); // else they have logged out
    };
    // Adverts are tested first, then store money; what remains is paid with a game item and needs
    // the player's consent.
    if (pack->UseAd) return shop->PostWatchAds(pack, complete);
    if (!pack->UseGameItem) return PurchaseHandle::PurchaseIap(*pack, complete);
    AskToBuy(*pack, [shop, pack, complete] { Start(Shown(shop->PostBuyNonIAP(pack, complete))); });
}

void SpecialOfferPanelBasePack::OnCreated() {
    // Keys and items pair up by position, so with unequal lengths none are wired.
    if (dailyPackKey.size() != dailyPackItems.size()) return Log::Error("Reference invalid");
    for (std::size_t i = 0; i < dailyPackKey.size(); ++i) {
        // A repeated key is skipped: the first item keeps it, and the handlers are not added
        // twice.
        if (std::ranges::count(packs, dailyPackKey[i], &decltype(packs)::value_type::first)) continue;
        packs.emplace_back(dailyPackKey[i], dailyPackItems[i]);
        dailyPackItems[i]->OnClick.Add(this, BuyPack);
        dailyPackItems[i]->OnRestocked.Add(this, [this] { refresher.Request(); });
    }
}

void SpecialOfferPanelBasePack::OnDisabled() {
    KillTweens(*this);
}

Task<> SpecialOfferPanelBasePack::OnFetchData() {
    // The binding outlasts this call, so later catalogue changes redraw the packs too.
    Catalogue().Bind(this, ShopViewModel::Property::ShopModel, [this] { ShowPacks(); });
    co_return;
}

Task<> SpecialOfferPanelBasePack::FetchCatalogue() {
    co_await Catalogue().FetchShopList();
}

void SpecialOfferPanelBasePack::ShowPacks() {
    // Withdrawn before the Init calls, so that a request arising from their countdowns isn't lost.
    refresher.Withdraw();
    KillTweens(*this);
    for (const auto& [id, item] : packs) item->Init(id);
    // The binding can fire while the panel is inactive, and no sequence should start then.
    if (IsActive()) StartShiny(1);
}

/// The packs on sale begin to shine one after another, `gap` seconds apart.
void SpecialOfferPanelBasePack::StartShiny(float gap) {
    Sequence turns = StartSequence(*this);
    for (const auto& [id, item] : packs) {
        // Packs that can't be bought take no turn. With a gap of 1 and the second of three sold
        // out, the first shines after 1 second and the third after 2.
        if (item->CanBuy()) turns.AppendInterval(gap).AppendCall([vfx = item->vfx] { vfx->SetActive(true); });
    }
}

} // namespace game
