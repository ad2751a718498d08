#pragma once
#include "engine/assets/Reference.h"
#include "game/arena/entities/components/CharacterStats.h"
#include "game/arena/entities/content/ArenaRecord.h"
#include "game/arena/entities/content/ColliderSize.h"
#include "game/content/AttackType.h"
#include "game/content/CharacterClass.h"
#include "game/content/CharacterType.h"
#include "game/content/EquipmentType.h"
#include "game/content/rows/EquipmentData.h"
#include "game/core/SingleLayer.h"

#include <glm/gtc/quaternion.hpp>

namespace arena {

/// What the records of characters, projectiles, props and power-ups share.
class ArenaEntityData : public ArenaRecord {
public:
    EntityTag tag = EntityTag::Undefined;
    std::string description;
    std::string iconPath;
    std::string avatarPath;
    std::string modelCode;    // a label of its kind's model list
    std::string animatorCode; // the path of an animator controller; may be empty
    glm::vec3 graphicPositionOffset{0};
    glm::quat graphicRotationOffset{1, 0, 0, 0}; // sent to the clients, and never applied
    engine::Ref<AColliderSizeData> colliderSize;
    std::string entityLogicController; // its template; empty for the default one
    std::vector<KeyValuePairData> additionalData;
    REFLECT(ArenaEntityData, tag, description, iconPath, avatarPath, modelCode, animatorCode, graphicPositionOffset,
            graphicRotationOffset, colliderSize, entityLogicController, additionalData)

    void Check(RecordCheck& check) const override;
};

/// A hero, named by its id in the main game. The label of its model is `modelCode` and the skin: "HoaMai_00".
class ScriptableBaseCharacterData : public ArenaEntityData {
public:
    std::string characterName;
    float sightRange = 0;     // units
    float bushSightRange = 0; // units within which it sees those who hide
    game::AttackType attackType{};
    game::CharacterType characterType{};
    game::CharacterClass characterClass{};
    std::string normalAttackSpellID;
    std::vector<std::string> activeSpellIDs; // by slot
    std::vector<std::string> passiveSpellIDs;
    CharacterBaseStatData baseStatData;
    REFLECT_DERIVED(ScriptableBaseCharacterData, ArenaEntityData, characterName, sightRange, bushSightRange, attackType,
                    characterType, characterClass, normalAttackSpellID, activeSpellIDs, passiveSpellIDs, baseStatData)

    void Check(RecordCheck& check) const override;
};

class ScriptableBaseProjectileData : public ArenaEntityData {
public:
    std::string projectileName;
    REFLECT_DERIVED(ScriptableBaseProjectileData, ArenaEntityData, projectileName)

    void Check(RecordCheck& check) const override;
};

class ScriptableBaseMapPropData : public ArenaEntityData {
public:
    std::string propName;
    bool walkable = false;
    bool preventBulletGoThrough = false;
    game::SingleLayer objectLayer;
    REFLECT_DERIVED(ScriptableBaseMapPropData, ArenaEntityData, propName, walkable, preventBulletGoThrough, objectLayer)

    void Check(RecordCheck& check) const override;
};

class CratePropData : public ScriptableBaseMapPropData {
public:
    int maxHP = 0;
    std::string destroyVfxId = "crate_explode_vfx";
    REFLECT_DERIVED(CratePropData, ScriptableBaseMapPropData, maxHP, destroyVfxId)

    void Check(RecordCheck& check) const override;
};

class HealingPointPropData : public ScriptableBaseMapPropData {
public:
    float hpHealingPercent = 10; // of the healed hero's maximum
    float cooldownTime = 30;     // seconds between two heals
    std::string healingTriggerVfxId = "healing_point_trigger_vfx";
    REFLECT_DERIVED(HealingPointPropData, ScriptableBaseMapPropData, hpHealingPercent, cooldownTime,
                    healingTriggerVfxId)

    void Check(RecordCheck& check) const override;
};

/// A weapon, named by its id in the main game.
class ScriptableBaseEquipmentData : public ArenaRecord {
public:
    std::string equipmentName;
    std::string description;
    std::string iconPath;
    game::EquipmentType equipmentType{};
    game::EquipmentSize equipmentSize{};
    std::string overrideAnimationSuffix; // appended to the hero's `animatorCode`
    bool hasOverrideNormalAttackSpell = false;
    std::string overrideNormalAttackID;
    std::vector<std::string> additionalSpells;
    std::string graphicCode;         // a label of the equipment model list
    std::string equipmentController; // its template; empty for the default one
    std::vector<KeyValuePairData> additionalDatas;
    REFLECT(ScriptableBaseEquipmentData, equipmentName, description, iconPath, equipmentType, equipmentSize,
            overrideAnimationSuffix, hasOverrideNormalAttackSpell, overrideNormalAttackID, additionalSpells,
            graphicCode, equipmentController, additionalDatas)

    void Check(RecordCheck& check) const override;
};

class ScriptableBotConfig : public ArenaRecord {
public:
    float agentRadius = 0;
    float agentHeight = 0;
    std::string behaviorPath; // the template of its script
    REFLECT(ScriptableBotConfig, agentRadius, agentHeight, behaviorPath)

    void Check(RecordCheck& check) const override;
};

} // namespace arena
