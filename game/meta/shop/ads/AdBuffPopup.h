/*
 * Declares the popup of the day's ad buffs, its list and the cell for one buff. The buffs travel
 * in the window's properties to the list, which gives one to each cell. A cell keeps the buff and
 * the view data made from it, and runs its own countdown, apart from the popup's countdown to the
 * daily reset.
 */
#pragma once
#include "engine/screens/ItemList.h"
#include "engine/screens/ScreenController.h"
#include "game/backend/models/DailyModels.h"
#include "game/ui/widgets/Countdown.h"
#include "game/ui/widgets/UltimateButton.h"
#include "game/widgets/cells/CurrentAdBuffHolder.h"

#include <string>
#include <vector>

namespace game {

struct MenuRequest;

/// One of the day's ad buffs: its turns, and the button for its ad or the time that it still lasts.
class AdBuffItem final : public engine::ItemCell<DailyAdBuffData> {
public:
    engine::Ref<engine::Image> imageIcon, imageTurn;
    engine::Ref<engine::Text> textDescription, textBuffDuration, textDailyLimit, textRemainDuration;
    // Turns left, then the daily limit: 2 used of 5 reads "3/5".
    std::string textLimitFormat = "{0}/{1}";
    // Sprite names for the turn icon; the second is used once the day's turns are gone.
    std::string normalTurnSprite, outOfTurnSprite;
    engine::Ref<UltimateButton> buttonWatchAds, buttonStatus;
    engine::Ref<engine::SceneObject> buffDurationHolder;
    REFLECT(AdBuffItem, imageIcon, imageTurn, textDescription, textBuffDuration, textDailyLimit, textRemainDuration,
            textLimitFormat, normalTurnSprite, outOfTurnSprite, buttonWatchAds, buttonStatus, buffDurationHolder)

    void Initialize() override { buttonWatchAds->onClick.Add(this, &AdBuffItem::OnViewAd); }
    void UpdateContent(const DailyAdBuffData& shown) override;

private:
    // Draws from `model` and the current time alone, so it can run again when the countdown ends.
    void ApplyData();
    void OnViewAd();

    // Kept for the tap, which needs the ad's name and whether the buff is in effect.
    DailyAdBuffData buff;
    AdBuffItemViewData model;
    // Runs only while the buff is in force; ApplyData() stops it otherwise.
    Countdown untilEnd{*this};
};

class AdBuffBrowserScrollview final : public engine::ItemList<DailyAdBuffData> {
public:
    REFLECT_DERIVED(AdBuffBrowserScrollview, RecyclingList, cellPrefab, cellSize)
};

struct AdBuffPopupProperties : engine::WindowProperties {
    std::vector<DailyAdBuffData> dailyAddBuffs;
};

/// Lists the day's ad buffs as they were when it opened; watching an ad doesn't change it.
class AdBuffPopup final : public engine::WindowController<AdBuffPopupProperties> {
public:
    engine::Ref<AdBuffBrowserScrollview> adBuffBrowserScrollView;
    engine::Ref<engine::Text> textResetIn;
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(AdBuffPopup, WindowScreen, adBuffBrowserScrollView, textResetIn, btnClose)

    void AddListeners() override { btnClose->onClick.Add(this, &AdBuffPopup::UI_Close); }
    void OnPropertiesSet() override;

private:
    Countdown untilReset{*this};
};

engine::Task<> OpenAdBuffPopup(MenuRequest request);

} // namespace game
