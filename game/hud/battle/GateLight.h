#pragma once
#include "engine/ui/Graphic.h"

#include <glm/vec2.hpp>

namespace game {

/// The light that a hero walks into on the way to the next floor. It grows out of the gate over everything, and then
/// gives way to what has come meanwhile.
class GateLight final : public engine::Graphic {
public:
    REFLECT_DERIVED(GateLight, Graphic)

    void OnFrame() override;
    void Draw(engine::Canvas& canvas, const engine::Rect& area) override;
    bool HearsPointers() const override { return false; }

private:
    float strength = 0;
    float reach = 0;        // 1 covers the whole screen
    glm::vec2 gatePlace{0}; // from the middle of its rectangle
};

} // namespace game
