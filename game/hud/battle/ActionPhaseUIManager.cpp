#include "game/hud/battle/ActionPhaseUIManager.h"

#include "game/hud/battle/InGameWindow.h"
#include "game/hud/results/GameResultWindow.h"

namespace game {

void ActionPhaseUIManager::OnStarted() {
    for (GameResultWindow* result : GetAllInChildren<GameResultWindow>()) {
        layoutDefinition.push_back({.layoutName = result->ScreenId(), .layoutGameObject = &result->GetObject()});
    }
    BaseUIManager::OnStarted();
}

InGameWindow* ActionPhaseUIManager::GetInGameWindow() {
    return dynamic_cast<InGameWindow*>(GetWindow(UINameType::InGameWindow));
}

} // namespace game
