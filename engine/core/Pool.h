#pragma once
#include "engine/core/SceneObject.h"

#include <functional>
#include <vector>

namespace engine {

/// Reuses scene objects. Each use is one "life": giving an object back empties the references to it and ends its tasks,
/// tweens and listeners. `OnCreated` and `OnStarted` run only in the first life, so references and listeners made
/// there, or by the template, stay valid in all lives.
class Pool {
public:
    /// `make` creates one inactive object below the given parent, none for a root object.
    explicit Pool(std::function<SceneObject&(SceneObject* parent)> make) : make(std::move(make)) {}

    /// Returns an inactive object as the parent's last child. Activate it once it is set up.
    SceneObject& Take(SceneObject* parent);
    /// Throws when the object is in the pool already.
    void GiveBack(SceneObject& object);
    /// Prewarms the pool with `count` new objects.
    void Prepare(int count, SceneObject* parent);

    int Resting() const { return static_cast<int>(resting.size()); }

private:
    std::function<SceneObject&(SceneObject*)> make;
    std::vector<Ref<SceneObject>> resting;
};

} // namespace engine
