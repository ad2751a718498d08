#pragma once
#include "game/combat/scripts/perks/BaseNFTPassive.h"

#include <memory>
#include <vector>

namespace game {

/// The perks of one unit, sorted by the moment that fires them. The data of a moment is set just before its trigger.
class CharacterNFTSpell {
public:
    using Perks = std::vector<std::shared_ptr<BaseNFTPassive>>;

    engine::Ref<AttackableUnit> Owner;
    Perks SpellTriggerChangeHP, SpellTriggerReload, SpellTriggerNormalAtk, SpellTriggerLevelCleared;
    Perks SpellTriggerAttack, SpellTriggerStartGame, SpellTriggerTakeDamage;
    Perks SpellOnUpdate; // besides their trigger

    /// Without an owner, and without perks.
    CharacterNFTSpell() = default;
    /// Skips ids without a row or a class. An id that is listed twice gives two perks.
    CharacterNFTSpell(engine::Ref<AttackableUnit> owner, std::span<const int> perkIDs);

    /// The class that the row's id chooses; none for an id without one.
    static std::shared_ptr<BaseNFTPassive> GetPassiveSpell(const NFTSpellPassiveData& data,
                                                           const engine::Ref<AttackableUnit>& owner);
    /// To the list of its row's trigger.
    void AddSpell(std::shared_ptr<BaseNFTPassive> perk);

    void SpellsUpdate(float deltaTime);
    void TriggerAtStartGame() { TriggerAt(SpellTriggerStartGame); }
    void TriggerAtLevelCleared() { TriggerAt(SpellTriggerLevelCleared); }
    void TriggerAtChangeHP() { TriggerAt(SpellTriggerChangeHP); }
    void TriggerAtReload() { TriggerAt(SpellTriggerReload); }
    void SetAtkAdditionalData(AttackableUnit* victim, float damage);
    void TriggerAtAtk() { TriggerAt(SpellTriggerAttack); }
    void SetNormalAtkAdditionalData(std::span<const engine::Ref<AttackableUnit>> targets, float damage);
    void TriggerAtNormalAtk() { TriggerAt(SpellTriggerNormalAtk); }
    void SetTakeDamgeAdditionalData(AttackableUnit* attacker, float damage);
    void TriggerAtTakeDamage() { TriggerAt(SpellTriggerTakeDamage); }

private:
    void InitSpellData(std::span<const int> perkIDs);
    void TriggerAt(const Perks& perks) const;
    static void SetAddionalData(const Perks& perks, const PerkCause& cause);
};

} // namespace game
