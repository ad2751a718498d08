#pragma once
#include "engine/ui/Graphic.h"

#include <memory>

namespace engine {

class Picture;
struct Sprite;

/// A box from the theme, a sprite, an icon or a plain rectangle, whichever is named first.
class Image : public Graphic {
public:
    enum class Type : std::uint8_t { Simple, Sliced, Tiled, Filled };
    enum class FillMethod : std::uint8_t { Horizontal, Vertical, Radial };

    std::string style;                      // a box of the theme: "button.gold", "panel", "pill", "well"
    std::string sprite;                     // by resource path, or the name of an icon
    std::shared_ptr<const Picture> picture; // shown in place of the sprite when set

    std::optional<Color> bottomColor; // of plain rectangles: `color` runs into it from top to bottom
    float radius = 0;                 // of plain rectangles and sprites; half the width gives a disc
    bool preserveAspect = false;

    Type type = Type::Simple;
    float fill = 1; // share that a filled image shows
    FillMethod fillMethod = FillMethod::Horizontal;
    bool fillsBackwards = false; // from the right, from the top, or against the clock

    void Draw(Canvas& canvas, const Rect& area) override;
    float PreferredWidth() override;
    float PreferredHeight(float width) override;
    /// Gives the rectangle the size of the sprite.
    void SetNativeSize();

private:
    void DrawContent(Canvas& canvas, const Rect& area, const Color& tint, float flash);
    void DrawPicture(Canvas& canvas, const Rect& area, const Picture& shown, const ImageStyle& look);
};

/// Shows a picture that somebody draws into or has loaded: a hero seen by a camera, a player's photo.
class RawPicture : public Graphic {
public:
    std::shared_ptr<const Picture> picture; // none shows nothing
    Rect part{0, 0, 1, 1};                  // shares of the picture; outside 0 to 1 it repeats
    float radius = 0;

    void Draw(Canvas& canvas, const Rect& area) override;
};

} // namespace engine
