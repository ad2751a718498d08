#pragma once
#include "engine/assets/Variables.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/view/Camera.h"
#include "game/meta/heroes/visuals/CharacterVisual.h"
#include "game/session/ViewModel.h"

namespace game {

class HeroInfoViewModel;
struct ChangeEquipEventData;

class BoolGameEvent : public engine::EventAsset<bool> {
public:
    REFLECT(BoolGameEvent)
};

/// Shows the player's selected hero by itself: it follows the roster, that hero's weapon and its level-ups.
class Character3dRenderer final : public CharacterVisual {
public:
    bool initializeWhenStart = true;
    engine::Ref<engine::IntVariable> characterIdVariable;      // receives the hero's id at the first frame
    engine::Ref<BoolGameEvent> activeCharacterRenderGameEvent; // shows or hides the display
    engine::Ref<engine::ParticleSystem> vfxHeroLevelUp;
    REFLECT_DERIVED(Character3dRenderer, CharacterVisual, initializeWhenStart, characterIdVariable,
                    activeCharacterRenderGameEvent, vfxHeroLevelUp)

    void ReloadHeroSelected();
    void OnActiveRenderer(const bool& active);

    void OnCreated() override;
    void OnStarted() override;

private:
    engine::Task<> SetUpCharacterGraphic(std::shared_ptr<HeroInfoViewModel> hero);
    void OnChangeEquip(const ChangeEquipEventData& change);
    void OnHeroInfoPropertyChanged(ViewModel<>&, std::string_view property);
    void OnLevelUpHero();

    std::shared_ptr<HeroInfoViewModel> VmHero; // selected at the last reload
};

/// Shows a character in a picture of its own, for a `RawPicture`.
class Character3dVisualComponent final : public CharacterVisual {
public:
    engine::Ref<engine::Camera> renderCamera; // its object is switched on once it has the picture
    glm::ivec2 renderTextureSize{500, 500};   // pixels
    REFLECT_DERIVED(Character3dVisualComponent, CharacterVisual, renderCamera, renderTextureSize)

    /// Does nothing for the id 0. An unknown character or a missing model is a fault.
    void ShowCharacter(int charId, std::vector<ShowHeroEquipmentData> equipments = {});
    /// None before the first character.
    const std::shared_ptr<engine::Picture>& OutputTexture() const { return outputTexture; }

private:
    engine::Task<> LoadCharacter(int charId, std::vector<ShowHeroEquipmentData> equipments);

    std::shared_ptr<engine::Picture> outputTexture;
};

} // namespace game
