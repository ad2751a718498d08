#pragma once
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/content/RowTypes.h"

#include <cstdint>
#include <vector>

namespace game {

struct ChangeEquipEventData;
struct HeroEquipmentDataModel;

/// Shows a character of the content in person, with its weapon in its hand. The latest call decides who is seen.
class CharVisualComponent final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> characterHolder; // shrunk to nothing while its character loads
    REFLECT(CharVisualComponent, characterHolder)

    /// At ease, as in the lobby. Nothing changes for the id 0, or for who stands there already; an unknown one leaves
    /// who stands there.
    engine::Task<> ShowCharacter(int id, std::vector<HeroEquipmentDataModel> equipments);
    /// The same in its animator's default state, to be presented as a reward.
    engine::Task<> ShowRewardCharacter(int id, std::vector<HeroEquipmentDataModel> equipments);
    void HideCharacter();
    engine::SceneObject* CurrentCharacter() const { return currentCharacter.Get(); }

    void OnCreated() override;
    void OnDisabled() override { HideCharacter(); }

private:
    engine::Task<> LoadCharacter(int id, std::vector<HeroEquipmentDataModel> equipments);
    engine::Task<> HoldWeapon(int equipmentId, int rarity);
    void ChooseAnimator();
    void HideBuiltInWeapon();
    void ClearWeapons();
    void OnChangeEquip(const ChangeEquipEventData& change);

    const CharacterData* characterData = nullptr; // of who stands there
    int heldRarity = 0;
    int heldWeapon = 0; // its content row
    engine::Ref<engine::SceneObject> currentCharacter;
    std::vector<engine::Ref<engine::SceneObject>> currentWeaponObjects;
    int requests = 0; // of characters
    int weapons = 0;  // asked for; what an earlier one still loads is dropped
};

} // namespace game
