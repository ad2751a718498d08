#include "game/ui/views/LoadingWindow.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Image.h"
#include "game/core/events/EventManager.h"

namespace game {

void LoadingWindow::OnShown() {
    bool isArena = EventManager::GetData<LoadingWindowData>(LoadingAction::Show).isArenaLoading;
    arenaLoadingImage->GetObject().SetActive(isArena);
    normalLoadingImage->GetObject().SetActive(!isArena);
    if (isArena) EventManager::EmitEvent(LoadingAction::Show, LoadingWindowData());
}

} // namespace game
