#pragma once
#include "engine/core/Destroyable.h"

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <optional>

namespace game {

class AttackableUnit;
class Spell;
struct CastInfo;
struct ProcessBuffEventInfo;
struct ProcessBuffEventTriggerData;
struct SpellData;
struct SpellRangeIndicator;

struct SpellAmmoChangeEventData {
    std::shared_ptr<Spell> spell;
    int lastAmmo = 0;
    int newAmmo = 0;
    int maxAmmo = 0;
    bool isReloading = false;
};

struct ProcessBuffEventExtendData {
    const ProcessBuffEventInfo& eventInfo;
    const ProcessBuffEventTriggerData* triggerData; // may be none
};

struct InputCastSpellData {
    std::uint8_t slot = 0;
    glm::vec2 direct{};
};

struct SpellInputEventData {
    std::uint8_t slot = 0;
    glm::vec2 direct{};
};

/// Asks for the mark on the ground that announces a spell.
struct TriggerSpellIndicatorEventData {
    std::shared_ptr<const SpellRangeIndicator> rangeIndicatorConfig{}; // this telegraph's own copy
    std::shared_ptr<CastInfo> castInfo{};
    const SpellData* spellData = nullptr; // of `spell`
    engine::Ref<AttackableUnit> actor{};  // may be none
    std::shared_ptr<Spell> spell;
    std::optional<glm::vec3> forcePosition = {}; // instead of the place that the cast says

    void SetForPosition(glm::vec3 position) { forcePosition = position; }
};

} // namespace game
