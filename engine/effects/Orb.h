#pragma once
#include "engine/ui/Fields.h"
#include "engine/view/Renderer.h"

namespace engine {

/// A shining ball with a tail behind it: what most projectiles look like.
class Orb : public Renderer {
public:
    float radius = 0.1f; // metres
    float tail = 0.75f;  // metres behind it, along its object's forward axis
    Color color = Rgb(0x4FD8FF);
    Color core = Rgb(0xFFFFFF);
    float point = 0; // metres that it reaches ahead: a thorn instead of a ball
    /// It hurts the player. Then it has `hostileColor` and a dark rim, and no effect covers it.
    bool isHostile = false;
    REFLECT(Orb, radius, tail, color, core, point, isHostile)

    /// Nothing that is harmless has this colour.
    static constexpr Color hostileColor = Rgb(0xFF3D9A);

    std::uint32_t Passes() const override { return In(isHostile ? ViewPass::Labels : ViewPass::Lights); }
    float Reach() const override { return radius * 4 + tail + point; }
    void Draw(WorldCanvas& canvas, ViewPass pass) override;
};

} // namespace engine
