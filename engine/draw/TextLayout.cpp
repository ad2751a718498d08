#include "engine/draw/TextLayout.h"

#include "engine/data/Utf8.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/Markup.h"
#include "engine/draw/Unicode.h"

#include <cmath>
#include <limits>

namespace engine {
namespace {

constexpr std::string_view ellipsis = "…";
constexpr float unlimited = std::numeric_limits<float>::infinity();

/// Visits the letters of a word, each with its accents, in the order of the text: `visit(offset, x, width)`, where the
/// caret before the letter stands at `x`. Returns where it stands behind the word: at its left end for Hebrew or
/// Arabic.
template <class Visit>
float ForEachLetter(const ShapedWord& word, Visit&& visit) {
    const std::size_t count = word.glyphs.size();
    const bool isLeftward = count > 0 && word.glyphs.front().offset > word.glyphs.back().offset;
    auto glyph = [&](std::size_t i) -> const ShapedWord::Glyph& { return word.glyphs[isLeftward ? count - 1 - i : i]; };
    float x = isLeftward ? word.width : 0;
    for (std::size_t i = 0; i < count;) {
        const std::size_t offset = glyph(i).offset;
        float width = 0;
        for (; i < count && glyph(i).offset == offset; ++i) width += glyph(i).advance;
        visit(offset, x, width);
        x += isLeftward ? -width : width;
    }
    return x;
}

/// How many bytes of a word fit into a width, by whole letters.
std::size_t BytesThatFit(const ShapedWord& word, std::size_t length, float width) {
    float used = 0;
    std::size_t fitting = length;
    ForEachLetter(word, [&](std::size_t offset, float, float letterWidth) {
        used += letterWidth;
        if (used > width) fitting = std::min(fitting, offset);
    });
    return fitting;
}

/// The bytes of a word's first letter, with its accents.
std::size_t FirstLetter(const ShapedWord& word, std::size_t length) {
    ForEachLetter(word, [&](std::size_t offset, float, float) {
        if (offset > 0) length = std::min(length, offset);
    });
    return length;
}

/// Whether a line may end between two parts of a word, neither of them empty.
bool IsBreakable(std::string_view before, std::string_view after) {
    std::size_t last = before.size() - 1;
    while (last > 0 && (before[last] & 0xC0) == 0x80) --last;
    before.remove_prefix(last);
    return MayBreakBetween(TakeUtf8(before), TakeUtf8(after));
}

/// The last place within a word, up to `most`, at which a line may end; 0 when there is none.
std::size_t LastBreak(const ShapedWord& word, std::string_view text, std::size_t most) {
    std::size_t last = 0;
    ForEachLetter(word, [&](std::size_t offset, float, float) {
        const bool isWithin = offset > 0 && offset <= most;
        if (isWithin && IsBreakable(text.substr(0, offset), text.substr(offset))) last = offset;
    });
    return last;
}

} // namespace

/// Fills a layout line by line.
class TextBreaker {
public:
    TextBreaker(TextLayout& layout, const std::vector<TextPiece>& pieces)
        : layout(layout), pieces(pieces), maxWidth(layout.style.maxWidth > 0 ? layout.style.maxWidth : unlimited) {}

    void Break(std::size_t textLength) {
        for (std::size_t i = 0; i < pieces.size() && !layout.isCut;) {
            if (pieces[i].kind == TextPiece::Kind::Word) {
                i = PlaceWord(i);
            } else if (pieces[i].kind == TextPiece::Kind::Spaces) {
                PlaceSpaces(pieces[i++]);
            } else if (i + 1 < pieces.size()) {
                BreakLine(pieces[i].offset, pieces[i + 1].offset);
                ++i;
            } else if (IsLastLine()) {
                ++i; // an empty line at the end is not worth an ellipsis
            } else {
                BreakLine(pieces[i++].offset, textLength);
            }
        }
        if (!layout.isCut) EndLine(textLength);
    }

private:
    /// Pieces without a space between them stay on one line where possible.
    std::size_t PlaceWord(std::size_t first) {
        float width = 0;
        std::size_t end = EndOfWord(first, width);
        while (IsHeldBySpaces(end)) { // as in "Hello !"
            float longer = width + WidthOf(pieces[end]);
            const std::size_t next = EndOfWord(end + 1, longer);
            if (longer > maxWidth) break;
            end = next;
            width = longer;
        }
        if (x + width > maxWidth && line.width > 0 && !IsLastLine()) BreakLine(pieces[first].offset);

        for (std::size_t i = first; i < end && !layout.isCut; ++i) {
            if (x + WidthOf(pieces[i]) > maxWidth) {
                PlaceInParts(pieces[i]);
            } else {
                Place(pieces[i], pieces[i].text, 0);
            }
        }
        return end;
    }

    std::size_t EndOfWord(std::size_t first, float& width) const {
        while (first < pieces.size() && pieces[first].kind == TextPiece::Kind::Word) width += WidthOf(pieces[first++]);
        return first;
    }

    /// Whether a line may not end at these spaces.
    bool IsHeldBySpaces(std::size_t spaces) const {
        return spaces + 1 < pieces.size() && pieces[spaces].kind == TextPiece::Kind::Spaces &&
               pieces[spaces + 1].kind == TextPiece::Kind::Word &&
               !IsBreakable(pieces[spaces - 1].text, pieces[spaces + 1].text);
    }

    /// Breaks within a word that is wider than a whole line.
    void PlaceInParts(const TextPiece& piece) {
        std::size_t from = 0;
        while (from < piece.text.size() && !layout.isCut) {
            std::string_view rest = std::string_view(piece.text).substr(from);
            auto word = Fonts::Shared().Shape(piece.face, rest);
            if (IsLastLine() && x + word->width * piece.size > maxWidth) {
                Place(piece, rest, from);
                return CutLine();
            }
            std::size_t fitting = BytesThatFit(*word, rest.size(), (maxWidth - x) / piece.size);
            // Where not even one letter fits, it stands out rather than being lost.
            if (fitting == 0 && x == 0) fitting = FirstLetter(*word, rest.size());
            if (fitting < rest.size()) {
                const std::size_t better = LastBreak(*word, rest, fitting);
                if (better > 0 || x > 0) fitting = better;
            }
            if (fitting > 0) Place(piece, rest.substr(0, fitting), from);
            from += fitting;
            if (from < piece.text.size()) BreakWord(piece.offset + from, rest.substr(fitting));
        }
    }

    /// Breaks the line before the rest of a word. Letters that must not be torn from it go along.
    void BreakWord(std::size_t offset, std::string_view rest) {
        if (IsLastLine()) return CutLine();
        std::vector<TextPiece> along; // the last one first
        std::string next(rest);
        while (layout.runs.size() > line.firstRun && !IsBreakable(texts.back(), next)) {
            along.push_back(TakeTail());
            next = along.back().text;
        }
        if (layout.runs.size() > line.firstRun) {
            BreakLine(along.empty() ? offset : along.back().offset);
            PlaceAgain(along);
        } else { // the whole line is one such row of marks
            PlaceAgain(along);
            BreakLine(offset);
        }
    }

    /// Takes off the line what stands behind the last place where its last run may break, or the whole run.
    TextPiece TakeTail() {
        const TextLayout::Run run = layout.runs.back();
        TextPiece tail{.text = texts.back(),
                       .face = run.face,
                       .size = run.size,
                       .color = run.color,
                       .offset = run.offset,
                       .link = run.link};
        layout.runs.pop_back();
        texts.pop_back();
        x = line.width = run.x;
        const std::size_t kept = LastBreak(*run.word, tail.text, tail.text.size());
        if (kept > 0) Place(tail, std::string_view(tail.text).substr(0, kept), 0);
        tail.text.erase(0, kept);
        tail.offset += kept;
        return tail;
    }

    void PlaceAgain(const std::vector<TextPiece>& lastFirst) {
        for (const TextPiece& piece : std::views::reverse(lastFirst)) Place(piece, piece.text, 0);
    }

    void PlaceSpaces(const TextPiece& piece) {
        float width = line.width;
        Place(piece, piece.text, 0);
        line.width = width; // spaces at the end of a line take no part in its alignment
    }

    void Place(const TextPiece& piece, std::string_view text, std::size_t from) {
        auto word = Fonts::Shared().Shape(piece.face, text);
        float width = word->width * piece.size;
        layout.runs.push_back({.word = std::move(word),
                               .face = piece.face,
                               .size = piece.size,
                               .color = piece.color,
                               .x = x,
                               .offset = piece.offset + from,
                               .link = piece.link});
        texts.emplace_back(text);
        x += width;
        line.width = x;
        largestSize = std::max(largestSize, piece.size);
    }

    /// What follows doesn't go on this line; on the last one the text ends instead.
    void BreakLine(std::size_t endOffset, std::size_t nextOffset) {
        if (IsLastLine()) return CutLine();
        EndLine(endOffset);
        line.offset = nextOffset;
    }
    void BreakLine(std::size_t offset) { BreakLine(offset, offset); }

    bool IsLastLine() const {
        return layout.style.maxLines > 0 && static_cast<int>(layout.lines.size()) + 1 >= layout.style.maxLines;
    }

    /// Takes letters from the end of the line until an ellipsis fits behind the rest.
    void CutLine() {
        layout.isCut = true;
        TextPiece dots{.face = layout.style.face, .size = layout.style.size, .color = layout.style.color};
        float room = maxWidth - WidthOf({.text = std::string(ellipsis), .face = dots.face, .size = dots.size});
        while (layout.runs.size() > line.firstRun) {
            TextLayout::Run& last = layout.runs.back();
            std::string_view text = texts.back();
            std::size_t fitting = BytesThatFit(*last.word, text.size(), (room - last.x) / last.size);
            bool isSpace = text.find_first_not_of(' ') == text.npos;
            if (fitting > 0 && !isSpace) {
                if (fitting < text.size()) last.word = Fonts::Shared().Shape(last.face, text.substr(0, fitting));
                break;
            }
            layout.runs.pop_back();
            texts.pop_back();
        }
        x = 0;
        dots.offset = line.offset;
        if (layout.runs.size() > line.firstRun) {
            const TextLayout::Run& last = layout.runs.back();
            x = last.x + last.word->width * last.size;
            dots.color = last.color;
            dots.offset = last.offset;
        }
        Place(dots, ellipsis, 0);
        EndLine(dots.offset);
    }

    void EndLine(std::size_t endOffset) {
        const TextStyle& style = layout.style;
        float size = largestSize > 0 ? largestSize : style.size;
        line.endRun = layout.runs.size();
        line.endOffset = endOffset;
        line.height = style.lineHeight * size;
        // Capitals stand in the middle of their line, so that a text centred in a button looks centred.
        line.baseline = line.top + (line.height + Fonts::CapHeight(style.face) * size) / 2;
        if (style.align == TextAlign::Center) line.x = -line.width / 2;
        if (style.align == TextAlign::Right) line.x = -line.width;
        layout.lines.push_back(line);
        line = {.firstRun = line.endRun, .top = line.top + line.height, .offset = endOffset};
        x = 0;
        largestSize = 0;
    }

    static float WidthOf(const TextPiece& piece) {
        return Fonts::Shared().Shape(piece.face, piece.text)->width * piece.size;
    }

    TextLayout& layout;
    const std::vector<TextPiece>& pieces;
    float maxWidth;
    TextLayout::Line line;
    std::vector<std::string> texts; // of the runs
    float x = 0;
    float largestSize = 0;
};

TextLayout::TextLayout(std::string_view text, const TextStyle& style) : style(style) {
    std::vector<TextPiece> pieces = SplitText(text, style);
    TextBreaker(*this, pieces).Break(text.size());
    if (pieces.empty()) return;
    for (const Line& line : lines) size.x = std::max(size.x, line.width);
    size.y = lines.back().top + lines.back().height;
}

int TextLayout::LinkAt(glm::vec2 point) const {
    for (const Line& line : lines) {
        if (point.y < line.top || point.y >= line.top + line.height) continue;
        for (std::size_t i = line.firstRun; i < line.endRun; ++i) {
            float left = line.x + runs[i].x;
            if (point.x >= left && point.x < left + runs[i].word->width * runs[i].size) return runs[i].link;
        }
    }
    return -1;
}

/// Visits all places for the caret in their order: `visit(offset, line, x)`.
template <class Visit>
void TextLayout::ForEachCaret(Visit&& visit) const {
    for (const Line& line : lines) {
        float end = 0;
        for (std::size_t i = line.firstRun; i < line.endRun; ++i) {
            const Run& run = runs[i];
            end = run.x + run.size * ForEachLetter(*run.word, [&](std::size_t offset, float x, float) {
                              visit(run.offset + offset, line, line.x + run.x + x * run.size);
                          });
        }
        visit(line.endOffset, line, line.x + end);
    }
}

Rect TextLayout::CaretAt(std::size_t offset) const {
    Rect caret;
    ForEachCaret([&](std::size_t place, const Line& line, float x) {
        if (place <= offset) caret = {x, line.top, 0, line.height};
    });
    return caret;
}

std::size_t TextLayout::OffsetAt(glm::vec2 point) const {
    const Line* wanted = &lines.front();
    for (const Line& line : lines) {
        if (point.y >= line.top) wanted = &line;
    }
    std::size_t nearest = 0;
    float distance = unlimited;
    ForEachCaret([&](std::size_t place, const Line& line, float x) {
        if (&line != wanted || std::abs(x - point.x) >= distance) return;
        distance = std::abs(x - point.x);
        nearest = place;
    });
    return nearest;
}

std::size_t TextLayout::OffsetBefore(std::size_t offset) const {
    std::size_t before = 0;
    ForEachCaret([&](std::size_t place, const Line&, float) {
        if (place < offset) before = place;
    });
    return before;
}

std::size_t TextLayout::OffsetAfter(std::size_t offset) const {
    std::size_t after = offset;
    ForEachCaret([&](std::size_t place, const Line&, float) {
        if (after == offset && place > offset) after = place;
    });
    return after;
}

} // namespace engine
