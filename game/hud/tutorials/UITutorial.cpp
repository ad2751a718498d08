#include "game/hud/tutorials/UITutorial.h"

#include "engine/core/Rotation.h"
#include "engine/core/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/tween/UiTweens.h"
#include "engine/ui/Display.h"
#include "engine/ui/UiInput.h"

#include <algorithm>
#include <glm/trigonometric.hpp>

using namespace engine;

namespace game {
namespace {

constexpr float reach = 6000;       // units; beyond any window
constexpr float openingMargin = 14; // units between a control and the shade
constexpr float descriptionGap = 56;
constexpr float swipeShift = -25; // beside the middle, so that the hand doesn't hide the control

/// `rect` must be pinned to the middle of its parent.
void LayOver(UiRect& rect, const Rect& area) {
    const Rect parent = rect.Parent()->CanvasArea();
    rect.anchoredPosition = (area.Center() - parent.Center()) * glm::vec2(1, -1);
    rect.sizeDelta = {area.width, area.height};
}

} // namespace

void TutorialShade::Draw(Canvas& canvas, const Rect& area) {
    if (!second) return FillAround(canvas, area);
    const glm::vec2 shift = area.Center() + second->Center();
    const Rect other = Rect::Around(shift, second->width, second->height);
    const auto& [left, right] = area.x < other.x ? std::pair(area, other) : std::pair(other, area);
    if (left.Right() > right.x) return FillAround(canvas, area);

    // Each opening has one side of the window to itself.
    const float border = (left.Right() + right.x) / 2;
    for (const Rect& opening : {left, right}) {
        const auto saved = canvas.Save();
        canvas.Clip({opening.x < border ? border - reach : border, area.y - reach, reach, 2 * reach});
        FillAround(canvas, opening);
    }
}

void TutorialShade::FillAround(Canvas& canvas, const Rect& area) const {
    constexpr int stepsPerCorner = 12;
    const float rounding = std::min({radius, area.width / 2, area.height / 2});
    const glm::vec2 inner = glm::vec2(area.width, area.height) / 2.0f - rounding;
    constexpr glm::vec2 corners[]{{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};

    // A fan of tiles from the opening's outline outwards.
    auto spoke = [&](int index) {
        const int corner = index / (stepsPerCorner + 1) % 4;
        const float quarters =
            static_cast<float>(corner) + static_cast<float>(index % (stepsPerCorner + 1)) / stepsPerCorner;
        const glm::vec2 outwards{std::cos(glm::radians(90 * quarters)), std::sin(glm::radians(90 * quarters))};
        const glm::vec2 center = area.Center() + corners[corner] * inner;
        return std::pair(center + outwards * rounding, center + outwards * reach);
    };
    for (int index = 0; index < 4 * (stepsPerCorner + 1); ++index) {
        const auto [near, far] = spoke(index);
        const auto [nextNear, nextFar] = spoke(index + 1);
        canvas.FillTile({near, far, nextFar, nextNear}, ShownColor());
    }
}

void PartTutorialUi::Surround(const Rect& opening, const std::optional<Rect>& second) {
    LayOver(bgr->GetRect(), opening);
    bgr->second = second;
    Rect area = opening;
    if (second) {
        bgr->second->x -= opening.Center().x;
        bgr->second->y -= opening.Center().y;
        area.y = std::min(opening.y, second->y);
        area.height = std::max(opening.Bottom(), second->Bottom()) - area.y;
    }
    const Rect screen = txtContainer->Parent()->CanvasArea();
    const bool isAbove = area.y - screen.y > screen.Bottom() - area.Bottom();
    const float half = txtContainer->Height() / 2;
    const float middle = isAbove ? area.y - descriptionGap - half : area.Bottom() + descriptionGap + half;
    const float limit = std::max(screen.height / 2 - half - openingMargin, 0.f);
    const float aside = (display->GetViewport().Whole().width - screen.width) / 2; // room beside it in a wide window
    txtContainer->anchoredPosition = {std::clamp(area.Center().x - screen.Center().x, -aside, aside),
                                      std::clamp(screen.Center().y - middle, -limit, limit)};
}

void PartTutorialUi::Hide() {
    GetObject().SetActive(false);
    txtOption->GetObject().SetActive(false);
}

void HandAnim::Anim() {
    KillTweens(*this);
    id = 0;
    if (sprites.empty()) return;
    TweenValue(*this, 0.f, 1.f, interval, [](float) {}).SetLoops(Tween::endless).OnLoop([this] {
        icn->sprite = sprites[id++ % sprites.size()];
    });
}

void HandAnim::OnEnabled() {
    if (test) Anim();
}

void HandAnim::OnDisabled() {
    KillTweens(*this);
}

void HandTutAnim::OnEnabled() {
    UiRect& rect = *GetComponent<UiRect>();
    const glm::vec2 origin = rect.anchoredPosition;
    TweenAnchoredPosition(rect, origin + offset, duration)
        .SetTarget(*this)
        .SetEase(Ease::InOutSine)
        .SetLoops(Tween::endless, LoopKind::Yoyo)
        .SetUnscaled()
        .OnKill([&rect, origin] { rect.anchoredPosition = origin; });
}

void HandTutAnim::OnDisabled() {
    KillTweens(*this);
}

PartTutorialUi* UITutorial::Panel(E_TutMask mask) const {
    const auto found = std::ranges::find_if(dicTuts, [mask](const auto& panel) { return panel->mask == mask; });
    return found == dicTuts.end() ? nullptr : found->Get();
}

void UITutorial::ShowTut(E_TutMask mask, UiRect& control, const std::string& text, const TutorialHintOptions& options) {
    PartTutorialUi* panel = Panel(mask);
    if (!panel) return;
    ResetAll();
    shownControl = &control;
    alsoShown = options.alsoShown;
    delay = options.delay;
    panel->GetObject().SetActive(true);
    panel->bgr->alpha = options.alpha;
    panel->blockers->SetActive(options.blocksOtherPresses);
    panel->txtContainer->GetObject().SetActive(options.showsText);
    panel->txtDesc->text = text;
    panel->txtOption->text = options.option;
    panel->txtOption->GetObject().SetActive(!options.option.empty());
    hints->alpha = 0;
}

void UITutorial::HideTut(E_TutMask mask) {
    if (PartTutorialUi* panel = Panel(mask)) panel->Hide();
}

void UITutorial::ResetAll() {
    for (const auto& panel : dicTuts) panel->Hide();
    shownControl = nullptr;
    alsoShown = nullptr;
    for (SceneObject* mark : {&circleHighlight->GetObject(), &*vfxSmallCircle, &*vfxBigCircle, &*vfxSquare}) {
        mark->SetActive(false);
    }
    SetHandRotate(0);
    HideHand();
}

void UITutorial::ActiveHand() {
    hand->anchoredPosition = {0, 0};
    hand->GetObject().SetActive(true);
    handAnim->Anim();
}

void UITutorial::MoveHand(float offset) {
    handTw.Kill();
    hand->anchoredPosition = {swipeShift, -offset};
    hand->GetObject().SetActive(true);
    handTw = TweenAnchoredPosition(*hand, {swipeShift, offset}, 1).SetLoops(Tween::endless);
}

void UITutorial::ActiveHandTap(bool isActive, glm::vec2 highlightSize) {
    ActiveCircleHightLight(isActive, highlightSize);
    isActive ? ActiveHand() : HideHand();
}

void UITutorial::HideHand() {
    hand->GetObject().SetActive(false);
    handTw.Kill();
}

void UITutorial::SetHandRotate(float degrees) {
    hand->GetTransform().SetLocalRotation(Rotation::FromEuler({0, 0, degrees}));
}

void UITutorial::ActiveCircleHightLight(bool isActive, glm::vec2 size) {
    circleHighlight->GetObject().SetActive(isActive);
    circleHighlight->sizeDelta = size;
}

void UITutorial::ShowFeature(SceneObject& introduction, std::function<void()> onClick) {
    HideFeatures();
    introduction.SetActive(true);
    bgr->GetObject().SetActive(true);
    bgr->onClick.Add(this, [this, onClick = std::move(onClick)] {
        if (onClick) onClick();
        HideFeatures();
    });
}

void UITutorial::HideFeatures() {
    for (const auto& introduction : {campaignFeatureTut, heroIconFeatureTut, adventureFeatureTut}) {
        introduction->SetActive(false);
    }
    bgr->GetObject().SetActive(false);
    bgr->onClick.RemoveAllOf(this);
}

void UITutorial::OnLateFrame() {
    constexpr float fadeSeconds = 0.2f;
    // Faded out and not switched off, which would end the hand's movement.
    hints->hearsPointers = CanReachControl();
    if (hints->hearsPointers) delay -= Time::UnscaledDelta();
    if (!hints->hearsPointers || delay > 0) {
        hints->alpha = 0;
        return;
    }
    hints->alpha = std::min(hints->alpha + Time::UnscaledDelta() / fadeSeconds, 1.f);
    const Rect opening = shownControl->CanvasArea().Inset(-openingMargin);
    LayOver(*marks, opening);
    const std::optional<Rect> second = alsoShown ? std::optional(alsoShown->CanvasArea()) : std::nullopt;
    for (const auto& panel : dicTuts) {
        if (panel->IsActive()) panel->Surround(opening, second);
    }
}

bool UITutorial::CanReachControl() const {
    if (!shownControl || !shownControl->IsActive()) return false;
    const SceneObject& control = shownControl->GetObject();
    if (!control.GetComponent<Widget>()) return true; // a marker, which nothing covers
    for (const SceneObject* hit : uiInput->AllHitsAt(shownControl->CanvasArea().Center())) {
        if (!hit->IsBelow(GetObject())) return hit == &control || hit->IsBelow(control);
    }
    return false;
}

} // namespace game
