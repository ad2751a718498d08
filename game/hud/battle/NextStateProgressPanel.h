#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"
#include "game/hud/BattleWindowProperties.h"

#include <span>

namespace game {

/// The marker of one floor.
class StateProgressItem final : public engine::Component {
public:
    enum class Status { passed, current, locked };

    engine::Ref<engine::Text> textItem;
    engine::Ref<engine::Image> imageStatus;
    std::string passedSprite, currentSprite, lockedSprite;
    glm::vec2 passedSize{}, currentSize{}, lockedSize{};
    REFLECT(StateProgressItem, textItem, imageStatus, passedSprite, currentSprite, lockedSprite, passedSize,
            currentSize, lockedSize)

    void Show() { GetObject().SetActive(true); }
    void Hide() { GetObject().SetActive(false); }
    void SetTextItem(std::string text) { textItem->text = std::move(text); }
    void SetStatus(Status status);
    engine::UiRect& Rect() const { return *GetObject().rect; }
};

/// The row of floors at the start of each floor after the first: it slides on by one, waits and asks to be hidden.
///
///     1  2 (3) 4  5 ··· ○ ··· 10        more than four floors remain
///     4  5 (6) 7  8  9  10              near the end, the tail joins the row
class NextStateProgressPanel final : public engine::PanelController<NextStateProgressPanelProperties> {
public:
    using Marker = engine::Ref<StateProgressItem>;

    std::vector<Marker> passItems; // the floor just left comes first
    Marker currentItem;
    std::vector<Marker> nextItems;                          // two
    Marker lastItem1, lastItem2;                            // the tail: a blank one and the final floor
    engine::Ref<engine::UiRect> progressDynamicItemsHolder; // all but the tail
    engine::Ref<engine::UiRect> progressItemsHolder;        // the whole row
    engine::Ref<engine::UiRect> currentStateBubble, currentStateRing, finishStageFlag;
    engine::Ref<engine::SceneObject> dotSpaceObject1, dotSpaceObject2;
    glm::vec2 originLastItem1AnchoredPosition{}, originLastItem2AnchoredPosition{};
    float appearDuration = 1.5f; // seconds
    int minimumEndItemCount = 4; // with this many floors left, or fewer, the tail joins the row
    REFLECT_DERIVED(NextStateProgressPanel, PanelScreen, passItems, currentItem, nextItems, lastItem1, lastItem2,
                    progressDynamicItemsHolder, progressItemsHolder, currentStateBubble, currentStateRing,
                    finishStageFlag, dotSpaceObject1, dotSpaceObject2, originLastItem1AnchoredPosition,
                    originLastItem2AnchoredPosition, appearDuration, minimumEndItemCount)

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    void LayOutPassed();
    void LayOutNormal();
    void LayOutSpecialEnd();
    void LayOutPlainEnd();
    /// Numbers the markers from the next floor on, and hides those beyond the final one.
    void LayOutRun(std::span<const Marker> run);
    void ShiftTail(float distance);
    void PlaceFlag(const StateProgressItem& marker);

    engine::Task<> OnFadeInFinished();
    engine::Task<> MoveOn(engine::CancelToken cancel);

    bool isShowNormalLogic = true;
    bool isShowSpecialEndCase = false;
    engine::CancelSource showing;
};

} // namespace game
