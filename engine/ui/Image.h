#pragma once
#include "engine/ui/Graphic.h"

#include <memory>

namespace engine {

class Picture;
struct BoxState;
struct ImageStyle;
struct Sprite;

/// A box of the theme, with a sprite or icon on it if one is named; a sprite alone; or a plain rectangle.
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
    REFLECT_DERIVED(Image, Graphic, style, sprite, bottomColor, radius, preserveAspect, type, fill, fillMethod,
                    fillsBackwards)

    void Draw(Canvas& canvas, const Rect& area) override;
    float PreferredWidth() override;
    float PreferredHeight(float width) override;
    bool Covers() const override;
    /// See `BoxStyle::ContentShift`.
    float ContentShift() const;
    /// Gives the rectangle the size of the sprite.
    void SetNativeSize();

    /// Pressed, switched off or lit, as the widget on the same object is.
    BoxState State() const;

private:
    std::shared_ptr<const Sprite> FindSprite() const;
    Rect FilledPart(const Rect& area) const;
    void DrawBoxOrPlain(Canvas& canvas, const Rect& area) const;
    void DrawSprite(Canvas& canvas, const Rect& area, const Sprite& shown) const;
    void DrawSprite(Canvas& canvas, const Rect& area, const Sprite& shown, const ImageStyle& look) const;
};

/// Shows a picture that somebody draws into or has loaded: a hero seen by a camera, a player's photo.
class RawPicture : public Graphic {
public:
    std::shared_ptr<const Picture> picture; // none shows nothing
    Rect part{0, 0, 1, 1};                  // shares of the picture; outside 0 to 1 it repeats
    float radius = 0;
    REFLECT_DERIVED(RawPicture, Graphic, part, radius)

    void Draw(Canvas& canvas, const Rect& area) override;
};

REFLECT_NAMED_ENUM(Image::Type, Simple, Sliced, Tiled, Filled)
REFLECT_NAMED_ENUM(Image::FillMethod, Horizontal, Vertical, Radial)

} // namespace engine
