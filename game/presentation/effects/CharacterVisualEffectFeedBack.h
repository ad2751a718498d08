#pragma once
#include "game/presentation/effects/AVisualEffectFeedBack.h"

#include <functional>

namespace engine {
struct Material;
}

namespace game {

class AttackableUnit;

/// Calls `change` with the own material of each graphic part of the object's model. False when there is none.
bool ForEachMaterial(GraphicObject* object, const std::function<void(engine::Material&)>& change);

/// A unit glows for a moment when it is hit. When it dies, its pose freezes while the body slides away from the killer.
class CharacterVisualEffectFeedBack : public AVisualEffectFeedBack {
public:
    float hitEffectCooldown = 0.15f;    // seconds from one glow to the next
    int deathAnimationFreezeTime = 120; // milliseconds
    float deathSufferSpeed = 7;         // of the slide, in metres a second
    float deathSufferDistance = 0.8f;   // metres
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

    void OnEnabled() override { nextGlowTime = 0; }

private:
    engine::Task<> Glow(engine::Ref<GraphicObject> target);
    engine::Task<> FreezeAndSlide(CharacterDieParameters death);

    double nextGlowTime = 0; // scaled time
    engine::CancelSource glow;
};

} // namespace game
