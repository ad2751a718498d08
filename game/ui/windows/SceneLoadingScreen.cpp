#include "game/ui/windows/SceneLoadingScreen.h"

#include "engine/ui/Image.h"
#include "game/core/AppThemeConfig.h"
#include "game/core/SceneLoadParameters.h"
#include "game/core/events/APIEventManager.h"

namespace game {

SceneLoadingScreen::SceneLoadingScreen() {
    isPopup = true;
    hasShade = false;
    hidesWhenCovered = false;
}

void SceneLoadingScreen::AddListeners() {
    APIEventManager::Dispatcher().RegisterListener(EventID::SceneBeingLoading, this,
                                                   &SceneLoadingScreen::OnSceneBeingLoading);
}

void SceneLoadingScreen::OnPropertiesSet() {
    const auto* theme = AppThemeConfig::GetInstance();
    if (theme && !theme->loadingBackground.empty()) imageBackground->sprite = theme->loadingBackground;
}

void SceneLoadingScreen::OnSceneBeingLoading(const SceneLoadParameters& parameters) {
    APIEventManager::Dispatcher().PostEvent(EventID::LoadingProcessPanelUpdateValue, parameters.Percent);
}

} // namespace game
