#pragma once
#include "engine/assets/DrawnPicture.h"
#include "engine/models/FigureLook.h"
#include "engine/ui/Graphic.h"

namespace engine {

/// Draws a figure from the front, standing still. `feet` is where it stands, `height` its size on the canvas.
void DrawFigure(Canvas& canvas, const FigureLook& look, glm::vec2 feet, float height, float alpha = 1);

/// A figure on a screen. Stands on the lower edge of its rectangle and is as high as that.
class FigurePicture : public Graphic {
public:
    FigureLook look;
    REFLECT_DERIVED(FigurePicture, Graphic, look)

    void Draw(Canvas& canvas, const Rect& area) override;
};

/// A picture of a figure, on a box of the theme if one is named: avatars and cards of heroes and monsters.
///
///     "Graphics/Avatar": {"Anh": {"class": "Portrayal", "box": "tile.purple", "look": {"hair": "Short"}}}
class Portrayal : public DrawnPicture {
public:
    FigureLook look;
    std::string box;
    bool isWhole = false; // else only head and shoulders
    REFLECT_DERIVED(Portrayal, DrawnPicture, look, box, isWhole)

    std::shared_ptr<Picture> Paint() const override;
};

} // namespace engine
