/*
 * Takes percentages from the event bus and shows them as text, fill and tip position. Notes are
 * either one fixed text or a list from which OnFrame picks at random whenever the countdown runs
 * out.
 */
#include "game/ui/windows/LoadingProcessBar.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"
#include "game/core/events/APIEventManager.h"

namespace game {

void LoadingProcessBar::OnCreated() {
    APIEventManager::Dispatcher().RegisterListener(EventID::LoadingProcessPanelUpdateValue, this,
                                                   &LoadingProcessBar::SetPercent);
}

void LoadingProcessBar::SetPercent(float value) {
    textPercent->text = fmt::format("{:.2f}%", value);
    imageFill->fill = value / 100;
    // At 25 percent the fill is 0.25, and on a bar 400 wide the tip's x is 100.
    vfxHolderTransform->anchoredPosition.x = imageFill->GetRect().Width() * value / 100;
}

void LoadingProcessBar::SetNote(const std::string& note) {
    // An empty list stops OnFrame from replacing the fixed note.
    notes.clear();
    textNote->text = note;
}

void LoadingProcessBar::SetNotes(std::vector<std::string> newNotes) {
    notes = std::move(newNotes);
    textNote->text.clear();
    // With no time left, the next frame picks a note at once.
    currentNoteChangeTime = 0;
}

void LoadingProcessBar::OnFrame() {
    if (notes.empty()) return;
    currentNoteChangeTime -= engine::Time::Delta();
    if (currentNoteChangeTime > 0) return;
    currentNoteChangeTime = noteChangeTime;
    textNote->text = engine::Random::Pick(notes);
}

} // namespace game
