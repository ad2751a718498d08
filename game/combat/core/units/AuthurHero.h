#pragma once
#include "game/combat/core/units/ChampionCharacter.h"

namespace game {

/// A hero who charges his first skill while the player holds and aims it, and whose cane has an animator of its own
/// that follows his.
class AuthurHero : public ChampionCharacter {
public:
    REFLECT_DERIVED(AuthurHero, ChampionCharacter)

    static constexpr int chargedSkillID = 160;
    static constexpr int caneWeaponID = 201011;

    /// Set by his first skill while it is cast.
    bool IsInSkill1 = false;
    /// The player has let go of the first skill's button.
    bool IsUp = false;

    /// Whether he is the selected hero and wears the cane.
    bool IsUseCaneWeapon();

    void Init(const glm::vec3& position, const glm::quat& rotation) override;
    void SetModel(const engine::SceneObject* model) override;

    void PlayAnimation(std::string_view name, float speed = 1) override;
    void PlayMoveAnimation() override;
    void PlayStopMoveAnimation() override;
    void ApplyAnimationMoveDirection(const glm::vec3& direction) override;

    // During the first skill only the held aim turns him.
    using ChampionCharacter::RotateTo;
    void RotateTo(const glm::vec3& angles, bool force = false) override;
    void RotateTo(const glm::vec3& angles, float speed, bool force) override;
    void RotateTo(float x, float y, float z, bool force = false) override;

    void Cast(Spell& spell, AttackableUnit* target, const glm::vec3& direction,
              CastType castType = CastType::Down) override;
    void HoldCastingSpell(Spell& spell, AttackableUnit* target, const glm::vec3& direction) override;

private:
    engine::Animator* ShownCaneAnimator() const;
    void TurnWhileCharging(const glm::vec3& angles, bool force);

    float angle = 0; // yaw of the latest held aim
    engine::Ref<engine::Animator> caneAnimator;
    std::optional<int> curWeapon; // its row's id; looked up until it is found
};

} // namespace game
