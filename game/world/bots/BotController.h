#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

#include <glm/vec3.hpp>
#include <memory>
#include <string>

namespace game {

class AttackableUnit;
class AttackableUnitVariable;
class Spell;
struct DamageInfo;

enum class BotState : std::int32_t { Idle, Chase, Die };

/// Links the tasks of a monster's behaviour tree to its unit and to the hero, and tells the tree of hits.
class BotController : public engine::Component {
public:
    engine::Ref<AttackableUnit> attackableUnit;
    engine::Ref<AttackableUnitVariable> localCharacterVariable;
    std::string takeDamageVariableName = "take_damage"; // set by each hit that lands; the tree resets it
    REFLECT(BotController, attackableUnit, localCharacterVariable, takeDamageVariableName)

    BotState State = BotState::Idle;
    glm::vec3 CurrentDestination{0};

    AttackableUnit& ControllingUnit() const { return *attackableUnit; }
    std::shared_ptr<Spell> GetSpellByID(int spellID) const;
    std::shared_ptr<Spell> GetSpellBySlot(std::uint8_t slot) const;
    /// None before the hero is made, during a revive and after a loss.
    AttackableUnit* FindLocalCharacter() const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnAfterTakeDamage(const DamageInfo& hit);
};

} // namespace game
