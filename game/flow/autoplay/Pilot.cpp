#include "game/flow/autoplay/Pilot.h"

#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavigationSurface.h"
#include "engine/physics/Collider.h"
#include "game/combat/core/records/TargetFilterParameter.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/GameHelper.h"
#include "game/modes/loot/ForestDealer.h"
#include "game/modes/run/GameController.h"
#include "game/world/map/MapController.h"
#include "game/world/objects/LevelTriggers.h"

#include <numbers>

using namespace engine;

namespace game {
namespace {

constexpr float bodyRadius = 0.4f;
constexpr int directionCount = 16;
constexpr float lookAhead[]{0.12f, 0.25f, 0.4f, 0.6f}; // seconds
constexpr float usualSkillRange = 5;                   // of skills whose row names none
constexpr double patience = 12;                        // seconds
constexpr float certainDeath = 5;                      // as a risk, where 1 is a certain hit

const NavigationGrid* WalkableGround() {
    const auto& map = MapController::Instance();
    return map && map->navMeshSurface ? map->navMeshSurface->Grid() : nullptr;
}

std::vector<Ref<AttackableUnit>> LivingMonsters() {
    auto monsters = GameSpawnManager::Instance()->FindAllGameObjects(GameHelper::PVE_MONSTER_TEAM);
    std::erase_if(monsters, [](const Ref<AttackableUnit>& monster) { return !monster; });
    return monsters;
}

/// Who can be hit comes before who can't.
const AttackableUnit* NearestMonster(glm::vec2 from) {
    const auto monsters = LivingMonsters();
    const auto nearest = std::ranges::min_element(monsters, {}, [&](const Ref<AttackableUnit>& monster) {
        return std::pair(!monster->CanTarget, glm::distance(from, GroundOf(monster->Position())));
    });
    return nearest == monsters.end() ? nullptr : nearest->Get();
}

glm::vec2 MiddleOfTrigger(const Component& trigger) {
    const Collider* collider = trigger.GetObject().GetInChildren<Collider>();
    return GroundOf(collider ? collider->Placed().center : trigger.GetTransform().Position());
}

/// Where to go while nobody is there to fight: the dealer, the open gate, or the place that calls the monsters.
std::optional<glm::vec2> Errand() {
    if (const auto* dealer = FindFirst<ForesetDealerView>()) return GroundOf(dealer->GetTransform().Position());
    const Ref<ExitGate>& gate = MapController::Instance()->ExitGate;
    if (gate && gate->IsOpen())
        return MiddleOfTrigger(gate->colliders.empty() ? static_cast<Component&>(*gate) : *gate->colliders[0]);
    const auto triggers = FindAll<TriggerSpawnArea>();
    if (triggers.empty()) return {};
    return MiddleOfTrigger(*triggers[0]);
}

/// Whether the spell's own search finds somebody, a little inside its range.
bool HasTarget(const Spell& spell) {
    const SpellData& row = spell.SpellData;
    return GameController::Instance()->FindNearestUnit(spell.GetActorPosition(), {spell.Owner, row.TargetFilterFlags},
                                                       0.9f * spell.GetCastRange(), row.ProjectilePerLaunch > 0);
}

} // namespace

Pilot::Intent Pilot::Fight(const AttackableUnit& hero) {
    const glm::vec2 place = GroundOf(hero.Position());
    const float calm = 1 - Impatience();
    const Spell* attack = hero.NormalAttackSpell.get();
    const float reach = attack ? attack->GetCastRange() : 0;
    Intent intent{.foe = NearestMonster(place)};
    intent.attacks = attack && intent.foe && HasTarget(*attack);

    glm::vec2 wanted{0};
    if (!intent.foe) {
        if (const auto errand = Errand()) wanted = WayTo(place, *errand);
    } else if (const glm::vec2 foe = GroundOf(intent.foe->Position());
               !intent.attacks || glm::distance(place, foe) > reach * (0.3f + 0.7f * calm)) {
        wanted = WayTo(place, foe);
    }

    attention.tiredness = Tiredness();
    const Dangers dangers(hero, std::clamp(0.5f * reach * calm, 0.5f, 3.f), attention);
    // Who gets nowhere takes more risks.
    intent.walk = Steer(hero, wanted * (1 + 6 * (1 - calm)), dangers);
    // An attack that roots the hero must not keep it in harm's way.
    if (attack && attack->SpellData.CastCancelMovement && dangers.RiskAt(place, 0.3f) > 0.5f &&
        intent.walk != glm::vec2(0)) {
        intent.attacks = false;
    }
    return intent;
}

Pilot::Intent Pilot::GiveUp(const AttackableUnit& hero) {
    const glm::vec2 place = GroundOf(hero.Position());
    const AttackableUnit* foe = NearestMonster(place);
    const std::optional<glm::vec2> goal = foe ? GroundOf(foe->Position()) : Errand();
    const bool isThere = !goal || (foe && glm::distance(place, *goal) < 1.5f);
    return {.walk = isThere ? glm::vec2(0) : WayTo(place, *goal)};
}

bool Pilot::IsWorthCasting(const Spell& spell, const AttackableUnit& foe) {
    const float range = spell.GetCastRange() > 0 ? spell.GetCastRange() : usualSkillRange;
    return foe.CanTarget && glm::distance(GroundOf(spell.GetActorPosition()), GroundOf(foe.Position())) <= range;
}

glm::vec2 Pilot::WayTo(glm::vec2 from, glm::vec2 to) {
    std::vector<glm::vec2> corners;
    if (const NavigationGrid* ground = WalkableGround()) {
        corners = finder.Find(*ground, from, to, bodyRadius).corners;
        // A corner is passed once the way to the next one is free; steering for it again would circle round it.
        while (corners.size() > 1 && ground->IsFree(from, corners[1], 0.7f * bodyRadius))
            corners.erase(corners.begin());
    }
    corners.push_back(to); // A gate lies beyond the walkable ground.
    for (const glm::vec2& corner : corners) {
        wayToCorner = glm::distance(from, corner);
        if (wayToCorner > 0.3f) return glm::normalize(corner - from);
    }
    return glm::vec2(0);
}

glm::vec2 Pilot::Steer(const AttackableUnit& hero, glm::vec2 wanted, const Dangers& dangers) {
    const NavigationGrid* ground = WalkableGround();
    const glm::vec2 start = GroundOf(hero.Position());
    const float speed = hero.Stats().Total(BaseStatDefinitions::move_spd);
    const glm::vec2 onward = wanted == glm::vec2(0) ? wanted : glm::normalize(wanted);

    auto costOf = [&](glm::vec2 walk) {
        float risk = 0;
        glm::vec2 place = start;
        for (float seconds : lookAhead) {
            const float way = walk == onward ? std::min(speed * seconds, wayToCorner) : speed * seconds;
            const glm::vec2 next = start + walk * way;
            if (walk != glm::vec2(0) && dangers.IsDeadlyStep(start, next)) risk += certainDeath;
            if (!ground || ground->IsFree(place, next, 0.8f * bodyRadius)) place = next;
            risk += dangers.RiskAt(place, seconds);
        }
        // The way is known to be free, also where it turns before the look ahead ends.
        const float gain =
            walk == onward ? glm::length(wanted) : 0.8f * glm::dot(place - start, wanted) / (speed * lookAhead[3]);
        const float cornered = ground && walk != onward ? std::max(0.f, 1.2f - ground->DistanceAt(place)) : 0;
        return risk - 0.4f * gain + 0.1f * cornered + 0.03f * (glm::length(walk) + glm::distance(walk, lastWalk));
    };

    std::vector<glm::vec2> choices{onward, glm::vec2(0)};
    for (int i = 0; i < directionCount; i++) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / directionCount;
        choices.emplace_back(std::cos(angle), std::sin(angle));
    }
    std::vector<float> costs;
    std::ranges::transform(choices, std::back_inserter(costs), costOf);
    return lastWalk = choices[std::ranges::min_element(costs) - costs.begin()];
}

float Pilot::Tiredness() {
    constexpr double stamina = 180;    // seconds
    constexpr double slackening = 300; // seconds in which a reaction gets a second slower
    const std::size_t foes = LivingMonsters().size();
    if (std::exchange(lastFoeCount, foes) != foes) lastChange = Time::Now();
    return static_cast<float>(std::max(Time::Now() - lastChange - stamina, 0.0) / slackening);
}

float Pilot::Impatience() {
    float health = 0;
    for (const Ref<AttackableUnit>& monster : LivingMonsters()) health += monster->Stats().CurrentHealthPoint;
    if (std::exchange(lastFoeHealth, health) != health) lastProgress = Time::Now();
    return static_cast<float>(std::clamp((Time::Now() - lastProgress) / patience - 0.3, 0.0, 1.0));
}

} // namespace game
