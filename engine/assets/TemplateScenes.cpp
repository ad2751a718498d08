/*
 * Loads a scene's template, throws if there is none, and returns a function that copies the
 * template's children, without a parent, into the scene that is active when it is called.
 */
#include "engine/assets/TemplateScenes.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"

#include <stdexcept>

namespace engine {

Task<std::function<void()>> TemplateScenes::Prepare(std::string name, std::function<void(float)> reportProgress) {
    Ref<SceneObject> scene = co_await Assets::LoadAsync<SceneObject>(name);
    if (!scene) throw std::runtime_error("there is no scene " + name);
    reportProgress(1);
    co_return [scene] { Instantiate(scene->Children(), nullptr, App::Current().GetScenes().Active()); };
}

} // namespace engine
