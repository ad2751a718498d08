/*
 * Passes notes from the event bus on to the bar and sets it back to 0 when properties are set; the
 * bar listens for percentages itself.
 */
#include "game/ui/windows/LoadingProcessPanel.h"

#include "game/core/events/APIEventManager.h"
#include "game/ui/windows/LoadingProcessBar.h"

namespace game {

void LoadingProcessPanel::AddListeners() {
    APIEventManager::Dispatcher().RegisterListener(EventID::LoadingProcessPanelSetNote, this,
                                                   &LoadingProcessPanel::SetNote);
}

void LoadingProcessPanel::OnPropertiesSet() {
    bar->SetPercent(0);
}

void LoadingProcessPanel::SetNote(const std::string& note) {
    bar->SetNote(note);
}

} // namespace game
