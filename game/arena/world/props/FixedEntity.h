#pragma once
#include "game/arena/entities/ArenaEntity.h"

namespace arena {

/// An entity that is authored into the scene, and that nothing moves, renames, resizes, dresses or takes out of it.
class FixedEntity : public ArenaEntity {
public:
    REFLECT_DERIVED(FixedEntity, ArenaEntity)

    bool CanBeTargeted() const override { return false; }

    void SetID(int newId) override { id = newId; }
    void SetObjectTag(EntityTag newTag) override {}
    void SetName(std::string newName) override {}
    void SetActivated(bool value) override {}
    void SetObjectLayer(int layer) override {}
    void SetRemoved() override {}
    void Remove() override {}

    void SetPosition(const glm::vec3& position) override {}
    void SetRotation(const glm::quat& rotation) override {}
    void ApplyColliderData(const AColliderSizeData* size) override {}
    void MoveDirection(const glm::vec3& direction, float speed, MoveOptions options) override {}
    void RotateTo(const glm::quat& rotation, float speed, bool force) override {}
    void StopMovement() override {}

    engine::Task<> LoadGraphic(std::string, std::string, int, glm::vec3, glm::quat) override { co_return; }
    void ShowBushGraphic(bool canSeeThrough) override {}
    void HideBushGraphic() override {}

    void OnClientStopped() override {} // its model belongs to the scene

protected:
    void CheckAndRequestSyncData() override {}
};

} // namespace arena
