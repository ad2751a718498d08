#pragma once
#include "game/combat/skills/jack/HeadSkill.h"

namespace game {

struct CharacterDieParameters;

/// Throws a head. The first unit that it hits gets a second head stuck to it. Each flies back when its time is up.
class JackSkill02 : public HeadSkill {
public:
    static constexpr ScriptLabel labels[]{{"attach_projectile_id", "ProjectileDatas"}, "head_fly_back_time"};

    void OnUpdate(float deltaTime) override;
    engine::Task<> LaunchProjectiles() override;
    void OnSpellProjectileReachedDestination(bool isInterrupted, SpellProjectile& projectile) override;

protected:
    /// The attached head is back.
    virtual void Heal() {}

private:
    void AddListeners() override;
    void LoadAdditionalData(const game::SpellData& row) override;
    void ProjectileHitCharacter(AttackableUnit& unit, SpellProjectile& projectile) override;

    engine::Task<> AttachHead(engine::Ref<AttackableUnit> victim);
    engine::Task<> BringBack(bool isInterrupted, engine::Ref<SpellProjectile> head, bool isAttached);
    engine::Task<> OnCharacterDie(CharacterDieParameters death);

    float projectileBackTime = 0; // seconds
    std::optional<ProjectileData> attachingProjectileData;
    engine::Ref<SpellProjectile> attachingProjectile;
    bool attachedOnTarget = false; // no further hit counts meanwhile
};

/// A boss's thrown head, which heals it when it comes back from a victim.
class JackBossSkill1 : public JackSkill02 {
    void Heal() override;
};

} // namespace game
