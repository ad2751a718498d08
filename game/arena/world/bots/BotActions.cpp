/*
 * Gives a bot's behaviour tree its single steps: looking for a target, working out a point or
 * direction, walking and fighting. Steps pass results on through shared variables, so one that
 * stores must run before the one that reads. The searches share `NearestInSight` and can succeed
 * with nothing found, so the tree has to test the stored object; steps that work on a target
 * object fail without one.
 */
#include "game/arena/world/bots/BotActions.h"

#include "engine/core/Loop.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "game/arena/abilities/framework/ArenaSpell.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/session/core/GameController.h"
#include "game/arena/world/bots/BotMapHelper.h"
#include "game/arena/world/props/LevelCrateProp.h"

using engine::Random;
using engine::Time;

namespace arena {
namespace {

// Looks along the flat: both ends are taken at height 0.5, whatever their own. From (1, 0, 1) to
// (4, 2, 5) the way is (3, 0, 4), so the ray is 5 long and a wall beyond the target doesn't count.
bool IsBehindWall(const glm::vec3& from, const glm::vec3& to) {
    constexpr float eyeHeight = 0.5f;
    const glm::vec3 way{to.x - from.x, 0, to.z - from.z};
    const std::uint32_t walls = engine::Layers::Mask({Const::HARD_BLOCK_LAYER});
    return engine::Physics::Raycast({from.x, eyeHeight, from.z}, Normalized(way), glm::length(way), walls).has_value();
}

/// The object of the nearest other entity that fits, is in range and is not behind a wall; or null.
engine::SceneObject* NearestInSight(const ArenaCharacter& hero, float range, const EntityFilter& fits) {
    const ArenaEntity* found = AGameController::Instance()->FindNearestEntity(hero.Position(), [&](ArenaEntity& other) {
        // The ray comes last, so it is cast only for entities that have passed the other tests.
        return !other.IsRemoved() && &other != &hero && glm::distance(other.Position(), hero.Position()) <= range &&
               fits(other) && !IsBehindWall(hero.Position(), other.Position());
    });
    return found ? &found->GetContainer() : nullptr;
}

} // namespace

// Looking

void ArenaBotFindAvailableTarget::OnStart() {
    // Fixed for the whole run: a seek that takes many ticks keeps the range it began with.
    searchRange = useCharacterRange ? Hero().GetSightRange() : *findRange;
}

TreeResult ArenaBotFindAvailableTarget::OnTick() {
    FindTarget();
    return TreeResult::Success;
}

void ArenaBotFindAvailableTarget::FindTarget() {
    storeValue.Set(NearestInSight(Hero(), searchRange, [&](ArenaEntity& other) {
        // An entity without bush vision counts as seen.
        return other.Tag() == EntityTag::Unit && other.CanBeTargeted() &&
               (!other.BushVision() || other.BushVision()->CanBeSeen(Hero()));
    }));
}

void ArenaBotSeekForEnemy::OnStart() {
    ArenaBotFindAvailableTarget::OnStart();
    endTime = Time::Now() + (randomSeekTime ? Random::Range(*randomSeekTimeMin, *randomSeekTimeMax) : *seekTime);
}

TreeResult ArenaBotSeekForEnemy::OnTick() {
    // There is no last look: the stored object stays as it was before this tick.
    if (Time::Now() > endTime) return TreeResult::Success;
    FindTarget();
    return *storeValue ? TreeResult::Success : TreeResult::Running;
}

// Moves the end by the length of the pause. With the end at 20, a pause from 15 to 18 makes it 23,
// and 5 seconds are left as before.
void ArenaBotSeekForEnemy::OnPaused(bool isPaused) {
    if (isPaused)
        pauseTime = Time::Now();
    else
        endTime += Time::Now() - pauseTime;
}

TreeResult ArenaBotFindAvailableCrate::OnTick() {
    const auto isCrate = [](ArenaEntity& other) { return dynamic_cast<LevelCrateProp*>(&other) != nullptr; };
    storeValue.Set(NearestInSight(Hero(), range, isCrate));
    return TreeResult::Success;
}

// Working out places and directions

TreeResult ArenaBotGetCrateAttackPosition::OnTick() {
    constexpr float spotRadius = 2;
    if (!*targetObject) return TreeResult::Failure;
    const glm::vec3& crate = (*targetObject)->GetTransform().Position();
    storeValue.Set(BotMapHelper::Instance().GetCrateAttackPosition(crate, Hero().Position(), spotRadius));
    return TreeResult::Success;
}

TreeResult ArenaBotGetTargetDirection::OnTick() {
    if (!*fromTarget) return TreeResult::Failure;
    const glm::vec3 way = WayTo(**fromTarget);
    storeValue.Set(useNormalize ? Normalized(way) : way);
    return TreeResult::Success;
}

TreeResult ArenaBotCalculateSpellCastDirection::OnTick() {
    const AArenaSpell* spell = Hero().GetActiveSpellByIndex(spellIndex);
    if (!spell || !*target) return TreeResult::Failure;
    const glm::vec3 way = WayTo(**target);
    const float distance = glm::length(way), range = spell->SpellData()->castRange;
    // The length is the share of the range: with a range of 8, a target 6 away gives 0.75 and one
    // 10 away gives 1. A range of 0 gives 1 too, without a division.
    storeValue.Set(Normalized(way) * (distance < range ? distance / range : 1));
    return TreeResult::Success;
}

TreeResult ArenaSetRandomVector3::OnTick() {
    glm::vec3 point;
    // Rounding up can pass a corner that isn't whole: between 1 and 4.5, a draw of 4.2 becomes 5.
    for (int axis = 0; axis < 3; ++axis) point[axis] = std::ceil(Random::Range((*minValue)[axis], (*maxValue)[axis]));
    storeValue.Set(BotMapHelper::Instance().GetWalkablePosition(point).value_or(point));
    return TreeResult::Success;
}

// Walking

TreeResult ArenaBotFollowTarget::OnTick() {
    if (!Hero().CanMove() || !*target) return TreeResult::Failure;
    // Read on each tick, so a moving target is followed.
    const glm::vec3& goal = (*target)->GetTransform().Position();
    if (IsWithin(goal, stopDistance)) return TreeResult::Success;
    Supporter().MoveToPosition(goal);
    return waitForFinished ? TreeResult::Running : TreeResult::Success;
}

TreeResult ArenaBotGoToPosition::OnTick() {
    if (!Hero().CanMove()) return TreeResult::Failure;
    // Being near isn't enough while a path is under way. When a path has ended too far away, the
    // lines below ask for the position again.
    if (Supporter().IsFinishPath() && IsWithin(position, stopDistance)) return TreeResult::Success;
    Supporter().MoveToPosition(position);
    return waitForFinished ? TreeResult::Running : TreeResult::Success;
}

TreeResult ArenaBotStopMoving::OnTick() {
    Supporter().StopMoving();
    Hero().StopMovement();
    return TreeResult::Success;
}

// Fighting

TreeResult ArenaBotNormalAttackAction::OnTick() {
    Hero().Attack(attackDirection, true);
    return TreeResult::Success;
}

TreeResult ArenaBotCastSpell::OnTick() {
    Hero().CastSpell(spellIndex, selectedDirection, true);
    return TreeResult::Success;
}

TreeResult ArenaBotActionTimeCooldown::OnTick() {
    engine::Start(
        HoldFlag(randomCooldownTime ? Random::Range(*randomCooldownTimeMin, *randomCooldownTimeMax) : *cooldownTime));
    return TreeResult::Success;
}

engine::Task<> ArenaBotActionTimeCooldown::HoldFlag(float seconds) {
    storeResult.Set(true);
    // Fractions of a millisecond are cut off: 1.2345 seconds become 1234.
    co_await engine::DelayMs(Truncate(seconds * 1000));
    storeResult.Set(false);
}

} // namespace arena
