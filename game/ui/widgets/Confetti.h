#pragma once
#include "engine/ui/Graphic.h"

#include <vector>

namespace game {

/// A shower of paper scraps that bursts from the middle of its rectangle and falls, once each time it comes into sight.
class Confetti final : public engine::Graphic {
public:
    int count = 90;
    float delay = 0;      // seconds
    float seconds = 3.5f; // until the last scrap has faded
    std::vector<engine::Color> colors;
    REFLECT_DERIVED(Confetti, Graphic, count, delay, seconds, colors)

    void OnEnabled() override;
    void OnDisabled() override;
    void Draw(engine::Canvas& canvas, const engine::Rect& area) override;
    bool HearsPointers() const override { return false; }

private:
    float age = 0; // seconds since the burst; 0 before and after the show
};

} // namespace game
