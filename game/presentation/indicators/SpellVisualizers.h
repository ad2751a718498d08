#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Task.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/presentation/indicators/ASpellVisualizer.h"
#include "game/presentation/indicators/BaseSpellIndicator.h"

#include <map>

namespace game {

struct BaseIndicatorConfig;

/// Aims each spell with the mark that its row names, loaded at the first press. Heroes carry this kind.
class DedicateSpellVisualizer : public ASpellVisualizer {
public:
    engine::Ref<AttackableUnit> inGameCharacter;
    REFLECT(DedicateSpellVisualizer, inGameCharacter)

    AttackableUnit* Actor() const override { return inGameCharacter.Get(); }
    void ActiveVisualizer(std::uint8_t slot) override;
    void VisualizeSpell(const glm::vec2& direction) override {}
    void VisualizeSpell(std::uint8_t slot, const glm::vec2& direction) override;
    void DisableVisualizer() override;
    void Clear() override;

private:
    engine::Task<> LoadIndicator(std::uint8_t slot, std::shared_ptr<BaseIndicatorConfig> config);

    engine::Ref<BaseSpellIndicator> currentSpellIndicator;
    std::map<std::uint8_t, engine::Ref<BaseSpellIndicator>> cached; // by slot; empty while it loads
};

/// Aims all spells with four fixed marks, chosen by the casting type. It answers only the form of `VisualizeSpell`
/// without a slot.
class SpellVisualizer : public ASpellVisualizer {
public:
    engine::Ref<AttackableUnit> inGameCharacter;
    engine::Ref<BaseSpellIndicator> skillShotIndicator, skillLocationIndicator, skillRangeIndicator, skillConeIndicator;
    REFLECT(SpellVisualizer, inGameCharacter, skillShotIndicator, skillLocationIndicator, skillRangeIndicator,
            skillConeIndicator)

    AttackableUnit* Actor() const override { return inGameCharacter.Get(); }
    void ActiveVisualizer(std::uint8_t slot) override;
    void VisualizeSpell(const glm::vec2& direction) override;
    void VisualizeSpell(std::uint8_t slot, const glm::vec2& direction) override {}
    void DisableVisualizer() override;
    void Clear() override {}

private:
    std::shared_ptr<Spell> currentVisualizeSpell;
};

} // namespace game
