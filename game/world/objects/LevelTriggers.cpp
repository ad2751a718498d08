#include "game/world/objects/LevelTriggers.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/navigation/Footprint.h"
#include "engine/physics/Collider.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/ChampionCharacter.h"
#include "game/combat/core/units/GameObjectMovementController.h"
#include "game/core/events/APIEventManager.h"

using namespace engine;

namespace game {
namespace {

constexpr float passingTime = 0.2f;  // seconds through a gate
constexpr float pitDamage = 0.8f;    // fraction of the maximum health, in each frame
constexpr float pitFootprint = 0.9f; // fraction of its width and depth, so that its rim can be brushed
constexpr int pitSetUpFrames = 5;    // until the level around it stands

ChampionCharacter* HeroOf(const CollisionDetector& detector) {
    return dynamic_cast<ChampionCharacter*>(detector.GetGameObject());
}

} // namespace

void ExitGate::Open() {
    isOpen = true;
    TurnOnCollider(true);
    Log::Info("Open gate");
}

void ExitGate::TurnOnCollider(bool action) {
    for (const Ref<Collider>& collider : colliders) collider->SetEnabled(action);
}

void ExitGate::TriggerStayWith(CollisionDetector& other) {
    ChampionCharacter* hero = HeroOf(other);
    if (!isOpen || !hero || !exitGateServices->mayLeave()) return;
    Log::Info("trigger event player walk into exit gate");
    TurnOnCollider(false);
    Start(LetThrough(hero));
}

Task<> ExitGate::LetThrough(Ref<AttackableUnit> hero) {
    while (passedShare < 1) {
        co_await NextFrame();
        passedShare = std::min(passedShare + Time::Delta() / passingTime, 1.0f);
        if (hero && !hero->IsDead()) continue;
        passedShare = 0;
        co_return TurnOnCollider(true); // whoever is revived walks in again
    }
    APIEventManager::Dispatcher().PostEvent(EventID::GoToNextLevel); // listeners take the level down
}

void TriggerSpawnArea::TriggerEnterWith(CollisionDetector& other) {
    if (!HeroOf(other)) return;
    APIEventManager::Dispatcher().PostEvent(EventID::OnTriggerSpawnArea);
    GetComponent<Collider>()->SetEnabled(false);
    Log::Info("trigger spawn enter");
}

void DeadObstacleTrigger::OnCreated() {
    Start(FitCollider());
}

Task<> DeadObstacleTrigger::FitCollider() {
    for (int frame = 0; frame < pitSetUpFrames; ++frame) co_await EndOfFrame();
    const glm::vec3 size = originCollider->Size() * pitFootprint;
    const glm::vec3 center = originCollider->Center();
    auto& deadly = GetObject().GetOrAddComponent<BoxCollider>();
    deadly.SetTrigger(true);
    deadly.SetSize({size.x, 1, size.z});
    deadly.SetCenter({center.x, 0.5f, center.z});
}

void DeadObstacleTrigger::OnTriggerEnter(Collider& other) {
    const auto* detector = attackableUnit ? nullptr : other.GetComponent<CollisionDetector>();
    if (detector) attackableUnit = dynamic_cast<AttackableUnit*>(detector->GetGameObject());
}

void DeadObstacleTrigger::OnFrame() {
    if (attackableUnit && attackableUnit->IsDead()) attackableUnit = nullptr;
    // Who leaps or is thrown across touches the ground only where that ends.
    if (!attackableUnit || attackableUnit->MoveController()->MovementParameters()) return;
    const glm::vec3 place = attackableUnit->Position();
    const GroundShape depth = FootprintOf(GetComponent<BoxCollider>()->Placed());
    if (depth.DistanceTo({place.x, place.z}) > 0) return; // Who lands on the rim keeps its balance.
    GameplayHelper::TriggerTakeDamageAction(
        {.Targets = {attackableUnit}, .Damage = attackableUnit->Stats().MaxHealthPoint() * pitDamage});
}

} // namespace game
