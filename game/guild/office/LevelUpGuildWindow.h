#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/guild/office/LevelUpGuildWindowProperties.h"

namespace game {

/// Tells the master what the guild's next level takes. Who opens it levels the guild up.
class LevelUpGuildWindow final : public engine::WindowController<LevelUpGuildWindowProperties> {
public:
    engine::Ref<engine::Text> textTrophies, textGem;
    engine::Ref<engine::Button> buttonLevelUp, btnClose;
    REFLECT_DERIVED(LevelUpGuildWindow, WindowScreen, textTrophies, textGem, buttonLevelUp, btnClose)

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    void OnLevelUpClicked();
};

} // namespace game
