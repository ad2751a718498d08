#pragma once
#include "engine/core/Destroyable.h"

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <optional>

namespace game {

class AttackableUnit;
struct CastInfo;
struct ProcessBuffEventInfo;
struct ProcessBuffEventTriggerData;
class ISpell;
struct ISpellData;
struct ISpellRangeIndicatorConfig;

struct SpellAmmoChangeEventData {
    std::shared_ptr<ISpell> spell;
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

/// Asks for the mark on the ground that announces a spell. Shared.
struct TriggerSpellIndicatorEventData {
    const ISpellRangeIndicatorConfig* rangeIndicatorConfig = nullptr;
    std::shared_ptr<CastInfo> castInfo;
    const ISpellData* spellData = nullptr;
    engine::Ref<AttackableUnit> actor;
    std::shared_ptr<ISpell> spell;
    std::optional<glm::vec3> forcePosition = {}; // instead of the place that the cast says

    void SetForPosition(glm::vec3 position) { forcePosition = position; }
};

} // namespace game
