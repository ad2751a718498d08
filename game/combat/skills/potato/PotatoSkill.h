#pragma once
#include "game/combat/skills/LingeringSkill.h"

namespace game {

/// A lingering projectile that hits whoever stays in it, at intervals. An interrupt removes it.
class PotatoSkill : public LingeringSkill {
public:
    static constexpr ScriptLabel labels[]{"dame_interval"};

    void OnSpellProjectileTriggerHitStay(CollisionDetector& detector, SpellProjectile& projectile) override {
        HitOnContact(detector, projectile, dameInterval);
    }
    void Interrupt() override {
        LingeringSkill::Interrupt();
        RemoveLastProjectile();
    }

private:
    void LoadAdditionalData(const game::SpellData& row) override {
        dameInterval = LabelledValues(row.AdditionalDatas).Thousandths("dame_interval");
    }

    float dameInterval = 0; // seconds
};

} // namespace game
