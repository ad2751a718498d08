#pragma once
#include "engine/core/SceneObject.h"

#include <span>
#include <vector>

namespace engine {

/// Copies an object with all that is below it: a template, or a living object. All fields are set before the first
/// created hook runs, and references within the original point into the copy. The copy is switched on if the original
/// is, and ends up last among the parent's children; without a parent it is a root object of the active scene.
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);

/// Copies the object of a component and returns the copy's component.
template <class C>
    requires std::is_base_of_v<Component, C>
C& Instantiate(const C& original, SceneObject* parent = nullptr);

struct Class;
/// Components of one class are copied as a class that derives from it.
struct ClassSwap {
    const Class* from;
    const Class* to;
};

/// Copies several that belong together, as the root objects of a scene do.
std::vector<SceneObject*> Instantiate(const std::vector<SceneObject*>& originals, SceneObject* parent, Scene& scene,
                                      std::span<const ClassSwap> swaps = {});

Component& InstantiateComponent(const Component& original, SceneObject* parent);

template <class C>
    requires std::is_base_of_v<Component, C>
C& Instantiate(const C& original, SceneObject* parent) {
    return dynamic_cast<C&>(InstantiateComponent(original, parent));
}

} // namespace engine
