#pragma once
#include "engine/core/Destroyable.h"
#include "game/content/EquipmentRarity.h"
#include "game/content/Stat.h"

#include <glm/vec3.hpp>
#include <memory>
#include <vector>

namespace game {

class AttackableUnit;
class EquipmentGraphic;
class Spell;
enum class EquipmentSize;
struct EquipmentData;
struct EquipmentGraphicData;

/// An item that a unit wears in a battle: its models, its spells and its bonus. Made for one unit and worn once; the
/// unit owns it, and its spells refer to it by `Ref`.
class BaseEquipment : public engine::Destroyable {
public:
    const game::EquipmentData* EquipmentData = nullptr;
    EquipmentRarity Rarity = EquipmentRarity::Undefined;
    std::shared_ptr<Spell> PrimarySpell; // only weapons have one
    std::shared_ptr<Spell> OptionalSpell;
    std::vector<const EquipmentGraphicData*> GraphicDatas;
    std::vector<engine::Ref<EquipmentGraphic>> Graphics; // while it is worn

    virtual void LoadData(const game::EquipmentData& row);
    void LoadData(const game::EquipmentData& row, EquipmentRarity rarity);

    // For `AttackableUnit::EquipEquipment` and its opposite, which also see to the spells.
    virtual void Equip(AttackableUnit& holder);
    virtual void UnEquip(AttackableUnit& holder);
    virtual void OnUpdate(float deltaTime) {}

    /// What the row gives, and what the level and the rarity of the player's own item add.
    virtual CharacterStatsModifier GetBonusStat() const;

    /// Ignores spells that are not its own.
    void ExecuteSpell(const Spell& spell, AttackableUnit* target, const glm::vec3& direction);
    virtual void ExecutePrimarySpell(AttackableUnit* target, const glm::vec3& direction);
    virtual void ExecuteOptionalSpell(AttackableUnit* target, const glm::vec3& direction);

protected:
    virtual EquipmentGraphic& CreateGraphic(const EquipmentGraphicData& row, EquipmentSize size,
                                            EquipmentRarity rarity);

private:
    CharacterStatsModifier givenBonus;
};

/// Equipment whose primary spell becomes the normal attack, with the damage, magazine and timing of the weapon's row.
class Weapon : public BaseEquipment {
public:
    using BaseEquipment::LoadData;
    void LoadData(const game::EquipmentData& row) override;

private:
    void LoadWeaponSpell(const game::EquipmentData& row);
};

} // namespace game
