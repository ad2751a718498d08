/*
 * Keeps two kinds of 3D character view: one that follows the selected hero, and one that draws a
 * given character into its own picture. The first reloads when the roster's view model reports a
 * change or when an event switches it on or off, while an equipment change only swaps the weapon.
 * Both hide the old model before loading, then set the lobby pose and the equipment once LoadModel
 * succeeds.
 */
#include "game/meta/heroes/visuals/Character3d.h"

#include "engine/core/Log.h"
#include "engine/draw/Picture.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/HeroModels.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/InventoryEventData.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"

using namespace engine;

namespace game {

void Character3dRenderer::OnCreated() {
    // The event asset is optional; the dispatcher's ShowCharacterRenderer event leads to the same
    // handler.
    if (activeCharacterRenderGameEvent)
        activeCharacterRenderGameEvent->Add(this, &Character3dRenderer::OnActiveRenderer);
    auto& events = APIEventManager::Dispatcher();
    events.RegisterListener(EventID::ShowCharacterRenderer, this, &Character3dRenderer::OnActiveRenderer);
    events.RegisterListener(EventID::ChangeEquip, this, &Character3dRenderer::OnChangeEquip);
    events.RegisterListener(EventID::LevelUpHero, this, &Character3dRenderer::OnLevelUpHero);
    APIManager::Data().VmListHero->PropertyChanged.Add(this, &Character3dRenderer::OnHeroInfoPropertyChanged);
}

void Character3dRenderer::OnStarted() {
    constexpr int tutorialHero = 101001;
    const auto selected = APIManager::Data().VmListHero->SelectedHero();
    // -1 stands for no selected hero, or one without data.
    const int selectedId = selected && selected->HeroData ? selected->HeroData->ingame_id : -1;
    const bool isPastTutorial = TutorialSystem::Instance().IsCompleteTut(E_Tutorial::Tutorial2);
    // Until Tutorial2 is complete the variable holds the fixed tutorial hero, whatever is
    // selected.
    if (characterIdVariable) characterIdVariable->SetValue(isPastTutorial ? selectedId : tutorialHero);
    GetObject().SetActive(initializeWhenStart);
    if (initializeWhenStart) ReloadHeroSelected();
}

void Character3dRenderer::OnActiveRenderer(const bool& active) {
    // The hero is reloaded for both values, so the view is brought up to date even when it is
    // being switched off.
    ReloadHeroSelected();
    GetObject().SetActive(active);
}

void Character3dRenderer::ReloadHeroSelected() {
    VmHero = APIManager::Data().VmListHero->SelectedHero();
    // VmHero is replaced even when it can't be drawn; the model already in place then stays.
    if (VmHero && VmHero->CharacterData()) Start(Logged(SetUpCharacterGraphic(VmHero)));
}

Task<> Character3dRenderer::SetUpCharacterGraphic(std::shared_ptr<HeroInfoViewModel> hero) {
    HideCharacter();
    // False means there is no model to go on with, so pose and equipment are skipped.
    if (!co_await LoadModel(BeginRequest(), hero->HeroData->ingame_id)) co_return;
    SetIdleLobby(true);
    SetupEquipmentGraphics(ShowHeroEquipmentData::Of(hero->HeroData->equipped));
}

void Character3dRenderer::OnChangeEquip(const ChangeEquipEventData& change) {
    const EquipmentDataModel* weapon = FindOwnedWeapon(change.equipmentId);
    // Heroes are compared by the id of their data, so a weapon change on another hero leaves this
    // view alone.
    if (!weapon || !VmHero || !change.heroDataModel || change.heroDataModel->id != VmHero->HeroData->id) return;
    // The view model takes the new data first, so it agrees with the weapon about to be shown.
    VmHero->HeroData = change.heroDataModel;
    ChangeWeapon(*weapon);
}

void Character3dRenderer::OnHeroInfoPropertyChanged(ViewModel<>&, std::string_view property) {
    Log::Error("Property change : {}", property);
    // Any property counts, so each notification costs a full reload of the model.
    ReloadHeroSelected();
}

void Character3dRenderer::OnLevelUpHero() {
    if (!vfxHeroLevelUp) return;
    // Stopped first, so that a second level-up in quick succession plays the effect anew.
    if (vfxHeroLevelUp->IsPlaying()) vfxHeroLevelUp->Stop();
    vfxHeroLevelUp->Play();
}

void Character3dVisualComponent::ShowCharacter(int charId, std::vector<ShowHeroEquipmentData> equipments) {
    if (charId == 0) return;
    // Created on the first call and kept, so later characters are drawn into the same picture.
    if (!outputTexture) outputTexture = std::make_shared<Picture>(PixelSize{renderTextureSize.x, renderTextureSize.y});
    // The target is set before the camera is switched on, so that it doesn't draw to the window.
    renderCamera->SetTarget(outputTexture);
    renderCamera->GetObject().SetActive(true);
    HideCharacter();
    Start(LoadCharacter(charId, std::move(equipments)));
}

Task<> Character3dVisualComponent::LoadCharacter(int charId, std::vector<ShowHeroEquipmentData> equipments) {
    if (!co_await LoadModel(BeginRequest(), charId)) co_return;
    SetIdleLobby(true);
    SetupEquipmentGraphics(equipments);
}

} // namespace game
