#pragma once
#include "engine/core/Component.h"
#include "engine/core/Transform.h"
#include "engine/data/Reflect.h"

namespace engine {
class CharacterMover;
}

namespace arena {

/// Where an entity is and how it moves; the server alone moves it, and a `NetworkPose` beside it tells the clients.
/// Speeds are units a second, and each move is one frame's step.
class AEntityTransform : public engine::Component {
public:
    const glm::vec3& Position() const { return GetTransform().Position(); }
    const glm::quat& Rotation() const { return GetTransform().Rotation(); }
    glm::vec3 FaceDirection() const { return GetTransform().Forward(); }

    /// Turns by the fraction `speed` × the frame's length of what is left.
    virtual void RotateTo(const glm::quat& rotation, float speed);
    virtual void SetPosition(const glm::vec3& position);
    virtual void SetRotation(const glm::quat& rotation);
    virtual void MoveDirection(const glm::vec3& direction, float speed) {}
    virtual void MoveToPosition(const glm::vec3& destination, float speed) {}
};

/// Can be placed and turned, but makes no steps.
class EntityTransform : public AEntityTransform {
public:
    REFLECT(EntityTransform)
};

/// Walks with the `CharacterMover` beside it, and never leaves the floor.
class HeroTransform : public AEntityTransform {
public:
    REFLECT(HeroTransform)

    void SetPosition(const glm::vec3& position) override;
    void MoveDirection(const glm::vec3& direction, float speed) override;

private:
    engine::Ref<engine::CharacterMover> characterController;
};

/// Flies in a straight line through everything.
class ProjectileTransform : public AEntityTransform {
public:
    REFLECT(ProjectileTransform)

    void MoveDirection(const glm::vec3& direction, float speed) override;
};

/// Also homes on a point, at its own height.
class TiktikBombTransform : public ProjectileTransform {
public:
    REFLECT(TiktikBombTransform)

    /// This `speed` is in thousandths of a unit a second. The last step may pass the point.
    void MoveToPosition(const glm::vec3& destination, float speed) override;
};

} // namespace arena
