#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"

namespace game {

/// The ring under a unit.
class TargetSelector : public engine::Component {
public:
    engine::Ref<engine::SceneObject> vfxSelectorHolder;
    REFLECT(TargetSelector, vfxSelectorHolder)

    void SetIndicatorScale(float scale) { vfxSelectorHolder->GetTransform().SetLocalScale(glm::vec3(scale)); }
};

} // namespace game
