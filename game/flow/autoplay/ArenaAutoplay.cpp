/*
 * Plays an arena match by moving three fingers on the touch controls. `AutoplayArena` alternates a
 * decision in `ArenaPlayer::Act` with a short stretch of game time until the match ends or the
 * time is up. A decision looks for the nearest foe, power-up and crate in sight, chooses a
 * direction to walk, and then whether to attack or to press a skill. Fingers stay as they are
 * between decisions, so each path through `Act` must set or lift them. Ways around obstacles come
 * from a navigation ground that the player creates for itself.
 */
#include "game/flow/autoplay/ArenaAutoplay.h"

#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavigationSurface.h"
#include "engine/navigation/PathFinder.h"
#include "engine/physics/Physics.h"
#include "engine/play/Play.h"
#include "game/arena/abilities/framework/ActiveSpell.h"
#include "game/arena/session/core/GameController.h"
#include "game/arena/world/powerups/PowerUpEntity.h"
#include "game/arena/world/props/LevelCrateProp.h"
#include "game/arena/world/windows/MatchViews.h"

using namespace engine;

namespace game {
namespace {

using arena::ArenaEntity;
using arena::ArenaHero;

constexpr float fighterRadius = 0.45f;
constexpr float sightOnScreen = 8; // units; about what the camera shows to either side
constexpr float middleRadius = 3;  // the zone leaves this much until its last step

glm::vec2 FeetOf(const ArenaEntity& entity) {
    return {entity.Position().x, entity.Position().z};
}

/// The zone is a square around the origin.
float HalfSideAround(glm::vec2 place) {
    return std::max(std::abs(place.x), std::abs(place.y));
}

// Null when nothing fits. `least` starts at the range of sight, so one comparison rules out both
// what is too far and what is no nearer than the best so far. What hides in a bush is passed over,
// as a person wouldn't see it.
template <class Kind, class Fits>
const Kind* NearestInSight(glm::vec2 from, Fits fits) {
    const Kind* nearest = nullptr;
    float least = sightOnScreen;
    for (const Kind* entity : FindAll<Kind>()) {
        const float distance = glm::distance(from, FeetOf(*entity));
        if (distance >= least || entity->IsShowBushGraphic() || !fits(*entity)) continue;
        nearest = entity;
        least = distance;
    }
    return nearest;
}

class ArenaPlayer {
public:
    // The ground is only described here; `WayTo` builds its grid when a way is first needed.
    ArenaPlayer() : ground(&SceneObject::Create("AutoplayGround").AddComponent<NavigationSurface>()) {
        ground->layers = {arena::Const::HARD_BLOCK_LAYER, arena::Const::SOFT_BLOCK_LAYER};
    }
    ~ArenaPlayer() {
        LetGo();
        if (ground) Destroy(&ground->GetObject());
    }

    void Act() {
        const auto* controls = FindFirst<arena::LocalUIVirtualInputFilter>();
        const arena::BaseSpellUIVirtualController* attackStick =
            controls ? controls->NormalAttackController() : nullptr;
        const arena::AArenaSpell* attack = attackStick ? attackStick->Spell() : nullptr;
        // Without controls or an attack spell there is nothing to steer, and a finger left down
        // would go on acting.
        if (!attack) return LetGo();

        const ArenaEntity& hero = *attack->SpellOwner();
        const glm::vec2 place = FeetOf(hero);
        // It never turns its back on the middle for long, which keeps it ahead of the zone.
        auto isOnTheWay = [&](const ArenaEntity& entity) {
            // From (10, 4) the half side is 10, so things up to 11 count. Close to the centre the
            // limit doesn't fall below 3 + 1 = 4, or else hardly anything there would be worth a
            // step.
            return HalfSideAround(FeetOf(entity)) <= std::max(HalfSideAround(place), middleRadius) + 1;
        };
        // Foes aren't held to `isOnTheWay`: one further out is still fought, though not followed.
        const ArenaHero* foe =
            NearestInSight<ArenaHero>(place, [&](auto& other) { return &other != &hero && !other.IsDead(); });
        const ArenaEntity* loot = NearestInSight<arena::PowerUpEntity>(place, isOnTheWay);
        const ArenaEntity* target = foe;
        if (!foe) target = NearestInSight<arena::LevelCrateProp>(place, isOnTheWay);

        const float reach = attack->SpellData()->castRange;
        const float distance = target ? glm::distance(place, FeetOf(*target)) : 0;
        const bool canHit = target && distance <= reach && !IsWallBetween(place, FeetOf(*target));
        // The middle is the goal unless something better turns up. Loot comes first while no foe
        // is in sight. Within 80 % of its reach, 4 units for a reach of 5, the hero circles a foe
        // or stands still before a crate; between there and full reach it attacks while still
        // closing in.
        glm::vec2 walk = WayTo(place, {0, 0});
        if (loot && !foe) {
            walk = WayTo(place, FeetOf(*loot));
        } else if (canHit && distance <= 0.8f * reach) {
            walk = foe ? AroundFoe(place, FeetOf(*foe)) : glm::vec2(0);
        } else if (target && isOnTheWay(*target)) {
            walk = WayTo(place, FeetOf(*target));
        }
        walk == glm::vec2(0) ? walking.Lift() : walking.Deflect(*controls->movementUIJoystick, walk);

        // One thumb works attack and skills. It lets go at the next decision, which casts.
        if (casting.IsDown()) return casting.Lift();
        const auto* skill = foe ? ReadySkill(*controls, distance) : nullptr;
        // A ready skill takes the thumb off the attack, so the two are not held together.
        canHit && !skill ? attacking.Deflect(*attackStick, {}) : attacking.Lift();
        if (skill) casting.Deflect(*skill, {});
    }

private:
    void LetGo() {
        walking.Lift();
        attacking.Lift();
        casting.Lift();
    }

    // Only hard blocks stop a shot here. Soft ones stand in the way of walking but don't count as
    // cover.
    static bool IsWallBetween(glm::vec2 from, glm::vec2 to) {
        const glm::vec3 way(to.x - from.x, 0, to.y - from.y);
        const std::uint32_t walls = Layers::Mask({arena::Const::HARD_BLOCK_LAYER});
        return Physics::Raycast({from.x, 0.5f, from.y}, arena::Normalized(way), glm::length(way), walls).has_value();
    }

    // The first slot that is idle and in range wins, so lower slots are preferred. A skill whose
    // range is 0 is tried from 4 units.
    static const Joystick* ReadySkill(const arena::LocalUIVirtualInputFilter& controls, float foeDistance) {
        constexpr float usualRange = 4; // of skills that name none
        for (int slot = 0; slot < arena::LocalUIVirtualInputFilter::slotCount; ++slot) {
            const auto* control = controls.SpellController(slot);
            const arena::AArenaSpell* skill = control ? control->Spell() : nullptr;
            if (!skill || skill->CurrentState() != arena::BaseSpellState::Idle) continue;
            const float range = skill->SpellData()->castRange;
            if (foeDistance <= (range > 0 ? range : usualRange)) return control;
        }
        return nullptr;
    }

    /// Sideways, so that shots miss, and rather towards the middle than away from it.
    glm::vec2 AroundFoe(glm::vec2 place, glm::vec2 foe) {
        // At right angles to the line to the foe: from (0, 0) with the foe at (0, 2) it is (2, 0).
        // When both stand on one spot it has no length and couldn't be normalised, hence the test
        // below.
        const glm::vec2 across(foe.y - place.y, place.x - foe.x);
        if (glm::length(across) < 0.01f) return {};
        // About one decision in eight chooses the side anew; in between it is kept, or the hero
        // would tremble on the spot. At (5, 0) with the foe at (5, -3), `across` is (-3, 0) and
        // the dot product -15, so `turn` is 1 and leads inwards.
        if (Random::Range(0, 8) == 0) turn = glm::dot(across, place) > 0 ? -1 : 1;
        return turn * glm::normalize(across);
    }

    // A direction of length 1, or zero once the goal is within 0.6 units, which `Act` takes as
    // standing still.
    glm::vec2 WayTo(glm::vec2 from, glm::vec2 to) {
        // Clients have no path graph of their own, and a broken crate opens new ways.
        const std::size_t crates = FindAll<arena::LevelCrateProp>().size();
        // Building the grid is left out while the number of crates stays the same. The exchange
        // stands first so that the count is stored in any case.
        if (std::exchange(knownCrates, crates) != crates || !ground->Grid()) ground->Build();
        std::vector<glm::vec2> corners;
        if (ground->Grid()) corners = finder.Find(*ground->Grid(), from, to, fighterRadius).corners;
        // With the goal itself at the end, a search that finds no way still gives a direction,
        // straight ahead.
        corners.push_back(to);
        // What it sees is a few frames old, so it turns before it is at a corner.
        const auto next = std::ranges::find_if(corners, [&](glm::vec2 at) { return glm::distance(from, at) > 0.6f; });
        return next == corners.end() ? glm::vec2(0) : glm::normalize(*next - from);
    }

    Ref<NavigationSurface> ground;
    PathFinder finder;
    std::size_t knownCrates = 0;
    float turn = 1;
    Finger walking, attacking, casting;
};

} // namespace

bool IsInArenaMatch() {
    return arena::AGameController::Instance() != nullptr;
}

AutoplayResult AutoplayArena(Play& play, const AutoplayOrder& order) {
    const double start = Time::UnscaledNow();
    AutoplayResult result;
    {
        // Lives in a block of its own, so that its fingers are lifted and its ground is gone
        // before the game runs on below.
        ArenaPlayer player;
        while (!result.hasEnded && result.seconds < order.seconds) {
            // An order that says nothing of winning plays to win. With `false` the hero isn't
            // touched at all, and the loop just waits for the end.
            if (order.wins.value_or(true)) player.Act();
            play.Run(Random::Range(0.05f, 0.15f));
            result.seconds = Time::UnscaledNow() - start;
            const auto* window = FindFirst<arena::MatchResultPanel>();
            // A thing named in `until` replaces the result window as the end; the window alone
            // then doesn't stop the loop.
            result.hasEnded = order.until.empty() ? window != nullptr : play.IsShown(order.until);
            result.hasWon = window && window->victoryTheme->IsActive();
        }
    }
    const auto* hud = FindFirst<arena::ActionPhaseHud>(true);
    result.situation = hud ? hud->textZumboAlive->text : "no match is under way";
    play.Run(0.5);
    return result;
}

} // namespace game
