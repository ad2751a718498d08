#pragma once
#include "engine/draw/TextLayout.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

/// Letters that stand together, placed by the font's own rules. All lengths are shares of the text size.
struct ShapedWord {
    struct Glyph {
        Face face = Face::Bold; // above `Icons`: one of the system's
        std::uint32_t id = 0;
        float advance = 0;
        float x = 0;
        float y = 0;
        std::uint32_t offset = 0; // first byte in the word that this glyph stands for
    };
    std::vector<Glyph> glyphs;
    float width = 0;
};

/// One letter as it is drawn at one pixel size.
struct GlyphForm {
    Face face = Face::Bold;
    std::uint32_t id = 0;
    int pixels = 0;  // text size
    int quarter = 0; // how many quarter pixels it is shifted to the right
    int outline = 0; // quarter pixels added all round
};

/// How much of each pixel a letter covers. `left` and `top` lead from where it is written to its image.
struct GlyphImage {
    int left = 0;
    int top = 0;
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> coverage;
};

/// The fonts in `assets/fonts`, loaded at the first text. Main thread only.
class Fonts {
public:
    static Fonts& Shared();
    ~Fonts();

    /// Letters that the font lacks come from those of the system; where none has them, they become an empty square.
    std::shared_ptr<const ShapedWord> Shape(Face face, std::string_view word);

    GlyphImage Render(const GlyphForm& form);

    /// Height of a capital letter, as a share of the text size.
    static float CapHeight(Face face);

    /// A character of the icon face.
    struct Icon {
        std::string text;
        std::optional<Color> color; // it has in texts
    };
    /// By its name in `icons.txt` or its number in `sprites.txt`; a question mark for an unknown one.
    const Icon& FindIcon(std::string_view name);
    bool HasIcon(std::string_view name);

private:
    Fonts();
    struct Library;
    struct LoadedFace;
    LoadedFace& Load(Face face);
    void Open(LoadedFace& loaded, const std::string& file, int index);
    Face FindFaceWith(char32_t letter, Face otherwise);
    /// Shapes a part of a word, which looks at its neighbours.
    std::vector<ShapedWord::Glyph> ShapePart(Face face, std::string_view word, std::size_t from, std::size_t end);
    void ReplaceMissing(std::vector<ShapedWord::Glyph>& glyphs, Face face, std::string_view word);
    void LoadIcons();

    std::unique_ptr<Library> library;
    std::unordered_map<std::string, std::shared_ptr<const ShapedWord>> words;
    std::unordered_map<std::string, Icon> icons;
};

} // namespace engine
