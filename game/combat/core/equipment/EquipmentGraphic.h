#pragma once
#include "game/combat/core/units/InGameObject.h"
#include "game/content/EquipmentRarity.h"

#include <memory>

namespace game {

class EquipmentGraphic;
enum class EquipmentSize;
struct EquipmentGraphicData;

/// Hangs a graphic on the bone that its row names, with the row's offsets.
class DefaultWeaponSetupScript {
public:
    virtual ~DefaultWeaponSetupScript() = default;
    virtual void AttachGraphic(AttackableUnit& holder, EquipmentGraphic& graphic);
    virtual void DetachGraphic(AttackableUnit& holder, EquipmentGraphic& graphic);
};

/// One visible piece of worn equipment. It hangs on its holder at once and gets its model when that has loaded.
class EquipmentGraphic : public InGameObject {
public:
    REFLECT_DERIVED(EquipmentGraphic, InGameObject)

    const EquipmentGraphicData* GraphicData = nullptr;
    std::unique_ptr<DefaultWeaponSetupScript> SetupScript;
    engine::Ref<AttackableUnit> Holder;

    /// The model alone.
    engine::Task<> LoadData(const EquipmentGraphicData* row);
    /// The model, then the glow of that rarity.
    virtual engine::Task<> LoadData(const EquipmentGraphicData* row, EquipmentSize size, EquipmentRarity rarity);

    virtual void AssignOnHolder(AttackableUnit& holder);
    virtual void UnAssignOnHolder(AttackableUnit& holder);

protected:
    /// Every name gives the default script.
    virtual void LoadScript(std::string_view name);
    /// Puts a copy of the effect on the model's bone "RarityHolder", or on the model itself.
    virtual void SetVfx(const engine::SceneObject* effect);
};

} // namespace game
