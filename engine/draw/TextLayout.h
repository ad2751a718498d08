#pragma once
#include "engine/draw/Color.h"
#include "engine/draw/Rect.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct ShapedWord;

enum class Face : std::uint8_t { Medium, Bold, ExtraBold, Icons };
enum class TextAlign : std::uint8_t { Left, Center, Right };

/// How a text looks and where it breaks. Lengths are reference units.
struct TextStyle {
    Face face = Face::Bold;
    float size = 32;
    Color color;
    TextAlign align = TextAlign::Left;
    float lineHeight = 1.25f; // times the size
    float maxWidth = 0;       // wraps there; 0 never wraps
    int maxLines = 0;         // what doesn't fit ends in "…"; 0 takes as many as it needs
    float outline = 0;
    float shadow = 0;           // how far below the text its shadow lies
    Color edge = Rgb(0x0A0E22); // of outline and shadow
    bool hasTags = true;        // false shows every character as it is: what players type
};

/// Makes a text that players wrote safe to stand inside one with tags: it reads the same and styles nothing.
std::string EscapeMarkup(std::string_view text);

/// What a reader sees of a text with tags; icons are left out.
std::string WithoutMarkup(std::string_view text);

/// A text broken into lines, ready to be measured, drawn and clicked into. Places are relative to the point where it
/// is written: the upper end of its left edge, middle or right edge, as it is aligned.
///
/// Tags: `<color=#RRGGBB>` `<color=red>` `<size=40>` `<size=80%>` `<b>` with their closing forms, nested as one likes,
/// `<link>` around what can be tapped, `<br>`, and `<sprite=NAME>` or `<sprite=NAME color=#RRGGBB>` for an icon: its
/// name in `assets/fonts/icons.txt`, or its number in `sprites.txt`. Anything else is shown as written.
class TextLayout {
public:
    TextLayout(std::string_view text, const TextStyle& style);

    /// As wide as the longest line and as high as all lines; nothing for an empty text.
    glm::vec2 Size() const { return size; }
    int LineCount() const { return static_cast<int>(lines.size()); }
    bool IsCut() const { return isCut; }
    /// Which of the text's links lies there, counted from 0; -1 for none.
    int LinkAt(glm::vec2 point) const;

    // For input fields, whose texts have no tags. Offsets count bytes of the text.

    /// The caret before a letter, without width.
    Rect CaretAt(std::size_t offset) const;
    /// The place for the caret that is nearest to a point.
    std::size_t OffsetAt(glm::vec2 point) const;
    /// The neighbouring places for the caret: a letter with its accents is stepped over as one.
    std::size_t OffsetBefore(std::size_t offset) const;
    std::size_t OffsetAfter(std::size_t offset) const;

private:
    friend class Canvas;
    friend class TextBreaker;

    /// Letters of one look that stand together.
    struct Run {
        std::shared_ptr<const ShapedWord> word;
        Face face = Face::Bold;
        float size = 0;
        Color color;
        float x = 0; // from the line's left end
        std::size_t offset = 0;
        int link = -1;
    };
    struct Line {
        std::size_t firstRun = 0;
        std::size_t endRun = 0;
        float x = 0;
        float top = 0;
        float height = 0;
        float baseline = 0; // from the top of the text
        float width = 0;
        std::size_t offset = 0;
        std::size_t endOffset = 0; // before the line break, if there is one
    };
    template <class Visit>
    void ForEachCaret(Visit&& visit) const;

    TextStyle style;
    std::vector<Run> runs;
    std::vector<Line> lines;
    glm::vec2 size{};
    bool isCut = false;
};

} // namespace engine
