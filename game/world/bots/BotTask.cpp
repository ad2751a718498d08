#include "game/world/bots/BotTask.h"

#include "engine/core/Maths.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/core/units/SlotManagers.h"
#include "game/core/GameHelper.h"

using namespace engine;

namespace game {

TreeResult BaseBotAction::MoveStep(const glm::vec3& target, float stopDistance, float speed) {
    const glm::vec3 way = target - Unit().Position();
    if (glm::dot(way, way) <= stopDistance * stopDistance) {
        Unit().StopMovement();
        return TreeResult::Success;
    }
    TurnTowards(target);
    BotCharacter().CurrentDestination = target;
    Unit().MoveToPosition(target, speed, false);
    return TreeResult::Running;
}

float BaseBotAction::MoveSpeed() const {
    return Unit().Stats().Total(BaseStatDefinitions::move_spd);
}

void BaseBotAction::TurnTowards(const glm::vec3& target) {
    Unit().RotateTo({0, GameHelper::Angle(target - Unit().Position()), 0});
}

void BaseBotAction::CastAt(Spell& spell, AttackableUnit& hero) {
    Unit().Cast(spell, &hero, Normalized(hero.Position() - Unit().Position()), CastType::Down);
}

bool BaseBotAction::TryCastAtHero(Spell* spell) {
    AttackableUnit* hero = Hero();
    if (!hero || !Unit().CanCast(spell)) return false;
    Unit().StopMovement();
    Unit().StopDashing();
    CastAt(*spell, *hero);
    return true;
}

SceneObject* BaseBotAction::FindPart(std::string_view name) const {
    const BaseBodyPartManager* parts = Unit().BodyPartManager();
    return parts ? parts->GetBodyPart(name) : nullptr;
}

} // namespace game
