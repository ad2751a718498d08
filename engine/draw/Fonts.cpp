/*
 * Shapes words into glyphs with HarfBuzz, draws single glyphs as coverage with FreeType and finds
 * icons by name. `Shape` gets glyphs from `ShapePart`, then `ReplaceMissing` fills the gaps from
 * faces that `FindFaceWith` opens, and the result is kept in `words`. A `Face` is the index into
 * the faces of `Library`, so those may be added at the end but not moved or removed. `Render`
 * takes the glyph numbers that shaping gave, which works because both libraries read the same
 * file.
 */
#include "engine/draw/Fonts.h"

#include "engine/core/Faults.h"
#include "engine/core/Paths.h"
#include "engine/data/Utf8.h"
#include "engine/draw/SystemFonts.h"

#include <deque>
#include <fstream>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <hb-ot.h>
#include <hb.h>
#include <sstream>
#include <stdexcept>

namespace engine {
namespace {

constexpr std::string_view faceFiles[] = {"Inter-Medium.otf", "Inter-Bold.otf", "Inter-ExtraBold.otf",
                                          "MaterialDesignIcons.ttf"};
constexpr std::size_t faceCount = std::size(faceFiles);

constexpr std::size_t mostWords = 8192;        // names and numbers keep coming; past this the cache starts anew
constexpr std::size_t longestCached = 128;     // bytes
constexpr std::size_t mostFaces = 200;         // `Face` has room for that many
constexpr float letterHeight = 2048.0f / 2816; // of Inter's capitals
constexpr float iconHeight = 0.75f;            // makes an icon stand as high as the text beside it
constexpr char32_t missingLetter = 0x25A1;     // an empty square
constexpr std::uint32_t unknownIcon = 0xF2D7;  // help-circle

// The function is part of the type, so the deleter holds nothing and needs no argument where a
// pointer is made.
template <class T, auto release>
struct Releaser {
    void operator()(T* object) const { release(object); }
};
using HbBuffer = std::unique_ptr<hb_buffer_t, Releaser<hb_buffer_t, hb_buffer_destroy>>;
using HbFont = std::unique_ptr<hb_font_t, Releaser<hb_font_t, hb_font_destroy>>;
using FtGlyph = std::unique_ptr<FT_GlyphRec_, Releaser<FT_GlyphRec_, FT_Done_Glyph>>;

/// In UTF-8. All icons lie in the private area, whose characters take three bytes.
std::string CharacterOf(std::uint32_t code) {
    // The upper four bits, then six, then six: 0xF2D7 becomes EF 8B 97.
    return {static_cast<char>(0xE0 | code >> 12), static_cast<char>(0x80 | (code >> 6 & 63)),
            static_cast<char>(0x80 | (code & 63))};
}

} // namespace

struct Fonts::LoadedFace {
    // Null until `Open` has run, which is how `Load` knows. Owned by the FreeType library, so a
    // `LoadedFace` can be moved without freeing it.
    FT_Face outlines = nullptr;
    HbFont shaper;
    float unitsPerSize = 1;
    int pixels = 0; // the size that `outlines` is set to
};

struct Fonts::Library {
    FT_Library freetype = nullptr;
    FT_Stroker stroker = nullptr;
    // A deque, because references from `Load` have to stay valid when a face is added at the end.
    std::deque<LoadedFace> faces{faceCount}; // those of the system follow ours
    // Made when a letter is first missing from the faces at hand.
    std::optional<SystemFonts> system;

    Library() {
        if (FT_Init_FreeType(&freetype) != 0 || FT_Stroker_New(freetype, &stroker) != 0) {
            throw std::runtime_error("FreeType does not start");
        }
    }
    ~Library() {
        // The stroker belongs to the library and has to go first. The HarfBuzz fonts are destroyed
        // after this body, which is fine as they don't use FreeType.
        FT_Stroker_Done(stroker);
        FT_Done_FreeType(freetype); // and its faces
    }
};

Fonts& Fonts::Shared() {
    static Fonts fonts;
    return fonts;
}

Fonts::Fonts() : library(std::make_unique<Library>()) {}
// Defined here because `Library` is incomplete in the header.
Fonts::~Fonts() = default;

// Opens our own faces at first use. Those of the system are already open when they enter the
// deque, so `faceFiles` is never read past its end.
Fonts::LoadedFace& Fonts::Load(Face face) {
    auto place = static_cast<std::size_t>(face);
    LoadedFace& loaded = library->faces[place];
    if (!loaded.outlines) Open(loaded, Paths::Assets() / "fonts" / faceFiles[place], 0);
    return loaded;
}

void Fonts::Open(LoadedFace& loaded, const std::string& file, int index) {
    if (FT_New_Face(library->freetype, file.c_str(), index, &loaded.outlines) != 0) {
        throw std::runtime_error("can't read the font " + file);
    }
    hb_blob_t* blob = hb_blob_create_from_file(file.c_str());
    hb_face_t* shaped = hb_face_create(blob, static_cast<unsigned>(index));
    loaded.shaper.reset(hb_font_create(shaped));
    // The font holds on to the face and the face to the blob, so our own references can go.
    hb_face_destroy(shaped);
    hb_blob_destroy(blob);

    // Shaped in the font's own units, so that a text breaks alike in every window size.
    int units = loaded.outlines->units_per_EM;
    // One em is `unitsPerSize` units: if that is 2048, an advance of 1024 becomes a share of 0.5.
    hb_font_set_scale(loaded.shaper.get(), units, units);
    hb_ot_font_set_funcs(loaded.shaper.get());
    loaded.unitsPerSize = static_cast<float>(units);
}

// Asks the system's faces that are already open before it looks for another file. Gives
// `otherwise` when no font has the letter or too many faces are open.
Face Fonts::FindFaceWith(char32_t letter, Face otherwise) {
    auto& faces = library->faces;
    for (std::size_t place = faceCount; place < faces.size(); ++place) {
        if (FT_Get_Char_Index(faces[place].outlines, letter) != 0) return static_cast<Face>(place);
    }
    if (!library->system) library->system.emplace();
    auto file = library->system->Find(letter);
    if (!file || faces.size() > mostFaces) return otherwise;
    LoadedFace added;
    // Opened before it joins the deque: if this throws, no face without outlines is left for the
    // loop above to trip over.
    Open(added, file->path, file->face);
    faces.push_back(std::move(added));
    return static_cast<Face>(faces.size() - 1);
}

std::vector<ShapedWord::Glyph> Fonts::ShapePart(Face face, std::string_view word, std::size_t from, std::size_t end) {
    LoadedFace& loaded = Load(face);
    HbBuffer buffer(hb_buffer_create());
    // HarfBuzz gets the whole word and the range to shape, so letters at the edges see their
    // neighbours. Clusters therefore count bytes from the start of the word, not of the part, and
    // `ReplaceMissing` can compare them.
    hb_buffer_add_utf8(buffer.get(), word.data(), static_cast<int>(word.size()), static_cast<unsigned>(from),
                       static_cast<int>(end - from));
    // Gives a letter and its accents one cluster and keeps the clusters in order, so glyphs of the
    // same offset stand side by side.
    hb_buffer_set_cluster_level(buffer.get(), HB_BUFFER_CLUSTER_LEVEL_MONOTONE_GRAPHEMES);
    // Set before the guess, which fills in only what is still open and would otherwise take the
    // language from the system's locale.
    hb_buffer_set_language(buffer.get(), hb_language_from_string("vi", -1));
    hb_buffer_guess_segment_properties(buffer.get());
    // Digits of one width: counting numbers don't tremble.
    const hb_feature_t evenDigits{HB_TAG('t', 'n', 'u', 'm'), 1, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
    hb_shape(loaded.shaper.get(), buffer.get(), &evenDigits, 1);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer.get(), &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer.get(), &count);
    std::vector<ShapedWord::Glyph> glyphs;
    glyphs.reserve(count);
    auto share = [&](hb_position_t units) { return static_cast<float>(units) / loaded.unitsPerSize; };
    for (unsigned i = 0; i < count; ++i) {
        glyphs.push_back({.face = face,
                          .id = infos[i].codepoint,
                          .advance = share(places[i].x_advance),
                          .x = share(places[i].x_offset),
                          .y = share(places[i].y_offset),
                          .offset = infos[i].cluster});
    }
    return glyphs;
}

/// Puts letters of other faces, or else empty squares, in the place of those that a face lacks.
void Fonts::ReplaceMissing(std::vector<ShapedWord::Glyph>& glyphs, Face face, std::string_view word) {
    for (std::size_t i = 0; i < glyphs.size(); ++i) {
        // Glyph 0 is what a font gives for a letter it lacks.
        if (glyphs[i].id != 0) continue;
        // A letter with its accents comes from one face.
        std::size_t from = glyphs[i].offset;
        std::size_t end = word.size();
        // The letter ends where the next higher offset begins, or with the word. All glyphs are
        // searched, since in text from right to left the offsets fall. With offsets 0, 1 and 4 and
        // a gap at 1, the bytes 1 to 3 are shaped anew.
        for (const auto& other : glyphs) {
            if (other.offset > from) end = std::min<std::size_t>(end, other.offset);
        }
        std::string_view rest = word.substr(from);
        Face foreign = FindFaceWith(TakeUtf8(rest), face);
        std::vector<ShapedWord::Glyph> letter = ShapePart(foreign, word, from, end);
        for (auto& glyph : letter) {
            // Still missing, because no face was found or the found one lacks an accent. The
            // square comes from the word's own face, so `face`, `id` and `advance` have to change
            // together.
            if (glyph.id != 0) continue;
            const LoadedFace& own = Load(face);
            glyph.face = face;
            glyph.id = FT_Get_Char_Index(own.outlines, missingLetter);
            glyph.advance =
                static_cast<float>(hb_font_get_glyph_h_advance(own.shaper.get(), glyph.id)) / own.unitsPerSize;
        }
        auto isSame = [from](const auto& glyph) { return glyph.offset == from; };
        auto first = std::ranges::find_if(glyphs, isSame);
        auto last = std::find_if_not(first, glyphs.end(), isSame);
        // Moves to the last glyph put in, so the loop goes on behind it: three glyphs placed at 2
        // give 4. Without this, a face that lacks even the square would be tried forever.
        i = static_cast<std::size_t>(first - glyphs.begin()) + letter.size() - 1;
        glyphs.insert(glyphs.erase(first, last), letter.begin(), letter.end());
    }
}

std::shared_ptr<const ShapedWord> Fonts::Shape(Face face, std::string_view word) {
    // The face leads the key, as the same word has other glyphs in another face.
    std::string key(1, static_cast<char>(face));
    key += word;
    if (auto known = words.find(key); known != words.end()) return known->second;

    auto shaped = std::make_shared<ShapedWord>();
    shaped->glyphs = ShapePart(face, word, 0, word.size());
    ReplaceMissing(shaped->glyphs, face, word);
    for (const ShapedWord::Glyph& glyph : shaped->glyphs) shaped->width += glyph.advance;
    if (word.size() > longestCached) return shaped;
    // Callers share ownership, so words they still hold outlive the clearing.
    if (words.size() >= mostWords) words.clear();
    words.emplace(std::move(key), shaped);
    return shaped;
}

GlyphImage Fonts::Render(const GlyphForm& form) {
    LoadedFace& loaded = Load(form.face);
    // The size is a state of the FreeType face, shared by all its glyphs. `pixels` remembers it
    // and must change only along with it.
    if (loaded.pixels != form.pixels) {
        FT_Set_Pixel_Sizes(loaded.outlines, 0, static_cast<FT_UInt>(form.pixels));
        loaded.pixels = form.pixels;
    }
    // Light hinting moves outlines only vertically, so the quarter pixel shifts stay true. Bitmaps
    // inside the font are refused because stroking needs outlines.
    int hinting = form.face == Face::Icons ? FT_LOAD_NO_HINTING : FT_LOAD_TARGET_LIGHT;
    if (FT_Load_Glyph(loaded.outlines, form.id, FT_LOAD_NO_BITMAP | hinting) != 0) return {};

    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(loaded.outlines->glyph, &glyph) != 0) return {};
    if (form.outline > 0) {
        // FreeType counts 64 units to a pixel, so a quarter is 16: an outline of 6 gives 96, or
        // 1.5 pixels.
        FT_Stroker_Set(library->stroker, form.outline * 16, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border, which encloses the whole letter, and replaces `glyph` with it.
        FT_Glyph_StrokeBorder(&glyph, library->stroker, false, true);
    }
    FT_Vector shift{form.quarter * 16, 0};
    bool drawn = FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, true) == 0;
    // Owned only now, since the calls above exchange the pointer and free the old glyph
    // themselves. On failure it still frees the outline.
    FtGlyph owned(glyph);
    if (!drawn) return {};

    const auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(glyph);
    // FreeType measures `top` upwards from the baseline while the image counts downwards, hence
    // the minus.
    GlyphImage image{.left = bitmap->left,
                     .top = -bitmap->top,
                     .width = static_cast<int>(bitmap->bitmap.width),
                     .height = static_cast<int>(bitmap->bitmap.rows)};
    image.coverage.reserve(static_cast<std::size_t>(image.width) * image.height);
    for (int y = 0; y < image.height; ++y) {
        // Rows in the bitmap may be padded, so they are found by `pitch` and copied one by one
        // without the padding.
        const unsigned char* row = bitmap->bitmap.buffer + static_cast<std::ptrdiff_t>(y) * bitmap->bitmap.pitch;
        image.coverage.insert(image.coverage.end(), row, row + image.width);
    }
    return image;
}

float Fonts::CapHeight(Face face) {
    return face == Face::Icons ? iconHeight : letterHeight;
}

void Fonts::LoadIcons() {
    std::filesystem::path folder = Paths::Assets() / "fonts";
    std::string name;
    std::uint32_t code = 0;
    for (std::ifstream file(folder / "icons.txt"); file >> name >> std::hex >> code;) {
        icons.emplace(name, Icon{.text = CharacterOf(code)});
    }
    // Has to come before the sprites: `FindIcon` below would find `icons` empty and call this
    // method again. It also keeps a missing file from being looked for at every call.
    icons.emplace("", Icon{.text = CharacterOf(unknownIcon)}); // also when there is no file to find any in

    std::string line;
    for (std::ifstream file(folder / "sprites.txt"); std::getline(file, line);) {
        if (line.starts_with('#')) continue;
        std::string icon;
        std::string color;
        std::istringstream(line) >> name >> icon >> color;
        // `emplace` keeps what is there, so a name from `icons.txt` wins over the same one here.
        icons.emplace(name, Icon{.text = FindIcon(icon).text, .color = Color::Parse(color)});
    }
}

bool Fonts::HasIcon(std::string_view name) {
    if (icons.empty()) LoadIcons();
    return icons.contains(std::string(name));
}

const Fonts::Icon& Fonts::FindIcon(std::string_view name) {
    if (icons.empty()) LoadIcons();
    if (auto found = icons.find(std::string(name)); found != icons.end()) return found->second;
    Faults::Report("There is no icon '{}'", name);
    // Stored under the unknown name, so each is reported once. References handed out stay valid,
    // as the map keeps its entries in place when it grows.
    return icons.emplace(name, icons.at("")).first->second;
}

} // namespace engine
