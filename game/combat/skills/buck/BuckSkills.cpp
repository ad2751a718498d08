/*
 * Builds the aiming indicator's settings from the current row and cast range, handing over
 * projectile count and recoil so that the arrows can match the fan of knives.
 */
#include "game/combat/skills/buck/BuckSkills.h"

#include "game/presentation/indicators/IndicatorConfig.h"

namespace game {

std::shared_ptr<BaseIndicatorConfig> BuckSkill3::GetSpellIndicatorConfig() const {
    const game::SpellData& row = SpellData;
    return std::make_shared<BuckSkill3IndicatorConfig>(row.SpellIndicatorPath, GetCastRange(), row.AoeConeAngle,
                                                       row.AoeCircleRadius, glm::vec2(row.AoeRectSizes),
                                                       row.ProjectilePerLaunch, row.RecoilPerProjectileLaunch);
}

} // namespace game
