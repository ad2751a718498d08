/*
 * Moves an indicator between a rest and a target place, a pair picked by the sign of the pull,
 * after the base class and the optional text have had the same power.
 */
#include "game/guild/hub/PullToLoadGizmo.h"

#include <glm/common.hpp>

namespace game {
namespace {

const glm::vec3& PlaceOf(const engine::UiRect& rect) {
    return rect.GetObject().GetTransform().Position();
}

} // namespace

void PullToLoadGizmo::OnPull(double power) {
    PullGizmo::OnPull(power);
    if (indicatorGraphic) indicatorGraphic->OnPull(power);
    const bool isAtEnd = power < 0 && pullEndInitial && pullEndTarget;
    const auto pull = static_cast<float>(std::min(std::abs(power), 1.0));
    // A pull of 0 gives 0, 0.5 gives about 0.67 and 1 gives 1, so the first half of the pull
    // covers two thirds of the way.
    const float eased = 2 - 2 / (pull + 1);
    const engine::UiRect& rest = isAtEnd ? *pullEndInitial : *pullStartInitial;
    const engine::UiRect& target = isAtEnd ? *pullEndTarget : *pullStartTarget;
    indicator->GetObject().GetTransform().SetPosition(glm::mix(PlaceOf(rest), PlaceOf(target), eased));
}

} // namespace game
