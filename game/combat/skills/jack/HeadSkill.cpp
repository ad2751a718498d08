#include "game/combat/skills/jack/HeadSkill.h"

#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/units/AttackableUnit.h"

#include <algorithm>

namespace game {

void HeadSkill::OnUpdate(float deltaTime) {
    Skill::OnUpdate(deltaTime);
    if (State == SpellState::Unknown && !IsAnyHeadOut()) StartCooldown();
}

Spell::ProjectileTask HeadSkill::CreateProjectileAsync(ProjectileData row, float recoil, int ricochets) {
    const Underway making(*this);
    const auto head = co_await Skill::CreateProjectileAsync(std::move(row), recoil, ricochets);
    WatchHead(head);
    co_return head;
}

void HeadSkill::OnSpellPostCast() {
    Skill::OnSpellPostCast();
    ShowPart("Head", false);
}

void HeadSkill::FinishCast() {
    FinishCastAndStayBusy();
    LockActiveOtherOwnerSpell(true);
}

void HeadSkill::StartCooldown() {
    // A head may be back before the cast has finished.
    ReleaseCastLocks();
    casted = false;
    LockActiveOtherOwnerSpell(false);
    ShowPart("Head", true);
    Skill::StartCooldown();
}

void HeadSkill::WatchHead(const engine::Ref<SpellProjectile>& head) {
    std::erase_if(heads, [](const auto& known) { return !known; });
    heads.push_back(head);
}

bool HeadSkill::IsAnyHeadOut() const {
    return underway > 0 || std::ranges::any_of(heads, [](const auto& head) { return head && head->IsAlive(); });
}

engine::Task<> HeadSkill::TurnProjectileBackToHead(engine::Ref<SpellProjectile> head, float seconds) {
    if (!head) co_return;
    head->SetDie(); // or its life could run out on the way, and it would arrive twice
    const Underway returning(*this);
    const engine::Ref<engine::SceneObject> bone = Owner ? Owner->FindBone("Head") : nullptr;
    const glm::vec3 start = head->Position();
    try {
        for (float time = 0; time < seconds && head && bone;) {
            time += engine::Time::Delta();
            head->TeleportTo(glm::mix(start, bone->GetTransform().Position(), std::min(time / seconds, 1.0f)));
            co_await engine::NextFrame();
        }
    } catch (const engine::Cancelled&) {
        Dismiss(head.Get()); // the owner is gone
        throw;
    }
}

} // namespace game
