#include "game/world/bosses/MinotaurTasks.h"

#include "engine/core/Time.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/skills/tumblehorn/TumbleHornSkills.h"

using namespace engine;

namespace game {

constexpr float chargeTicksPerSecond = 60;

// Jumps

void BotHelpedJump::OnStart() {
    AttackableUnit* hero = Hero();
    result = hero ? TreeResult::Running : TreeResult::Failure;
    const SceneObject* part = FindPart("Helper");
    auto* helper = part ? part->GetComponent<BotMinotaurHelper>() : nullptr;
    if (!hero || !helper) return;

    Jump(*helper, *hero, [task = Ref<BotHelpedJump>(this)] {
        if (task) task->result = TreeResult::Success;
    });
}

void BotMinotaurJumpTopos::Jump(BotMinotaurHelper& helper, AttackableUnit& hero, BotMinotaurHelper::Done done) {
    helper.JumpToPos(Unit(), speed, hero.Position() + Unit().FaceDirection(), std::move(done));
}

void BotMinotaurP3Skill1::Jump(BotMinotaurHelper& helper, AttackableUnit&, BotMinotaurHelper::Done done) {
    const BotMinotaurHelper::TripleSlam slam{
        .hops = {{{time1, height1}, {time2, height2}, {time3, height3}}}, .delay = delay, .jumpSpeed = jumpPower};
    const auto onCast = [task = Ref<BotMinotaurP3Skill1>(this)](int spellId) {
        if (task) task->CastSlam(spellId);
    };
    helper.PlayAnim(Unit(), slam, onCast, std::move(done));
}

void BotMinotaurP3Skill1::CastSlam(int spellId) {
    const auto spell = Unit().GetSpellByID(spellId);
    if (AttackableUnit* hero = Hero(); hero && spell) CastAt(*spell, *hero);
}

// Charges

void BotMinotaurP3Skill4::OnStart() {
    charge = std::dynamic_pointer_cast<MinotaurP2Skill2>(BotCharacter().GetSpellByID(static_cast<int>(*spellCast)));
    Unit().StartMovement();
    if (AttackableUnit* hero = Hero(); hero && Unit().CanCast(charge.get())) {
        CastAt(*charge, *hero);
    } else {
        charge = nullptr;
    }
}

TreeResult BotMinotaurP3Skill4::OnTick() {
    if (!charge) return TreeResult::Failure;
    if (charge->IsFinishSpell()) return TreeResult::Success;
    if (!charge->CanMove() || Unit().IsDead()) return TreeResult::Running;

    const float ticks = Time::Delta() * chargeTicksPerSecond;
    Unit().SetPosition(Unit().Position() + Unit().FaceDirection() * (NextSpeed(ticks) * ticks));
    return TreeResult::Running;
}

/// A charge that nobody pushes would never reach the wall that ends it.
void BotMinotaurP3Skill4::OnEnd() {
    const auto ended = std::exchange(charge, nullptr);
    if (ended && !ended->IsFinishSpell()) ended->Interrupt();
}

void BotMinotaurP2Skill2::OnStart() {
    curSpeed = 0;
    BotMinotaurP3Skill4::OnStart();
}

TreeResult BotMinotaurP2Skill2::OnTick() {
    const TreeResult result = BotMinotaurP3Skill4::OnTick();
    if (result == TreeResult::Success) Unit().StopMovement();
    return result;
}

float BotMinotaurP2Skill2::NextSpeed(float ticks) {
    return curSpeed = std::min(curSpeed + *speed * ticks, *maxSpeed);
}

// The grab

bool BotTumbleHornSkill2::IsCastOver() const {
    const auto* grab = dynamic_cast<const TumbleHornSkill2*>(spellToCast.get());
    return grab ? grab->IsFinishSpell() : BotCastSpell::IsCastOver();
}

} // namespace game
