#pragma once
#include "engine/models/FigureLook.h"
#include "engine/ui/Graphic.h"

namespace engine {

/// A figure on a screen, large and from the front. Stands on the lower edge of its rectangle.
class FigurePicture : public Graphic {
public:
    FigureLook look;
    REFLECT_DERIVED(FigurePicture, Graphic, look)

    void Draw(Canvas& canvas, const Rect& area) override;
};

} // namespace engine
