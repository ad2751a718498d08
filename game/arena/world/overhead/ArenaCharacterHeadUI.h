#pragma once
#include "game/arena/entities/ArenaCharacter.h"
#include "game/arena/world/overhead/FillerBar.h"
#include "game/arena/world/overhead/WorldLabel.h"

namespace arena {

/// The name, bars and numbers above a character or a crate, which the handlers on its parent fill. A crate's has only
/// `hpBar` and `textHp`.
class ArenaCharacterHeadUI : public engine::Component {
public:
    engine::Ref<WorldLabel> textUserName;
    engine::Ref<VirtualHpFillerBar> virtualHpBar;
    engine::Ref<FillerBar> hpBar;
    engine::Ref<WorldLabel> textHp;
    engine::Ref<engine::SceneObject> bulletBarHolder;
    engine::Ref<FillerBar> bulletBar;
    engine::Ref<FillerBar> reloadBar;
    engine::Ref<WorldLabel> textPowerUpCollected;
    glm::vec3 offset{0};
    REFLECT(ArenaCharacterHeadUI, textUserName, virtualHpBar, hpBar, textHp, bulletBarHolder, bulletBar, reloadBar,
            textPowerUpCollected, offset)

    /// The one below a handler's object, also while a bush or death hides it; null when there is none.
    static ArenaCharacterHeadUI* Of(const engine::Component& handler) {
        return handler.GetInChildren<ArenaCharacterHeadUI>(true);
    }

    /// Given where the model's body is.
    void SetPosition(const glm::vec3& position);
    void Active(bool isShown) { GetObject().SetActive(isShown); }

    void OnLateFrame() override;

private:
    std::optional<glm::vec3> fromParent; // along the world's axes
};

} // namespace arena
