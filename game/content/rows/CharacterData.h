#pragma once
#include "engine/assets/Reference.h"
#include "engine/data/Vectors.h"
#include "game/content/AttackType.h"
#include "game/content/CharacterClass.h"
#include "game/content/CharacterType.h"
#include "game/content/FieldCheck.h"
#include "game/content/rows/HeroUnlockConfig.h"
#include "game/content/rows/ObjectData.h"

#include <string>
#include <vector>

namespace game {

class RowReport;

/// A body that fights or stands on a screen: a hero, or what monsters are built on.
struct CharacterData : ObjectData {
    static constexpr int defaultSkin = -1; // as `SkinID`

    int CharID = 0;
    bool IsNft = false; // a blockchain hero
    std::string ModelCode;
    bool ShowOnUI = false; // in the lists of heroes and avatars
    bool IsUseWeaponAnim = false;
    glm::vec3 UIModelScale{1}; // on screens
    /// The skin that the player has chosen. The one field that changes in play.
    mutable int SkinID = 0;
    int DefaultSkin = 0;
    int RarityId = 0;
    std::string CharacterName;
    std::string CharacterDescription;
    game::CharacterType CharacterType{};
    game::AttackType AttackType{};
    game::CharacterClass CharacterClass{};
    std::string CharacterLogicName; // of the pool that its object comes from
    std::string AnimatorName;
    std::string AnimatorWeaponPrefix; // of its animators for single kinds of weapons; empty when it has none
    std::string IconPath;
    std::string AvatarPath;
    int NormalAttackSpellID = 0;
    std::vector<int> PassiveSpellsID;
    std::vector<int> ActiveSpellsID;
    std::vector<int> PerkIDs;
    int DieSfxID = 0;
    int DieVfxID = 0;
    bool ShowBulletBar = false;
    int HudID = 0;
    float VfxScale = 0;      // of all effects on it
    float DelayDeadTime = 0; // seconds of real time that its body stays
    float BaseCritRate = 0;  // not used: `CharacterStatsData` says how it hits
    float BaseCritDamage = 0;
    bool IsDefaultUnlock = false;
    int DefaultWeaponId = 0; // comes with it
    engine::Ref<HeroUnlockConfig> SpecialUnlockConfig;
    engine::Ref<HeroShopUnlockConfig> CoinUnlockConfig;

    REFLECT_DERIVED(CharacterData, ObjectData, CharID, IsNft, ModelCode, ShowOnUI, IsUseWeaponAnim, UIModelScale,
                    SkinID, DefaultSkin, RarityId, CharacterName, CharacterDescription, CharacterType, AttackType,
                    CharacterClass, CharacterLogicName, AnimatorName, AnimatorWeaponPrefix, IconPath, AvatarPath,
                    NormalAttackSpellID, PassiveSpellsID, ActiveSpellsID, PerkIDs, DieSfxID, DieVfxID, ShowBulletBar,
                    HudID, VfxScale, DelayDeadTime, BaseCritRate, BaseCritDamage, IsDefaultUnlock, DefaultWeaponId,
                    SpecialUnlockConfig, CoinUnlockConfig)
    static constexpr FieldCheck checks[]{
        {.fields = "CharID", .linksTo = "CharacterBaseStatsData", .min = 0},
        {.fields = "ModelCode CharacterName CharacterType CharacterLogicName AnimatorName VfxScale", .needed = true},
        {.fields = "CharacterDescription AttackType CharacterClass IconPath", .needed = true, .when = "ShowOnUI"},
        {.fields = "NormalAttackSpellID PassiveSpellsID ActiveSpellsID", .linksTo = "SpellDatas"},
        {.fields = "DieSfxID", .linksTo = "SfxPlayDatas"},
        {.fields = "DieVfxID", .linksTo = "VfxDatas"},
        {.fields = "HudID", .linksTo = "HudConfigs", .min = 0},
        {.fields = "DefaultWeaponId", .linksTo = "EquipmentDataDatas", .zeroIsNone = true},
        {.fields = "IconPath AnimatorName", .assetIn = ""},
    };
    void Check(RowReport& report) const;

    int GetSkin() const { return SkinID == defaultSkin ? DefaultSkin : SkinID; }
    std::string GetModelName() const;
    /// The passive ones first, the normal attack last.
    std::vector<int> GetAllSpells() const;
    bool HasDieSfx() const { return DieSfxID != -1; }
    bool HasDieVfx() const { return DieVfxID != -1; }
    /// The sprite that stands for it. Blockchain heroes have a second one, "mega".
    std::string GetAvatarName(bool isNftMega) const;
    /// The same for its skin.
    std::string GetCharacterAvatarName() const;
    /// The animator for the equipment row `weapon`; its plain one when that weapon has none.
    std::string GetAnimatorByWeapon(int weapon) const;
};

} // namespace game
