/*
 * Builds a jagged row of points between two objects and hands it to the lines on and below its own
 * object. `OnFrame` counts down the time that `Trigger` sets, then clears the bolt or fires the
 * next.
 */
#include "engine/effects/LightningBolt.h"

#include "engine/core/Time.h"
#include "engine/effects/Lines.h"

#include <algorithm>

namespace engine {
namespace {

constexpr int mostBoltGenerations = 8;

} // namespace

void LightningBolt::Trigger() {
    timeLeft = duration;
    if (!startObject || !endObject) return Show({});

    // 4 generations make 16 segments and 17 points. A power of two can be halved down to 1 without
    // a remainder; the limit stops at 256 segments.
    const int segments = 1 << std::clamp(generations, 0, mostBoltGenerations);
    std::vector<glm::vec3> points(segments + 1, startObject->GetTransform().Position());
    points.back() = endObject->GetTransform().Position();
    std::uniform_real_distribution stray(-chaos, chaos);
    // With 16 segments, `half` 8 places point 8, then 4 places points 4 and 12, so both neighbours
    // are final before the point between them is bent.
    for (int half = segments / 2; half > 0; half /= 2) {
        for (int middle = half; middle < segments; middle += 2 * half) {
            const glm::vec3 from = points[middle - half];
            const glm::vec3 to = points[middle + half];
            const glm::vec3 bend{stray(chance), stray(chance), stray(chance)};
            points[middle] = (from + to) / 2.0f + bend * glm::distance(from, to);
        }
    }
    Show(points);
}

void LightningBolt::OnFrame() {
    timeLeft -= Time::Delta();
    if (timeLeft > 0) return;
    if (isManual) {
        Show({});
    } else {
        Trigger();
    }
}

void LightningBolt::Show(const std::vector<glm::vec3>& points) {
    for (LineRenderer* line : GetAllInChildren<LineRenderer>(true)) line->points = points;
}

} // namespace engine
