/*
 * Loads a character model for a screen, dresses it and reveals it by growing its holder from
 * nothing. Each call takes a request number, and a load that has been overtaken must not reveal or
 * hide anything. Show is the full path: shrink, load, equip, choose the pose, reveal. LoadMinimal
 * leaves the holder's size alone while loading.
 */
#include "game/meta/heroes/visuals/CharVisualComponent.h"

#include "engine/tween/Tween.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/HeroModels.h"
#include "game/combat/core/units/SlotManagers.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/InventoryEventData.h"
#include "game/presentation/loading/GraphicLoader.h"

using namespace engine;

namespace game {

void CharVisualComponent::OnCreated() {
    APIEventManager::Dispatcher().RegisterListener(EventID::ChangeEquip, this, &CharVisualComponent::OnChangeEquip);
}

Task<> CharVisualComponent::ShowCharacter(int id, std::vector<HeroEquipmentDataModel> equipments) {
    return Show(id, ShowHeroEquipmentData::Of(equipments), true);
}

Task<> CharVisualComponent::ShowRewardCharacter(int id, std::vector<HeroEquipmentDataModel> equipments) {
    return Show(id, ShowHeroEquipmentData::Of(equipments), false);
}

void CharVisualComponent::ShowCharacterMinimal(int id, std::vector<ShowHeroEquipmentData> equipments) {
    if (id == 0) return;
    const int request = BeginRequest();
    // Not awaited: the caller goes on at once, and the old model can stay in view until the new
    // one is ready.
    Start(HiddenOnFailure(request, LoadMinimal(request, id, std::move(equipments))));
}

void CharVisualComponent::ShowMonster(int charId, int renderSlotIndex) {
    if (charId == 0) return;
    renderCamera->SetTarget(GraphicLoader::Instance().GetRenderTexture(renderSlotIndex));
    renderCamera->GetObject().SetActive(true); // without a target it would have filled the window
    Start(ShowCharacter(charId, {}));
}

Task<> CharVisualComponent::Show(int id, std::vector<ShowHeroEquipmentData> equipments, bool isAtEase) {
    if (id == 0) co_return;
    // Taken even if the character already stands there, so that an older load still under way
    // counts as outdated.
    const int request = BeginRequest();
    if (!IsShowing(id, equipments)) co_await HiddenOnFailure(request, LoadCharacter(request, id, equipments));
    // A newer request may have started during the wait; the pose and the reveal are then its
    // business.
    if (!IsLatest(request)) co_return;
    SetIdleLobby(isAtEase);
    Reveal();
}

Task<> CharVisualComponent::LoadCharacter(int request, int id, std::vector<ShowHeroEquipmentData> equipments) {
    // A reveal still running would grow the holder again during the load.
    KillTweens(*characterHolder);
    characterHolder->GetTransform().SetLocalScale(glm::vec3(0));
    isShrunk = true;
    // With an unknown id the old model is untouched, and Show then reveals it again.
    if (!ContentManager::Instance()->GetCharacterData(id)) co_return;
    if (!co_await LoadModel(request, id)) co_return;
    CurrentCharacter()->GetTransform().SetLocalPosition(glm::vec3(0));
    ProcessManualCharBuck();
    SetupEquipmentGraphics(equipments);
}

Task<> CharVisualComponent::LoadMinimal(int request, int id, std::vector<ShowHeroEquipmentData> equipments) {
    if (!co_await LoadModel(request, id)) co_return;
    SetIdleLobby(true);
    SetupEquipmentGraphics(equipments);
    Reveal(); // a full load that this one has replaced may have shrunk the holder
}

Task<> CharVisualComponent::HiddenOnFailure(int request, Task<> loading) {
    // Only the latest request may clear the holder, or a late failure would remove the character
    // that replaced it.
    if (!co_await Logged(std::move(loading)) && IsLatest(request)) HideCharacter();
}

void CharVisualComponent::Reveal() {
    constexpr float revealTime = 0.1f; // seconds
    // The flag is cleared only when a character is there, so a holder left empty stays marked as
    // shrunk for the next reveal. An unshrunk holder gets no tween.
    if (CurrentCharacter() && std::exchange(isShrunk, false)) TweenScale(*characterHolder, 1, revealTime);
}

void CharVisualComponent::ProcessManualCharBuck() {
    constexpr int blockchainBuck = 115001;
    if (characterData->CharID != blockchainBuck || !characterData->IsNft) return;
    auto* parts = CurrentCharacter()->GetComponent<BaseBodyPartManager>();
    // This one character has its right weapon holder switched off; a model without body parts or
    // without that holder is left as it is.
    if (SceneObject* holder = parts ? parts->GetBodyPart("WeaponHolder_R") : nullptr) holder->SetActive(false);
}

void CharVisualComponent::OnChangeEquip(const ChangeEquipEventData& change) {
    if (const EquipmentDataModel* weapon = FindOwnedWeapon(change.equipmentId)) ChangeWeapon(*weapon);
}

} // namespace game
