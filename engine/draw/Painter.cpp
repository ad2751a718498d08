/*
 * Records a drawing as a list, sorts it into bands and draws only the bands whose hashes differ
 * from the last ones. The caller keeps the hashes beside the pixels, and the two have to stay
 * together: pixels changed elsewhere are not repainted while the hashes match. A few bands are
 * drawn in the calling thread, more are handed to workers.
 */
#include "engine/draw/Painter.h"

#include "engine/draw/Atlas.h"
#include "engine/draw/Bands.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Rasterizer.h"
#include "engine/draw/Workers.h"

#include <algorithm>
#include <thread>

namespace engine {
namespace {

constexpr int mostThreads = 4;      // more gain little: memory is the limit
constexpr std::size_t fewBands = 4; // waking helpers for less costs more than it saves

} // namespace

Painter::Painter() : bands(std::make_unique<Bands>()) {}
Painter::~Painter() = default;

void Painter::Draw(Picture& target, const Canvas::Draw& draw, glm::vec2 units) {
    PixelBuffer buffer{target.pixels.get(), target.Size(), target.Size().width};
    auto changed = Draw(buffer, target.drawnBands, Viewport(target.Size(), units), draw);
    if (!changed.empty()) ++target.revision;
}

std::vector<PixelRect> Painter::Draw(const PixelBuffer& target, std::vector<std::uint64_t>& lastBands,
                                     const Viewport& viewport, const Canvas::Draw& draw) {
    const DrawList& list = canvas.Record(viewport, draw);
    const Atlas& atlas = canvas.GetAtlas();
    bands->Sort(list, target.size, atlas.Generation());

    std::vector<int> changed;
    const std::vector<std::uint64_t>& hashes = bands->Hashes();
    changed.reserve(hashes.size());
    for (int band = 0; band < bands->Count(); ++band) {
        // The sizes are compared first, which guards the index; another number of bands, or an
        // empty list, redraws them all.
        if (lastBands.size() != hashes.size() || lastBands[band] != hashes[band]) changed.push_back(band);
    }
    lastBands = hashes;

    auto drawOne = [&](int i) { DrawBand(*bands, changed[i], list, atlas, target); };
    int count = static_cast<int>(changed.size());
    if (changed.size() < fewBands) {
        for (int i = 0; i < count; ++i) drawOne(i);
    } else {
        // The number of cores may be reported as 0; the clamp turns that into 1.
        int threads = std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, mostThreads);
        // Made once, when first needed, and kept for later frames.
        if (!workers) workers = std::make_unique<Workers>(threads - 1);
        workers->Run(count, drawOne);
    }
    std::vector<PixelRect> areas;
    areas.reserve(changed.size());
    for (int band : changed) areas.push_back(bands->AreaOf(band));
    return areas;
}

} // namespace engine
