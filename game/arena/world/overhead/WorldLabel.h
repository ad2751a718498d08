#pragma once
#include "engine/draw/TextLayout.h"
#include "engine/ui/Fields.h"
#include "engine/view/Renderer.h"

#include <optional>

namespace arena {

/// An outlined line of text at its object's place in the world, as large at any distance. The camera draws it over
/// everything else, so it takes no part in the layout of screens.
class WorldLabel : public engine::Renderer {
public:
    std::string text;
    engine::Color color;
    float size = 30;     // of the letters, in canvas units
    glm::vec2 shift{0};  // of its middle, in canvas units to the right and down
    float maxWidth = 0;  // a longer text ends in "…"; 0 takes any
    bool hasTags = true; // false for what players wrote
    REFLECT(WorldLabel, text, color, size, shift, maxWidth, hasTags)

    std::uint32_t Passes() const override { return In(engine::ViewPass::Labels); }
    float Reach() const override { return 3; }
    void Draw(engine::WorldCanvas& canvas, engine::ViewPass pass) override;

private:
    const engine::TextLayout& Layout();

    std::optional<engine::TextLayout> layout;
    std::string laidText;
    engine::Color laidColor;
};

} // namespace arena
