#include "game/guild/office/LevelUpGuildWindow.h"

#include "game/core/MathHelper.h"

namespace game {

static std::string ProgressText(std::int64_t current, std::int64_t required) {
    return fmt::format("<color={}>{}</color>/{}", current < required ? "#FF8593" : "#63E8A8",
                       MathHelper::ConvertNumberToText(current), MathHelper::ConvertNumberToText(required));
}

void LevelUpGuildWindow::AddListeners() {
    buttonLevelUp->onClick.Add(this, &LevelUpGuildWindow::OnLevelUpClicked);
    btnClose->onClick.Add(this, &LevelUpGuildWindow::UI_Close);
}

void LevelUpGuildWindow::OnPropertiesSet() {
    textTrophies->text = ProgressText(Properties().currentTrophies, Properties().requireTrophies);
    textGem->text = ProgressText(Properties().currentGem, Properties().requireGems);
}

/// It stays open while something is missing.
void LevelUpGuildWindow::OnLevelUpClicked() {
    const LevelUpGuildWindowProperties terms = Properties();
    const bool isAffordable = terms.currentTrophies >= terms.requireTrophies && terms.currentGem >= terms.requireGems;
    if (isAffordable) UI_Close();
    if (terms.levelUpAction) terms.levelUpAction(isAffordable);
}

} // namespace game
