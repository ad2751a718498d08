#include "game/hud/battle/BossHpBar.h"

#include "engine/core/Time.h"
#include "game/core/extensions/ExtensionCurrency.h"

#include <algorithm>

namespace game {

void BossHpBar::SetPercent(float health, float shield, float maxHealth) {
    filler->fill = maxHealth > 0 ? health / maxHealth : 0;
    virtualHpfiller->fill = maxHealth > 0 ? shield / maxHealth : 0;
    const std::string number = ExtensionCurrency::FormatTokenSemicolon(static_cast<std::int64_t>(health));
    textValue->text = shield > 0 ? "<sprite=5>" + number : number;
}

void BossHpBar::OnFrame() {
    trail->fill = std::max(filler->fill, trail->fill - trailSpeed * engine::Time::Delta());
}

} // namespace game
