#include "game/ui/windows/SceneLoadingScreen.h"

#include "engine/ui/Image.h"
#include "game/core/AppThemeConfig.h"
#include "game/core/SceneLoadParameters.h"
#include "game/core/events/APIEventManager.h"

namespace game {

SceneLoadingScreen::SceneLoadingScreen() {
    hidesWhenCovered = false;
}

void SceneLoadingScreen::AddListeners() {
    APIEventManager::Dispatcher().RegisterListener(EventID::SceneBeingLoading, this,
                                                   &SceneLoadingScreen::OnSceneBeingLoading);
}

void SceneLoadingScreen::OnPropertiesSet() {
    const auto* theme = AppThemeConfig::GetInstance();
    if (!theme || theme->loadingBackground.empty()) return;
    imageBackground->sprite = theme->loadingBackground;
    imageBackground->GetObject().SetActive(true);
}

void SceneLoadingScreen::OnSceneBeingLoading(const SceneLoadParameters& parameters) {
    APIEventManager::Dispatcher().PostEvent(EventID::LoadingProcessPanelUpdateValue, parameters.Percent);
}

} // namespace game
