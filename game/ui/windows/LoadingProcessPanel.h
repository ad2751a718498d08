#pragma once
#include "engine/screens/ScreenController.h"
#include "game/ui/windows/LoadingProcessBar.h"

namespace game {

/// How far the start of the game is, with a note that is told on the event bus.
class LoadingProcessPanel final : public engine::PanelController<> {
public:
    engine::Ref<LoadingProcessBar> bar;
    REFLECT_DERIVED(LoadingProcessPanel, PanelScreen, bar)

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    void SetNote(const std::string& note);
};

} // namespace game
