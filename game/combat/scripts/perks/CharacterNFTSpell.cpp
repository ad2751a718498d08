/*
 * Builds a unit's perks from a list of ids and passes combat moments on to them. An id leads to a
 * table row, the row's ID chooses the class, and the row's trigger condition chooses the list that
 * holds the perk. A moment with data takes two calls: first the setter, which hands the cause to
 * the perks of that list, then the matching TriggerAt call, which makes them act on what they
 * kept. Perks that change with time also sit in SpellOnUpdate and depend on SpellsUpdate.
 */
#include "game/combat/scripts/perks/CharacterNFTSpell.h"

#include "engine/core/Log.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/scripts/perks/Perks.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/NFTSpellPassiveData.h"

namespace game {

CharacterNFTSpell::CharacterNFTSpell(engine::Ref<AttackableUnit> owner, std::span<const int> perkIDs)
    : Owner(std::move(owner)) {
    // An empty list returns before the table is looked at, so a unit without perks logs no error
    // when the configs are unavailable.
    if (!perkIDs.empty()) InitSpellData(perkIDs);
}

void CharacterNFTSpell::InitSpellData(std::span<const int> perkIDs) {
    const auto& rows = ContentManager::Instance()->Storage.NftSpellPassiveDatas;
    if (rows.Rows().empty()) return engine::Log::Error("NFT spell configs unavailable");

    for (int id : perkIDs) {
        const NFTSpellPassiveData* row = rows.Find(id);
        const auto perk = row ? GetPassiveSpell(*row, Owner) : nullptr;
        if (!perk) continue;
        AddSpell(perk);
        // The same object goes into both lists, so its OnTrigger and OnUpdate share state:
        // IncraseAvade starts its bonus in the one and ends it in the other. A perk whose row
        // lacks this flag gets no updates.
        if (row->isUpdate) SpellOnUpdate.push_back(perk);
    }
}

std::shared_ptr<BaseNFTPassive> CharacterNFTSpell::GetPassiveSpell(const NFTSpellPassiveData& data,
                                                                   const engine::Ref<AttackableUnit>& owner) {
    switch (data.ID) {
    case 1: return std::make_shared<HealWhenAtk>(data, owner);
    case 2: return std::make_shared<HealEachSecond>(data, owner);
    case 3: return std::make_shared<AddPoisonEffectToNormalAtk>(data, owner);
    case 4: return std::make_shared<AddIceEffectToNormalAtk>(data, owner);
    case 5: return std::make_shared<AddFireEffectToNormalAtk>(data, owner);
    case 6: return std::make_shared<AddStunEffectToNormalAtk>(data, owner);
    case 7: return std::make_shared<IncreaseAttackWhenDecreaseHP>(data, owner);
    case 8: return std::make_shared<DecreaseDebuffTime>(data, owner);
    case 9: return std::make_shared<IncreaseStatAWhenDecreaseHP>(data, owner);
    case 10: return std::make_shared<IncreaseSpeedWhenLower30HP>(data, owner);
    case 11: return std::make_shared<IncreaseStatByTakeDamage>(data, owner);
    case 12: return std::make_shared<IncreaseAttackLower30HP>(data, owner);
    case 13: return std::make_shared<IncreaseCritRateLower30HP>(data, owner);
    case 14: return std::make_shared<IncraseAvade>(data, owner);
    case 15: return std::make_shared<CounterAtk>(data, owner);
    default: return nullptr;
    }
}

// A trigger condition without a case here puts the perk in no trigger list, so a new enumerator
// needs a list and a case.
void CharacterNFTSpell::AddSpell(std::shared_ptr<BaseNFTPassive> perk) {
    switch (perk->Data.TriggerCondition) {
    case PassiveTriggerCondition::TakeDamage: return SpellTriggerTakeDamage.push_back(std::move(perk));
    case PassiveTriggerCondition::Reload: return SpellTriggerReload.push_back(std::move(perk));
    case PassiveTriggerCondition::NormalAtk: return SpellTriggerNormalAtk.push_back(std::move(perk));
    case PassiveTriggerCondition::LevelClear: return SpellTriggerLevelCleared.push_back(std::move(perk));
    case PassiveTriggerCondition::Attack: return SpellTriggerAttack.push_back(std::move(perk));
    case PassiveTriggerCondition::StartGame: return SpellTriggerStartGame.push_back(std::move(perk));
    case PassiveTriggerCondition::ChangeHP: return SpellTriggerChangeHP.push_back(std::move(perk));
    }
}

void CharacterNFTSpell::TriggerAt(const Perks& perks) const {
    for (const auto& perk : perks) {
        // The owner is checked anew for each perk, so the rest stay silent if it is gone after an
        // earlier one acted.
        if (Owner) perk->OnTrigger();
    }
}

void CharacterNFTSpell::SpellsUpdate(float deltaTime) {
    for (const auto& perk : SpellOnUpdate) {
        if (Owner) perk->OnUpdate(deltaTime);
    }
}

// The cause is a temporary of the setters below, so a perk has to copy what its OnTrigger needs,
// as AddEffectToNormalAtk does with the targets.
void CharacterNFTSpell::SetAddionalData(const Perks& perks, const PerkCause& cause) {
    for (const auto& perk : perks) perk->SetAdditionData(cause);
}

void CharacterNFTSpell::SetAtkAdditionalData(AttackableUnit* victim, float damage) {
    SetAddionalData(SpellTriggerAttack, {.unit = victim, .damage = damage});
}

void CharacterNFTSpell::SetNormalAtkAdditionalData(std::span<const engine::Ref<AttackableUnit>> targets, float damage) {
    SetAddionalData(SpellTriggerNormalAtk, {.targets = targets, .damage = damage});
}

void CharacterNFTSpell::SetTakeDamgeAdditionalData(AttackableUnit* attacker, float damage) {
    SetAddionalData(SpellTriggerTakeDamage, {.unit = attacker, .damage = damage});
}

} // namespace game
