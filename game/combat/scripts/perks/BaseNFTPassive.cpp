#include "game/combat/scripts/perks/BaseNFTPassive.h"

#include "game/backend/models/HeroModels.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/equipment/PlayerHero.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/rows/NFTSpellPassiveData.h"

namespace game {
namespace {

TypeRarityNFT RarityOfSelectedHero() {
    const auto hero = PlayerHero::Selected();
    return hero && hero->nft_data ? static_cast<TypeRarityNFT>(hero->nft_data->nft_rarity) : TypeRarityNFT::None;
}

} // namespace

float BaseNFTPassive::GetValueRarity() const {
    return Data.GetValue(RarityOfSelectedHero());
}

float BaseNFTPassive::GetYValueRarity() const {
    return Data.GetYValue(RarityOfSelectedHero());
}

float BaseNFTPassive::HealthFraction() const {
    return Owner->Stats().GetCurrentHealthPointPercent();
}

void BaseNFTPassive::HealOwner(float amount) const {
    GameplayHelper::TriggerTakeHealAction({.From = Owner, .Target = Owner, .Amount = amount});
}

void BaseNFTPassive::HealOwnerByFraction(float fraction) const {
    HealOwner(Owner->Stats().MaxHealthPoint() * fraction);
}

void BaseNFTPassive::AddToStat(const StatModifier& bonus) const {
    if (Stat* stat = Owner->Stats().GetBaseStatByID(bonus.StatID)) stat->ApplyStatModifier(bonus);
}

} // namespace game
