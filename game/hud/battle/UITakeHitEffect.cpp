#include "game/hud/battle/UITakeHitEffect.h"

#include "engine/draw/Canvas.h"
#include "engine/tween/UiTweens.h"

#include <algorithm>
#include <cmath>

namespace game {
using namespace engine;

void UITakeHitEffect::Play(float healthLeft) {
    constexpr float faintest = 0.1f, strongest = 0.5f;
    constexpr float littleLeft = 0.2f; // from here on it is at its strongest
    const float danger = std::clamp((1 - healthLeft) / (1 - littleLeft), 0.0f, 1.0f);
    const float peakAlpha = std::lerp(faintest, strongest, danger);
    constexpr float phase = 0.25f; // seconds each to come, to stay and to go
    if (playVfxSequence.IsRunning()) return;
    playVfxSequence = StartSequence(*this);
    playVfxSequence.Append(TweenAlpha(*bloodScreen, peakAlpha, phase))
        .AppendInterval(phase)
        .Append(TweenAlpha(*bloodScreen, 0, phase));
}

void EdgeVignette::Draw(Canvas& canvas, const Rect& area) {
    if (alpha <= 0) return;
    const Color edge = ShownColor();
    const glm::vec2 size(area.width, area.height);
    // Paints run from top to bottom, so each edge is drawn as the upper one of a turned rectangle.
    for (int side = 0; side < 4; ++side) {
        const glm::vec2 turned = side % 2 ? glm::vec2(size.y, size.x) : size;
        const auto saved = canvas.Save();
        canvas.Move(area.Center());
        canvas.Turn(90.0f * static_cast<float>(side));
        canvas.FillRect({-turned.x / 2, -turned.y / 2, turned.x, depth}, Paint(edge, edge.Faded(0)));
    }
}

} // namespace game
