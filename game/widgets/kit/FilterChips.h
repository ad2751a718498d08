#pragma once
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/data/Reflect.h"

#include <string>
#include <vector>

namespace game {

/// A row of words of which one is chosen.
class FilterChips : public engine::Component {
public:
    engine::Ref<engine::SceneObject> chips; // has a `ToggleGroup`; its first child is copied
    REFLECT(FilterChips, chips, labels)

    /// With the chip's index, when the player chooses another one.
    engine::Event<int> onChosen;

    /// Raises nothing.
    void Show(std::vector<std::string> newLabels, int newChosen = 0);
    int Chosen() const { return chosen; }

    void OnCreated() override;

private:
    std::vector<std::string> labels;
    int chosen = 0;
};

} // namespace game
