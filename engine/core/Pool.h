#pragma once
#include "engine/core/SceneObject.h"

#include <functional>
#include <vector>

namespace engine {

/// Lends scene objects and takes them back for another life. Given back, an object is gone for whoever still refers to
/// it, and its tasks have ended. What its own parts refer to since it was made, or since their created and started
/// hooks, serves all its lives: these hooks run only in the first.
class Pool {
public:
    /// `make` creates one inactive object below the given parent, none for a root object.
    explicit Pool(std::function<SceneObject&(SceneObject* parent)> make) : make(std::move(make)) {}

    /// An inactive object at the end of the parent's children; switch it on when it is set up.
    SceneObject& Take(SceneObject* parent);
    /// Throws when the object is here already.
    void GiveBack(SceneObject& object);
    /// Makes objects ahead of their use.
    void Prepare(int count, SceneObject* parent);

    int Resting() const { return static_cast<int>(resting.size()); }

private:
    std::function<SceneObject&(SceneObject*)> make;
    std::vector<Ref<SceneObject>> resting;
};

} // namespace engine
