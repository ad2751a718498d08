#pragma once
#include "game/content/AttackType.h"
#include "game/content/EquipmentRarity.h"
#include "game/content/EquipmentType.h"
#include "game/content/FieldCheck.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

class RowReport;
struct CharacterData;

/// How big the model of an item is.
enum class EquipmentSize { Undefined, S, M, L };
REFLECT_ENUM(EquipmentSize, Undefined, S, M, L)

/// One kind of weapon or gear.
struct EquipmentData {
    int ID = 0;
    std::string Name;
    std::string Description;
    std::string IconPath;
    game::EquipmentType EquipmentType{};
    game::AttackType AttackType{}; // of the heroes that it suits; None: all
    EquipmentRarity Rarity{};
    game::EquipmentSize EquipmentSize{};
    int PrimarySpellID = 0; // a weapon's own spell
    int OptionalSpellID = 0;
    std::vector<int> BonusStatIDs;    // rows of `StatAddedConfigs`
    std::vector<int> BonusStatValues; // raw, one for each
    std::vector<int> EffectIDs;
    std::vector<int> GraphicsID;
    std::vector<int> TargetHeros; // that it suits; none listed: all
    int VfxID = 0;
    int SfxID = 0;

    // These replace what the row of a weapon's spell says, zeros included.
    float SpellPhysicDamageBonus = 0;
    int MaxAmmoCount = 0;
    float Cooldown = 0;          // seconds
    float ReloadTimePerAmmo = 0; // seconds
    int AmmoPerReload = 0;
    std::optional<std::vector<int>> ReloadVfxIDs; // absent: the spell keeps its own
    int ReloadingSfxIDs = 0;

    std::string AdditionalAnimatorLayer;
    float AdditionalAnimatorLayerWeight = 0;
    int SetID = 0;

    REFLECT(EquipmentData, ID, Name, Description, IconPath, EquipmentType, AttackType, Rarity, EquipmentSize,
            PrimarySpellID, OptionalSpellID, BonusStatIDs, BonusStatValues, EffectIDs, GraphicsID, TargetHeros, VfxID,
            SfxID, SpellPhysicDamageBonus, MaxAmmoCount, Cooldown, ReloadTimePerAmmo, AmmoPerReload, ReloadVfxIDs,
            ReloadingSfxIDs, AdditionalAnimatorLayer, AdditionalAnimatorLayerWeight, SetID)
    static constexpr FieldCheck checks[]{
        {.fields = "Name IconPath EquipmentType Rarity", .needed = true},
        {.fields = "PrimarySpellID OptionalSpellID", .linksTo = "SpellDatas"},
        {.fields = "BonusStatIDs", .linksTo = "StatAddedConfigs", .min = 0},
        {.fields = "BonusStatValues", .pairsWith = "BonusStatIDs"},
        {.fields = "GraphicsID", .linksTo = "EquipmentGraphicDatas", .min = 0},
        {.fields = "TargetHeros", .linksTo = "CharacterDatas", .min = 0},
        {.fields = "AmmoPerReload ReloadTimePerAmmo", .needed = true, .when = "MaxAmmoCount"},
        {.fields = "ReloadVfxIDs", .linksTo = "VfxDatas"},
        {.fields = "ReloadingSfxIDs", .linksTo = "SfxPlayDatas", .when = "MaxAmmoCount"},
        {.fields = "SetID", .linksTo = "EquipSetDatas", .zeroIsNone = true},
        {.fields = "IconPath", .assetIn = ""},
    };
    void Check(RowReport& report) const;

    std::string GetIconPath() const { return "Graphics/Weapons/" + std::to_string(ID); }
    bool HasPrimarySpell() const { return PrimarySpellID != -1; }
    bool HasOptionalSpell() const { return OptionalSpellID != -1; }
    bool HasAdditionalAnimatorLayer() const { return !AdditionalAnimatorLayer.empty(); }

    // Whether a hero may use it. Without a hero, everybody may.
    bool IsDifAttackType(const CharacterData* hero) const;
    bool IsWeaponContainHero(const CharacterData* hero) const;
    bool IsMatchEquip(const CharacterData* hero) const { return !IsDifAttackType(hero) && IsWeaponContainHero(hero); }
};

} // namespace game
