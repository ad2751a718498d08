#pragma once
#include "engine/draw/DrawList.h"

#include <cstdint>
#include <vector>

namespace engine {

/// A frame cut into bands of rows: which triangles touch each, and a number that changes when the band looks different.
/// Bands are drawn side by side, and only where that number changed.
class Bands {
public:
    static constexpr int rows = 32;

    /// Three corners of a triangle, or four of a quad, from `DrawList::indices[first]` on.
    struct Shape {
        std::uint32_t first : 31;
        std::uint32_t isQuad : 1;
    };

    /// `seed` stands for whatever else the frame depends on.
    void Sort(const DrawList& list, PixelSize size, std::uint64_t seed);

    /// Whether a quad is an untextured box that hides what lies below it.
    static bool IsOpaqueBox(const DrawList& list, std::uint32_t first);

    int Count() const { return static_cast<int>(hashes.size()); }
    PixelRect AreaOf(int band) const;
    const std::vector<Shape>& ShapesOf(int band) const { return shapes[static_cast<std::size_t>(band)]; }
    const std::vector<std::uint64_t>& Hashes() const { return hashes; }

private:
    void Add(const DrawList& list, const Batch& batch, Shape shape);

    PixelSize size;
    std::uint64_t seed = 0;
    std::uint64_t clipHash = 0; // of the batch that is being sorted
    std::vector<std::uint64_t> hashes;
    std::vector<std::vector<Shape>> shapes;
    std::vector<std::uint64_t> vertexHashes;
};

/// Whether (a, b, c, d) is an upright box, clockwise from its upper left, whose colours change only downwards.
bool IsBox(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d);

} // namespace engine
