#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/draw/Color.h"
#include "game/combat/core/units/CastType.h"

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <map>
#include <memory>
#include <string>

namespace game {

class AttackableUnit;
class InGameObject;
class Spell;

/// Asks for a note above a unit. Posted with `EventID::TriggerReloadText`.
struct ReloadTextTriggerData {
    engine::Ref<InGameObject> gameObject;
    std::string content;
    engine::Color color;
};

/// Turns what the player does with the skill buttons into casts of the hero on the same object. The battle's input
/// handler calls it.
class SpellCaster : public engine::Component {
public:
    engine::Ref<AttackableUnit> Actor;
    REFLECT(SpellCaster)

    /// Makes the following calls act on the slot's spell, with the aim that it had: several buttons may be held at
    /// once.
    void SelectSpell(std::uint8_t slot);
    /// Selects the slot's spell and forgets its aim. One with holding logic is cast at once.
    void OnSpellJoyStickPressDown(std::uint8_t slot);
    /// Aims. The normal attack and spells with holding logic follow at once; others wait for the release.
    void OnSpellJoyStickDrag(glm::vec2 direction);
    /// Casts. A release in the dead zone cancels, except with holding logic.
    void OnSpellJoyStickPressUp(bool isInDeadZone);
    void OnSpellJoyStickHold();

    void TriggerCastSpell(std::shared_ptr<Spell> spell, CastType type);
    void TriggerChangeDirectSpell(std::shared_ptr<Spell> spell);
    static AttackableUnit* AutoFindTarget(const Spell& spell);

    void OnCreated() override;

private:
    bool CheckCanCast(const std::shared_ptr<Spell>& spell);
    static AttackableUnit* SelectTarget(const Spell& spell);

    std::shared_ptr<Spell> currentSpellToCast;
    std::uint8_t currentSlot = 0;
    std::map<std::uint8_t, glm::vec3> aims; // by slot; zero leaves the aim to the spell
};

} // namespace game
