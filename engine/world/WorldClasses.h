#pragma once

namespace engine {

class Classes;

/// Lets files name everything that makes up a level: figures, props, marks, effects, cameras, lights, sounds,
/// animators, behaviour trees, colliders, agents.
void AddWorldClasses(Classes& classes);

} // namespace engine
