#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiGroup.h"
#include "engine/ui/UiRect.h"

#include <functional>
#include <optional>

namespace game {

enum class E_TutMask : std::int32_t { Cirle_right, Cirle_left, Rect_bottom, Rect_top_left, Rect_top_right };
REFLECT_ENUM(E_TutMask, Cirle_right, Cirle_left, Rect_bottom, Rect_top_left, Rect_top_right)

/// Darkens the whole window except for its own rectangle, and for a second one if that stands clear beside it.
class TutorialShade final : public engine::Graphic {
public:
    float radius = 40;                  // of the openings' corners
    std::optional<engine::Rect> second; // its place is measured from the middle of the first
    REFLECT_DERIVED(TutorialShade, Graphic, radius)

    void Draw(engine::Canvas& canvas, const engine::Rect& area) override;
    bool HearsPointers() const override { return false; }

private:
    void FillAround(engine::Canvas& canvas, const engine::Rect& opening) const;
};

/// One kind of hint: a shade with an opening, and a description beside the opening.
class PartTutorialUi final : public engine::Component {
public:
    E_TutMask mask{};
    engine::Ref<TutorialShade> bgr;
    engine::Ref<engine::SceneObject> blockers; // take the presses beside the opening
    engine::Ref<engine::UiRect> txtContainer;
    engine::Ref<engine::Text> txtDesc;
    engine::Ref<engine::Text> txtOption;
    REFLECT(PartTutorialUi, mask, bgr, blockers, txtContainer, txtDesc, txtOption)

    /// Opens the shade around this part of the canvas, and puts the description where there is more room. It leaves the
    /// second area free, too.
    void Surround(const engine::Rect& opening, const std::optional<engine::Rect>& second);
    void Hide();
};

/// Leafs through the frames of the hand, so that it seems to tap.
class HandAnim final : public engine::Component {
public:
    std::vector<std::string> sprites;
    float interval = 1; // seconds a frame
    engine::Ref<engine::Image> icn;
    bool test = false; // starts by itself
    REFLECT(HandAnim, sprites, interval, icn, test)

    void Anim();

    void OnEnabled() override;
    void OnDisabled() override;

private:
    std::size_t id = 0;
};

/// Bobs a pointer to and fro, also while the game is paused.
class HandTutAnim final : public engine::Component {
public:
    glm::vec2 offset{0, 20};
    float duration = 0.5f; // seconds each way
    REFLECT(HandTutAnim, offset, duration)

    void OnEnabled() override;
    void OnDisabled() override;
};

struct TutorialHintOptions {
    std::string option = {}; // a smaller second line
    float alpha = 0.8f;      // of the shade
    bool showsText = true;
    bool blocksOtherPresses = true;
    engine::UiRect* alsoShown = nullptr; // what the control acts on, such as the hero
    float delay = 0;                     // seconds in which the player sees the game first
};

/// What the tutorials draw over the game: a hint around one control, a hand, and the introductions of features.
///
/// The hint and its marks take place and size from their control in every frame. They step aside while the control is
/// hidden or covered, so a popup or the back key never leaves the player under a shade without an opening.
class UITutorial final : public engine::Component {
public:
    std::vector<engine::Ref<PartTutorialUi>> dicTuts;
    engine::Ref<engine::UiGroup> hints; // holds the panels and the marks
    engine::Ref<engine::UiRect> marks;  // lies on the control and holds the hand, the rings and the frame
    engine::Ref<engine::Button> bgr;    // takes the tap on an introduction
    engine::Ref<engine::SceneObject> campaignFeatureTut;
    engine::Ref<engine::SceneObject> heroIconFeatureTut;
    engine::Ref<engine::SceneObject> adventureFeatureTut;
    engine::Ref<engine::UiRect> circleHighlight;
    engine::Ref<engine::UiRect> hand;
    engine::Ref<HandAnim> handAnim;
    engine::Ref<engine::SceneObject> vfxSmallCircle;
    engine::Ref<engine::SceneObject> vfxBigCircle;
    engine::Ref<engine::SceneObject> vfxSquare;
    REFLECT(UITutorial, dicTuts, hints, marks, bgr, campaignFeatureTut, heroIconFeatureTut, adventureFeatureTut,
            circleHighlight, hand, handAnim, vfxSmallCircle, vfxBigCircle, vfxSquare)

    /// Replaces the hint before it. A mask without a panel shows nothing.
    void ShowTut(E_TutMask mask, engine::UiRect& control, const std::string& text,
                 const TutorialHintOptions& options = {});
    void HideTut(E_TutMask mask);
    /// Whether the player sees a hint or an introduction.
    bool IsTeaching() const { return hints->hearsPointers || bgr->IsActive(); }
    /// Takes away the hint and all its marks. Introductions stay.
    void ResetAll();

    // Marks on the control of the current hint.
    void ActiveHand();
    /// Swipes upwards again and again, from `offset` below the middle to as far above it.
    void MoveHand(float offset);
    void ActiveHandTap(bool isActive, glm::vec2 highlightSize);
    void HideHand();
    void SetHandRotate(float degrees);
    void ActiveCircleHightLight(bool isActive, glm::vec2 size);
    void ActiveSmallCircleVfx(bool isActive) { vfxSmallCircle->SetActive(isActive); }
    void ActiveBigCircleVfx(bool isActive) { vfxBigCircle->SetActive(isActive); }
    void ActiveVfxSquare() { vfxSquare->SetActive(true); }

    /// Shows one of the three introductions until the player taps anywhere.
    void ShowFeature(engine::SceneObject& introduction, std::function<void()> onClick);
    void HideFeatures();

    void OnLateFrame() override;

private:
    PartTutorialUi* Panel(E_TutMask mask) const;
    bool CanReachControl() const;

    engine::Ref<engine::UiRect> shownControl;
    engine::Ref<engine::UiRect> alsoShown;
    float delay = 0; // that is left
    engine::Tween handTw;
};

} // namespace game
