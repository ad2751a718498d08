/*
 * Shows the day's ad buffs and lets the player ask for the ad behind each. OpenAdBuffPopup() puts
 * the fetched buffs into the properties, the popup hands them to its list, and each cell derives
 * its view data and draws it. A cell redraws itself when its buff runs out, without another fetch.
 */
#include "game/meta/shop/ads/AdBuffPopup.h"

#include "engine/core/SceneObject.h"
#include "engine/data/TextFormat.h"
#include "game/account/ads/RewardedAd.h"
#include "game/backend/core/APIManager.h"
#include "game/core/time/ExtensionTime.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/session/APIData.h"
#include "game/session/DailyAddBuffViewModel.h"
#include "game/ui/lookups/SpriteOr.h"

#include <cmath>

using namespace engine;

namespace game {

void AdBuffItem::UpdateContent(const DailyAdBuffData& shown) {
    // Both are replaced together: drawing reads `model`, while a tap reads `buff`.
    buff = shown;
    model = AdBuffItemViewData::Of(buff);
    ApplyData();
}

void AdBuffItem::ApplyData() {
    const bool isUsedUp = model.buffLimit == model.buffCurrent;
    textDescription->text = model.buffDescription;
    textBuffDuration->text = std::to_string(model.buffDuration);
    textDailyLimit->text = FormatText(textLimitFormat, model.buffLimit - model.buffCurrent, model.buffLimit);
    imageTurn->sprite = isUsedUp ? outOfTurnSprite : normalTurnSprite;
    imageIcon->sprite = SpriteOr("Atlas/" + model.buffIconPath, "flash");

    // A buff activated at 1000 that lasts 600 seconds has 400 left at 1200.
    const std::int64_t remaining = model.buffActiveTime + model.buffDuration - ExtensionTime::GetUtcNowTimestamp();
    const bool isInForce = model.isActivating && remaining > 0;
    // A buff in force shows its remaining time, even with no turns left. Otherwise either the ad
    // button or the grey one appears, never both.
    buttonStatus->GetObject().SetActive(!isInForce && isUsedUp);
    buttonStatus->SetGrey(false);
    buttonStatus->SetText("Out of turn");
    buttonWatchAds->GetObject().SetActive(!isInForce && !isUsedUp);
    buttonWatchAds->SetYellow();
    buffDurationHolder->SetActive(isInForce);
    if (!isInForce) return untilEnd.Stop();
    auto show = [this](std::int64_t left) {
        textRemainDuration->text = AdBuffItemViewData::DurationText(static_cast<float>(left));
    };
    // At the end nothing remains, so the same method now hides the timer and brings back the
    // fitting button.
    untilEnd.Start(Countdown::In(remaining), show, [this] { ApplyData(); });
}

void AdBuffItem::OnViewAd() {
    // The server learns of the ad from the ads service, so its end needs no answer here.
    if (!buff.IsAffecting()) RequestRewardedAd(buff.AdItemName);
}

void AdBuffPopup::OnPropertiesSet() {
    // The time until the daily refresh is rounded to whole seconds for the countdown.
    untilReset.Start(Countdown::In(std::lround(ExtensionTime::GetUtcDailyRefreshTime())), [this](std::int64_t left) {
        textResetIn->text = ExtensionTime::CalculateRefreshTime(static_cast<float>(left));
    });
    adBuffBrowserScrollView->UpdateContents(Properties().dailyAddBuffs);
}

Task<> OpenAdBuffPopup(MenuRequest request) {
    auto properties = std::make_shared<AdBuffPopupProperties>();
    properties->dailyAddBuffs = APIManager::Data().DailyAdBuffViewModel->FetchDailyAdBuff();
    request.Open(properties);
    co_return;
}

} // namespace game
