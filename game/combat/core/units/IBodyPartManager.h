#pragma once
#include <string_view>

namespace engine {
class SceneObject;
}

namespace game {

/// Knows the parts of a model that come and go, such as a sword.
class IBodyPartManager {
public:
    virtual ~IBodyPartManager() = default;
    /// None when the model has no such part.
    virtual engine::SceneObject* GetBodyPart(std::string_view name) const = 0;
};

} // namespace game
