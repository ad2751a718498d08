#pragma once
#include "engine/assets/Variables.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/modes/run/BattleSceneData.h"

#include <functional>
#include <optional>

// The panels of the developers' overlay in battles. Their choices take effect at once.

namespace game {

/// One choice of a list.
class CheatToggle final : public engine::Component {
public:
    engine::Ref<engine::Text> label;
    engine::Ref<engine::Toggle> toggle;
    REFLECT(CheatToggle, label, toggle)
};

/// A component for a scene's own cheat, which does nothing by itself.
class CheatItem : public engine::Component {
public:
    REFLECT(CheatItem)

    virtual void Cheat() {}
};

/// Base of the panels that list rows of the content to choose from. The lists are made once.
class CheatListPanel : public engine::Component {
public:
    engine::Ref<CheatToggle> togglePrefab;
    REFLECT(CheatListPanel, togglePrefab)

protected:
    static constexpr int none = -1;
    struct Choice {
        int id = none;
        std::string label;
    };

    /// Adds the choices below the group's object. Marking `preselected` applies nothing.
    void Fill(engine::ToggleGroup& group, const std::vector<Choice>& choices, std::optional<int> preselected,
              const std::function<void(int id)>& apply);
};

class CameraCheatPanel final : public CheatListPanel {
public:
    engine::Ref<engine::ToggleGroup> cameras;
    REFLECT_DERIVED(CameraCheatPanel, CheatListPanel, cameras)

    void OnCreated() override;
};

class CreepCheatPanel final : public CheatListPanel {
public:
    engine::Ref<engine::ToggleGroup> melee, ranged;
    REFLECT_DERIVED(CreepCheatPanel, CheatListPanel, melee, ranged)

    void OnCreated() override;
};

class HeroCheatPanel final : public CheatListPanel {
public:
    engine::Ref<engine::ToggleGroup> heroes, weapons;
    engine::Ref<engine::IntVariable> currentCharacterIdVariable, currentWeaponIdVariable;
    REFLECT_DERIVED(HeroCheatPanel, CheatListPanel, heroes, weapons, currentCharacterIdVariable,
                    currentWeaponIdVariable)

    void OnCreated() override;
};

class LevelCheatPanel final : public CheatListPanel {
public:
    engine::Ref<engine::ToggleGroup> maps, themes;
    REFLECT_DERIVED(LevelCheatPanel, CheatListPanel, maps, themes)

    void OnCreated() override;
};

/// Switches for the player's hero.
class ModConfigPanel final : public engine::Component {
public:
    engine::Ref<AttackableUnitVariable> localCharacterVariable;
    engine::Ref<engine::Toggle> toggleGodMode, toggleOneShot, toggleUnlimitedBullet;
    engine::Ref<engine::InputField> inputBuffId, inputLevel;
    engine::Ref<engine::Button> buttonAddBuff, buttonGoToLevel;
    REFLECT(ModConfigPanel, localCharacterVariable, toggleGodMode, toggleOneShot, toggleUnlimitedBullet, inputBuffId,
            inputLevel, buttonAddBuff, buttonGoToLevel)

    void OnCreated() override;

private:
    void AddBuff();
    void GoToLevel();
};

} // namespace game
