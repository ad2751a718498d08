/*
 * Moves and turns entities one frame at a time. Each kind builds its step on SetPosition, which
 * the hero overrides to stay at height 0.
 */
#include "game/arena/entities/body/EntityTransform.h"

#include "engine/core/Rotation.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/physics/CharacterMover.h"
#include "game/arena/core/Const.h"

using engine::Time;

namespace arena {

void AEntityTransform::RotateTo(const glm::quat& rotation, float speed) {
    // At speed 10 and a frame of 0.02 seconds this covers 0.2 of the remaining turn, so the
    // turning slows as it nears its goal.
    SetRotation(engine::Rotation::Lerp(Rotation(), rotation, Time::Delta() * speed));
}

void AEntityTransform::SetPosition(const glm::vec3& position) {
    GetTransform().SetPosition(position);
}

void AEntityTransform::SetRotation(const glm::quat& rotation) {
    GetTransform().SetRotation(rotation);
}

void HeroTransform::SetPosition(const glm::vec3& position) {
    GetTransform().SetPosition({position.x, 0, position.z});
}

void HeroTransform::MoveDirection(const glm::vec3& direction, float speed) {
    // Looked up at the first move; the mover must be on the same object.
    if (!characterController) characterController = GetComponent<engine::CharacterMover>();
    // A level move: a fall would be undone at once, and would gather speed where the map has no solid floor.
    const glm::vec3 way = Normalized(direction) * speed * Time::Delta();
    characterController->Move({way.x, 0, way.z});
    // Reads where the mover really ended up, then sets the height back to 0.
    SetPosition(Position());
}

void ProjectileTransform::MoveDirection(const glm::vec3& direction, float speed) {
    // Normalizing makes the step depend on speed alone, so MoveToPosition can pass the whole
    // remaining way.
    SetPosition(Position() + Normalized(direction) * speed * Time::Delta());
}

void TiktikBombTransform::MoveToPosition(const glm::vec3& destination, float speed) {
    constexpr float arrived = 0.001f; // the squared distance
    const glm::vec3 way{destination.x - Position().x, 0, destination.z - Position().z};
    // The limit is about 0.03 units of distance. A speed of 5000 becomes 5 units a second, or 0.1
    // in a frame of 0.02 seconds.
    if (glm::dot(way, way) > arrived) MoveDirection(way, speed / 1000);
}

} // namespace arena
