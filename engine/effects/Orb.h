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
    REFLECT(Orb, radius, tail, color, core)

    std::uint32_t Passes() const override { return In(ViewPass::Lights); }
    float Reach() const override { return radius * 4 + tail; }
    void Draw(WorldCanvas& canvas, ViewPass pass) override;
};

} // namespace engine
