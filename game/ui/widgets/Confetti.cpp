#include "game/ui/widgets/Confetti.h"

#include "engine/draw/Canvas.h"
#include "engine/tween/Tween.h"

#include <cmath>
#include <glm/common.hpp>
#include <glm/trigonometric.hpp>

using namespace engine;

namespace game {

void Confetti::OnEnabled() {
    age = 0;
    TweenValue(*this, 0.0f, seconds, seconds, [this](float now) { age = now; })
        .SetDelay(delay)
        .SetEase(Ease::Linear)
        .SetUnscaled()
        .OnComplete([this] { age = 0; });
}

void Confetti::OnDisabled() {
    KillTweens(*this);
    age = 0;
}

void Confetti::Draw(Canvas& canvas, const Rect& area) {
    if (age <= 0 || colors.empty()) return;
    constexpr float fastest = 2600; // units a second at the burst
    constexpr float drag = 2.2f;    // a second: how soon the air stops a scrap
    constexpr float sinking = 260;  // units a second, once it only falls
    constexpr glm::vec2 scrap{16, 26};
    // Steps without a common measure scatter directions, speeds and spins evenly and without a pattern.
    constexpr glm::vec3 step{0.819173f, 0.671044f, 0.549700f};

    const float travelled = (1 - std::exp(-drag * age)) / drag;
    const float faded = 1 - glm::smoothstep(0.6f, 1.0f, age / seconds);
    for (int index = 1; index <= count; ++index) {
        const glm::vec3 chance = glm::fract(step * static_cast<float>(index));
        const float heading = glm::radians(360 * chance.x);
        const float speed = fastest * (0.25f + 0.75f * chance.y);
        const glm::vec2 flown = glm::vec2(std::sin(heading), -std::cos(heading)) * speed * travelled;
        const float sunk = sinking * (0.6f + chance.z) * age * age / (age + 1);
        const float spin = 360 * (chance.z - 0.5f) * 3 * age;

        const auto saved = canvas.Save();
        canvas.Move(area.Center() + flown + glm::vec2(0, sunk));
        canvas.Turn(spin + 360 * chance.y);
        // It tumbles, so its face seems to narrow and widen.
        const float width = scrap.x * std::abs(std::cos((4 + 5 * chance.x) * age + 6 * chance.y));
        canvas.FillRect(Rect::Around({0, 0}, width, scrap.y), colors[index % colors.size()].Faded(faded));
    }
}

} // namespace game
