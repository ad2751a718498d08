#pragma once
#include "engine/core/Task.h"
#include "game/ui/panels/APanel.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/profile/Avatar.h"

#include <vector>

namespace game {

/// Lets the player pick one of their heroes as their avatar. Built anew at every opening.
class PanelAvatar final : public APanel {
public:
    engine::Ref<engine::Button> btnClose, btnOk, tabZumbo, tabKovex;
    engine::Ref<engine::SceneObject> contentZumbo, contentKovex; // nothing fills the second yet
    engine::Ref<Avatar> avatarPrefab, avatarMain;
    engine::Ref<engine::SceneObject> avatarContainer;
    engine::Ref<ListState> state;
    REFLECT_DERIVED(PanelAvatar, APanel, btnClose, btnOk, tabZumbo, tabKovex, contentZumbo, contentKovex, avatarPrefab,
                    avatarMain, avatarContainer, state)

    int CurAvatarId = -1; // the character that is the avatar

    void Open() override;
    void OnCreated() override;

private:
    void InitAvatar();
    bool ShowCurrent(int characterId);
    void AddCell(const CharacterData& character);
    void ShowTab(bool isFirst);
    void OnAvatarChoose(Avatar& cell);
    engine::Task<> SelectClickedAsync();

    std::vector<engine::Ref<Avatar>> avatars;
    engine::Ref<Avatar> chooseAvatar; // tapped, but not confirmed yet
};

} // namespace game
