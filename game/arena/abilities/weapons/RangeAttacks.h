#pragma once
#include "game/arena/abilities/framework/NormalAttackSpell.h"
#include "game/arena/abilities/weapons/WeaponRecords.h"

namespace arena {

/// Beside the states of every normal attack.
struct RangeAttackSpellState {
    enum : int { Reload = 201 };
};

/// A normal attack with a magazine. Each shot launches a fan of bullets; only an empty magazine is reloaded.
class RangeAttackSpell : public BaseArenaNormalAttackSpell {
public:
    REFLECT(RangeAttackSpell)

    engine::Event<int, int> onBulletChanged; // the count and the maximum, on the server and on clients

    int CurrentBulletCount() const { return currentBulletCount; }
    int CurrentReloadTime() const { return currentReloadTime; }
    /// The server computes it from the owner's bonuses. Clients get the maximum only with `onBulletChanged`.
    int GetMaxBulletsCount();
    void SetCurrentBulletCount(int count);

    bool CanCast() const override { return BaseArenaNormalAttackSpell::CanCast() && currentBulletCount > 0; }
    void LoadSpellData(const ScriptableBaseSpellData& data) override;
    void SetActive(bool value) override;
    void ChangeState(int nextState) override;
    void Refresh(float delta) override;

protected:
    /// Where a bullet starts.
    struct Muzzle {
        glm::vec3 position;
        glm::quat rotation;
    };
    using BulletMaker = std::function<void(int index, const SpellExecuteData& data)>;

    const ScriptableRangeAttackSpell& RangeData() const { return DataAs<ScriptableRangeAttackSpell>(); }
    void ServerSyncData(engine::ConnectionId connection) override;

    // The shot
    void TriggerCast() override;
    int StateAfterCast() const override;
    virtual void PayBullets();
    virtual void PlaySfxShotSfx();
    virtual void LaunchBullets();
    /// Has each bullet of one shot made in its time. Neither a stun nor death stops it.
    engine::Task<> Burst(BulletMaker makeBullet);
    virtual void CreateProjectile(int index, const SpellExecuteData& data);
    /// Creates one bullet of a shot at its muzzle and remembers the shot; null without such a record.
    ArenaProjectile* SpawnBullet(std::string_view projectileId, int index, const SpellExecuteData& data);
    Muzzle MuzzleOf(int index, const SpellExecuteData& data) const;
    /// Degrees.
    float CalculateRecoil(int index) const;
    virtual int CalculateBulletSpeed() const;
    virtual int CalculateBulletLifeTime() const;

    // The hit
    virtual void OnProjectileTriggerHit(ArenaEntity& entity, ArenaProjectile& projectile);
    virtual void ApplyEffect(ArenaEntity& entity, ArenaProjectile& projectile);
    virtual void DoActionDamage(const Hit& hit);
    virtual bool ShowProjectileHitVfxCondition(const ArenaEntity& entity) const { return !LetsBulletsThrough(entity); }
    virtual void ShowProjectileOnHit(ArenaEntity& entity, ArenaProjectile& projectile) {}
    virtual void RemoveProjectileOnHit(ArenaEntity& entity, ArenaProjectile& projectile);

    // The reload
    virtual void ChangeToReload();
    virtual void ReloadUpdate(float delta);
    virtual int GetBulletPerReload() const { return RangeData().bulletPerReload; }
    virtual void FinishReload();
    int CalculateReloadTime() const;

private:
    /// Whether another bullet of the shot has hit the entity. From now on one has.
    bool HasStruck(ArenaEntity& entity, const ArenaProjectile& projectile) const;
    void RaiseBulletChanged(int count, int maximum) { onBulletChanged.Post(count, maximum); }

    int maxBulletCount = 0;
    int reloadTime = 0; // of one batch
    int currentReloadTime = 0;
    engine::Synced<int> currentBulletCount{this};

    engine::ToOne<&RangeAttackSpell::RaiseBulletChanged> TargetRpcSyncBulletCount{this};
    engine::ToObservers<&RangeAttackSpell::RaiseBulletChanged> ClientRpcSetCurrentBulletCount{this};
};

/// Adds a muzzle flash and a hit effect, which its record's additional data name.
class GunAttackSpell : public RangeAttackSpell {
public:
    static constexpr char HIT_VFX_ID_KEY[] = "hit_vfx_id";
    static constexpr char MUZZLE_VFX_ID_KEY[] = "muzzle_vfx_id";

    REFLECT(GunAttackSpell)

protected:
    void LoadAdditionalData(AdditionalData pairs) override;
    void TriggerCast() override;
    void ShowProjectileOnHit(ArenaEntity& entity, ArenaProjectile& projectile) override;

private:
    std::string hitVfxId;
    std::string muzzleVfxId;
};

/// Its fan comes from its record alone.
class ShotgunAttackSpell : public GunAttackSpell {
public:
    REFLECT(ShotgunAttackSpell)
};

/// Its bullets pass through everything.
class TripleFurryAttackSpell : public ShotgunAttackSpell {
public:
    REFLECT(TripleFurryAttackSpell)

protected:
    bool ShowProjectileHitVfxCondition(const ArenaEntity& entity) const override { return !IsStaticMapProp(entity); }
    void RemoveProjectileOnHit(ArenaEntity& entity, ArenaProjectile& projectile) override {}
};

} // namespace arena
