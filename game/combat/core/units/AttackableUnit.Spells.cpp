// A unit's spell table, and the rules of casting.
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/buffs/CharacterBuffs.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/spells/SpellCreator.h"
#include "game/content/ContentManager.h"
#include "game/core/events/APIEventManager.h"

namespace game {
namespace {

void PostSpellsChange(AttackableUnit& unit) {
    APIEventManager::Dispatcher().PostEvent(EventID::CharacterSpellsChange, &unit);
}

bool CanBeCancelled(const Spell& spell) {
    switch (spell.State) {
    case SpellState::Casting: return !spell.SpellData.CantCancelWhileCasting;
    case SpellState::Channeling: return !spell.SpellData.CantCancelWhileChanneling;
    case SpellState::Dashing: return !spell.SpellData.CantCancelWhileDashing;
    default: return true;
    }
}

/// The first cookie names a spell; a negative one stands for all.
bool CookiesNameSpell(const std::vector<int>& cookies, int spellID) {
    return !cookies.empty() && (cookies.front() < 0 || cookies.front() == spellID);
}

} // namespace

/// A spell may change the table while it is visited, so the walk goes by index and keeps the spell alive.
template <class Visit>
void AttackableUnit::ForEachSpell(Visit visit) {
    for (std::size_t i = 0; i < spells.size(); ++i) {
        const std::shared_ptr<Spell> spell = spells.begin()[static_cast<std::ptrdiff_t>(i)].second;
        visit(*spell);
    }
}

// Looking up

std::optional<std::uint8_t> AttackableUnit::SlotOf(int spellID) const {
    for (const auto& [slot, spell] : spells) {
        if (spell->SpellData.SpellID == spellID) return slot;
    }
    return {};
}

std::shared_ptr<Spell> AttackableUnit::GetSpellByID(int spellID) const {
    const auto slot = SlotOf(spellID);
    return slot ? GetSpellBySlot(*slot) : nullptr;
}

std::shared_ptr<Spell> AttackableUnit::GetSpellBySlot(std::uint8_t slot) const {
    auto found = spells.find(slot);
    return found == spells.end() ? nullptr : found->second;
}

std::vector<std::shared_ptr<Spell>> AttackableUnit::GetActiveSlotSpells() const {
    std::vector<std::shared_ptr<Spell>> active;
    for (const auto& [slot, spell] : spells) {
        if (spell->SpellData.SpellSlotType == SpellSlotType::ActiveSlot) active.push_back(spell);
    }
    return active;
}

// Adding and removing

void AttackableUnit::InitializeSpells(std::span<const int> spellIDs) {
    const int normalAttack = charData.NormalAttackSpellID;
    if (std::ranges::find(spellIDs, normalAttack) != spellIDs.end()) AddSpell(normalAttack);
    for (int id : spellIDs) {
        if (id != normalAttack) AddSpell(id);
    }
}

std::shared_ptr<Spell> AttackableUnit::CreateSpell(int spellID) {
    return SpellCreator::CreateSpell(this, ContentManager::Instance()->GetSpellData(spellID));
}

bool AttackableUnit::AddSpell(int spellID) {
    return !HasSpell(spellID) && AddSpell(CreateSpell(spellID), false);
}

bool AttackableUnit::AddSpell(std::shared_ptr<Spell> spell, bool allowReplace) {
    if (!spell) return false;
    const std::uint8_t slot = SlotOf(spell->SpellData.SpellID).value_or(NextFreeSlot());
    return AddSpell(slot, std::move(spell), allowReplace);
}

bool AttackableUnit::AddSpell(std::uint8_t slot, std::shared_ptr<Spell> spell, bool allowReplace) {
    if (!spell || (!allowReplace && spells.contains(slot))) return false;
    spell->SetOwner(this);
    spells[slot] = spell;
    spell->Active();
    if (spell->UseNormalAttackDamageLogic || spell->SpellData.SpellID == charData.NormalAttackSpellID) {
        MakeNormalAttack(slot, spell);
    }
    PostSpellsChange(*this);
    return true;
}

std::uint8_t AttackableUnit::NextFreeSlot() const {
    auto slot = static_cast<std::uint8_t>(spells.size());
    while (spells.contains(slot)) ++slot;
    return slot;
}

void AttackableUnit::MakeNormalAttack(std::uint8_t slot, const std::shared_ptr<Spell>& spell) {
    if (auto former = std::exchange(spells[normalAttackSlot], spell)) {
        spells[slot] = std::move(former);
    } else {
        spells.erase(slot);
    }
    NormalAttackSpell = spell;
    spell->UseNormalAttackDamageLogic = true;
}

bool AttackableUnit::RemoveSpell(int spellID) {
    const auto slot = SlotOf(spellID);
    if (!slot) return false;
    const std::shared_ptr<Spell> spell = spells[*slot];
    // It is disabled while it still has its owner, so that it can take back what it gave.
    spell->Disable();
    spell->SetOwner(nullptr);
    spells.erase(*slot);
    if (CurrentSpell == spell) CurrentSpell = nullptr;
    PostSpellsChange(*this);
    return true;
}

void AttackableUnit::RemoveAllSpells() {
    ForEachSpell([](Spell& spell) {
        spell.Disable();
        spell.SetOwner(nullptr);
    });
    spells.clear();
    PostSpellsChange(*this);
}

void AttackableUnit::LockAllSpells(const void* holder) {
    ForEachSpell([holder](Spell& spell) { spell.Lock(holder); });
}

void AttackableUnit::UnlockAllSpells(const void* holder) {
    ForEachSpell([holder](Spell& spell) { spell.Unlock(holder); });
}

void AttackableUnit::UpdateSpells(float deltaTime) {
    ForEachSpell([deltaTime](Spell& spell) { spell.OnUpdate(deltaTime); });
}

// Casting

bool AttackableUnit::CanCast(Spell* spell) {
    if (!spell || isDead) return false;
    if (IsStunned() && !spell->AbleToExecuteWhenStunned()) return false;
    if (!spell->AbleToCast(this)) return false;
    return !CurrentSpell || CurrentSpell.get() == spell || CanBeCancelled(*CurrentSpell);
}

void AttackableUnit::Cast(Spell& spell, AttackableUnit* target, const glm::vec3& direction, CastType) {
    const auto kept = spell.shared_from_this(); // the cast may take the spell out of the table
    spell.Execute(target, direction);
    AnnounceCast(spell);
}

void AttackableUnit::HoldCastingSpell(Spell& spell, AttackableUnit* target, const glm::vec3& direction) {
    AttackableUnit::Cast(spell, target, direction, CastType::Hold);
}

void AttackableUnit::CancelCurrentSpell() {
    if (const std::shared_ptr<Spell> spell = CurrentSpell) spell->Interrupt();
}

void AttackableUnit::AnnounceCast(const Spell& spell) {
    if (!spell.UseNormalAttackDamageLogic) GameplayHelper::TriggerBuffEventProcess({this, BuffEventType::CastSkill});
    const SpellData& row = spell.SpellData;
    if (row.SpellSlotType != SpellSlotType::NormalAttackSlot) CheckBuffOnCastSpellEvent(row.SpellID);
}

void AttackableUnit::CheckBuffOnCastSpellEvent(int spellID) {
    constexpr BuffEventType attack = BuffEventType::Attack;
    CharacterBuffs* buffs = CharacterBuff();
    // By index, because a trigger may add buffs.
    for (std::size_t i = 0; buffs && i < buffs->Buffs.size(); ++i) {
        const std::shared_ptr<Buff> buff = buffs->Buffs[i];
        const BuffData& row = buff->BuffData;
        if (row.TriggerType == attack && CookiesNameSpell(row.TriggerCookies, spellID)) buff->Trigger(attack);
        if (row.EndType == attack && CookiesNameSpell(row.EndCookies, spellID)) buff->End(attack);
    }
}

} // namespace game
