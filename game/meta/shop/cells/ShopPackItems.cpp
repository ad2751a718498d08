/*
 * Fills the shop's cards for packs, the reward cells within them, and a banner that opens another
 * shop window. Each pack card writes price, picture and rewards in SetData, and its button goes to
 * OnItemClicked. The special card also keeps a clock running from OnFrame, and the banner runs an
 * endless shine for as long as it is enabled.
 */
#include "game/meta/shop/cells/ShopPackItems.h"

#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/data/Letters.h"
#include "engine/data/Numbers.h"
#include "engine/data/TextFormat.h"
#include "game/backend/models/ShopModels.h"
#include "game/content/ContentManager.h"
#include "game/content/ResourceType.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/RarityData.h"
#include "game/core/UINameType.h"
#include "game/core/time/ServiceTime.h"
#include "game/meta/shop/cells/ShopPictures.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/ui/SpecialExtensionUI.h"

using namespace engine;

namespace game {

/// The icon that stands for a currency within a text.
static std::string CurrencySign(int item) {
    return item == static_cast<int>(ResourceType::Diamond) ? "<sprite=diamond color=#6239BE>" : "<sprite=coin>";
}

void ShopSpecialItem::OnCreated() {
    button->onClick.Add(this, &ShopSpecialItem::OnItemClicked);
}

void ShopSpecialItem::SetData(ShopBundle bundle, const CurrencyText& getLocalItemPrice, const PurchasedTest&) {
    if (!bundle) return Log::Error("special item data == null");
    Keep(bundle);
    // Just the local currency text is put in capitals; the sprite tag for a game item is used as
    // it stands.
    const std::string currency =
        bundle->UseGameItem ? CurrencySign(bundle->ItemTypePrice) : ToUpper(getLocalItemPrice(*bundle));
    // SaleOffPrice is a percentage taken off: with a Price of 10 and a SaleOffPrice of 30, share
    // is 0.7 and textPrice shows 7. textSaleOffPrice holds the full 10, and is visible only during
    // a sale.
    const float share = bundle->HasSaleOffPrice ? 1 - static_cast<float>(bundle->SaleOffPrice) / 100 : 1;
    textPrice->text = PriceText(bundle->Price * share, currency);
    textSaleOffPrice->text = PriceText(bundle->Price, currency);
    textSaleOffPrice->GetObject().SetActive(bundle->HasSaleOffPrice);
    clockObj->SetActive(bundle->TimeEnd != 0);
    // Writes the clock at once, as OnFrame would leave the old text standing until updateTick has
    // passed.
    ShowTimeLeft();
    ShowBundlePicture(*imgIcon, bundle->IconPath);
    RewardCollectedPopup::SetRewardContainer(*bundle, *rewardCellPrefab, *containerReward);
}

void ShopSpecialItem::OnFrame() {
    using namespace std::chrono;
    // ShowTimeLeft reads ShopItemData, so nothing may run before a bundle is there. An offer
    // without an end has its clock hidden by SetData and is skipped too.
    if (!ShopItemData || !clockObj->IsActive()) return;
    currentUpdateTick += Time::Delta();
    if (currentUpdateTick < updateTick) return;
    // Dropping the surplus over updateTick does no harm, because the time left is worked out anew
    // from the service time and not summed from ticks.
    currentUpdateTick = 0;
    ShowTimeLeft();
}

void ShopSpecialItem::ShowTimeLeft() {
    using namespace std::chrono;
    const auto end = milliseconds(ShopItemData->TimeEnd);
    // TimeEnd is in milliseconds since the epoch. The cast drops the seconds, and an offer that
    // has ended stays at 0 minutes instead of going negative.
    const auto left = std::max(duration_cast<minutes>(end - ServiceTime::CurrentTime().time_since_epoch()), minutes(0));
    const auto hoursLeft = duration_cast<hours>(left).count();
    // With 1530 minutes left, hoursLeft is 25 and the text reads "1d 1h"; with 125 minutes it
    // reads "2h 5m".
    textClock->text = left >= days(1) ? FormatText(textDaysFormat, hoursLeft / 24, hoursLeft % 24)
                                      : FormatText(textClockFormat, hoursLeft, left.count() % 60);
}

void ShopCampaignItem::OnCreated() {
    btnBuy->onClick.Add(this, &ShopCampaignItem::OnItemClicked);
}

void ShopCampaignItem::SetData(ShopBundle bundle, const CurrencyText& getLocalItemPrice, const PurchasedTest&) {
    if (!bundle) return Log::Error("gem item data == null");
    Keep(bundle);
    txtCost->text = PriceText(bundle->Price, ToUpper(getLocalItemPrice(*bundle)));
    RewardCollectedPopup::SetRewardContainer(*bundle, *rewardCellPrefab, *containerReward);
    ShowBundlePicture(*imgIcon, bundle->IconPath);
    Start(AddBundleEffect(*containerVfx, bundle->VfxFrontPath));
}

void ShopRazerRewardItem::SetData(const std::string& itemId, int amount) {
    const auto id = ParseNumber<int>(itemId);
    // Every lookup may fail: an id that isn't a number, an item without a row or a rarity without
    // data ends in an empty path, which hides that picture. The amount is written regardless.
    const GameItem* item = id ? ContentManager::Instance()->GetGameItem(*id) : nullptr;
    const RarityData* rarity = item ? RarityService::GetRarityData(static_cast<int>(item->Rarity), false) : nullptr;
    ShowBundlePicture(*iconImage, item ? item->IconPath : "");
    ShowBundlePicture(*rarityImage, rarity ? rarity->EquipIconPath : "");
    amountText->SetNumber(amount);
}

void ShopRazerItem::OnCreated() {
    ButtonBuy->onClick.Add(this, &ShopRazerItem::OnItemClicked);
}

void ShopRazerItem::SetData(ShopBundle bundle, const CurrencyText& getLocalItemPrice, const PurchasedTest&) {
    Keep(bundle);
    TextTitle->text = bundle->Name;
    TextPrice->text = PriceText(bundle->Price, getLocalItemPrice(*bundle));
    // A Limit of 3 reads "3 times/" and then LimitType. With a Limit of 0 the holder is hidden on
    // the next line, so that text is not seen.
    TextLimit->text = FormatText("{0} {1}/{2}", bundle->Limit, bundle->Limit > 1 ? "times" : "time", bundle->LimitType);
    LimitTimeHolder->SetActive(bundle->Limit > 0);
    const std::vector<std::int32_t>& amounts = bundle->ItemAmountDisplay;
    // The card has a fixed set of cells. With four cells and two ids, the first two are filled and
    // the others hidden, which also clears away what an earlier bundle left there. An id without
    // an amount shows 0.
    for (std::size_t i = 0; i < RewardItems.size(); ++i) {
        const bool isUsed = i < bundle->ItemIds.size();
        RewardItems[i]->GetObject().SetActive(isUsed);
        if (isUsed) RewardItems[i]->SetData(bundle->ItemIds[i], i < amounts.size() ? amounts[i] : 0);
    }
    ShowBundlePicture(*ImageIcon, bundle->IconPath);
    Start(AddBundleEffect(*VfxHolderFront, bundle->VfxFrontPath));
}

void ShopRazerBanner::OnCreated() {
    // Opens a window directly and doesn't go through OnItemClicked, as there is nothing to buy
    // here.
    ButtonOpen->onClick.Add(this, [] { SpecialExtensionUI::ShowAfWindow(UINameType::ShopRazerWindow); });
}

void ShopRazerBanner::OnEnabled() {
    // Moves the shine's location from 0 to 1, pauses and repeats without end, so OnDisabled has to
    // kill the sequence.
    sequence = StartSequence(*this)
                   .Append(TweenValue(*this, 0.0f, 1, 2, [this](float location) { ShinyEffect->location = location; }))
                   .AppendInterval(1)
                   .SetLoops(Tween::endless)
                   .SetIdle();
}

} // namespace game
