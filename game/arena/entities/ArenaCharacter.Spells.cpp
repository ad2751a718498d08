// A character's spells: their slots, casting them and stepping them.
#include "game/arena/entities/ArenaCharacter.h"

#include "engine/core/Log.h"
#include "game/arena/abilities/framework/ArenaSpell.h"
#include "game/arena/abilities/framework/PassiveSpell.h"
#include "game/arena/entities/buffs/CharacterBuffHandler.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/Creators.h"
#include "game/arena/entities/content/SpellRecords.h"

#include <algorithm>

namespace arena {

// Creation

AArenaSpell* ArenaCharacter::CreateSpell(std::string_view spellId) {
    // An empty id and an id without a record both give null, which the `Initialize…` callers take
    // as nothing to add.
    if (spellId.empty()) return nullptr;
    const ScriptableBaseSpellData* data = AContentProvider::Instance()->GetSpellData(spellId);
    if (!data) return nullptr;
    AArenaSpell& spell = ServiceLocator::GetService<ArenaSpellCreator>()->CreateSpell(data->spellControllerName);
    // The owner is set before the data is loaded, so that loading can already ask for it.
    spell.SetSpellOwner(this);
    spell.LoadSpellData(*data);
    return &spell;
}

// An id that yields no spell leaves the current normal attack in place.
void ArenaCharacter::InitializeNormalAttackSpell(std::string_view spellId) {
    if (AArenaSpell* spell = CreateSpell(spellId)) SetNormalAttackSpell(spell);
}

// The slot is the id's position, and skipped ids do not close the gap: if the second of three ids
// is empty, slots 0 and 2 are filled.
void ArenaCharacter::InitializeActiveSpells(std::span<const std::string> ids) {
    for (int slot = 0; slot < std::ssize(ids); ++slot) {
        if (AArenaSpell* spell = CreateSpell(ids[slot])) AddSpell(slot, spell);
    }
}

// Spells of another type than `BaseArenaPassiveSpell` get no level but still join the passives.
void ArenaCharacter::InitializeNftPassiveSpells(std::span<const std::string> ids, int level) {
    for (const std::string& spellId : ids) {
        AArenaSpell* spell = CreateSpell(spellId);
        if (!spell) continue;
        if (auto* passive = dynamic_cast<BaseArenaPassiveSpell*>(spell)) passive->SetLevel(level);
        AddPassiveSpell(*spell);
    }
}

// Slots

void ArenaCharacter::SetNormalAttackSpell(AArenaSpell* spell) {
    normalAttackSpell = spell;
}

void ArenaCharacter::SetCastingSpell(AArenaSpell* spell) {
    castingSpell = spell;
}

void ArenaCharacter::ClearCastingSpell(const AArenaSpell& spell) {
    if (castingSpell == &spell) castingSpell = nullptr;
}

// Replaces what the slot held; the earlier spell is not destroyed here.
void ArenaCharacter::AddSpell(int slot, AArenaSpell* spell) {
    spells[slot] = spell;
}

// Compares by object, so adding the same spell twice keeps one entry. With two entries
// `ForEachSpell` would step it twice in one `Refresh`.
void ArenaCharacter::AddPassiveSpell(AArenaSpell& spell) {
    if (std::ranges::find(passiveSpells, &spell, &engine::Ref<AArenaSpell>::Get) == passiveSpells.end())
        passiveSpells.emplace_back(&spell);
}

// Looks up with `find`, since `[]` could insert an empty slot. A missing slot and an empty
// reference both give null.
AArenaSpell* ArenaCharacter::GetActiveSpellByIndex(int slot) const {
    const auto found = spells.find(slot);
    return found == spells.end() ? nullptr : found->second.Get();
}

AArenaSpell* ArenaCharacter::GetPassiveSpellByIndex(int index) const {
    return index >= 0 && index < std::ssize(passiveSpells) ? passiveSpells[index].Get() : nullptr;
}

// Visits the normal attack, then the slots, then the passives if asked for, and skips empty
// references. `visit` must not add passives, since a growing vector would invalidate the loop.
template <class Visit>
void ArenaCharacter::ForEachSpell(Passives passives, Visit visit) const {
    if (normalAttackSpell) visit(*normalAttackSpell);
    for (const auto& [slot, spell] : spells) {
        if (spell) visit(*spell);
    }
    if (passives == Passives::Without) return;
    for (const auto& spell : passiveSpells) {
        if (spell) visit(*spell);
    }
}

std::vector<AArenaSpell*> ArenaCharacter::GetAllSpells() const {
    std::vector<AArenaSpell*> all;
    ForEachSpell(Passives::With, [&](AArenaSpell& spell) { all.push_back(&spell); });
    return all;
}

// Passives are not part of the record, so `ReadSpells` leaves `passiveSpells` as it was.
void ArenaCharacter::WriteSpells(CharacterSyncData& data) const {
    data.castingSpell = castingSpell;
    data.normalAttackSpell = normalAttackSpell;
    for (const auto& [slot, spell] : spells) data.spells[slot] = spell;
}

// The record holds plain network components, so each is cast back; one that is missing or of
// another type becomes null. Slots are cleared first so that those absent from the record do not
// linger.
void ArenaCharacter::ReadSpells(const CharacterSyncData& data) {
    SetCastingSpell(dynamic_cast<AArenaSpell*>(data.castingSpell.Get()));
    SetNormalAttackSpell(dynamic_cast<AArenaSpell*>(data.normalAttackSpell.Get()));
    spells.clear();
    for (const auto& [slot, spell] : data.spells) AddSpell(slot, dynamic_cast<AArenaSpell*>(spell.Get()));
}

// Casting

void ArenaCharacter::SetActivated(bool value) {
    ArenaEntity::SetActivated(value);
    // Deactivating switches off the normal attack alone: for the spells in slots the condition is
    // true whatever `value` is.
    ForEachSpell(Passives::Without, [&](AArenaSpell& spell) { spell.SetActive(value || normalAttackSpell != &spell); });
}

bool ArenaCharacter::IsFreeToCast() const {
    return !castingSpell || castingSpell->CanCancel();
}

bool ArenaCharacter::CanAttack() const {
    return !IsDisabled() && IsFreeToCast();
}

// The null test has to come first, since `CanCast` is called on the spell.
bool ArenaCharacter::CanCastSpell(AArenaSpell* spell) const {
    return spell && !IsDisabled() && Is(CharacterStatusType::CanCastSpell) && spell->CanCast() && IsFreeToCast();
}

void ArenaCharacter::Attack(const glm::vec3& direction, bool useAutoTarget) {
    // All checks precede the cancel, so a refused attack does not end the cast under way.
    // `CanCastSpell` status is not asked: a character that lacks it can still attack.
    if (!CanAttack() || !normalAttackSpell || !normalAttackSpell->CanCast()) return;
    if (castingSpell) castingSpell->Cancel();
    normalAttackSpell->Execute(direction, nullptr);
    Reveal();
}

void ArenaCharacter::CastSpell(int spellIndex, const glm::vec3& direction, bool useAutoTarget) {
    AArenaSpell* spell = GetActiveSpellByIndex(spellIndex);
    if (!CanCastSpell(spell)) return;
    // Cancelled before the new spell executes, so that the old one gives up the casting slot
    // first.
    if (castingSpell) castingSpell->Cancel();
    spell->Execute(direction, nullptr);
    if (spell->SpellData()->revealWhenExecuting) Reveal();
}

// Passes the same checks as a cast but leaves a spell under way running.
void ArenaCharacter::AimSpell(int spellIndex, const glm::vec3& direction) {
    AArenaSpell* spell = GetActiveSpellByIndex(spellIndex);
    const bool canAim = CanCastSpell(spell);
    engine::Log::Debug("can aim spell {}", canAim);
    if (!canAim) return;
    spell->Aim(direction);
    engine::Log::Debug("AIM SPELLLL");
    if (spell->SpellData()->revealWhenAiming) Reveal();
}

// Unlike a new cast, this does not ask `CanCancel` first.
void ArenaCharacter::InterruptCurrentActions() {
    if (castingSpell) castingSpell->Interrupt();
}

// The server's steps

void ArenaCharacter::Refresh(float delta) {
    ForEachSpell(Passives::With, [&](AArenaSpell& spell) { spell.Refresh(delta); });
    if (buffHandler) buffHandler->Refresh(delta);
}

// Buffs go before spells here, the reverse of `Refresh`, and passives get no late step.
void ArenaCharacter::LateRefresh(float lateDelta) {
    if (buffHandler) buffHandler->LateRefresh(lateDelta);
    ForEachSpell(Passives::Without, [&](AArenaSpell& spell) { spell.LateRefresh(lateDelta); });
}

} // namespace arena
