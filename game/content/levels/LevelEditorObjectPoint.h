#pragma once
#include "engine/core/Component.h"
#include "engine/core/Transform.h"
#include "engine/draw/ColorFields.h"
#include "game/content/levels/ObjectPropType.h"

namespace game {

/// A place in a level's layout for a prop. The floor's theme and chance decide which one of its group stands there.
class LevelEditorObjectPoint : public engine::Component {
public:
    game::ObjectPropType PropType{};
    int GroupID = 0; // of `LevelObjectGroupConfigs`
    std::string suffix;
    engine::Color debugColor; // for authors of levels
    REFLECT(LevelEditorObjectPoint, PropType, GroupID, suffix, debugColor)

    const glm::vec3& Position() const { return GetTransform().Position(); }
    const glm::quat& Rotation() const { return GetTransform().Rotation(); }
    const glm::vec3& Scale() const { return GetTransform().LocalScale(); }
};

} // namespace game
