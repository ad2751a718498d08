#pragma once
#include "engine/core/Scenes.h"

namespace engine {

/// Scenes as templates: `assets/scenes/MainMenu.json` is the scene "MainMenu", the objects below "children" are its
/// roots.
///
///     app.GetScenes().SetSource(std::make_unique<TemplateScenes>());
class TemplateScenes final : public SceneSource {
public:
    Task<std::function<void()>> Prepare(std::string name, std::function<void(float)> reportProgress) override;
};

} // namespace engine
