#include "game/hud/battle/NextStateProgressPanel.h"

#include "engine/core/Loop.h"
#include "engine/tween/UiTweens.h"
#include "engine/ui/Display.h"
#include "game/core/UINameType.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/WindowEventData.h"

#include <array>

namespace game {
using namespace engine;

namespace {

using MarkerStatus = StateProgressItem::Status;

constexpr float SLIDE_BACK_DISTANCE = -108; // one marker
constexpr float slideSeconds = 0.35f;
constexpr float ringSeconds = 0.5f;
constexpr glm::vec2 besideMenu{-910, 215}; // canvas units, to the left and up

void ShowMarker(StateProgressItem& marker, std::string text, MarkerStatus status) {
    marker.Show();
    marker.SetTextItem(std::move(text));
    marker.SetStatus(status);
}

} // namespace

void StateProgressItem::SetStatus(Status status) {
    auto look = [this](const std::string& sprite, glm::vec2 size) {
        imageStatus->sprite = sprite;
        imageStatus->GetRect().SetSize(size);
    };
    switch (status) {
    case Status::passed: return look(passedSprite, passedSize);
    case Status::current: return look(currentSprite, currentSize);
    case Status::locked: return look(lockedSprite, lockedSize);
    }
}

void NextStateProgressPanel::AddListeners() {
    inTransitionFinished.Add(this, &NextStateProgressPanel::OnFadeInFinished);
}

void NextStateProgressPanel::OnPropertiesSet() {
    showing.Restart();
    for (UiRect* moved : {progressDynamicItemsHolder.Get(), progressItemsHolder.Get(), currentStateRing.Get()}) {
        KillTweens(*moved);
        moved->anchoredPosition.x = 0;
    }
    // In a wide window the first monsters stand where the row has room in an upright one.
    const PixelSize window = display->Size();
    const bool isWide = 5 * window.width >= 8 * window.height;
    GetObject().rect->anchoredPosition = isWide ? besideMenu : glm::vec2();
    const int remaining = Properties().totalStages - Properties().currentStage;
    isShowNormalLogic = remaining > minimumEndItemCount;
    isShowSpecialEndCase = remaining == minimumEndItemCount;

    LayOutPassed();
    dotSpaceObject1->SetActive(isShowNormalLogic);
    dotSpaceObject2->SetActive(isShowNormalLogic);
    if (isShowNormalLogic) {
        LayOutNormal();
    } else if (isShowSpecialEndCase) {
        LayOutSpecialEnd();
    } else {
        LayOutPlainEnd();
    }
    // A panel that is still in sight from the last floor doesn't fade in again.
    if (IsVisible() && !IsMoving()) Start(OnFadeInFinished());
}

void NextStateProgressPanel::LayOutPassed() {
    int floor = Properties().currentStage;
    ShowMarker(*currentItem, std::to_string(floor), MarkerStatus::locked);
    for (const Marker& marker : passItems) {
        --floor;
        floor >= 1 ? ShowMarker(*marker, std::to_string(floor), MarkerStatus::passed) : marker->Hide();
    }
    passItems[0]->SetStatus(MarkerStatus::current);
    currentStateRing->GetObject().SetActive(true);
    currentStateRing->anchoredPosition = passItems[0]->Rect().anchoredPosition;
}

void NextStateProgressPanel::LayOutNormal() {
    LayOutRun(nextItems);
    ShowMarker(*lastItem1, "", MarkerStatus::locked);
    ShowMarker(*lastItem2, std::to_string(Properties().totalStages), MarkerStatus::locked);
    ShiftTail(0);
    PlaceFlag(*lastItem2);
    currentStateBubble->GetObject().SetActive(true);
}

void NextStateProgressPanel::LayOutSpecialEnd() {
    LayOutRun(std::array{nextItems[0], nextItems[1], lastItem1, lastItem2});
    ShiftTail(0);
}

void NextStateProgressPanel::LayOutPlainEnd() {
    nextItems[0]->Hide();
    LayOutRun(std::array{nextItems[1], lastItem1, lastItem2});
    ShiftTail(SLIDE_BACK_DISTANCE); // into the room of the next marker that is hidden
    if (Properties().currentStage != Properties().totalStages) return;
    currentStateBubble->GetObject().SetActive(false);
    PlaceFlag(*currentItem);
}

void NextStateProgressPanel::LayOutRun(std::span<const Marker> run) {
    int floor = Properties().currentStage;
    for (const Marker& marker : run) {
        ++floor;
        floor <= Properties().totalStages ? ShowMarker(*marker, std::to_string(floor), MarkerStatus::locked)
                                          : marker->Hide();
        if (floor == Properties().totalStages) PlaceFlag(*marker);
    }
}

void NextStateProgressPanel::ShiftTail(float distance) {
    lastItem1->Rect().anchoredPosition = originLastItem1AnchoredPosition + glm::vec2(distance, 0);
    lastItem2->Rect().anchoredPosition = originLastItem2AnchoredPosition + glm::vec2(distance, 0);
}

void NextStateProgressPanel::PlaceFlag(const StateProgressItem& marker) {
    finishStageFlag->GetObject().SetActive(true);
    finishStageFlag->GetObject().SetParent(&marker.GetObject(), false);
    finishStageFlag->anchoredPosition.x = 0;
}

Task<> NextStateProgressPanel::OnFadeInFinished() {
    const CancelToken cancel = showing.Token();
    const Task<> moving = MoveOn(cancel);
    if (isShowNormalLogic || isShowSpecialEndCase) co_await moving;
    co_await Delay(appearDuration, TimeKind::Scaled, cancel);
    APIEventManager::Dispatcher().PostEvent(EventID::HidePanel, HidePanelEventData{UINameType::StageProgressBarPanel});
}

Task<> NextStateProgressPanel::MoveOn(CancelToken cancel) {
    passItems[0]->SetStatus(MarkerStatus::passed);
    UiRect& row = isShowNormalLogic ? *progressDynamicItemsHolder : *progressItemsHolder;
    co_await TweenAnchoredPosition(row, {SLIDE_BACK_DISTANCE, row.anchoredPosition.y}, slideSeconds).Finished();
    cancel.ThrowIfCancelled();
    if (!isShowNormalLogic) currentItem->SetStatus(MarkerStatus::current);
    co_await TweenAnchoredPosition(*currentStateRing, currentItem->Rect().anchoredPosition, ringSeconds).Finished();
    cancel.ThrowIfCancelled();
    currentItem->SetStatus(MarkerStatus::current);
}

} // namespace game
