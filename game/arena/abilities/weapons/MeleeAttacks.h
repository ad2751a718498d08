#pragma once
#include "game/arena/abilities/framework/NormalAttackSpell.h"
#include "game/arena/abilities/weapons/WeaponRecords.h"
#include "game/arena/entities/LyHero.h"

namespace arena {

/// A swing that strikes every valid target in a cone, from where its owner stands at the trigger moment.
class MeleeAttackSpell : public BaseArenaNormalAttackSpell {
public:
    REFLECT(MeleeAttackSpell)

    void LoadSpellData(const ScriptableBaseSpellData& data) override;
    void SetActive(bool value) override;

protected:
    const ScriptableMeleeAttackSpell& MeleeData() const { return DataAs<ScriptableMeleeAttackSpell>(); }

    /// The record's swings take turns.
    void PlayCastAnimation() override;
    void TriggerCast() override;
    virtual void ApplyAoe(const glm::vec3& position) { Swing(position); }
    /// Strikes the cone, and returns what it has dealt.
    Hits Swing(const glm::vec3& position);
    virtual void DoDamageAction(const Hits& hits);
    virtual void ShowHitVfx(ArenaEntity& target);
    /// Gives the buff to all that were hit, except static props and those who evaded.
    void DoApplySpecialEffect(const Hits& hits, const std::string& buffId) const;

private:
    std::vector<std::string> castAnimations;
    std::size_t currentCastAnimationIndex = 0;
};

/// Ly's attack: the swing, or during her third skill a slash that flies through everything. Only slashes report kills.
class LyAttackSpell : public MeleeAttackSpell, public ReportsKills {
public:
    REFLECT(LyAttackSpell)

    bool isEnhanced = false;

    void SetEnhanced(bool value) { isEnhanced = value; }
    void SetActive(bool value) override;

protected:
    void ApplyAoe(const glm::vec3& position) override;
    virtual void EnhancedAoe(const glm::vec3& position);
    /// The record for a slash from here, along the selected direction.
    template <class T = SpellExecuteData>
    std::shared_ptr<T> SlashFrom(const glm::vec3& position) const {
        auto data = std::make_shared<T>();
        data->selectedDirection = selectedDirection;
        data->selectPosition = position;
        return data;
    }
    /// Launches the slash.
    virtual void CreateProjectileData(std::shared_ptr<SpellExecuteData> data);
    virtual void OnProjectileHit(ArenaEntity& entity, ArenaProjectile& projectile);
    virtual void ApplyEffect(ArenaEntity& entity, ArenaProjectile& projectile) { StrikeWithSlash(entity); }
    /// Tells whether it has hit. A miss posts nothing.
    bool StrikeWithSlash(ArenaEntity& entity);
    virtual void ApplyDamageAction(const TakeDamageData& hit);
    virtual void CheckAndRaiseKillEntity(ArenaEntity& entity);
    virtual void OnEntityDie(const CharacterDieData& data);
};

/// When a weapon's next swing carries its debuff: at first, and then after a rest. Every swing starts the rest anew.
class WeaponEffectTimer {
public:
    bool IsReady() const { return isEffectReady; }
    /// Not called while the weapon swings.
    void Refresh(float delta);
    void Restart(int effectCooldown);

private:
    int currentEffectTime = 0;
    bool isEffectReady = false;
};

struct FrozenNeedleExecuteData : SpellExecuteData {
    bool shouldApplyEffect = false;
};

/// After a rest its swing or slash slows all that it strikes.
class FrozenNeedleAttackSpell : public LyAttackSpell {
public:
    REFLECT(FrozenNeedleAttackSpell)

    void Refresh(float delta) override;

protected:
    void ApplyAoe(const glm::vec3& position) override;
    void ApplyEffect(ArenaEntity& entity, ArenaProjectile& projectile) override;

private:
    const ScriptableFrozenNeedleAttackSpell& Data() const { return DataAs<ScriptableFrozenNeedleAttackSpell>(); }

    WeaponEffectTimer effectTimer;
};

/// After a rest its swing poisons all that it strikes.
class PoisonDaggerAttackSpell : public MeleeAttackSpell {
public:
    REFLECT(PoisonDaggerAttackSpell)

    void Refresh(float delta) override;

protected:
    void ApplyAoe(const glm::vec3& position) override;

private:
    WeaponEffectTimer effectTimer;
};

/// Every few swings one may slow all that it strikes. Swings that hit nothing count too.
class StaggerStrikeAttackSpell : public MeleeAttackSpell {
public:
    REFLECT(StaggerStrikeAttackSpell)

protected:
    void TriggerCast() override;
    void ApplyAoe(const glm::vec3& position) override;

private:
    const ScriptableStaggerStrikeAttackSpellData& Data() const {
        return DataAs<ScriptableStaggerStrikeAttackSpellData>();
    }

    int currentAttackCount = 0;
};

} // namespace arena
