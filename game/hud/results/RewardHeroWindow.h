#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiGroup.h"
#include "game/hud/BattleWindowProperties.h"

namespace game {

/// Presents a hero that the player has just obtained, after a run or in the menus.
class RewardHeroWindow final : public engine::WindowController<RewardHeroWindowProperties> {
public:
    engine::Ref<engine::Text> txtName;
    engine::Ref<engine::Image> icnCharacter;
    engine::Ref<engine::UiGroup> groupCharacter; // holds both, and spins in
    engine::Ref<engine::Button> btnClose;
    std::vector<engine::Ref<engine::SceneObject>> effects; // each is switched on anew, and plays by itself
    REFLECT_DERIVED(RewardHeroWindow, WindowScreen, txtName, icnCharacter, groupCharacter, btnClose, effects)

    bool CanClose = false; // not while the hero comes in

    void AddListeners() override { btnClose->onClick.Add(this, &RewardHeroWindow::OnCloseClicked); }
    void OnPropertiesSet() override;
    void OnBackKey() override;

private:
    void SpinIn();
    void OnCloseClicked();

    engine::Sequence entrance;
};

} // namespace game
