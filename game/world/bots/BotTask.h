#pragma once
#include "engine/data/Vectors.h"
#include "engine/trees/Shared.h"
#include "engine/trees/TreeTask.h"
#include "game/world/bots/BotController.h"

namespace game {

/// How a left value relates to a right one. The numbers are fixed.
enum class CompareType : std::int32_t { NotEqual, Equal, LessThan, LargeThan, LessOrEqual, LargeOrEqual };
REFLECT_ENUM(CompareType, NotEqual, Equal, LessThan, LargeThan, LessOrEqual, LargeOrEqual)

template <class T>
bool Compare(const T& left, CompareType relation, const T& right) {
    switch (relation) {
    case CompareType::Equal: return left == right;
    case CompareType::LessThan: return left < right;
    case CompareType::LargeThan: return left > right;
    case CompareType::LessOrEqual: return left <= right;
    case CompareType::LargeOrEqual: return left >= right;
    default: return left != right;
    }
}

inline engine::TreeResult SuccessIf(bool holds) {
    return holds ? engine::TreeResult::Success : engine::TreeResult::Failure;
}

inline engine::TreeResult SuccessOnce(bool isDone) {
    return isDone ? engine::TreeResult::Success : engine::TreeResult::Running;
}

/// Gives a task of a monster's tree its unit and the hero. The monster's body must have a `BotController`.
template <class Base>
class BotTask : public Base {
public:
    void OnAwake() override { botController = Base::template GetComponent<BotController>(); }

protected:
    BotController& BotCharacter() const { return *botController; }
    AttackableUnit& Unit() const { return botController->ControllingUnit(); }
    /// May be none, and is another one after a revive: ask anew instead of keeping it.
    AttackableUnit* Hero() const { return botController->FindLocalCharacter(); }

private:
    engine::Ref<BotController> botController;
};

using BaseBotConditional = BotTask<engine::TreeCondition>;

/// Base of what monsters do, with the steps that many of them share.
class BaseBotAction : public BotTask<engine::TreeAction> {
protected:
    /// One tick of a walk: Running on the way, Success within `stopDistance` of the target, where the unit stops.
    engine::TreeResult MoveStep(const glm::vec3& target, float stopDistance, float speed);
    float MoveSpeed() const;
    /// Does nothing while the unit may not turn.
    void TurnTowards(const glm::vec3& target);
    /// Casts in the hero's direction, without asking whether the unit can.
    void CastAt(Spell& spell, AttackableUnit& hero);
    /// Stops and casts at the hero. False without the spell or a hero, and when the unit can't cast it now.
    bool TryCastAtHero(Spell* spell);
    /// None when the unit's model has no such part.
    engine::SceneObject* FindPart(std::string_view name) const;
};

/// Runs a task until it has succeeded once in a monster's life; after that it succeeds at once.
template <class Task>
class UntilFirstSuccess : public Task {
public:
    void OnStart() override {
        if (isFirst) Task::OnStart();
    }
    engine::TreeResult OnTick() override {
        const engine::TreeResult result = isFirst ? Task::OnTick() : engine::TreeResult::Success;
        if (result == engine::TreeResult::Success) isFirst = false;
        return result;
    }

private:
    bool isFirst = true;
};

} // namespace game
