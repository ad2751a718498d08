#pragma once
#include "engine/screens/ScreenController.h"
#include "engine/ui/Image.h"

namespace game {

struct SceneLoadParameters;

/// Covers a change of scene and tells all progress bars how far it is.
class SceneLoadingScreen final : public engine::WindowController<> {
public:
    engine::Ref<engine::Image> imageBackground;
    REFLECT_DERIVED(SceneLoadingScreen, WindowScreen, imageBackground)

    SceneLoadingScreen();

    void AddListeners() override;
    void OnPropertiesSet() override;
    void OnBackKey() override {}

private:
    void OnSceneBeingLoading(const SceneLoadParameters& parameters);
};

} // namespace game
