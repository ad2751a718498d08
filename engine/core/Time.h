#pragma once
#include <cstdint>

namespace engine {

/// Game time in seconds, as the running frame sees it. Scale 0 stops scaled time; menus and transitions go on unscaled.
class Time {
public:
    /// Length of the running frame, or of the physics step inside one.
    static float Delta();
    static float UnscaledDelta();

    /// Since the app began.
    static double Now();
    static double UnscaledNow();
    static double PhysicsNow();

    static float Scale();
    static void SetScale(float scale);
    static std::uint64_t FrameCount();

    static constexpr double physicsStep = 0.02;
};

} // namespace engine
