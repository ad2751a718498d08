#include "game/world/objects/Obstacle.h"

#include "engine/core/Scenes.h"
#include "engine/navigation/NavigationModifier.h"
#include "engine/navigation/NavigationObstacle.h"
#include "engine/physics/Collider.h"
#include "game/combat/core/buffs/CharacterBuffs.h"
#include "game/combat/core/units/AnimationControllers.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/presentation/effects/VfxHandler.h"
#include "game/presentation/effects/VfxManager.h"

using namespace engine;

namespace game {

void Obstacle::OnCreated() {
    InGameObject::OnCreated();
    // Not at the start of its first frame: the navigation surface is built in the frame in which the props are placed.
    UpdateNavMeshSetup();
    UpdateCollidersSize();
}

void Obstacle::UpdateNavMeshSetup() {
    if (navMeshModifier && walkable) {
        navMeshModifier->SetEnabled(true);
        navMeshModifier->isIgnored = true;
    }
    if (!navMeshObstacle) return;
    if (!walkable) navMeshObstacle->SetBox(boxColliderCenter, boxColliderSize);
    navMeshObstacle->SetEnabled(!walkable);
}

void Obstacle::UpdateCollidersSize() {
    for (const Ref<BoxCollider>& box : {obstacleCollider, bulletCollider, bulletRayCastBlock, dashCollider}) {
        if (!box) continue;
        box->SetSize(boxColliderSize);
        box->SetCenter(boxColliderCenter);
    }
    if (obstacleCollider) obstacleCollider->SetTrigger(walkable);
    if (bulletCollider) bulletCollider->SetTrigger(!preventBulletGoThrough);
    if (bulletRayCastBlock) bulletRayCastBlock->GetObject().SetActive(preventBulletGoThrough);
    if (dashCollider) dashCollider->SetTrigger(!preventDashThough);
}

AttackableUnit* Obstacle::BuffTaker(const CollisionDetector& other) const {
    auto* unit = buffId > 0 ? dynamic_cast<AttackableUnit*>(other.GetGameObject()) : nullptr;
    return unit && unit->CharData().CharacterType == CharacterType::Champion && unit->CharacterBuff() ? unit : nullptr;
}

void Obstacle::TriggerEnterWith(CollisionDetector& other) {
    AttackableUnit* hero = BuffTaker(other);
    if (!hero) return;
    heroesInside.push_back(hero);
    hero->CharacterBuff()->AddBuff(buffId, hero, *hero);
}

void Obstacle::TriggerExitWith(CollisionDetector& other) {
    AttackableUnit* hero = BuffTaker(other);
    if (!hero) return;
    std::erase(heroesInside, hero);
    // A hero steps into the next cell of a thicket before leaving this one.
    bool isStillInside = false;
    ForEach<Obstacle>([&](const Obstacle& next) {
        isStillInside |=
            next.buffId == buffId && std::ranges::count(next.heroesInside, hero, &Ref<AttackableUnit>::Get);
    });
    if (!isStillInside) hero->EndBuff(buffId);
}

void GameBarrier::OnGameBegin() {
    if (AnimationController()) AnimationController()->PlayTriggerAnimation(gameBeginAnimationName);
}

Task<> GameBarrier::OnGameFinish() {
    if (AnimationController()) AnimationController()->PlayTriggerAnimation(gameEndAnimationName);
    if (gameEndVfx < 0) co_return;
    const Transform& place = gameEndVfxPos ? gameEndVfxPos->GetTransform() : GetTransform();
    endGameVfxHandler =
        co_await VfxManager::Instance().VisualizeAVfx(gameEndVfx, place.Position(), place.Rotation(), this);
}

void GameBarrier::Release(bool shouldDestroy) {
    if (endGameVfxHandler) endGameVfxHandler->StopVisualize();
    Obstacle::Release(shouldDestroy);
}

} // namespace game
