/*
 * Moves thrown skill objects: arcs to a point, a bomb that lands and then runs on command, and a
 * head and a weapon that fly out and are brought back. `Refresh` drives them frame by frame and
 * does nothing before activation. An arc's start and target must be known by then, because
 * activation fixes its height and pace. Callbacks tell the skill of a landing or a finished flight
 * out, and the skill answers by changing the state.
 */
#include "game/arena/abilities/heroes/SkillProjectiles.h"

#include "engine/core/Rotation.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/entities/content/ResourceLoader.h"

#include <algorithm>

namespace arena {

// Arcs

void ParabolaProjectile::Initialize(const glm::vec3& position, const glm::quat& rotation) {
    ArenaProjectile::Initialize(position, rotation);
    initPosition = position;
}

void ParabolaProjectile::SetActivated(bool value) {
    calculateMaxHeight = initPosition.y + maxHeight;
    const float distance = glm::distance(initPosition, targetPosition);
    // Speed is in thousandths of a unit a second: 8000 over 4 units gives 8 / 4 = 2, a flight of
    // half a second. Without a distance there is no step, which avoids a division by zero.
    stepSize = distance > 0 ? std::optional(static_cast<float>(CurrentSpeed()) / 1000 / distance) : std::nullopt;
    ArenaProjectile::SetActivated(value);
}

void ParabolaProjectile::SetRemoved() {
    RaiseDie();
    ArenaProjectile::SetRemoved();
}

void ParabolaProjectile::Refresh(float delta) {
    if (isActivated && FlyInArc(delta)) SetRemoved();
}

bool ParabolaProjectile::FlyInArc(float delta) {
    // The cap at exactly 1 makes the equality test below reliable. A flight of no length lands in
    // its first frame.
    progress = stepSize ? std::min(progress + *stepSize * delta, 1.0f) : 1;
    const float fromMiddle = progress - 0.5f;
    glm::vec3 point = initPosition + (targetPosition - initPosition) * std::max(progress, 0.0f);
    // A parabola over the straight line: the factor is 0 at both ends, 0.75 at a quarter of the
    // way and 1 in the middle.
    point.y += (1 - 4 * fromMiddle * fromMiddle) * calculateMaxHeight;
    SetPosition(point);
    return progress == 1;
}

// Luna's running bomb

void LunaTikTikBomb::SetGoToTarget(ArenaEntity* entity) {
    currentState = TikTikBombState::GoToTarget;
    targetEntity = entity;
}

void LunaTikTikBomb::SetGoToPosition(const glm::vec3& position) {
    currentState = TikTikBombState::GoToPosition;
    targetPosition = position;
}

void LunaTikTikBomb::Refresh(float delta) {
    if (!isActivated || currentState == TikTikBombState::WaitForCommand) return;
    if (currentState != TikTikBombState::Fly) return Run(delta);
    if (FlyInArc(delta)) Land();
}

void LunaTikTikBomb::Land() {
    // The state changes before the callback, so an order given inside it isn't overwritten.
    currentState = TikTikBombState::WaitForCommand;
    TriggerAnimator("jump");
    if (onWaitForCommand) onWaitForCommand();
}

void LunaTikTikBomb::Run(float delta) {
    constexpr float arrived = 0.01f; // the squared distance
    constexpr float turnSpeed = 30;

    // Lifetime is spent only here, so flying and waiting cost none.
    if (!Age(delta)) return SetRemoved();
    // Without an entity it runs on to the last position stored.
    if (currentState == TikTikBombState::GoToTarget && targetEntity) targetPosition = targetEntity->Position();
    const glm::vec3 way = targetPosition - Position();
    // Tested before the turn, which needs a direction: within 0.1 units there is hardly one left.
    if (glm::dot(way, way) <= arrived) return SetRemoved();
    MoveToPosition(targetPosition, static_cast<float>(CurrentSpeed()), {});
    RotateTo(engine::Rotation::Facing(way), turnSpeed, false);
}

// Out and back

void ReturningProjectile::FlyOut(float delta) {
    if (Age(delta)) return FlyAhead();
    if (onFinishJourney) onFinishJourney();
}

void JackSkill2Head::Refresh(float delta) {
    constexpr float clingDistance = 1.2f; // units

    if (!isActivated) return;
    if (currentState == HeadState::Normal) return FlyOut(delta);
    if (currentState == HeadState::Attaching && attachedTarget)
        SetPosition(attachedTarget->Position() + initAttachDirection * clingDistance);
}

void JackSkill2Head::AttachToTarget(ArenaEntity& target) {
    const glm::vec3 side = Normalized(Position() - target.Position());
    // Dropping the height keeps the head level with its victim's position as it follows.
    initAttachDirection = {side.x, 0, side.z};
    DoAttachToTarget(&target);
    // Observers get the state and the target, but not the direction.
    ClientRpcAttachToTarget(attachedTarget);
}

void JackSkill2Head::DoAttachToTarget(engine::Ref<ArenaEntity> target) {
    currentState = HeadState::Attaching;
    attachedTarget = target;
}

void LySwordProjectile::Refresh(float delta) {
    if (isActivated && currentState == SwordState::Normal) FlyOut(delta);
}

void LySwordProjectile::SetModelCode(std::string code) {
    modelCode = std::move(code);
    if (IsServer()) ClientRpcSetModelCode(modelCode);
}

void LySwordProjectile::InitializeGraphic() {
    if (modelCode.empty()) return; // a weapon may have no model
    engine::Start(LoadGraphic(modelCode, projectileData->animatorCode, 1, projectileData->graphicPositionOffset,
                              projectileData->graphicRotationOffset));
}

engine::Task<engine::Ref<engine::SceneObject>> LySwordProjectile::GetGraphicObject(std::string modelPath, int) {
    // The skin number is ignored: the path alone picks the model.
    return ResourceLoader::LoadEquipmentModel(std::move(modelPath));
}

void LySwordProjectile::ServerSyncData(engine::ConnectionId connection) {
    // One connection gets the usual projectile data and the model code together.
    TargetRpcLySwordSyncProjectileData(connection, LySwordProjectileSyncData{CreateProjectileSyncData(), modelCode});
}

void LySwordProjectile::ReceiveSwordData(std::optional<LySwordProjectileSyncData> data) {
    if (!data) return;
    // Stored first, so the code is in place while the base data is applied.
    modelCode = data->modelCode;
    ApplySyncEntityData(*data);
    ApplySyncProjectileData(*data);
}

} // namespace arena
