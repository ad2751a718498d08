/*
 * Holds the parts of the handlers that differ between variants: how a shield grows, and how a buff
 * set starts and stops. Both Clear methods end the buffs first and only then mark the handler
 * inactive, so buffs that are ending still find it active.
 */
#include "game/combat/core/stats/CharacterHandlers.h"

#include <algorithm>

namespace game {

void CharacterStatHandlerComponent::AddingShields::AddHpVirtualByValue(float value) {
    Stat* shield = GetAdditionalStat(AdditionalStatDefinitions::hp_virtual);
    if (!shield) return;
    if (MaxHpVirtual < CurrentHpVirtual) MaxHpVirtual = 0;
    // The base value holds this grant alone, since what is left is kept in CurrentHpVirtual.
    // Without modifiers, a shield of 100 worn down to 40 and granted 50 stands at 90 of 150.
    shield->SetBaseValue(value);
    CurrentHpVirtual += shield->Total();
    MaxHpVirtual = std::max(MaxHpVirtual + value, shield->Total());
    PostHpChange();
}

void ClassicCharacterBuffHandler::InitializeCharacterBuffs() {
    characterBuff.DropAllBuffs();
    isCleared = false;
    Active = true;
}

void ClassicCharacterBuffHandler::Clear() {
    characterBuff.ClearAllBuffs();
    isCleared = true;
    Active = false;
}

void CharacterBuffHandlerComponent::InitializeCharacterBuffs() {
    buffs.DropAllBuffs();
    Active = true;
}

void CharacterBuffHandlerComponent::Clear() {
    buffs.ClearAllBuffs();
    Active = false;
}

} // namespace game
