/*
 * Tells bots where to stand to attack a crate and where a block lies near a point. `OnCreated`
 * enters the helper in a slot kept per app, from which `Instance` takes it, so one must have been
 * created before bots ask.
 */
#include "game/arena/world/bots/BotMapHelper.h"

#include "engine/core/App.h"
#include "engine/physics/Physics.h"
#include "game/arena/core/Const.h"

namespace arena {
namespace {

const engine::PerApp<engine::Ref<BotMapHelper>> sceneMapHelper;

/// Depth first.
std::optional<glm::vec3> FindBlock(const glm::vec3& at, int steps, std::uint32_t blocks) {
    // The ray runs from y = 10 down to y = -1, whatever the height of `at`.
    constexpr float rayHeight = 10, rayLength = 11; // units
    constexpr glm::vec3 neighbours[] = {{0, 0, 1}, {0, 0, -1}, {1, 0, 0}, {-1, 0, 0}};
    // The start uses up a step too: with 4, points up to three steps away are probed.
    if (steps == 0) return std::nullopt;
    if (engine::Physics::Raycast({at.x, rayHeight, at.z}, {0, -1, 0}, rayLength, blocks)) return at;
    // A branch is followed to its end before the next one, so the result needn't be the nearest:
    // from the origin, a block at (0, 0, 3) wins over one at (1, 0, 0). Points are probed again on
    // other branches, at most 1 + 4 + 16 + 64 = 85 rays for 4 steps.
    for (const glm::vec3& step : neighbours) {
        if (const auto found = FindBlock(at + step, steps - 1, blocks)) return found;
    }
    return std::nullopt;
}

} // namespace

BotMapHelper& BotMapHelper::Instance() {
    return **sceneMapHelper;
}

void BotMapHelper::OnCreated() {
    // A helper that is being destroyed gives up its place to the new one.
    if (!*sceneMapHelper || (*sceneMapHelper)->IsGoing()) *sceneMapHelper = this;
}

glm::vec3 BotMapHelper::GetCrateAttackPosition(const glm::vec3& crate, const glm::vec3& actor, float radius) const {
    constexpr float samePlace = 1e-5f; // units
    glm::vec3 best = crate;
    for (const auto& spot : crateAttackPositions) {
        if (!spot) continue;
        const glm::vec3& place = spot->GetTransform().Position();
        if (glm::distance(place, crate) > radius) continue;
        // `best` starts as the crate itself, so the first spot in reach is taken however far off
        // the actor is. Without that test, an actor who stands nearer to the crate than to the
        // spots would be sent to the crate.
        if (glm::distance(best, crate) < samePlace || glm::distance(place, actor) < glm::distance(best, actor))
            best = place;
    }
    return best;
}

std::optional<glm::vec3> BotMapHelper::GetWalkablePosition(const glm::vec3& position) const {
    return FindBlock(position, 4, engine::Layers::Mask({Const::HARD_BLOCK_LAYER, Const::SOFT_BLOCK_LAYER}));
}

} // namespace arena
