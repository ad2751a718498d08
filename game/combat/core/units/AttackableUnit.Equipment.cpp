// What a unit wears.
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/core/equipment/Equipment.h"
#include "game/combat/core/spells/Spell.h"
#include "game/content/rows/EquipmentData.h"
#include "game/presentation/overhead/CharacterHeadUI.h"

namespace game {

void AttackableUnit::EquipEquipment(std::shared_ptr<BaseEquipment> item) {
    if (!item) return;
    item->Equip(*this);
    equipments.push_back(item);
    if (item->EquipmentData->EquipmentType == EquipmentType::Weapon) currentWeapon = item;

    if (const auto& attack = item->PrimarySpell) {
        AddSpell(attack, true);
        NormalAttackSpell = attack;
        attack->CurrentAmmo = attack->SpellData.MaxAmmoCount;
        ShowAmmo(*attack);
    }
    AddSpell(item->OptionalSpell, true);
}

void AttackableUnit::UnEquipEquipment(std::shared_ptr<BaseEquipment> item) {
    if (std::erase(equipments, item) == 0) return;
    if (item == currentWeapon) currentWeapon = nullptr;
    item->UnEquip(*this);

    if (const auto& attack = item->PrimarySpell) {
        RemoveSpell(attack->SpellData.SpellID);
        ShowAmmo(*attack);
    }
    if (item->OptionalSpell) RemoveSpell(item->OptionalSpell->SpellData.SpellID);
}

void AttackableUnit::UnEquipAllEquipments() {
    for (auto& item : std::vector(equipments)) UnEquipEquipment(std::move(item));
}

void AttackableUnit::UpdateEquipments(float deltaTime) {
    for (std::size_t i = 0; i < equipments.size(); ++i) equipments[i]->OnUpdate(deltaTime);
}

void AttackableUnit::ShowAmmo(const Spell& spell) {
    if (headUI) headUI->OnBulletChange(spell.CurrentAmmo, spell.SpellData.MaxAmmoCount, false);
}

engine::SceneObject& AttackableUnit::GetWeaponHolder(std::string_view boneName) const {
    engine::SceneObject* bone = FindBone(boneName);
    return bone ? *bone : DefaultWeaponHolder();
}

engine::SceneObject& AttackableUnit::GetEquipmentHolder(std::string_view boneName) const {
    engine::SceneObject* bone = FindBone(boneName);
    return bone ? *bone : DefaultEquipmentHolder();
}

} // namespace game
