#pragma once
#include "engine/core/Destroyable.h"

#include <span>

namespace game {

class AttackableUnit;
struct NFTSpellPassiveData;
struct StatModifier;

/// What a perk is told just before it fires. It is valid only during that call.
struct PerkCause {
    AttackableUnit* unit = nullptr;                         // the attacker of a hit taken, the victim of a hit dealt
    std::span<const engine::Ref<AttackableUnit>> targets{}; // of a normal attack
    float damage = 0;
};

/// One perk of a blockchain hero. It lives as long as the hero, across floors; its row says when it fires.
class BaseNFTPassive {
public:
    const NFTSpellPassiveData& Data;
    engine::Ref<AttackableUnit> Owner;

    BaseNFTPassive(const NFTSpellPassiveData& data, engine::Ref<AttackableUnit> owner)
        : Data(data), Owner(std::move(owner)) {}
    virtual ~BaseNFTPassive() = default;

    virtual void OnTrigger() = 0;
    virtual void OnUpdate(float deltaTime) {}
    virtual void SetAdditionData(const PerkCause& cause) {}

    // The row's two values for the rarity of the player's selected hero, whoever owns the perk.
    float GetValueRarity() const;
    float GetYValueRarity() const;

protected:
    static constexpr float percent = 0.01f;

    float HealthFraction() const;
    void HealOwner(float amount) const;
    void HealOwnerByFraction(float fraction) const;
    /// Changes nothing when the owner lacks that stat.
    void AddToStat(const StatModifier& bonus) const;
};

} // namespace game
