/*
 * Swings both doors over successive frames once the gate is open, easing in and out, then does
 * nothing more.
 */
#include "game/world/objects/GateDoors.h"

#include "engine/core/Rotation.h"
#include "engine/core/Time.h"
#include "game/world/objects/LevelTriggers.h"

using namespace engine;

namespace game {
namespace {

constexpr float doorSwing = 135;      // degrees
constexpr float doorSwingTime = 0.7f; // seconds

} // namespace

void GateDoors::OnFrame() {
    if (!gate->IsOpen() || openShare == 1) return;
    whileOpen->SetActive(true);
    // The cap yields exactly 1, which the early return compares against.
    openShare = std::min(openShare + Time::Delta() / doorSwingTime, 1.0f);
    const float angle = doorSwing * glm::smoothstep(0.0f, 1.0f, openShare);
    leftHinge->GetTransform().SetLocalRotation(Rotation::FromYaw(angle));
    // Mirrors the left door: from 180 down to 45 degrees.
    rightHinge->GetTransform().SetLocalRotation(Rotation::FromYaw(180 - angle));
}

} // namespace game
