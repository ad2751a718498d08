/*
 * Fills a row of toggles from a list of words and reports the player's choice.
 */
#include "game/widgets/kit/FilterChips.h"

#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/ui/lookups/ExtensionUI.h"

namespace game {

void FilterChips::OnCreated() {
    // Passes copies of the members, so `Show` can move into them. Labels from the data, or from an
    // earlier `Show`, appear this way.
    Show(labels, chosen);
}

void FilterChips::Show(std::vector<std::string> newLabels, int newChosen) {
    labels = std::move(newLabels);
    chosen = newChosen;
    auto show = [this](const std::string& label, engine::Toggle& chip, int index) {
        chip.GetInChildren<engine::Text>(true)->text = label;
        chip.SetOnSilently(index == chosen);
        // `Show` may run again on the same chips; without this, one tap would post several times,
        // some with old indices.
        chip.onValueChanged.RemoveAllOf(this);
        chip.onValueChanged.Add(this, [this, index](bool isOn) {
            // The chip that loses the choice reports a change as well, and only the newly chosen
            // one counts.
            if (!isOn) return;
            chosen = index;
            onChosen.Post(index);
        });
    };
    ExtensionUI::FillData<engine::Toggle>(*chips, labels, show);
}

} // namespace game
