/*
 * Labels three buttons with the floors from the window's properties and hands the floor of the
 * pressed one to the opener's callback, matching button and floor by their place in the two
 * arrays.
 */
#include "game/meta/menu/chapters/StartingFloorSelectionWindow.h"

#include "engine/ui/Text.h"

namespace game {

void StartingFloorSelectionWindow::AddListeners() {
    for (std::size_t place = 0; place < Buttons().size(); ++place) {
        Buttons()[place]->onClick.Add(this, [this, place] {
            // A copy, because the callback may open this window with another record.
            if (auto onSelect = Properties().onSelectFloor) onSelect(Properties().floors[place]);
        });
    }
}

void StartingFloorSelectionWindow::OnPropertiesSet() {
    for (std::size_t place = 0; place < Buttons().size(); ++place) {
        // A button without a text below it goes unlabelled, but can still be pressed.
        auto* label = Buttons()[place]->GetObject().GetInChildren<engine::Text>();
        if (label) label->text = fmt::format("{} F", Properties().floors[place]);
    }
}

} // namespace game
