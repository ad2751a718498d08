#include "game/meta/shop/rewards/OnlineGiftWheel.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/data/Numbers.h"
#include "engine/data/TextFormat.h"
#include "game/account/ads/RewardedAd.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/OpenRequests.h"
#include "game/content/ContentManager.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/RarityData.h"
#include "game/core/extensions/ExtensionColorText.h"
#include "game/core/time/ExtensionTime.h"
#include "game/meta/menu/quests/Prize.h"
#include "game/session/APIData.h"
#include "game/session/DayViewModel.h"
#include "game/session/OnlineGiftViewModel.h"
#include "game/session/SendWaiting.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/SpriteOr.h"
#include "game/ui/popups/ConfirmPopup.h"

using namespace engine;

namespace game {
namespace {

WheelPiece ConvertToWheelPiece(const OnlineGiftItemData& item) {
    const ContentManager& content = *ContentManager::Instance();
    auto idOf = [](const std::string& text) { return ParseNumber<int>(text).value_or(0); };
    auto first = [](const std::vector<std::int32_t>& numbers) { return numbers.empty() ? 0 : numbers.front(); };

    if (!item.hero_id.empty()) {
        const CharacterData* row = content.GetCharacterData(idOf(item.hero_id));
        return {.icon = row ? row->IconPath : "", .label = row ? row->CharacterName : "", .amount = 1};
    }
    if (!item.item_ids.empty() && !item.item_ids.front().empty()) {
        const GameItem* row = content.GetGameItem(idOf(item.item_ids.front()));
        return {.icon = row ? row->IconPath : "", .label = row ? row->Name : "", .amount = first(item.item_values)};
    }
    if (item.equipment_ids.empty()) return {};
    const EquipmentData* row = content.GetEquipmentData(idOf(item.equipment_ids.front()));
    const RarityData* rarity = RarityService::GetRarityData(first(item.equipment_rarities), false);
    return {.icon = row ? row->IconPath : "",
            .label = row ? row->Name : "",
            .amount = first(item.equipment_values),
            .RarityIcon = rarity ? rarity->EquipIconPath : ""};
}

/// Ends when `task` has, even if a newer fetch has cancelled it.
template <class T>
Task<> UntilEnded(Task<T> task) {
    if (task.IsRunning()) co_await Until([&] { return !task.IsRunning(); });
}

/// None when a newer fetch has taken this one's place.
Task<std::shared_ptr<OnlineGiftData>> FetchWheelState() {
    try {
        co_return co_await APIManager::Data().OnlineGiftViewModel->GetOnlineGiftData();
    } catch (const Cancelled&) {
        co_return nullptr;
    }
}

} // namespace

std::vector<WheelPiece> OnlineGiftWheel::ConvertItems(const std::vector<OnlineGiftItemData>& items) {
    std::vector<WheelPiece> pieces;
    for (const OnlineGiftItemData& item : items) {
        WheelPiece& piece = pieces.emplace_back(ConvertToWheelPiece(item));
        piece.icon = SpriteOr(piece.icon, "");
        piece.RarityIcon = piece.icon.empty() ? "" : SpriteOr(piece.RarityIcon, "");
    }
    return pieces;
}

void OnlineGiftWheel::OnCreated() {
    spinButton->onClick.Add(this, &OnlineGiftWheel::OnSpinClicked);
    buttonSkipWaiting->onClick.Add(this, &OnlineGiftWheel::OnSkipWaiting);
    state->btnRetry->onClick.Add(this, [this] { engine::Start(Shown(RefreshView())); });
    onCaughtUp->Add(this, [this] {
        if (std::exchange(isAnswerLost, false)) engine::Start(SpinAgain(this));
    });
    onNewDay->Add(this, [this] {
        if (!isSpinning) refresher.Request(); // the end of a spin refreshes the wheel anyway
    });
}

void OnlineGiftWheel::ApplySpinStatus(std::shared_ptr<OnlineGiftData> fresh) {
    constexpr float highlighterStep = 60; // degrees, however many slices there are
    onlineGiftData = fresh ? std::move(fresh) : std::make_shared<OnlineGiftData>();
    const OnlineGiftData& data = *onlineGiftData;
    refresher.Withdraw();
    pickerWheel->SetPieces(ConvertItems(data.data));
    pickerWheel->GetObject().SetActive(!data.data.empty());
    data.data.empty() ? state->ShowFailed("The prizes could not be loaded") : state->Hide();
    const float degrees = static_cast<float>(std::ssize(data.data) - 1) * highlighterStep;
    highlighter->GetTransform().SetLocalRotation(glm::angleAxis(glm::radians(degrees), glm::vec3(0, 0, 1)));

    const bool mustWait = data.HasSpinEvent() && !data.can_roll;
    buttonSkipWaiting->GetObject().SetActive(mustWait);
    spinButton->GetObject().SetActive(!mustWait);
    ShowSpinButton();
    const Color color = data.HasSpinEvent() ? colorAvailable : colorUnavailable;
    textRemainSpins->text = FormatText(textRemainSpinsFormat, ExtensionColorText::ToHexString(color),
                                       data.max_roll_per_day - data.claimed_count, data.max_roll_per_day);
    ShowStatus();
}

void OnlineGiftWheel::ShowSpinButton() {
    const bool remains = onlineGiftData->HasSpinEvent();
    remains && !isSpinning ? spinButton->SetYellow() : spinButton->SetGrey(false);
    spinButton->SetText(remains ? textSpinsButtonNormal : textSpinButtonOutOfSpin);
}

void OnlineGiftWheel::ShowStatus() {
    const bool remains = onlineGiftData->HasSpinEvent();
    if (remains && onlineGiftData->can_roll) {
        untilSpin.Stop();
        textStatus->text = textNormalStatus;
        return;
    }
    auto show = [this, remains](std::int64_t left) {
        textStatus->text = FormatText(remains ? textNextSpinFormat : textOutOfSpinFormat,
                                      ExtensionColorText::ToHexString(remains ? colorAvailable : colorTomorrow),
                                      Countdown::Clock(left));
    };
    const std::int64_t wait = remains ? onlineGiftData->next_roll : ExtensionTime::SecondsToNextDay();
    untilSpin.Start(Countdown::In(wait), show, [this] { refresher.Request(); });
}

Task<> OnlineGiftWheel::RefreshView() {
    if (std::exchange(isRefreshing, true)) co_return;
    const Task<std::shared_ptr<OnlineGiftData>> fetching = FetchWheelState();
    {
        std::optional<ApiLoading> loading;
        if (refreshesBehindLoadingScreen) loading.emplace();
        co_await UntilEnded(fetching);
    }
    isRefreshing = false;
    auto fresh = fetching.Result();
    fresh ? ApplySpinStatus(std::move(fresh)) : refresher.Request();
}

// Spinning

void OnlineGiftWheel::OnSpinClicked() {
    if (isSpinning || !onlineGiftData) return;
    SetSpinning(true);
    Start(Spin(this));
}

/// The server repeats its answer to a roll that is sent again.
Task<> OnlineGiftWheel::SpinAgain(Ref<OnlineGiftWheel> wheel) {
    co_await Until([wheel] { return !wheel || !wheel->IsBusy(); });
    if (wheel) wheel->OnSpinClicked();
}

void OnlineGiftWheel::SetSpinning(bool spins) {
    isSpinning = spins;
    ShowSpinButton();
    onSpinningChanged.Post(spins);
}

Task<> OnlineGiftWheel::Spin(Ref<OnlineGiftWheel> wheel) {
    const auto session = APIManager::Instance().data;
    const auto result = co_await Shown(session->OnlineGiftViewModel->Roll());
    if (wheel) wheel->isAnswerLost = !result && openRequests->isInDoubt;
    if (result && wheel && wheel->IsActive()) {
        const float pause = wheel->delayShowReward;
        const std::int64_t slice = std::int64_t{result->reward_id} - 1;
        if (slice >= 0 && slice < std::ssize(wheel->pickerWheel->Pieces())) {
            wheel->pickerWheel->Spin(static_cast<int>(slice), wheel->spinDuration);
            co_await Until([wheel] { return !wheel || !wheel->pickerWheel->IsSpinning(); });
            co_await Delay(pause);
        }
    }
    auto isOfThisLogin = [&] { return session == APIManager::Instance().data; };
    if (result && isOfThisLogin()) {
        const Prizes prizes = PrizesIn(result->rewards);
        co_await UntilEnded(ReloadAfterClaim(prizes));
        if (wheel && isOfThisLogin()) co_await UntilEnded(Logged(wheel->RefreshView()));
        if (isOfThisLogin()) PresentPrizes(prizes);
    }
    if (wheel) wheel->SetSpinning(false);
}

// Skipping the wait

void OnlineGiftWheel::OnSkipWaiting() {
    if (APIManager::Data().OnlineGiftViewModel->IsRollAwaited()) {
        return SpecialExtensionUI::ShowConfirm({.message = earnedLaterText});
    }
    if (!CanShowRewardedAd(skipAdName)) return SpecialExtensionUI::ShowConfirm({.message = textNoAd});
    RequestRewardedAd(skipAdName, [wheel = Ref(this)](bool isRewarded) {
        if (isRewarded) engine::Start(Shown(EnableRoll(wheel)));
    });
}

Task<> OnlineGiftWheel::EnableRoll(Ref<OnlineGiftWheel> wheel) {
    ApiLoading loading;
    if (!co_await APIManager::Data().OnlineGiftViewModel->ForceEnableRoll()) {
        Log::Info("Force load enable roll False");
    } else if (wheel) {
        co_await wheel->RefreshView();
    }
}

} // namespace game
