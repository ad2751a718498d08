/*
 * Draws text, labels and icons as letter images that are kept in the atlas. A text is laid out
 * into lines and runs, and the runs that can be seen reach DrawWord, which chooses a pixel size,
 * places the glyphs along a pen and fetches their images through FindGlyph. A glyph is rendered
 * only when the atlas doesn't hold it yet. Shadows and outlines are extra passes of DrawWord
 * beneath the letters.
 */
#include "engine/draw/Canvas.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/Masks.h"
#include "engine/draw/Mesher.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr int smallText = 30;      // pixels; below it letters stand at quarter pixels, or their gaps look uneven
constexpr int largestLetter = 400; // pixels; larger ones are stretched
constexpr float zoomStep = 0.25f;  // letters are drawn anew for every step of a zoom, in powers of two

const AtlasCell& FindGlyph(Atlas& atlas, const GlyphForm& form) {
    // Everything that changes the image has its own bits: the id below bit 20, then pixels,
    // quarter from 36, outline from 40 and face from 52. A field that outgrew its bits would mix
    // up letters.
    std::uint64_t key = AtlasKey(AtlasKind::Glyph, static_cast<std::uint64_t>(form.face) << 52 |
                                                       static_cast<std::uint64_t>(form.outline) << 40 |
                                                       static_cast<std::uint64_t>(form.quarter) << 36 |
                                                       static_cast<std::uint64_t>(form.pixels) << 20 | form.id);
    if (const AtlasCell* known = atlas.Find(key)) return *known;

    GlyphImage image = Fonts::Shared().Render(form);
    AtlasCell& cell = atlas.Add(key, image.width, image.height);
    cell.left = image.left;
    cell.top = image.top;
    for (int y = 0; y < cell.height; ++y) {
        std::uint32_t* row = atlas.Row(cell.x, cell.y + y);
        const std::uint8_t* coverage = &image.coverage[static_cast<std::size_t>(y) * image.width];
        // Copies the coverage into all four bytes, 0x80 to 0x80808080: white with its alpha
        // multiplied in, ready to be tinted.
        for (int x = 0; x < cell.width; ++x) row[x] = coverage[x] * 0x01010101u;
    }
    return cell;
}

} // namespace

void Canvas::DrawWord(const ShapedWord& word, float size, glm::vec2 at, const Color& color, float outline) {
    // Letters are kept at the size that the window needs, and stretched a little while something zooms.
    float scale = mesher->PixelsPerUnit();
    float zoom = scale / mesher->viewport.scale;
    // Rounds to quarter powers of two, so a running zoom reuses images instead of adding new ones
    // for every frame: 1.05 becomes 1, and 1.1 becomes 1.19. The minimum keeps the logarithm
    // finite.
    zoom = std::exp2(std::round(std::log2(std::max(zoom, 1e-3f)) / zoomStep) * zoomStep);
    float letterScale = mesher->viewport.scale * zoom;
    int pixels = std::clamp(static_cast<int>(std::lround(size * letterScale)), 4, largestLetter);
    // Makes up for both roundings. Size 20 in a window of scale 2, zoomed by 1.1, is drawn from
    // letters of 48 pixels and stretched by 44 / 48.
    float stretch = size * scale / static_cast<float>(pixels);
    // Only letters that need no turning or resizing may be copied pixel for pixel.
    bool isExact = mesher->IsUpright() && std::abs(scale / letterScale - 1) < 1e-3f && pixels < largestLetter;
    if (isExact) stretch = 1;

    GlyphForm form{.pixels = pixels};
    // Counted in quarter pixels, so 1.5 units at scale 2 give 12. The upper limit fits the 12 bits
    // that the key has for it.
    form.outline = std::clamp(static_cast<int>(std::lround(outline * letterScale * 4)), 0, 1000);
    PackedColor packed = mesher->Pack(color);
    float pen = at.x;
    for (const ShapedWord::Glyph& glyph : word.glyphs) {
        // Glyph offsets and advances are shares of the text size. Their y points upwards, hence
        // the minus.
        glm::vec2 origin{pen + glyph.x * size, at.y - glyph.y * size};
        pen += glyph.advance * size;
        form.face = glyph.face;
        form.id = glyph.id;
        if (!isExact) {
            mesher->AddStretched(origin, stretch / scale, packed, FindGlyph(mesher->atlas, form));
            continue;
        }
        glm::vec2 place = mesher->ToPixels(origin);
        // A place of 10.3 becomes 41 quarters for small text, which is column 10 and quarter 1.
        // Larger text lands on whole pixels, so one image per letter is enough.
        float quarters = pixels < smallText ? std::round(place.x * 4) : std::round(place.x) * 4;
        // Rounding down keeps the quarter between 0 and 3 left of zero too: -1 quarter is column
        // -1, quarter 3.
        float column = std::floor(quarters / 4);
        form.quarter = static_cast<int>(quarters - column * 4);
        mesher->AddExact({column, std::round(place.y)}, packed, FindGlyph(mesher->atlas, form));
    }
}

glm::vec2 Canvas::Text(glm::vec2 at, std::string_view text, const TextStyle& style) {
    TextLayout layout(text, style);
    Text(at, layout);
    return layout.Size();
}

void Canvas::Text(glm::vec2 at, const TextLayout& layout) {
    const TextStyle& style = layout.style;
    for (const TextLayout::Line& line : layout.lines) {
        glm::vec2 start{at.x + line.x, at.y + line.baseline};
        // Letters with accents, outline and shadow reach a little beyond their line.
        float reach = line.height + style.outline + style.shadow;
        if (!Shows({start.x - reach, at.y + line.top - reach, line.width + 2 * reach, line.height + 2 * reach}))
            continue;
        auto drawRuns = [&](const auto& draw) {
            for (std::size_t i = line.firstRun; i < line.endRun; ++i) {
                draw(layout.runs[i], glm::vec2(start.x + layout.runs[i].x, start.y));
            }
        };
        // The whole line's edges come before its letters, or the outline of one run would cover
        // the letters of the run before it. With a shadow alone, the outline is 0 and plain
        // letters are drawn in the edge colour.
        if (style.outline > 0 || style.shadow > 0) {
            drawRuns([&](const TextLayout::Run& run, glm::vec2 place) {
                place.y += style.shadow;
                DrawWord(*run.word, run.size, place, style.edge.Faded(run.color.a), style.outline);
            });
        }
        drawRuns(
            [&](const TextLayout::Run& run, glm::vec2 place) { DrawWord(*run.word, run.size, place, run.color, 0); });
    }
}

void Canvas::Label(glm::vec2 at, std::string_view text, const TextStyle& style) {
    // Moves up by half a line, so a line height of 1.2 at size 20 starts 12 units above the given
    // point.
    Text({at.x, at.y - style.lineHeight * style.size / 2}, text, style);
}

void Canvas::Icon(glm::vec2 center, std::string_view name, float size, const Color& color, float shadow) {
    if (!Shows(Rect::Around(center, size, size + 2 * shadow))) return;
    Fonts& fonts = Fonts::Shared();
    auto word = fonts.Shape(Face::Icons, fonts.FindIcon(name).text);
    // The word's width is a share of the size. The baseline lies half a capital's height below the
    // centre, since y points down.
    glm::vec2 start{center.x - word->width * size / 2, center.y + Fonts::CapHeight(Face::Icons) * size / 2};
    if (shadow > 0) {
        constexpr Color soft = Rgb(0x000000, 70);
        // Takes on the icon's alpha, so both fade together.
        DrawWord(*word, size, {start.x, start.y + shadow}, soft.Faded(color.a), 0);
    }
    DrawWord(*word, size, start, color, 0);
}

} // namespace engine
