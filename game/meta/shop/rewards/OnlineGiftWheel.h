#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Text.h"
#include "game/backend/core/Refresher.h"
#include "game/ui/widgets/Countdown.h"
#include "game/ui/widgets/UltimateButton.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/kit/PickerWheel.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

struct OnlineGiftData;
struct OnlineGiftItemData;

/// The daily prize wheel with its buttons, countdowns and rules, for any screen: "Parts/OnlineGiftWheel". The server
/// decides each spin. An ad skips the wait for the next one, but adds none to those of the day.
class OnlineGiftWheel final : public engine::Component {
public:
    engine::Ref<UltimateButton> spinButton, buttonSkipWaiting;
    engine::Ref<engine::Text> textStatus, textRemainSpins;
    engine::Ref<engine::SceneObject> highlighter;
    engine::Ref<PickerWheel> pickerWheel;
    engine::Ref<ListState> state; // in place of a wheel without slices
    // In the formats, {0} is a colour.
    std::string textNormalStatus = "Spin the wheel to win valuable rewards";
    std::string textNextSpinFormat = "Next spins refresh in <color=#{0}>{1}</color>";
    std::string textRemainSpinsFormat = "Remaining spins: <color=#{0}>{1}/{2}</color>";
    std::string textOutOfSpinFormat = "You've run out of spins, come back tomorrow <color=#{0}>{1}</color>";
    std::string textSpinsButtonNormal = "Spin";
    std::string textSpinButtonOutOfSpin = "Out of spins";
    std::string textNoAd = "Cannot watch ads for now!\nPlease try again later";
    std::string skipAdName;
    engine::Color colorAvailable, colorUnavailable, colorTomorrow;
    float spinDuration = 1.8f;    // seconds
    float delayShowReward = 0.5f; // seconds after the wheel has stopped
    REFLECT(OnlineGiftWheel, spinButton, buttonSkipWaiting, textStatus, textRemainSpins, highlighter, pickerWheel,
            state, textNormalStatus, textNextSpinFormat, textRemainSpinsFormat, textOutOfSpinFormat,
            textSpinsButtonNormal, textSpinButtonOutOfSpin, textNoAd, skipAdName, colorAvailable, colorUnavailable,
            colorTomorrow, spinDuration, delayShowReward)

    bool refreshesBehindLoadingScreen = false;

    /// True with the tap, false once the rewards are shown or the roll has failed.
    engine::Event<bool> onSpinningChanged;

    /// A slice without a content row has no icon and no label.
    static std::vector<WheelPiece> ConvertItems(const std::vector<OnlineGiftItemData>& items);

    void ApplySpinStatus(std::shared_ptr<OnlineGiftData> fresh);
    bool IsBusy() const { return isSpinning || isRefreshing; }

    void OnCreated() override;

private:
    // What the server has granted is shown even if the wheel is gone by then.
    static engine::Task<> Spin(engine::Ref<OnlineGiftWheel> wheel);
    static engine::Task<> EnableRoll(engine::Ref<OnlineGiftWheel> wheel);

    engine::Task<> RefreshView();
    void ShowSpinButton();
    void ShowStatus();
    void SetSpinning(bool spins);
    void OnSpinClicked();
    static engine::Task<> SpinAgain(engine::Ref<OnlineGiftWheel> wheel);
    void OnSkipWaiting();

    std::shared_ptr<OnlineGiftData> onlineGiftData;
    bool isSpinning = false;
    bool isAnswerLost = false; // to the last roll: nobody knows what it has brought
    bool isRefreshing = false;
    Countdown untilSpin{*this};
    Refresher refresher{*this, [this] { return RefreshView(); }};
};

} // namespace game
