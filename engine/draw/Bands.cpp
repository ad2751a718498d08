#include "engine/draw/Bands.h"

#include "engine/draw/Atlas.h"

#include <algorithm>
#include <cstring>

namespace engine {
namespace {

constexpr std::uint64_t Mix(std::uint64_t hash, std::uint64_t value) {
    hash = (hash ^ value) * 0x9E3779B97F4A7C15u;
    return hash ^ hash >> 29;
}

std::uint64_t HashOf(const Vertex& vertex) {
    std::uint64_t parts[2];
    std::uint32_t rest = 0;
    static_assert(sizeof(Vertex) == sizeof(parts) + sizeof(rest));
    std::memcpy(parts, &vertex, sizeof(parts));
    std::memcpy(&rest, &vertex.v, sizeof(rest));
    return Mix(Mix(parts[0], parts[1]), rest);
}

std::uint64_t HashOf(const PixelRect& clip) {
    auto pair = [](int a, int b) { return static_cast<std::uint64_t>(a) << 32 | static_cast<std::uint32_t>(b); };
    return Mix(Mix(1, pair(clip.left, clip.top)), pair(clip.right, clip.bottom));
}

} // namespace

bool IsBox(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d) {
    return a.y == b.y && b.x == c.x && c.y == d.y && d.x == a.x && a.x < c.x && a.y < c.y && a.color == b.color &&
           c.color == d.color && a.v == b.v && b.u == c.u && c.v == d.v && d.u == a.u;
}

bool Bands::IsOpaqueBox(const DrawList& list, std::uint32_t first) {
    const std::uint32_t* corners = &list.indices[first];
    const Vertex& a = list.vertices[corners[0]];
    const Vertex& c = list.vertices[corners[2]];
    constexpr float white = Atlas::whiteTexel / Atlas::width;
    return a.color.a == 255 && c.color.a == 255 && a.u == white && c.u == white && a.v == c.v &&
           IsBox(a, list.vertices[corners[1]], c, list.vertices[corners[5]]);
}

PixelRect Bands::AreaOf(int band) const {
    return {0, band * rows, size.width, std::min((band + 1) * rows, size.height)};
}

void Bands::Sort(const DrawList& list, PixelSize newSize, std::uint64_t newSeed) {
    size = newSize;
    seed = newSeed;
    auto count = static_cast<std::size_t>((size.height + rows - 1) / rows);
    hashes.assign(count, seed);
    shapes.resize(count);
    for (auto& band : shapes) band.clear();
    vertexHashes.resize(list.vertices.size());
    std::ranges::transform(list.vertices, vertexHashes.begin(), [](const Vertex& vertex) { return HashOf(vertex); });

    const std::vector<std::uint32_t>& indices = list.indices;
    for (const Batch& batch : list.batches) {
        if (batch.clip.IsEmpty()) continue;
        clipHash = HashOf(batch.clip);
        std::uint32_t end = batch.firstIndex + batch.indexCount;
        for (std::uint32_t i = batch.firstIndex; i < end;) {
            bool isQuad = i + 6 <= end && indices[i] == indices[i + 3] && indices[i + 2] == indices[i + 4];
            Add(list, batch, {i, isQuad});
            i += isQuad ? 6 : 3;
        }
    }
    for (const ImageChange& change : list.imageChanges) {
        int first = std::clamp(static_cast<int>(change.top) / rows, 0, Count());
        int last = std::clamp(static_cast<int>(change.bottom) / rows, -1, Count() - 1);
        for (int band = first; band <= last; ++band) hashes[band] = Mix(hashes[band], change.stamp);
    }
}

void Bands::Add(const DrawList& list, const Batch& batch, Shape shape) {
    const std::uint32_t* corners = &list.indices[shape.first];
    const Vertex& a = list.vertices[corners[0]];
    const Vertex& b = list.vertices[corners[1]];
    const Vertex& c = list.vertices[corners[2]];
    const Vertex& d = shape.isQuad ? list.vertices[corners[5]] : a;
    float top = std::max(std::min({a.y, b.y, c.y, d.y}), static_cast<float>(batch.clip.top));
    float bottom = std::min(std::max({a.y, b.y, c.y, d.y}), static_cast<float>(batch.clip.bottom));
    if (!(top < bottom)) return;

    std::uint64_t hash = Mix(clipHash, vertexHashes[corners[0]]);
    hash = Mix(hash, vertexHashes[corners[1]]);
    hash = Mix(hash, vertexHashes[corners[2]]);
    if (shape.isQuad) hash = Mix(hash, vertexHashes[corners[5]]);

    bool coversRows = shape.isQuad && std::max(a.x, static_cast<float>(batch.clip.left)) <= 0 &&
                      std::min(c.x, static_cast<float>(batch.clip.right)) >= static_cast<float>(size.width) &&
                      IsOpaqueBox(list, shape.first);
    int last = std::min(static_cast<int>(bottom) / rows, Count() - 1);
    for (int band = static_cast<int>(top) / rows; band <= last; ++band) {
        PixelRect area = AreaOf(band);
        if (coversRows && top <= static_cast<float>(area.top) && bottom >= static_cast<float>(area.bottom)) {
            // Nothing drawn before it can be seen.
            shapes[band].clear();
            hashes[band] = seed;
        }
        shapes[band].push_back(shape);
        hashes[band] = Mix(hashes[band], hash);
    }
}

} // namespace engine
