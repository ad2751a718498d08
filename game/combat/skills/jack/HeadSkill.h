#pragma once
#include "game/combat/skills/Skill.h"

namespace game {

/// Base of the skills that send their caster's head out as projectiles. After the cast the skill stays in the state
/// `Unknown`, the model has no head and the other skills are locked, until the cooldown starts.
///
/// A head can vanish without a report: at a wall, at its hit limit, with the floor. So the cooldown also starts as soon
/// as no head is out.
class HeadSkill : public Skill {
public:
    void OnUpdate(float deltaTime) override;
    using Skill::CreateProjectileAsync;
    ProjectileTask CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) override;

protected:
    /// While one exists, a head counts as out although none is alive: it is being made, or is on its way back.
    class Underway {
    public:
        explicit Underway(HeadSkill& skill) : count(skill.underway) { ++count; }
        Underway(const Underway&) = delete;
        ~Underway() { --count; }

    private:
        int& count;
    };

    void OnSpellPostCast() override;
    void FinishCast() override;
    void StartCooldown() override;

    /// Counts it as out for as long as it lives.
    void WatchHead(const engine::Ref<SpellProjectile>& head);
    bool IsAnyHeadOut() const;
    /// Ends the head's own flight and carries it to the owner's neck. The caller removes it.
    engine::Task<> TurnProjectileBackToHead(engine::Ref<SpellProjectile> head, float seconds);

private:
    std::vector<engine::Ref<SpellProjectile>> heads;
    int underway = 0;
};

} // namespace game
