#pragma once
#include "engine/models/FigurePicture.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiGroup.h"
#include "game/hud/BattleWindowProperties.h"

#include <deque>

namespace game {

/// Presents a hero that the player has just obtained, after a run or in the menus. Heroes who come while one is on show
/// follow when it is closed.
class RewardHeroWindow final : public engine::WindowController<RewardHeroWindowProperties> {
public:
    engine::Ref<engine::Text> txtName;
    engine::Ref<engine::FigurePicture> icnCharacter;
    engine::Ref<engine::UiGroup> groupCharacter; // holds both, and spins in
    engine::Ref<engine::Button> btnClose;
    std::vector<engine::Ref<engine::SceneObject>> effects; // each is switched on anew, and plays by itself
    REFLECT_DERIVED(RewardHeroWindow, WindowScreen, txtName, icnCharacter, groupCharacter, btnClose, effects)

    bool CanClose = false; // not while the hero comes in

    void AddListeners() override { btnClose->onClick.Add(this, &RewardHeroWindow::OnCloseClicked); }
    void OnPropertiesSet() override;
    void OnBackKey() override;
    void WhileHiding() override { reveals.clear(); }

private:
    void Present();
    void SpinIn();
    void OnCloseClicked();

    std::deque<std::shared_ptr<RewardHeroWindowProperties>> reveals; // the first one is on show
    engine::Sequence entrance;
};

} // namespace game
