/*
 * Fills the cells that sell an amount of one thing, and a small balance of the player's tokens.
 * Each cell's SetData rejects a null bundle and calls the shared Show for amount, price, limit,
 * picture and effects. The gold and gem cells then overwrite or add what is special to them, so
 * Show has to run first.
 */
#include "game/meta/shop/cells/ShopCurrencyItems.h"

#include "engine/core/Log.h"
#include "engine/data/Letters.h"
#include "engine/data/TextFormat.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/ShopModels.h"
#include "game/meta/shop/catalogue/ShopMarketplace.h"
#include "game/meta/shop/cells/ShopPictures.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"

using namespace engine;

namespace game {

void ShopAmountItem::OnCreated() {
    button->onClick.Add(this, &ShopAmountItem::OnItemClicked);
}

void ShopAmountItem::Show(const ShopBundle& bundle, std::int32_t amount, const CurrencyText& getLocalItemPrice) {
    Keep(bundle);
    textItemValue->SetNumber(amount);
    textItemPrice->text = PriceText(bundle->Price, ToUpper(getLocalItemPrice(*bundle)));
    ShowLimit(*bundle);
    ShowBundlePicture(*imgItemIcon, bundle->IconPath);
    Start(AddBundleEffect(*vfxBackHolder, bundle->VfxBackPath));
    Start(AddBundleEffect(*vfxFrontHolder, bundle->VfxFrontPath));
}

void ShopAmountItem::ShowLimit(const ShopBundleDataModel& bundle) {
    const int left = ShowBundleLimit(bundle, *textLimitation, *disabledObject, textLimitationFormat);
    // A bundle without a limit may also get the sold-out colour, but ShowBundleLimit has hidden
    // the text by then.
    textLimitation->color = left > 0 ? normalTextLimitationColor : outOfStockTextLimitationColor;
}

void ShopGoldItem::SetData(ShopBundle bundle, const CurrencyText& getLocalItemPrice, const PurchasedTest&) {
    if (!bundle) return Log::Error("gold item data == null");
    Show(bundle, FirstAmount(bundle->ItemAmount), getLocalItemPrice);
    // Replaces the price that Show has just written, so it can't move above that call.
    if (bundle->Price == 0) textItemPrice->text = freeText;
    if (imageAdTag) imageAdTag->SetActive(bundle->UseAd);
    // A bundle paid for with an ad has no currency to show, so the ad's icon takes that place.
    bundle->UseAd ? ShowBundlePicture(*imgPriceType, adIcon) : ShowCurrencyIcon(*imgPriceType, bundle->ItemTypePrice);
}

void ShopGemItem::SetData(ShopBundle bundle, const CurrencyText& getLocalItemPrice, const PurchasedTest&) {
    if (!bundle) return Log::Error("gem item data == null");
    Show(bundle, FirstAmount(bundle->ItemAmount), getLocalItemPrice);
    if (bundle->Price == 0) textItemPrice->text = freeText;
    imageAd->SetActive(bundle->UseAd);
    if (adTag) adTag->SetActive(bundle->UseAd);
    const bool hasBonus = !bundle->BonusItem.empty();
    // Counts purchases of all days, not just today's, so the offer doesn't return tomorrow. A
    // first BonusItemAmount of 50 reads "1st time +50" in the default format.
    firstTimeHolder->SetActive(hasBonus && !bundle->UseAd && bundle->AllPurchaseCount() == 0);
    textFirstTimeBonus->text = FormatText(firstTimeBonusFormat, hasBonus ? FirstAmount(bundle->BonusItemAmount) : 0);
}

void ShopRazerGemItem::SetData(ShopBundle bundle, const CurrencyText& getLocalItemPrice, const PurchasedTest&) {
    if (!bundle) return Log::Error("gem item data == null");
    // Takes the amount from ItemAmountDisplay, where the gold and gem cells use ItemAmount.
    Show(bundle, FirstAmount(bundle->ItemAmountDisplay), getLocalItemPrice);
}

void ItemCurrencyZumboToken::OnStarted() {
    GetObject().SetActive(HasMakerWallet());
}

void ItemCurrencyZumboToken::LoadData() {
    // Without account info the balance reads 0; the next time the component is enabled, it is read
    // again.
    const auto info = APIManager::Data().VmMyInfo->MyInfo();
    txtValue->text = std::to_string(info ? info->zizeveva : 0);
}

} // namespace game
