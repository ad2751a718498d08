#pragma once
#include "game/combat/skills/LeapSkill.h"

namespace game {

/// A leap whose damage and landing are all the row's.
class BuckSkill2 : public LeapSkill {
public:
    static constexpr ScriptLabel labels[]{"min_dash_height", "max_dash_height"};
};

/// The row's fan of knives, aimed with one arrow for each.
class BuckSkill3 : public Skill {
public:
    std::shared_ptr<BaseIndicatorConfig> GetSpellIndicatorConfig() const override;
};

} // namespace game
