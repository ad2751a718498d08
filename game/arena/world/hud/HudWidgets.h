#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Text.h"

namespace arena {

/// The flash over the whole screen when the local hero is hit.
class TakeDamageScreenVfx final : public engine::Component {
public:
    engine::Ref<engine::Graphic> imageHit;
    float visibleTime = 0.5f; // seconds in which it fades
    float flashAlpha = 0.6f;
    REFLECT(TakeDamageScreenVfx, imageHit, visibleTime, flashAlpha)

    /// Every hit starts the flash anew.
    void Trigger();

private:
    engine::Sequence tweenShow;
};

/// Shows the time to the match server and back.
class PingDisplayController final : public engine::Component {
public:
    engine::Ref<engine::Text> textPing;
    bool hideTickRate = true;    // leaves out the two ticks in which messages only wait
    float updateTickTime = 0.5f; // seconds
    REFLECT(PingDisplayController, textPing, hideTickRate, updateTickTime)

    /// Milliseconds less two ticks of these seconds, unless nothing would be left.
    static int WithoutTicks(int roundTrip, double tickInterval);

    void OnFrame() override;

private:
    float updateTick = 0; // seconds until the next refresh
};

/// Beside a `PowerUpCollector`: shows its count over the hero's head.
class PowerUpCollectorUIHandler final : public engine::Component {
public:
    REFLECT(PowerUpCollectorUIHandler)

    void OnCreated() override;

private:
    void ShowCount(int count);
};

} // namespace arena
