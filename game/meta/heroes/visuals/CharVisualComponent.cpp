#include "game/meta/heroes/visuals/CharVisualComponent.h"

#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Log.h"
#include "engine/core/Rotation.h"
#include "engine/models/Figure.h"
#include "engine/tween/Tween.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/helpers/EquipmentDataHelper.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/EquipmentGraphicData.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/InventoryEventData.h"
#include "game/session/APIData.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/HeroModelHelper.h"
#include "game/session/ListHeroViewModel.h"

#include <algorithm>

using namespace engine;

namespace game {

static constexpr float revealTime = 0.1f; // seconds

static SceneObject* FindFigurePart(SceneObject& model, std::string_view name) {
    auto* figure = model.GetComponent<Figure>();
    return figure ? figure->FindPart(name) : nullptr;
}

static void AddGlow(SceneObject& weapon, SceneObject& glow) {
    SceneObject* holder = FindFigurePart(weapon, "RarityHolder");
    Transform& placed = Instantiate(glow, holder ? holder : &weapon).GetTransform();
    placed.SetLocalPosition(glm::vec3(0));
    placed.SetLocalRotation(glm::quat(1, 0, 0, 0));
}

void CharVisualComponent::OnCreated() {
    APIEventManager::Dispatcher().RegisterListener(EventID::ChangeEquip, this, &CharVisualComponent::OnChangeEquip);
}

Task<> CharVisualComponent::ShowCharacter(int id, std::vector<HeroEquipmentDataModel> equipments) {
    if (id == 0) co_return;
    const int request = ++requests;
    auto log = [id](const std::exception& failure) {
        Log::Error("Character {} can't be shown: {}", id, failure.what());
    };
    if (!co_await Reported(LoadCharacter(id, std::move(equipments)), log) && request == requests) HideCharacter();
    if (request == requests && currentCharacter) TweenScale(*characterHolder, 1, revealTime);
}

Task<> CharVisualComponent::ShowRewardCharacter(int id, std::vector<HeroEquipmentDataModel> equipments) {
    co_await ShowCharacter(id, std::move(equipments));
    auto* animator = currentCharacter ? currentCharacter->GetComponent<Animator>() : nullptr;
    if (animator && id != 0) animator->SetFlag("idle_lobby", false);
}

Task<> CharVisualComponent::LoadCharacter(int id, std::vector<HeroEquipmentDataModel> equipments) {
    const int request = requests;
    auto worn = std::ranges::find(equipments, EquipmentType::Weapon, &HeroEquipmentDataModel::equipment_type);
    const int weapon = worn == equipments.end() ? 0 : worn->equipment_id;
    const int rarity = weapon != 0 && worn->equipment ? worn->equipment->rarity : 0;
    if (currentCharacter && characterData->CharID == id && heldWeapon == weapon && heldRarity == rarity) co_return;

    characterHolder->GetTransform().SetLocalScale(glm::vec3(0));
    const CharacterData* row = ContentManager::Instance()->GetCharacterData(id);
    if (!row) co_return;
    auto model = co_await Assets::LoadAsync<SceneObject>(row->GetModelName());
    if (request != requests) co_return;

    HideCharacter();
    if (!model) throw std::runtime_error("no model " + row->GetModelName());
    characterData = row;
    currentCharacter = &Instantiate(*model, characterHolder.Get());
    currentCharacter->GetTransform().SetLocalPosition(glm::vec3(0));
    currentCharacter->GetTransform().SetLocalRotation(glm::quat(1, 0, 0, 0));
    currentCharacter->GetTransform().SetLocalScale(row->UIModelScale);
    HideBuiltInWeapon();
    ChooseAnimator();
    if (weapon != 0) co_await HoldWeapon(weapon, rarity);
}

void CharVisualComponent::HideBuiltInWeapon() {
    constexpr int blockchainBuck = 115001;
    if (characterData->CharID != blockchainBuck || !characterData->IsNft) return;
    if (SceneObject* holder = FindFigurePart(*currentCharacter, "WeaponHolder_R")) holder->SetActive(false);
}

void CharVisualComponent::HideCharacter() {
    ClearWeapons();
    if (currentCharacter) Destroy(currentCharacter);
    currentCharacter = nullptr;
}

void CharVisualComponent::ChooseAnimator() {
    auto* animator = currentCharacter ? currentCharacter->GetComponent<Animator>() : nullptr;
    if (!animator) return;
    auto selected = APIManager::Data().VmListHero->SelectedHero();
    const HeroDataModel* hero = selected ? selected->HeroData.get() : nullptr;
    const std::string byWeapon = HeroModelHelper::GetAnimatorByWeapon(*characterData, hero);
    auto controller = Assets::TryLoad<AnimatorController>(byWeapon);
    SceneObject* cane = controller ? FindFigurePart(*currentCharacter, "Sword") : nullptr;
    if (cane) cane->SetActive(byWeapon.find("Cane") != std::string::npos);
    if (!controller) controller = Assets::Load<AnimatorController>(characterData->AnimatorName);
    animator->SetController(controller);
    animator->SetFlag("idle_lobby", true);
}

Task<> CharVisualComponent::HoldWeapon(int equipmentId, int rarity) {
    const int weapon = ++weapons;
    const ContentManager& content = *ContentManager::Instance();
    const EquipmentData* row = content.GetEquipmentData(equipmentId);
    if (!row) co_return;
    ClearWeapons();
    heldWeapon = equipmentId;
    heldRarity = rarity;
    const std::string glowName =
        EquipmentDataHelper::GetEquipmentRarityVfx(row->EquipmentSize, static_cast<EquipmentRarity>(rarity));
    for (int id : row->GraphicsID) {
        const EquipmentGraphicData* graphic = content.GetEquipmentGraphicData(id);
        if (!graphic) continue;
        auto model = co_await Assets::LoadAsync<SceneObject>(graphic->GetModelName());
        auto glow = co_await Assets::TryLoadAsync<SceneObject>(glowName);
        if (weapon != weapons) co_return;
        auto* figure = currentCharacter ? currentCharacter->GetComponent<Figure>() : nullptr;
        SceneObject* hand = figure ? figure->FindPart(graphic->AttachBoneName) : nullptr;
        if (!hand || !model) continue;
        SceneObject& held = Instantiate(*model, hand);
        held.GetTransform().SetLocalPosition(
            {graphic->PositionOffsetX, graphic->PositionOffsetY, graphic->PositionOffsetZ});
        held.GetTransform().SetLocalRotation(
            Rotation::FromEuler({graphic->RotationOffsetX, graphic->RotationOffsetY, graphic->RotationOffsetZ}));
        currentWeaponObjects.push_back(&held);
        if (glow) AddGlow(held, *glow);
    }
}

void CharVisualComponent::ClearWeapons() {
    for (const Ref<SceneObject>& weapon : currentWeaponObjects) {
        if (weapon) Destroy(weapon);
    }
    currentWeaponObjects.clear();
    heldWeapon = 0;
}

void CharVisualComponent::OnChangeEquip(const ChangeEquipEventData& change) {
    const auto& owned = APIManager::Data().EquipmentViewModel->DicEquipById();
    auto item = owned.find(change.equipmentId);
    if (item == owned.end() || item->second->equipment_type != EquipmentType::Weapon || !currentCharacter) return;
    Start(HoldWeapon(item->second->ingame_id, item->second->rarity));
    ChooseAnimator();
}

} // namespace game
