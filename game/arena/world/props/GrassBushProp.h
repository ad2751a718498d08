#pragma once
#include "engine/animation/Animator.h"
#include "engine/assets/Reference.h"
#include "engine/physics/CollisionListener.h"
#include "engine/tween/Tween.h"
#include "engine/view/Renderer.h"
#include "game/arena/world/props/IStaticMapProp.h"

namespace arena {

/// Tall grass that hides whoever stands in the trigger beside it. Its object needs the tag "ArenaBushGrass" to fade
/// for the local hero.
class GrassBushProp : public engine::Component, public engine::CollisionListener, public IStaticMapProp {
public:
    static constexpr float REDUCED_ALPHA = 0.5f;
    static constexpr float FULL_ALPHA = 1;
    REFLECT(GrassBushProp, grassRender, bushAnimator)

    bool Walkable() const override { return true; }
    bool PreventBulletGoThrough() const override { return false; }

    void TriggerWave();
    /// Fades it to half.
    void ReduceVisible();
    /// Shows it in full at once.
    void RestoreVisible();

    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerExit(engine::Collider& other) override;

private:
    void SetAlpha(float target);

    engine::Ref<engine::Renderer> grassRender;
    engine::Ref<engine::Animator> bushAnimator;
    engine::Tween tween;
    bool isReduceVisible = false;
};

} // namespace arena
