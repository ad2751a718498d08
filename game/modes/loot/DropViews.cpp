#include "game/modes/loot/DropViews.h"

#include "engine/core/Log.h"
#include "engine/core/Maths.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/tween/Tween.h"
#include "engine/view/Billboard.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/records/HealInfo.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/HeartDropableData.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/InventoryEventData.h"
#include "game/modes/loot/DropControls.h"
#include "game/modes/loot/LootSystem.h"
#include "game/presentation/effects/VfxManager.h"
#include "game/presentation/loading/GraphicLoader.h"

using namespace engine;

namespace game {
namespace {

constexpr float popDelay = 0.2f; // seconds after the death
constexpr float popTime = 0.3f;  // seconds
constexpr float popHeight = 1.8f;
constexpr float flightSpeed = 15;
constexpr float arrivalDistance = 0.25f;
constexpr int pickupVfx = 112;
constexpr int heartHealVfx = 113;

/// How far a pickup jumps along one axis.
float RandomHop() {
    const float distance = Random::Range(1.2f, 1.5f);
    return Random::Chance(0.5) ? -distance : distance;
}

void ShowArrival(int vfx, const Transform& pickup) {
    VfxManager::Instance().VisualizeVfx(vfx, pickup.Position(), pickup.Rotation());
}

} // namespace

void BaseDropView::Init(BaseDropControl& control) {
    Own = &control;
}

AttackableUnit* BaseDropView::Target() const {
    return Own ? Own->Target() : nullptr;
}

void BaseDropView::Drop(const glm::vec3& position) {
    isMove = false;
    const glm::vec3 hop{RandomHop(), 0, RandomHop()};
    GetTransform().SetPosition(position);
    GetTransform().SetLocalScale(glm::vec3(0));
    TweenScale(*this, 1, popTime).SetDelay(popDelay);
    TweenJump(*this, position + hop, popHeight, 1, popTime).SetEase(Ease::Linear).SetDelay(popDelay);
}

void BaseDropView::Claim() {
    if (!Target()) return;
    Credit();
    CallAfter(*this, ClaimDelay(), [this] { isMove = true; }).SetUnscaled();
}

void BaseDropView::OnFrame() {
    const AttackableUnit* hero = isMove ? Target() : nullptr;
    if (!hero) return;
    const glm::vec3 position = MoveTowards(GetTransform().Position(), hero->Position(), flightSpeed * Time::Delta());
    GetTransform().SetPosition(position);
    if (glm::distance(position, hero->Position()) > arrivalDistance) return;
    GetObject().SetActive(false);
    Arrive();
}

void BaseDropView::Arrive() {
    ShowArrival(pickupVfx, GetTransform());
}

void HeartDropView::Drop(const glm::vec3& position) {
    BaseDropView::Drop(position);
    Claim();
}

void HeartDropView::Arrive() {
    AttackableUnit* hero = Target();
    const int percent = dynamic_cast<const HeartDropable&>(Own->Data()).Data->PercentHeal;
    const float amount = static_cast<float>(percent) / 100 * hero->Stats().MaxHealthPoint();
    GameplayHelper::TriggerTakeHealAction({.From = hero, .Target = hero, .Amount = amount});
    ShowArrival(heartHealVfx, GetTransform());
}

Task<> IconDropView::LoadIcon(std::string path) {
    if (auto picture = co_await GraphicLoader::Instance().LoadSpriteAsync(path)) icn->picture = picture;
}

void EquipDropView::SetAddtionData(const DropPayload& data) {
    if (const auto* given = std::get_if<RewardEquipmentData>(&data)) piece = *given;
    if (piece.equipment) Start(LoadIcon(piece.equipment->IconPath));
}

void EquipDropView::Credit() {
    if (!piece.equipment) return;
    APIEventManager::Dispatcher().PostEvent(EventID::UserEquipItemUpdate,
                                            EquipUpdateEventData{piece.equipment->ID, 1, piece.rarity});
    if (LootSystem* loot = LootSystem::OfRun()) loot->CollectedEquipDatas.push_back(piece);
}

void ItemDropView::SetAddtionData(const DropPayload& data) {
    if (const auto* given = std::get_if<RewardGameItemData>(&data)) stack = *given;
    if (stack.item) Start(LoadIcon(stack.item->IconPath));
}

void ItemDropView::Drop(const glm::vec3& position) {
    Log::Debug("Drop item");
    BaseDropView::Drop(position);
}

void ItemDropView::Credit() {
    if (!stack.item) return;
    APIEventManager::Dispatcher().PostEvent(EventID::UserInventoryItemUpdate);
    if (LootSystem* loot = LootSystem::OfRun()) loot->SetCollectGameItem(stack);
}

} // namespace game
