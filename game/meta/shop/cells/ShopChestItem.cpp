/*
 * Runs the shop cell for one kind of chest and opens the chests once they are bought. SetData
 * draws the cell from shopItemDatas, which has to be filled before it, and a tap hands the chosen
 * bundle to onSelect. When the purchase has succeeded, onPurchaseSuccess starts a coroutine that
 * opens the boxes at the server, shows what they held and then reloads the player's belongings.
 */
#include "game/meta/shop/cells/ShopChestItem.h"

#include "engine/core/Log.h"
#include "engine/data/Numbers.h"
#include "engine/data/TextFormat.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/HeroModels.h"
#include "game/backend/models/ShopModels.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/RarityData.h"
#include "game/core/UINameType.h"
#include "game/meta/heroes/inventory/ReloadBelongings.h"
#include "game/meta/shop/cells/BoxOpenPanel.h"
#include "game/meta/shop/cells/ShopPictures.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/session/APIData.h"
#include "game/session/ShopViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

using namespace engine;

namespace game {

// An Id without an underscore comes back whole, because find then gives npos.
std::string ChestRarityName(const ShopBundleDataModel& bundle) {
    return bundle.Id.substr(0, bundle.Id.find('_'));
}

// boxId is a copy because the coroutine can outlast the caller's string, and loading lives until
// the request has returned or thrown.
static Task<std::vector<OpenBoxReward>> OpenBoxesAtServer(std::string boxId, std::int32_t amount) {
    ApiLoading loading;
    co_return co_await APIManager::Data().ShopViewModel->PostOpenBoxes(boxId, amount);
}

static Task<> OpenBoughtChests(ShopBundle bundle, std::function<void()> done) {
    const std::string boxId = bundle->ItemIds.empty() ? "" : bundle->ItemIds.front();
    const std::int32_t amount = FirstAmount(bundle->ItemAmount);
    // The player has paid, and finds the chests in the bag.
    auto showUnopened = [=](const std::exception& failure) {
        if (const auto id = ParseNumber<int>(boxId)) {
            RewardCollectedPopup::Open(RewardCollectedPopupProperties({{*id, amount}}));
        }
        ExtensionException::ShowException(failure);
    };
    const auto rewards = co_await Reported(OpenBoxesAtServer(boxId, amount), showUnopened);
    // Runs after success and failure alike, so the caller hears that the opening is over even when
    // the boxes stay shut.
    if (done) done();
    if (!rewards) co_return;
    SpecialExtensionUI::ShowAfWindow(UINameType::BoxOpenPanel,
                                     std::make_shared<BoxOpenProperties>(*rewards, ChestRarityName(*bundle)));
    // Comes last so that the rewards window needn't wait for the reload.
    co_await ReloadBelongings();
}

void ShopChestButton::SetData(const ShopBundleDataModel& bundle) {
    txtAmount->text = FormatText("Open {0} time(s)", bundle.ItemAmount.empty() ? -1 : bundle.ItemAmount.front());
    txtCost->SetNumber(static_cast<std::int64_t>(bundle.Price));
    ShowCurrencyIcon(*icnCurrency, bundle.ItemTypePrice);
}

void ShopChestItem::OnCreated() {
    onPurchaseSuccess = [](ShopBundle bundle, std::function<void()> done) {
        Start(OpenBoughtChests(std::move(bundle), std::move(done)));
    };
    // The free button and the single one share index 0, as ShowButtons shows just one of them,
    // depending on UseAd.
    btnFree->onClick.Add(this, [this] { Choose(0); });
    btnBuyOne->onClick.Add(this, [this] { Choose(0); });
    btnBuyMore->onClick.Add(this, [this] { Choose(1); });
}

void ShopChestItem::SetData(ShopBundle bundle, const CurrencyText&, const PurchasedTest&) {
    if (!bundle) return Log::Error("gem item data == null");
    // ShowButtons takes the front of this list, so an empty one has to stop here.
    if (shopItemDatas.empty()) return;
    Keep(bundle);
    txtName->text = bundle->Name;
    ShowButtons();
    ShowRarity(*bundle);
}

void ShopChestItem::ShowButtons() {
    const ShopBundleDataModel& single = *shopItemDatas.front();
    // With a Limit of 3 and one purchase today, left is 2 and the text shows 2/3 in green; with
    // nothing left it turns red.
    const int left = single.Limit - single.TodayPurchasedCount();
    btnFree->GetObject().SetActive(single.UseAd);
    txtFree->text = FormatText("FREE <color={0}>{1}/{2}", left > 0 ? "green" : "red", left, single.Limit);
    btnBuyOne->GetObject().SetActive(!single.UseAd);
    btnBuyOne->SetData(single);
    btnBuyMore->GetObject().SetActive(shopItemDatas.size() >= 2);
    if (shopItemDatas.size() >= 2) btnBuyMore->SetData(*shopItemDatas[1]);
}

void ShopChestItem::ShowRarity(const ShopBundleDataModel& bundle) {
    const RarityData* rarity = RarityService::GetRarityData(ChestRarityName(bundle));
    if (rarity) {
        txtName->color = rarity->shopNameColor;
        txtName->outlineColor = rarity->shopNameOutline;
    }
    // With an animation, the empty path hides the icon; without one, the skeleton is hidden and
    // the bundle's own picture stands in.
    const Ref<ChestAnimation> animation = LoadChestAnimation(rarity ? rarity->boxShop : "");
    ShowBundlePicture(*icnChest, animation ? "" : bundle.IconPath);
    skel->GetObject().SetActive(static_cast<bool>(animation));
    skel->SetAnimation(animation);
    skel->Play("animation", true);
}

void ShopChestItem::Choose(std::size_t index) {
    // An index past the list or an unset onSelect makes the tap do nothing.
    if (onSelect && index < shopItemDatas.size()) onSelect(*this, shopItemDatas[index]);
}

} // namespace game
