#pragma once
#include "engine/view/Camera.h"
#include "game/meta/heroes/visuals/CharacterVisual.h"

namespace game {

struct ChangeEquipEventData;

/// Shows the character that a screen asks for, and follows changes of weapon. Nothing changes for the id 0. A load that
/// fails is logged and leaves nobody there.
class CharVisualComponent final : public CharacterVisual {
public:
    engine::Ref<engine::Camera> renderCamera; // only for `ShowMonster`
    REFLECT_DERIVED(CharVisualComponent, CharacterVisual, renderCamera)

    /// At ease, as in the lobby; the holder is shrunk to nothing while it loads. Who stands there already is not loaded
    /// again, and stays for an unknown id.
    engine::Task<> ShowCharacter(int id, std::vector<HeroEquipmentDataModel> equipments);
    /// The same in its animator's default state, to be presented as a reward.
    engine::Task<> ShowRewardCharacter(int id, std::vector<HeroEquipmentDataModel> equipments);
    /// At ease, without shrinking the holder.
    void ShowCharacterMinimal(int id, std::vector<ShowHeroEquipmentData> equipments);
    /// In the picture `GraphicLoader::GetRenderTexture(renderSlotIndex)`.
    void ShowMonster(int charId, int renderSlotIndex);

    void OnCreated() override;
    void OnDisabled() override { HideCharacter(); }

private:
    engine::Task<> Show(int id, std::vector<ShowHeroEquipmentData> equipments, bool isAtEase);
    engine::Task<> LoadCharacter(int request, int id, std::vector<ShowHeroEquipmentData> equipments);
    engine::Task<> LoadMinimal(int request, int id, std::vector<ShowHeroEquipmentData> equipments);
    engine::Task<> HiddenOnFailure(int request, engine::Task<> loading);
    void Reveal();
    void ProcessManualCharBuck();
    void OnChangeEquip(const ChangeEquipEventData& change);

    bool isShrunk = false;
};

} // namespace game
