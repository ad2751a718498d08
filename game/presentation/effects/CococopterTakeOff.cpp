#include "game/presentation/effects/CococopterTakeOff.h"

#include "engine/animation/Animator.h"
#include "engine/core/Loop.h"
#include "engine/tween/Tween.h"
#include "game/combat/core/units/AttackableUnit.h"

using namespace engine;

namespace game {

constexpr float cococopterHeight = 3; // metres

void CococopterTakeOff::PlayAnim(AttackableUnit& owner, int animDelay, int moveDelay,
                                 std::function<void()> onComplete) {
    if (Animator* animator = owner.Animator()) {
        if (animator->Flag("isFly")) return;
        animator->SetFlag("isFly", true);
    }
    owner.PlayAnimation("start_run");
    Start(Rise(&owner, animDelay, moveDelay, std::move(onComplete)));
}

Task<> CococopterTakeOff::Rise(Ref<AttackableUnit> owner, int animDelay, int moveDelay,
                               std::function<void()> onComplete) {
    co_await DelayMs(animDelay);
    owner->IgnoreAll(true);
    auto setHeight = [owner](float height) {
        if (!owner || owner->IsDead()) return;
        Transform& holder = owner->GraphicHolder().GetTransform();
        holder.SetPosition({holder.Position().x, height, holder.Position().z});
    };
    float from = owner->GraphicHolder().GetTransform().Position().y;
    TweenValue(*this, from, cococopterHeight, static_cast<float>(moveDelay) / 1000, setHeight).SetEase(Ease::Linear);

    co_await DelayMs(moveDelay);
    if (owner->IsDead()) co_return;
    owner->PlayAnimation("end_run");
    if (onComplete) onComplete();
}

} // namespace game
