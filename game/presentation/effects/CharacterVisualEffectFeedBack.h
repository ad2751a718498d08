#pragma once
#include "engine/assets/Variables.h"
#include "game/presentation/effects/AVisualEffectFeedBack.h"

#include <functional>

namespace engine {
struct Material;
}

namespace game {

/// Calls `change` with the own material of each graphic part of the object's model. False when there is none.
bool ForEachMaterial(GraphicObject* object, const std::function<void(engine::Material&)>& change);

/// A unit glows for a moment when it is hit. When it dies, its pose freezes while the body slides away from the killer.
class CharacterVisualEffectFeedBack : public AVisualEffectFeedBack {
public:
    // One that the template leaves out is the shared variable of the same name in "Variables/Feedback".
    engine::Ref<engine::FloatVariable> hitEffectCooldown;      // seconds from one glow to the next
    engine::Ref<engine::IntVariable> deathAnimationFreezeTime; // milliseconds
    engine::Ref<engine::FloatVariable> deathSufferSpeed;       // of the slide, in metres a second
    engine::Ref<engine::FloatVariable> deathSufferDistance;    // metres
    REFLECT(CharacterVisualEffectFeedBack, graphicObject, hitEffectCooldown, deathAnimationFreezeTime, deathSufferSpeed,
            deathSufferDistance)

    /// Finishes when the glow is over; at once during the cooldown.
    engine::Task<> PlayHitEffectAsync(GraphicObject& target) override;
    /// Ends the running glow now. Whoever waits for it goes on.
    void CancelHitEffect() { glow.Cancel(); }
    /// Finishes when the pose moves again; at once for a model without an animator.
    engine::Task<> PlayDeathEffectAsync(const CharacterDieParameters& death) override;
    /// How far the body can slide before something is in the way.
    virtual float GetDeathKnockBackCalculatedDistance(const CharacterDieParameters& death) const;

    void OnCreated() override;
    void OnEnabled() override { nextGlowTime = 0; }

private:
    engine::Task<> Glow(engine::Ref<GraphicObject> target);
    engine::Task<> FreezeAndSlide(CharacterDieParameters death);

    double nextGlowTime = 0; // scaled time
    engine::CancelSource glow;
};

} // namespace game
