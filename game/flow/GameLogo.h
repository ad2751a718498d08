#pragma once
#include "engine/ui/Graphic.h"

namespace game {

/// The name of the game as its box would show it. Its letters drop in one after another.
class GameLogo final : public engine::Graphic {
public:
    float secondsPerLetter = 0; // 0: all are there at once
    REFLECT_DERIVED(GameLogo, Graphic, secondsPerLetter)

    void OnEnabled() override;
    void Draw(engine::Canvas& canvas, const engine::Rect& area) override;
    std::string Label() const override { return "NIMBARA"; }
    bool HearsPointers() const override { return false; }

private:
    double begin = 0;
};

} // namespace game
