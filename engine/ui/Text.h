#pragma once
#include "engine/draw/TextLayout.h"
#include "engine/ui/Graphic.h"

#include <optional>

namespace engine {

/// A text within its rectangle. Tags as in `TextLayout`; put what players wrote through `EscapeMarkup`, or switch
/// `hasTags` off.
class Text : public Graphic {
public:
    enum class Overflow : std::uint8_t {
        Show,     // goes on beyond the rectangle
        Ellipsis, // ends in "…"
        Shrink    // gets smaller, down to `minSize`, then ends in "…"
    };
    enum class Vertical : std::uint8_t { Top, Middle, Bottom };

    std::string text;
    std::string style = "body"; // a text style of the theme
    float size = 0;             // letters; 0 is the style's
    TextAlign align = TextAlign::Center;
    Vertical vertical = Vertical::Middle;
    Overflow overflow = Overflow::Shrink;
    float minSize = 20;
    bool wraps = true;
    int maxLines = 0; // 0: as many as fit
    bool hasTags = true;
    std::optional<Color> outlineColor; // none: the usual dark one
    REFLECT_DERIVED(Text, Graphic, text, style, size, align, vertical, overflow, minSize, wraps, maxLines, hasTags,
                    outlineColor)

    Text();
    void SetNumber(std::int64_t number) { text = std::to_string(number); }
    /// Which of its links lies below a place on the canvas, counted from 0; -1 for none.
    int LinkAt(glm::vec2 place);

    void Draw(Canvas& canvas, const Rect& area) override;
    float PreferredWidth() override;
    float PreferredHeight(float width) override;
    std::string Label() const override;
    Color StyleColor() const override;

private:
    TextStyle Style() const;
    const TextLayout& Fitted(glm::vec2 room);
    glm::vec2 PlaceOf(const TextLayout& layout, const Rect& area) const;

    /// The last layout and all that it depends on.
    struct Laid {
        std::string text;
        TextStyle style;
        glm::vec2 room{};
        std::optional<TextLayout> layout;
    };
    Laid shown;    // as it is drawn
    Laid measured; // on one line
    Laid wrapped;  // at the width that it was last asked about
};

REFLECT_NAMED_ENUM(Text::Overflow, Show, Ellipsis, Shrink)
REFLECT_NAMED_ENUM(Text::Vertical, Top, Middle, Bottom)

} // namespace engine
