/*
 * Turns a character row into the names of its model, avatars and animator, and checks the row. The
 * model and the skin's avatar go through GetSkin, so they follow SkinID or fall back on
 * DefaultSkin. Check reuses GetModelName and GetAllSpells, so a change to either also changes what
 * is checked.
 */
#include "game/content/rows/CharacterData.h"

#include "game/content/ContentCheck.h"
#include "game/content/ModelCheck.h"

namespace game {
namespace {

struct WeaponAnimator {
    int weapon;
    std::string_view suffix;
};

constexpr WeaponAnimator weaponAnimators[]{
    {201001, "_Pistol"}, {201002, "_Shotgun"}, {201003, "_AK"}, {201011, "_Cane"}, {271003, "_Uzi"},
};

} // namespace

void CharacterData::Check(RowReport& report) const {
    // With no code the name would be just a suffix, such as `_00`.
    if (!ModelCode.empty()) report.NeedsAsset("ModelCode", GetModelName());
    CheckSpellsOnModel(*this, GetAllSpells(), report);
    if (ShowOnUI) CheckWeaponsOnModel(*this, report);
    // SkinID 2 with DefaultSkin 1 is reported; -1 or an equal number passes.
    if (GetSkin() != DefaultSkin) {
        report.Mistake(fmt::format("SkinID is {}, so DefaultSkin is never seen (-1 stands for it)", SkinID));
    }
    if (CoinUnlockConfig && CoinUnlockConfig->CostItemIds.size() != CoinUnlockConfig->CostValue.size()) {
        report.Mistake("CoinUnlockConfig has not one price for each item, so nobody can buy it");
    }
}

std::string CharacterData::GetModelName() const {
    // Pads the skin to two digits: code `Hero` and skin 3 give `Hero_03`.
    return fmt::format("{}_{:02}", ModelCode, GetSkin());
}

std::vector<int> CharacterData::GetAllSpells() const {
    std::vector<int> spells = PassiveSpellsID;
    spells.insert(spells.end(), ActiveSpellsID.begin(), ActiveSpellsID.end());
    // Added whatever its id is, so the list is never empty.
    spells.push_back(NormalAttackSpellID);
    return spells;
}

std::string CharacterData::GetAvatarName(bool isNftMega) const {
    // IsNft decides first, so `isNftMega` has no effect on other heroes.
    std::string_view family = !IsNft ? "normal_hero" : isNftMega ? "mega_nft_hero" : "nft_hero";
    return fmt::format("{}_{}", family, CharID);
}

std::string CharacterData::GetCharacterAvatarName() const {
    return fmt::format("Graphics/Avatar/{}/{}", CharID, GetSkin());
}

std::string CharacterData::GetAnimatorByWeapon(int weapon) const {
    if (AnimatorWeaponPrefix.empty()) return AnimatorName;
    // With the prefix `Hero`, weapon 201002 gives `Hero_Shotgun`; an id that isn't in the table
    // gives AnimatorName.
    const auto* found = std::ranges::find(weaponAnimators, weapon, &WeaponAnimator::weapon);
    return found == std::end(weaponAnimators) ? AnimatorName : fmt::format("{}{}", AnimatorWeaponPrefix, found->suffix);
}

} // namespace game
