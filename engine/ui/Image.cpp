/*
 * Draws an image in up to two layers: a themed box or plain rectangle below, and a sprite or icon
 * on top. Draw looks up what `picture` or `sprite` leads to, and that together with `style`
 * decides which layers appear. The widget on the same object feeds into the box's look and shifts
 * what stands on it. FilledPart and the radial sweeps cut a filled image down to its share, and a
 * flash is laid over it in a second pass. Preferred sizes come from the sprite, and only while no
 * style is set.
 */
#include "engine/ui/Image.h"

#include "engine/core/App.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Theme.h"
#include "engine/ui/UiParts.h"
#include "engine/ui/Widget.h"

#include <algorithm>

namespace engine {
namespace {

constexpr float iconShare = 0.58f; // of a box's shorter side that an icon on it takes
constexpr float iconShadow = 4;    // below icons on boxes

ImageStyle::Look LookOf(const Graphic& graphic) {
    return graphic.Value("grey") > 0.5f ? ImageStyle::Look::Grey : ImageStyle::Look::Plain;
}

/// The largest area of a picture's shape within another one, in its middle.
Rect Fitted(const Rect& area, PixelSize picture) {
    // A picture without pixels would divide by zero below. Otherwise the tighter side decides: 50
    // x 50 in an area of 200 x 100 is scaled by min(4, 2) = 2 and becomes 100 x 100.
    if (picture.width == 0 || picture.height == 0) return area;
    float scale = std::min(area.width / picture.width, area.height / picture.height);
    return Rect::Around(area.Center(), picture.width * scale, picture.height * scale);
}

} // namespace

std::shared_ptr<const Sprite> Image::FindSprite() const {
    if (picture) return std::make_shared<Sprite>(Sprite{.picture = picture});
    if (sprite.empty() || !sprites->find) return nullptr;
    return sprites->find(sprite);
}

BoxState Image::State() const {
    // A grey image counts as disabled even without a widget, and an interactable widget doesn't
    // undo that, as its answer is only or-ed in.
    BoxState state{.isDisabled = Value("grey") > 0.5f};
    if (const Widget* widget = UiParts::Of(GetRect()).widget) {
        state.isPressed = widget->IsPressed();
        state.isLit = widget->IsLit();
        state.isDisabled |= !widget->IsInteractable();
    }
    return state;
}

float Image::ContentShift() const {
    return style.empty() ? 0 : theme->Box(style).ContentShift(State());
}

Rect Image::FilledPart(const Rect& area) const {
    float share = std::clamp(fill, 0.0f, 1.0f);
    Rect part = area;
    if (type != Type::Filled) return part;
    if (fillMethod == FillMethod::Horizontal) {
        part.width *= share;
        if (fillsBackwards) part.x = area.Right() - part.width;
    } else if (fillMethod == FillMethod::Vertical) {
        part.height *= share;
        // y grows downwards, so filling from the bottom moves the top edge: a height of 200 at
        // 0.25 leaves 50, starting at y + 150.
        if (!fillsBackwards) part.y = area.Bottom() - part.height;
    }
    return part;
}

void Image::Draw(Canvas& canvas, const Rect& area) {
    if (alpha <= 0 || (type == Type::Filled && fill <= 0)) return;
    auto shown = FindSprite();
    // A name that leads to no sprite is taken for the name of an icon.
    bool isIcon = !shown && !sprite.empty();
    if (!style.empty() || (!shown && !isIcon)) DrawBoxOrPlain(canvas, area);
    if (!shown && !isIcon) return;

    Rect content = area;
    if (!style.empty()) {
        content.y += ContentShift();
        // On a box the content becomes a square: a box of 200 x 100 gives it a side of 58.
        float side = std::min(area.width, area.height) * iconShare;
        content = Rect::Around(content.Center(), side, side);
    }
    if (shown) return DrawSprite(canvas, content, *shown);

    Color tint = ShownColor();
    if (!style.empty()) tint = ColorOnBox(GetObject()).Faded(alpha);
    float size = std::min(content.width, content.height);
    canvas.Icon(content.Center(), sprite, size, tint, style.empty() ? 0 : iconShadow);
}

void Image::DrawBoxOrPlain(Canvas& canvas, const Rect& area) const {
    Rect part = FilledPart(area);
    Color tint = ShownColor();
    if (!style.empty()) {
        DrawBox(canvas, part, theme->Box(style), State(), tint);
    } else if (type == Type::Filled && fillMethod == FillMethod::Radial) {
        // At 0.25 the sweep runs from 0 to 90 degrees, or backwards from 270 to 360.
        float degrees = 360 * fill;
        canvas.FillSweep(area, fillsBackwards ? 360 - degrees : 0, fillsBackwards ? 360 : degrees, tint);
    } else {
        Paint paint(tint, bottomColor ? bottomColor->Faded(alpha) : tint);
        float corner = std::min({radius, part.width / 2, part.height / 2});
        corner > 0 ? canvas.FillRounded(part, corner, paint) : canvas.FillRect(part, paint);
    }
    if (float flash = Value("flash"); flash > 0) {
        float corner = style.empty() ? radius : theme->Box(style).radius;
        canvas.FillRounded(part, std::min({corner, part.width / 2, part.height / 2}), Color{}.Faded(flash * tint.a));
    }
}

void Image::DrawSprite(Canvas& canvas, const Rect& area, const Sprite& shown) const {
    // With a style, `color` has already tinted the box, so the sprite on it keeps its own colours
    // and takes over only the alpha.
    ImageStyle look{
        .tint = style.empty() ? ShownColor() : Color{}.Faded(alpha), .look = LookOf(*this), .radius = radius};
    DrawSprite(canvas, area, shown, look);
    if (float flash = Value("flash"); flash > 0) {
        look.tint = Color{}.Faded(flash * alpha);
        look.look = ImageStyle::Look::Silhouette;
        DrawSprite(canvas, area, shown, look);
    }
}

void Image::DrawSprite(Canvas& canvas, const Rect& area, const Sprite& shown, const ImageStyle& look) const {
    const Picture& pixels = *shown.picture;
    Rect place = preserveAspect ? Fitted(area, pixels.Size()) : area;
    if (type == Type::Sliced) return canvas.NineSlice(place, pixels, shown.borders, shown.unitsPerPixel, look);

    ImageStyle part = look;
    if (type == Type::Tiled) {
        // Shares above 1 repeat the picture: a place 300 wide holds a picture of 100 pixels at one
        // unit each 3 times.
        part.part.width = place.width / (pixels.Size().width * shown.unitsPerPixel);
        part.part.height = place.height / (pixels.Size().height * shown.unitsPerPixel);
    }
    if (type == Type::Filled && fillMethod == FillMethod::Radial) {
        float degrees = 360 * fill;
        return canvas.ImageSweep(place, pixels, fillsBackwards ? 360 - degrees : 0, fillsBackwards ? 360 : degrees,
                                 part);
    }
    Rect filled = FilledPart(place);
    if (type == Type::Filled && place.width > 0 && place.height > 0) {
        // The picture is cut in step with the place, or it would be squeezed into the filled part.
        // A horizontal fill of 0.25 shows shares 0 to 0.25, and backwards 0.75 to 1.
        part.part = {(filled.x - place.x) / place.width, (filled.y - place.y) / place.height,
                     filled.width / place.width, filled.height / place.height};
    }
    canvas.Image(filled, pixels, part);
}

float Image::PreferredWidth() {
    auto shown = style.empty() ? FindSprite() : nullptr;
    return shown ? shown->picture->Size().width * shown->unitsPerPixel : 0;
}

float Image::PreferredHeight(float width) {
    auto shown = style.empty() ? FindSprite() : nullptr;
    if (!shown) return 0;
    PixelSize size = shown->picture->Size();
    // With its aspect kept, a picture of 100 x 50 asks for a height of 150 at a width of 300.
    // Without, or if it has no width to divide by, it asks for its own height.
    return preserveAspect && size.width > 0 ? width * size.height / size.width : size.height * shown->unitsPerPixel;
}

void Image::SetNativeSize() {
    auto shown = FindSprite();
    if (!shown) return;
    PixelSize size = shown->picture->Size();
    GetRect().SetSize(glm::vec2(size.width, size.height) * shown->unitsPerPixel);
}

bool Image::Covers() const {
    if (type != Type::Simple || alpha < 1) return false;
    if (!style.empty()) {
        const BoxStyle& box = theme->Box(style);
        return box.top.a == 1 && box.bottom.a == 1;
    }
    return sprite.empty() && !picture && ShownColor().a == 1 && (!bottomColor || bottomColor->a == 1);
}

void RawPicture::Draw(Canvas& canvas, const Rect& area) {
    if (!picture || alpha <= 0) return;
    canvas.Image(area, *picture, {.tint = ShownColor(), .look = LookOf(*this), .part = part, .radius = radius});
}

} // namespace engine
