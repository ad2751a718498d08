#pragma once
#include "engine/network/NetworkComponent.h"
#include "game/arena/entities/body/EntityCollider.h"
#include "game/arena/entities/body/EntityTransform.h"
#include "game/arena/entities/components/EntityAnimator.h"

// What props and power-ups have in place of a character's animator, collider and transform.

namespace arena {

/// Carries the server's parameters to the prop's model. A model whose record names no controller has none.
class LevelPropAnimator : public ProjectileAnimator {
public:
    REFLECT_DERIVED(LevelPropAnimator, ProjectileAnimator)

    void SetAnimator(engine::Animator* newAnimator, engine::Ref<engine::AnimatorController> controller) override;
};

/// The same, but the model only plays its controller.
class PowerUpAnimatorController : public LevelPropAnimator {
public:
    REFLECT_DERIVED(PowerUpAnimatorController, LevelPropAnimator)

    void TriggerAnimator(const std::string& triggerName) override {}
    void SetBoolAnimator(const std::string& boolName, bool value) override {}
    void SetFloatAnimator(const std::string& floatName, float value) override {}
    void SetIntAnimator(const std::string& intName, int value) override {}
};

/// Hands a size to the detector, and warns when there is none.
class PropColliderController : public AEntityCollider {
public:
    REFLECT_DERIVED(PropColliderController, AEntityCollider)

    void SetColliderSize(const AColliderSizeData* size) override;
};

class HardPropColliderController : public PropColliderController {
public:
    REFLECT_DERIVED(HardPropColliderController, PropColliderController)
};

class PowerUpColliderController : public PropColliderController {
public:
    REFLECT_DERIVED(PowerUpColliderController, PropColliderController)
};

/// Also gives the prop's own object a collider of the trigger's shape, which is what blocks.
class LevelPropColliderController : public PropColliderController {
public:
    REFLECT_DERIVED(LevelPropColliderController, PropColliderController)

    engine::Collider* PropCollider() const { return propCollider.Get(); }
    void SetColliderSize(const AColliderSizeData* size) override;

private:
    void CloneCollider(const AColliderSizeData& size);

    engine::Ref<engine::Collider> propCollider;
};

/// Stands for a collider of the scene, which keeps its size. By default that is the one on its own object.
class HardPropColliderDetector : public ColliderDetector {
public:
    REFLECT_DERIVED(HardPropColliderDetector, ColliderDetector, createdCollider)

    void CreateCollider(const AColliderSizeData& size) override {}
    void OnCreated() override;
};

/// Can be placed, but makes no steps and no turns.
class LevelPropTransform : public AEntityTransform {
public:
    REFLECT(LevelPropTransform)

    void RotateTo(const glm::quat& rotation, float speed) override {}
};

struct LevelPropTransformSyncData {
    glm::vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};
    REFLECT(LevelPropTransformSyncData, position, rotation)
};

/// Beside a networked `LevelPropTransform`: each mirror asks once where the prop stands, and hears of no later move.
class LevelPropTransformSync : public engine::NetworkComponent {
public:
    REFLECT(LevelPropTransformSync)

    void OnClientStarted() override { ServerRpcRequestSyncData(LocalConnection()); }

private:
    void AnswerSyncData(engine::ConnectionId connection);
    void ApplySyncData(std::optional<LevelPropTransformSyncData> data);

    engine::ToServer<&LevelPropTransformSync::AnswerSyncData, engine::AnyClient> ServerRpcRequestSyncData{this};
    engine::ToOne<&LevelPropTransformSync::ApplySyncData> TargetRpcSyncData{this};
};

class HardPropTransformController : public LevelPropTransform {
public:
    REFLECT(HardPropTransformController)

    void SetPosition(const glm::vec3& position) override {}
    void SetRotation(const glm::quat& rotation) override {}
};

} // namespace arena
