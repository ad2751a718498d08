#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "game/core/Hook.h"

namespace game {

struct HeroDataModel;

struct CheatServices {
    /// Opens the panel that reveals new blockchain heroes.
    Hook<void(const std::vector<HeroDataModel>&)> showRewardHeroes{"cheatServices->showRewardHeroes"};
};
inline const Hooks<CheatServices> cheatServices;

/// Lets a developer ask the game server for an item, a piece of equipment and a hero. It switches itself off, unless
/// the settings have `forceDev`.
class APICheatUI final : public engine::Component {
public:
    engine::Ref<engine::Dropdown> dropdownItem, dropdownEquip, dropdownHero, dropdownEquipRarity;
    engine::Ref<engine::InputField> inputFieldItemAmount;
    engine::Ref<engine::SceneObject> content;
    engine::Ref<engine::Button> btnCheatOpen, btnCheatClose, btnCheat, btnCheatNftHero;
    REFLECT(APICheatUI, dropdownItem, dropdownEquip, dropdownHero, dropdownEquipRarity, inputFieldItemAmount, content,
            btnCheatOpen, btnCheatClose, btnCheat, btnCheatNftHero)

    void OnCreated() override;
    void OnStarted() override;

private:
    void CheatListener();
    /// Shows the reveal of made-up heroes; the server hears nothing of them.
    void CheatNftHero();
};

} // namespace game
