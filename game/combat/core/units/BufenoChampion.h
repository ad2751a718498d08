#pragma once
#include "game/combat/core/units/ChampionCharacter.h"

namespace game {

/// A hero who walks and aims while he channels his first skill, and whose third skill is a rush that ends at walls.
/// The two skill scripts implement the interfaces below and register themselves when they get him as their owner.
class BufenoChampion : public ChampionCharacter {
public:
    REFLECT_DERIVED(BufenoChampion, ChampionCharacter)

    struct AimedSkill {
        virtual ~AimedSkill() = default;
        virtual void SetFinalSelectedDirection(const glm::vec3& direction) = 0;
    };
    struct RushSkill {
        virtual ~RushSkill() = default;
        virtual void OnHitObstacle() = 0;
        virtual void OnExitCollider(InGameObject& object) = 0;
    };

    static constexpr std::string_view IGNORE_MOVE_ANIMATION = "ignore_move_animation";
    static constexpr std::string_view SKILL_1_RUN = "skill_1_running";

    // For his skill scripts
    void SetSkill1(AimedSkill* skill) { bufenoSkill01 = skill; }
    void SetSkill3(RushSkill* skill) { bufenoSkill03 = skill; }
    bool IsInSkill1Action() const { return isInSkill1Action; }
    bool IsInSkill3Action() const { return isInSkill3Action; }
    void SetIsInSkill1Action(bool value);
    void SetIsInSkill3Action(bool value) { isInSkill3Action = value; }
    void IgnoreMoveAnimation(bool value) { SwitchFlag(IGNORE_MOVE_ANIMATION, value); }

    void Init(const glm::vec3& position, const glm::quat& rotation) override;

    void PlayMoveAnimation() override;
    void PlayStopMoveAnimation() override;
    using ChampionCharacter::MoveDirection;
    void MoveDirection(const glm::vec3& direction, bool force = false) override;
    void MoveDirection(const glm::vec3& direction, float speed, bool force) override;
    void HoldCastingSpell(Spell& spell, AttackableUnit* target, const glm::vec3& direction) override;

    void TriggerEnterWith(CollisionDetector& other) override;
    void TriggerExitWith(CollisionDetector& other) override;

private:
    void SwitchFlag(std::string_view name, bool value);
    void MovementWhenCastingSkill1(const glm::vec3& direction, bool force);

    engine::Ref<AimedSkill> bufenoSkill01;
    engine::Ref<RushSkill> bufenoSkill03;
    bool isInSkill1Action = false;
    bool isInSkill3Action = false;
};

} // namespace game
