/*
 * Lays out a text for its rectangle, shrinking or cutting it where it doesn't fit, and answers how
 * large it would like to be. The style is put together anew from the theme and the text's own
 * fields at each request, and a layout is made again only if that style, the text or the room
 * differs from the last time. Drawing and finding links share one layout, so a touch meets the
 * lines as they are seen. The wished width and height keep layouts of their own, so that measuring
 * doesn't push out the drawn one.
 */
#include "engine/ui/Text.h"

#include "engine/draw/Canvas.h"
#include "engine/ui/Theme.h"
#include "engine/ui/UiRect.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float shrinkStep = 0.93f; // a text that is too long tries the next smaller size
constexpr float rounding = 0.5f;    // units that a text may stand out

// Decides whether a kept layout is still good. A field that Style comes to set must be compared
// here too, or changes to it won't show.
bool IsSame(const TextStyle& a, const TextStyle& b) {
    return a.face == b.face && a.size == b.size && a.color == b.color && a.align == b.align &&
           a.maxWidth == b.maxWidth && a.maxLines == b.maxLines && a.outline == b.outline && a.shadow == b.shadow &&
           a.edge == b.edge && a.hasTags == b.hasTags;
}

bool Fits(const TextLayout& layout, glm::vec2 room) {
    return !layout.IsCut() && layout.Size().x <= room.x + rounding && layout.Size().y <= room.y + rounding;
}

/// Whether a word would have to go on in the next line.
bool BreaksWords(const std::string& text, TextStyle style) {
    std::string words = style.hasTags ? WithoutMarkup(text) : text;
    float room = std::exchange(style.maxWidth, 0);
    style.hasTags = false;
    // With each word on a line of its own and no limit to the width, the layout is as wide as the
    // longest word.
    std::ranges::replace(words, ' ', '\n');
    return room > 0 && TextLayout(words, style).Size().x > room + rounding;
}

} // namespace

Text::Text() {
    isRaycastTarget = false;
}

TextStyle Text::Style() const {
    const TextKind& kind = theme->Text(style);
    return {.face = kind.face,
            .size = size > 0 ? size : kind.size,
            .color = color ? *color : StyleColor(),
            .align = align,
            .maxLines = maxLines,
            .outline = kind.outline,
            .shadow = kind.shadow,
            .edge = outlineColor.value_or(TextStyle().edge),
            .hasTags = hasTags};
}

Color Text::StyleColor() const {
    const Color& own = theme->Text(style).color;
    // A clear colour in the theme means that the box below decides.
    return own.a > 0 ? own : ColorOnBox(GetObject());
}

const TextLayout& Text::Fitted(glm::vec2 room) {
    TextStyle wanted = Style();
    wanted.maxWidth = wraps ? room.x : 0;
    if (shown.layout && shown.room == room && shown.text == text && IsSame(shown.style, wanted)) return *shown.layout;

    // `shown.style` keeps the style as it was asked for. The steps below change only `wanted` and
    // the layout, so the next call with the same input finds it again and needn't shrink once
    // more.
    shown = {.text = text, .style = wanted, .room = room, .layout = TextLayout(text, wanted)};
    if (overflow == Overflow::Show) return *shown.layout;
    if (overflow == Overflow::Shrink) {
        // A text that fits only by splitting a word is shrunk as well. The size stays at or above
        // `minSize`: from 32 with a least size of 20 it takes up to six steps, to about 20.7, as a
        // seventh would give 19.3.
        while ((!Fits(*shown.layout, room) || BreaksWords(text, wanted)) && wanted.size * shrinkStep >= minSize) {
            wanted.size *= shrinkStep;
            shown.layout.emplace(text, wanted);
        }
    }
    if (!Fits(*shown.layout, room)) {
        // The 0.1 forgives a room that is slightly too low: 89 units with lines of 30 still count
        // as three. One line is kept in even the lowest room.
        int lines = std::max(static_cast<int>(room.y / (wanted.size * wanted.lineHeight) + 0.1f), 1);
        wanted.maxLines = maxLines > 0 ? std::min(maxLines, lines) : lines;
        // A width of 0 would mean no limit, so it is at least 1.
        wanted.maxWidth = std::max(room.x, 1.0f);
        shown.layout.emplace(text, wanted);
    }
    return *shown.layout;
}

glm::vec2 Text::PlaceOf(const TextLayout& layout, const Rect& area) const {
    // Uses the enums as numbers, so their order matters: Top, Middle and Bottom take 0, a half and
    // all of the spare height. A layout 40 high in an area of 100 begins at 0, 30 or 60.
    return {area.x + area.width * static_cast<float>(align) / 2,
            area.y + (area.height - layout.Size().y) * static_cast<float>(vertical) / 2};
}

int Text::LinkAt(glm::vec2 place) {
    UiRect& rect = GetRect();
    glm::vec2 size = rect.Size();
    glm::vec2 upperLeft = size * glm::vec2(-rect.pivot.x, 1 - rect.pivot.y);
    glm::vec2 local = rect.FromCanvas(place) - upperLeft;
    const TextLayout& layout = Fitted(size);
    // The rectangle counts upwards from its pivot and the layout downwards from its upper edge, so
    // y changes its sign. With 200 by 50 and a central pivot, (-90, 15) becomes (10, 10).
    return layout.LinkAt(glm::vec2(local.x, -local.y) - PlaceOf(layout, {0, 0, size.x, size.y}));
}

void Text::Draw(Canvas& canvas, const Rect& area) {
    if (text.empty() || alpha <= 0) return;
    const TextLayout& layout = Fitted({area.width, area.height});
    glm::vec2 at = PlaceOf(layout, area);
    if (alpha == 1) return canvas.Text(at, layout);
    auto saved = canvas.Save();
    canvas.Fade(alpha);
    canvas.Text(at, layout);
}

float Text::PreferredWidth() {
    TextStyle wanted = Style();
    if (!measured.layout || measured.text != text || !IsSame(measured.style, wanted)) {
        measured = {.text = text, .style = wanted, .layout = TextLayout(text, wanted)};
    }
    // Rounded up, so that a rectangle of just this width doesn't wrap the text for a fraction of a
    // unit.
    return std::ceil(measured.layout->Size().x);
}

float Text::PreferredHeight(float width) {
    TextStyle wanted = Style();
    // PreferredWidth must be called first, even for a text that doesn't wrap: it renews
    // `measured`, which is read here.
    if (PreferredWidth() <= width + rounding || !wraps) return measured.layout->Size().y;
    wanted.maxWidth = width;
    if (!wrapped.layout || wrapped.text != text || !IsSame(wrapped.style, wanted)) {
        wrapped = {.text = text, .style = wanted, .layout = TextLayout(text, wanted)};
    }
    return wrapped.layout->Size().y;
}

std::string Text::Label() const {
    return hasTags ? WithoutMarkup(text) : text;
}

} // namespace engine
