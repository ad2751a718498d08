/*
 * Cuts a text into words, spaces and line breaks, each with the face, size, colour and link that
 * hold at its place. `MarkupReader` walks through the source once: a tag changes the current look
 * through `Apply`, everything shown goes through `Add`, which joins it to the last piece or starts
 * a new one. The functions at the end escape a text for this reader or use it to strip the markup.
 */
#include "engine/draw/Markup.h"

#include "engine/data/Letters.h"
#include "engine/data/Numbers.h"
#include "engine/draw/Fonts.h"

namespace engine {
namespace {

constexpr std::size_t longestTag = 80;    // bytes; a lone "<" in a long text is no tag
constexpr std::size_t longestPiece = 120; // bytes; endless words are laid out in parts

constexpr std::string_view lessThan = "&lt;";
constexpr std::string_view ampersand = "&amp;";

/// `<name=value other=value>` taken apart.
struct Tag {
    std::string_view name;
    std::string_view value;
    std::string_view color; // of `<sprite=NAME color=…>`
    std::size_t length = 0;
};

std::string_view Unquoted(std::string_view value) {
    // A single quote mark is both front and back, hence the check of the size.
    bool isQuoted = value.size() >= 2 && value.front() == '"' && value.back() == '"';
    return isQuoted ? value.substr(1, value.size() - 2) : value;
}

// Expects "<" at the front; a length of 0 means no tag. `<sprite=gem color="red">` gives the name
// `sprite`, the value `gem`, the color `red` and the length 24.
Tag ReadTag(std::string_view text) {
    std::size_t end = text.substr(0, longestTag).find('>');
    if (end == text.npos) return {};
    std::string_view inner = text.substr(1, end - 1);
    Tag tag{.length = end + 1};
    // The space in front keeps `<color=red>` itself from matching.
    if (std::size_t second = inner.find(" color="); second != inner.npos) {
        tag.color = Unquoted(inner.substr(second + 7));
        inner = inner.substr(0, second);
    }
    std::size_t equals = inner.find('=');
    tag.name = inner.substr(0, equals);
    if (equals != inner.npos) tag.value = Unquoted(inner.substr(equals + 1));
    return tag;
}

std::optional<float> ReadSize(std::string_view value, float current) {
    const bool isPercent = value.ends_with('%');
    if (isPercent) value.remove_suffix(1);
    constexpr float largest = 1000; // reference units; a screen is 1920 high
    const std::optional<float> number = ParseNumber<float>(value);
    // Written as a negation so that NaN is refused too.
    if (!number || !(*number > 0)) return std::nullopt;
    // Percentages build on the size around them: 150% within 40 gives 60.
    return std::min(isPercent ? *number * current / 100 : *number, largest);
}

// One step only. `Add` calls it once however deeply `<b>` is nested.
Face Bolder(Face face) {
    return face == Face::Medium ? Face::Bold : face == Face::Bold ? Face::ExtraBold : face;
}

class MarkupReader {
public:
    MarkupReader(std::string_view text, const TextStyle& style) : text(text), style(style) {}

    std::vector<TextPiece> Read() {
        while (at < text.size()) ReadNext();
        // Gives the pieces away, so a reader serves for one call.
        return std::move(pieces);
    }

private:
    // Every way through moves `at` forward, or `Read` would not end.
    void ReadNext() {
        std::string_view rest = text.substr(at);
        switch (rest.front()) {
        case '\n': return Break(1);
        // Dropped, so "\r\n" makes one line break.
        case '\r': ++at; return;
        case ' ':
        case '\t': return Add(TextPiece::Kind::Spaces, " ", 1);
        default: break;
        }
        if (style.hasTags) {
            if (rest.front() == '<' && Apply(ReadTag(rest))) return;
            if (rest.starts_with(lessThan)) return Add(TextPiece::Kind::Word, "<", lessThan.size());
            if (rest.starts_with(ampersand)) return Add(TextPiece::Kind::Word, "&", ampersand.size());
        }
        // The search starts at 1, so a "<" or "&" that turned out to be neither tag nor escape is
        // taken as a plain letter. "a<b" still becomes one piece, as `Add` joins the parts.
        std::size_t plain = std::min(rest.find_first_of(" \t\r\n<&", 1), rest.size());
        std::size_t length = std::min(plain, longestPiece);
        // Steps back to the start of a UTF-8 character: if one fills bytes 118 to 120, the cut at
        // 120 moves to 118.
        auto continues = [&] { return length < rest.size() && (rest[length] & 0xC0) == 0x80; };
        while (length > 1 && length < plain && continues()) --length;
        Add(TextPiece::Kind::Word, rest.substr(0, length), length);
    }

    /// Takes in a tag; false when it is none and has to be shown.
    bool Apply(const Tag& tag) {
        if (tag.length == 0) return false;
        if (tag.name == "br" || tag.name == "br/") {
            Break(tag.length);
            return true;
        }
        if (tag.name == "sprite") return AddIcon(tag);
        if (tag.name == "color") {
            auto color = Color::Parse(tag.value);
            // Nothing has changed yet, so a tag with a bad value can still be shown as text.
            if (!color) return false;
            colors.push_back(*color);
        } else if (tag.name == "size") {
            auto size = ReadSize(tag.value, CurrentSize());
            if (!size) return false;
            sizes.push_back(*size);
        } else if (tag.name == "b") {
            ++bold;
        } else if (tag.name == "link") {
            // Links are numbered from 0 in the order they open. They don't nest: any `</link>`
            // ends the current one.
            link = linkCount++;
        } else if (tag.name == "/link") {
            link = -1;
        } else if (tag.name == "/color") {
            // A closing tag without its opening one is swallowed without effect.
            if (!colors.empty()) colors.pop_back();
        } else if (tag.name == "/size") {
            if (!sizes.empty()) sizes.pop_back();
        } else if (tag.name == "/b") {
            bold = std::max(0, bold - 1);
        } else {
            return false;
        }
        // Tags that add a piece returned earlier, because `Add` has already moved `at` for them.
        at += tag.length;
        startsPiece = true;
        return true;
    }

    bool AddIcon(const Tag& tag) {
        if (tag.value.empty()) return false;
        // Keeps the icon from joining the word before it, whose face would then be changed below.
        // The same line further down keeps later letters out of the icon's piece.
        startsPiece = true;
        const Fonts::Icon& icon = Fonts::Shared().FindIcon(tag.value);
        Add(TextPiece::Kind::Word, icon.text, tag.length);
        pieces.back().face = Face::Icons;
        auto color = Color::Parse(tag.color);
        // The tag's own colour counts first, then the icon's, else the one that `Add` took from
        // the text around.
        if (!color) color = icon.color;
        if (color) pieces.back().color = color->Faded(style.color.a);
        startsPiece = true;
        return true;
    }

    void Break(std::size_t length) {
        // Otherwise two breaks in a row would join into one piece.
        startsPiece = true;
        Add(TextPiece::Kind::LineBreak, "", length);
    }

    // `shown` is what the reader sees, `length` the bytes it takes in the source: "a&lt;b" becomes
    // one piece "a<b" with offset 0, while `at` moves by 6.
    void Add(TextPiece::Kind kind, std::string_view shown, std::size_t length) {
        bool continues = !startsPiece && !pieces.empty() && pieces.back().kind == kind &&
                         pieces.back().text.size() + shown.size() <= longestPiece;
        if (!continues) {
            pieces.push_back({.kind = kind,
                              .face = bold > 0 ? Bolder(style.face) : style.face,
                              .size = CurrentSize(),
                              .color = CurrentColor(),
                              .offset = at,
                              .link = link});
        }
        pieces.back().text += shown;
        startsPiece = false;
        at += length;
    }

    float CurrentSize() const { return sizes.empty() ? style.size : sizes.back(); }
    Color CurrentColor() const { return colors.empty() ? style.color : colors.back().Faded(style.color.a); }

    std::string_view text;
    // A reference, as `text` is a view: both must outlive the reader.
    const TextStyle& style;
    std::size_t at = 0;
    std::vector<TextPiece> pieces;
    // Colours and sizes of the tags still open, innermost last.
    std::vector<Color> colors;
    std::vector<float> sizes;
    int bold = 0;
    int link = -1;
    int linkCount = 0;
    bool startsPiece = true;
};

} // namespace

std::vector<TextPiece> SplitText(std::string_view text, const TextStyle& style) {
    return MarkupReader(text, style).Read();
}

std::string EscapeMarkup(std::string_view text) {
    // "&" goes first; the other way round, the "&" of a fresh "&lt;" would be escaped again.
    return ReplaceAll(ReplaceAll(std::string(text), "&", ampersand), "<", lessThan);
}

std::string WithoutMarkup(std::string_view text) {
    std::string plain;
    for (const TextPiece& piece : SplitText(text, {})) {
        if (piece.kind == TextPiece::Kind::LineBreak)
            plain += '\n';
        else if (piece.face != Face::Icons)
            plain += piece.text;
    }
    return plain;
}

} // namespace engine
