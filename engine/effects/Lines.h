#pragma once
#include "engine/ui/Fields.h"
#include "engine/view/Renderer.h"

#include <vector>

namespace engine {

/// What lines and trails have in common. Widths in metres.
struct Stripe {
    float startWidth = 0.1f;
    float endWidth = 0.1f;
    Color startColor = Rgb(0x9AF3FF);
    Color endColor = Rgb(0x9AF3FF);
    float glow = 0.6f; // 1 only adds light
    REFLECT(Stripe, startWidth, endWidth, startColor, endColor, glow)
};

/// A line through points of the world: beams, chains, lightning.
class LineRenderer : public Renderer {
public:
    Stripe stripe;
    bool isLocal = false; // the points move with the object
    std::vector<glm::vec3> points;
    REFLECT(LineRenderer, stripe, isLocal, points)

    std::uint32_t Passes() const override { return In(ViewPass::Lights); }
    float Reach() const override;
    void Draw(WorldCanvas& canvas, ViewPass pass) override;
};

/// Shows where its object has been for a moment.
class TrailRenderer : public Renderer {
public:
    Stripe stripe;      // starts at the object
    float time = 0.25f; // seconds that a place stays visible
    bool isEmitting = true;
    REFLECT(TrailRenderer, stripe, time, isEmitting)

    /// Forgets the way so far: after a jump, or in another life.
    void Clear() { places.clear(); }

    void OnEnabled() override { Clear(); }
    void OnLateFrame() override;
    std::uint32_t Passes() const override { return In(ViewPass::Lights); }
    float Reach() const override { return 8; }
    void Draw(WorldCanvas& canvas, ViewPass pass) override;

private:
    struct Place {
        glm::vec3 position;
        double time;
    };
    std::vector<Place> places; // the oldest first
};

} // namespace engine
