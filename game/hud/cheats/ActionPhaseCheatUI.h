#pragma once
#include "game/hud/cheats/CheatPanels.h"

namespace game {

struct CreateChampionEventData;

/// The developers' overlay in battles. It removes itself as it starts, unless the settings have `forceDev`.
class ActionPhaseCheatUI final : public engine::Component {
public:
    /// A toggle and the panel that it shows.
    struct Tab {
        engine::Ref<engine::Toggle> toggle;
        engine::Ref<engine::SceneObject> panel;
        REFLECT(Tab, toggle, panel)
    };

    engine::Ref<engine::Button> buttonActiveCheat, buttonConfig, buttonSave;
    engine::Ref<engine::Button> buttonReload, buttonNextLevel, buttonGodModeCheat;
    engine::Ref<engine::Text> textActiveCheat, textGodMode;
    engine::Ref<engine::SceneObject> contentCheatButtonHolder, contentPanelHolder;
    std::vector<Tab> tabs;
    engine::Ref<AttackableUnitVariable> localCharacterVariable;
    REFLECT(ActionPhaseCheatUI, buttonActiveCheat, buttonConfig, buttonSave, buttonReload, buttonNextLevel,
            buttonGodModeCheat, textActiveCheat, textGodMode, contentCheatButtonHolder, contentPanelHolder, tabs,
            localCharacterVariable)

    void OnStarted() override;

private:
    void ToggleCheats();
    void ShowConfig(bool isShown);
    void ToggleGodMode();
    void ShowGodMode(bool isOn);
    void OnChampionCreated(const CreateChampionEventData& created);
    void OnToggleGroupChanged();

    bool isShowConfig = false;
    bool cheatActivated = false;
};

} // namespace game
