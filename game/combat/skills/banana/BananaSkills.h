#pragma once
#include "engine/core/Cancel.h"
#include "game/combat/skills/LobbingSkill.h"

namespace game {

/// Waves of bullets in a fan. The boss can't be stunned or pushed during the cast.
class BananaBossSkill2 : public Skill {
public:
    static constexpr ScriptLabel labels[]{"wave", "bulletPerWave", "intervalPerWave", "anglePerBullet"};

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void StartCast() override;
    void OnSpellCast() override;
    void FinishCast() override;
    void TakeBack() override;
    engine::Task<> LaunchProjectiles() override;
    ProjectileTask CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) override;

    int wave = 0;
    int bulletPerWave = 0;
    int intervalPerWave = 0; // milliseconds
    int anglePerBullet = 0;  // degrees
    engine::CancelSource volley;
};

/// Throws three to six bullets high up. The first falls on the target, the others on free ground around the boss.
class BananaBossSkill3 : public LobbingSkill {
    void StartCast() override;
    void OnSpellCast() override;
    void TakeBack() override;
    ProjectileTask CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) override;

    engine::Task<> ThrowBullets(engine::CancelToken token);
    void SetRisePos(SpellProjectile& bullet) const;

    int bulletCount = 0;
    engine::CancelSource throws;
};

/// An elite banana and two mini bananas jump out of the boss's left hand.
class BananaBossSkill4 : public Skill {
public:
    static constexpr ScriptLabel labels[]{"levelBananaElite", "levelBananaMini"};

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void OnSpellCast() override;

    int levelBananaElite = 0;
    int levelBananaMini = 0;
};

/// The elite banana bursts into four mini bananas and dies. Once it has begun, no stun stops it.
class BananaEliteSkill : public Skill {
public:
    static constexpr ScriptLabel labels[]{"levelBananaMini"};

    using Skill::Execute;
    void Execute() override;

private:
    void LoadAdditionalData(const game::SpellData& row) override;
    void OnSpellCast() override;

    int levelBananaMini = 0;
};

/// Aims at the hero until it throws. Its shot hurts nobody itself, but explodes on units and walls.
class BananaMiniSkill : public Skill {
    static constexpr int explosionProjectileID = 88;

    void CastingUpdate(float deltaTime) override;
    void ProjectileHitCharacter(AttackableUnit& unit, SpellProjectile& projectile) override;
    void ProjectileHitObstacle(IObstacle& obstacle, SpellProjectile& projectile) override;
};

} // namespace game
