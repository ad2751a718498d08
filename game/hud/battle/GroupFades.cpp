#include "game/hud/battle/GroupFades.h"

#include "engine/tween/UiTweens.h"

namespace game {

void GroupFade::Fade(float alpha, float seconds, float delay, std::function<void()> whenFinished) {
    running = engine::TweenAlpha(*canvasGroup, alpha, seconds).SetDelay(delay).OnComplete(std::move(whenFinished));
}

} // namespace game
