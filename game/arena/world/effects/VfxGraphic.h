#pragma once
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"

#include <glm/gtc/quaternion.hpp>

namespace arena {

class ArenaEntity;
class BushVisionHandler;

/// The holder of an effect's model, a child of its handler's template. It loads and places the model, and hides it
/// while a bush hides the anchor. Destroying it ends a load that is under way.
class VfxGraphic : public engine::Component {
public:
    bool logsBushLook = false;
    REFLECT(VfxGraphic, logsBushLook)

    engine::SceneObject* Model() const { return model.Get(); }

    /// Of overlapping requests the latest wins.
    engine::Task<> Load(std::string path, glm::vec3 positionOffset, glm::quat rotationOffset);

    // A bone that the entity lacks is replaced by its graphic holder. Without an entity nothing happens.
    /// Leaves the handler's object and hangs on the bone.
    void AttachTo(ArenaEntity* entity, std::string_view bone);
    /// From now on `MoveToBone` and `MoveToAnchor` have somewhere to go.
    void Follow(ArenaEntity* entity, std::string_view bone);
    void MoveToBone();
    void MoveToAnchor();

    void OnCreated() override;

private:
    void SetAnchor(ArenaEntity& entity, std::string_view bone);
    /// Again for each new model: a client that joins learns of an effect before its anchor has one.
    void FindBone();
    void OnBushVisionChange(BushVisionHandler* vision);
    void ApplyBushLook(std::string_view occasion = {});

    engine::Ref<engine::SceneObject> model;
    engine::Ref<engine::SceneObject> modelTemplate;
    engine::Ref<ArenaEntity> anchor;
    engine::Ref<engine::SceneObject> anchorBone;
    std::string boneName;
    bool isAttached = false;
    int loadRequests = 0;
};

} // namespace arena
