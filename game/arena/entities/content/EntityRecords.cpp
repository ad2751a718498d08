/*
 * Validates the records of characters, projectiles, props, equipment and bots. A failed rule is
 * noted in the RecordCheck and the method goes on, so one run can list several mistakes of a
 * record. The entity classes call their base's Check first, which covers the tag and the animator,
 * and then follow their own names to templates, labels and other records.
 */
#include "game/arena/entities/content/EntityRecords.h"

#include "game/arena/entities/ArenaHero.h"
#include "game/arena/entities/ArenaObjectModel.h"
#include "game/arena/entities/content/RecordCheck.h"
#include "game/arena/entities/objects/ArenaEquipment.h"
#include "game/arena/world/bots/BaseBotScript.h"

using namespace engine;

namespace arena {

void ArenaEntityData::Check(RecordCheck& check) const {
    check.Require(tag != EntityTag::Undefined, "it has no tag");
    check.OptionalAnimator(animatorCode);
}

void ScriptableBaseCharacterData::Check(RecordCheck& check) const {
    ArenaEntityData::Check(check);
    const auto* character = check.Template<ArenaCharacter>(templates::character, entityLogicController);
    // A missing template gave null and was reported above; the cast of null is null, so the
    // collider rule applies just to a template that is an ArenaHero.
    if (dynamic_cast<const ArenaHero*>(character))
        check.Require(dynamic_cast<const HeroColliderSize*>(colliderSize.Get()), "a hero needs a HeroColliderSize");

    if (!iconPath.empty()) check.Label(LabelList::Sprites, iconPath);
    // Only skin 0 is looked up: the modelCode "HoaMai" becomes the label "HoaMai_00".
    const std::string path = check.Label(LabelList::CharacterModels, ResourceLoader::SkinLabel(modelCode, 0));
    // An empty path means that Label has already reported the label as unknown, so there is no
    // model to examine.
    if (!path.empty())
        check.Require(Assets::TryLoad<ArenaObjectModel>(path).Get(), "without an ArenaObjectModel it can't hide");

    check.Require(baseStatData.HP > 0, "HP must be above 0");
    check.Require(baseStatData.TurnSpeed > 0, "TurnSpeed must be above 0");
    check.OptionalRecord(records::spell, normalAttackSpellID);
    // The position in the list is the slot, so an empty id may stand for a slot without a spell
    // and isn't reported.
    for (const std::string& id : activeSpellIDs) check.OptionalRecord(records::spell, id);
}

void ScriptableBaseProjectileData::Check(RecordCheck& check) const {
    ArenaEntityData::Check(check);
    check.Template<ArenaEntity>(templates::projectile, entityLogicController);
    if (!modelCode.empty()) check.Label(LabelList::ProjectileModels, modelCode);
}

void ScriptableBaseMapPropData::Check(RecordCheck& check) const {
    ArenaEntityData::Check(check);
    check.Template<ArenaEntity>(templates::mapProp, entityLogicController);
}

void CratePropData::Check(RecordCheck& check) const {
    ScriptableBaseMapPropData::Check(check);
    check.Require(maxHP > 0, "maxHP must be above 0");
    check.OptionalRecord(records::vfx, destroyVfxId);
}

void HealingPointPropData::Check(RecordCheck& check) const {
    ScriptableBaseMapPropData::Check(check);
    check.OptionalRecord(records::vfx, healingTriggerVfxId);
}

void ScriptableBaseEquipmentData::Check(RecordCheck& check) const {
    check.Template<ArenaEquipment>(templates::equipment, equipmentController);
    if (!iconPath.empty()) check.Label(LabelList::Sprites, iconPath);
    if (!graphicCode.empty()) check.Label(LabelList::EquipmentModels, graphicCode);
    // The id counts only while the flag is set, and then it must lead to a record; unlike a
    // character's spell ids, it has no exemption for being empty.
    if (hasOverrideNormalAttackSpell) check.Record(records::spell, overrideNormalAttackID);
    for (const std::string& id : additionalSpells) check.Record(records::spell, id);
}

void ScriptableBotConfig::Check(RecordCheck& check) const {
    check.Require(agentRadius > 0 && agentHeight > 0, "its agent has no size");
    check.Template<BaseBotScript>(templates::botScript, behaviorPath);
}

} // namespace arena
