#pragma once
#include "engine/core/Destroyable.h"

#include <span>

namespace game {

class AttackableUnit;
class HitEffectData;
class HitStackData;
class Spell;
struct LastHitData;

/// Posted with `OnHitStack`.
struct OnHitStackParam {
    float cur = 0;
    float max = 0;
};

/// Counts a spell's casts that hit, and buffs the caster for each. Part of its spell; does nothing without data.
class HitStack {
public:
    static constexpr float resetInterval = 5; // seconds without a hit until the count and its buffs are lost

    explicit HitStack(Spell& owner) : Owner(owner) {}

    Spell& Owner;
    engine::Ref<HitStackData> Data;
    int Count = 0; // goes on past the maximum

    /// A cast begins: its first hit counts.
    void PreHit() { canHit = true; }
    void Hit(bool isHit);
    bool IsMaxStack() const;
    /// Spends a full stack. The count becomes -1, because the hit that spends it is counted afterwards.
    void HitMaxStack();
    const LastHitData* GetLastHitData() const;
    /// An inactive stack keeps its count and timer, and otherwise acts as if it had no data.
    void SetActive(bool active) { isActive = active; }
    void OnUpdate(float deltaTime);

private:
    bool IsInUse() const { return isActive && Data; }
    void EndBuff();
    void PostCount(int count) const;

    bool canHit = false;
    bool isActive = true;
    float sinceLastHit = 0;
};

/// Buffs the first units that a spell hits after a rest. Part of its spell; does nothing without data.
class HitEffect {
public:
    explicit HitEffect(Spell& owner) : Owner(owner) {}

    Spell& Owner;
    engine::Ref<HitEffectData> Data;

    void Hit(std::span<const engine::Ref<AttackableUnit>> targets);
    void OnUpdate(float deltaTime);

private:
    float sinceLastHit = 0;
    bool canAddBuff = true;
};

} // namespace game
