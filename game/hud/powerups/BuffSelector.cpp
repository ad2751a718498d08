#include "game/hud/powerups/BuffSelector.h"

#include "engine/tween/UiTweens.h"
#include "game/content/rows/DungeonBuffConfig.h"
#include "game/ui/lookups/SpriteOr.h"

namespace game {
using namespace engine;

void BuffSlotAnimator::AnimateShow() {
    constexpr float seconds = 0.15f;
    holder->anchoredPosition = startAnchoredPosition;
    canvasGroup->alpha = 0;
    TweenAlpha(*canvasGroup, 1, seconds).SetUnscaled();
    TweenAnchoredPosition(*holder, {0, 0}, seconds).SetUnscaled();
}

void BuffSelector::ApplyData(const DungeonBuffConfig& powerUp) {
    textName->text = powerUp.Name;
    description->text = powerUp.Description;
    icon->sprite = SpriteOr(powerUp.IconPath, defaultIcon);
    backgroundBuffType->sprite = SpriteOr(powerUp.BuffTypeBackgroundPath, defaultBackground);
    ShowStars(powerUp.Level);
}

void BuffSelector::Show() {
    canvasGroup->hearsPointers = true;
    animateController->AnimateShow();
}

void BuffSelector::Hide() {
    SetIsSelected(false);
    KillTweens(*canvasGroup);
    canvasGroup->alpha = 0;
    canvasGroup->hearsPointers = false;
}

void BuffSelector::SetIsSelected(bool value) {
    OnToggleValuedChanged(value);
    isSelected = value;
}

void BuffSelector::AnimateLook(float scale, float highlight) {
    constexpr float seconds = 0.3f;
    scaling.Kill();
    highlighting.Kill();
    scaling = TweenScale(*this, scale, seconds);
    highlighting = TweenAlpha(*imageSelected, highlight, seconds);
}

void BuffSelector::OnClicked() {
    if (std::exchange(isClickDelay, true)) return;
    CallAfter(*this, clickDelay, [this] { isClickDelay = false; });
    onSelect.Post(Slot);
}

} // namespace game
