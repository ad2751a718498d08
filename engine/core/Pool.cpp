/*
 * Hands out the object that was given back last, and makes a new one only when none is resting.
 */
#include "engine/core/Pool.h"

#include <fmt/format.h>

#include <stdexcept>

namespace engine {

SceneObject& Pool::Take(SceneObject* parent) {
    while (!resting.empty()) {
        SceneObject* object = resting.back().Get();
        resting.pop_back();
        if (!object) continue; // destroyed with its scene
        object->SetParent(parent, false);
        // SetParent returns early when the parent is unchanged, so only this call makes the object
        // the last child in that case too.
        object->SetSiblingIndex(-1);
        return *object;
    }
    SceneObject& made = make(parent);
    made.BeginNewLifeBelow();
    return made;
}

void Pool::GiveBack(SceneObject& object) {
    object.SetActive(false); // before the check below: OnDisabled may call GiveBack again
    for (auto& other : resting) {
        if (other == &object) throw std::logic_error(fmt::format("'{}' is back in its pool already", object.Name()));
    }
    object.BeginNewLifeBelow();
    // An object that is being destroyed ends its life here but isn't kept for reuse.
    if (!object.IsGoing()) resting.emplace_back(&object);
}

void Pool::Prepare(int count, SceneObject* parent) {
    for (int i = 0; i < count; ++i) {
        SceneObject& made = make(parent);
        made.SetActive(false);
        made.BeginNewLifeBelow();
        resting.emplace_back(&made);
    }
}

} // namespace engine
