#pragma once
#include "engine/draw/Rect.h"

#include <cstdint>
#include <vector>

namespace engine {

/// A colour with its alpha multiplied in. Less alpha than colour adds light, so glows need no batch of their own.
struct PackedColor {
    std::uint8_t r = 0;
    std::uint8_t g = 0;
    std::uint8_t b = 0;
    std::uint8_t a = 0;
    bool operator==(const PackedColor&) const = default;
};

struct Vertex {
    float x = 0; // pixels
    float y = 0;
    PackedColor color;
    float u = 0; // shares of the atlas
    float v = 0;
};

/// Triangles under one clip.
struct Batch {
    PixelRect clip;
    std::uint32_t firstIndex = 0;
    std::uint32_t indexCount = 0;
};

/// Says that rows show something that changed although its triangles did not: an image that was edited.
struct ImageChange {
    float top = 0;
    float bottom = 0;
    std::uint64_t stamp = 0;
};

/// One frame as triangles over one atlas, in the order in which they cover each other.
/// Quads are written as (a, b, c) (a, c, d), clockwise from the upper left; the rasteriser recognises them.
struct DrawList {
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<Batch> batches;
    std::vector<ImageChange> imageChanges;

    /// Has room for a rich picture: lists that grow while they are written take several times the new memory.
    DrawList() {
        vertices.reserve(1 << 16);
        indices.reserve(1 << 18);
    }

    void Clear() {
        vertices.clear();
        indices.clear();
        batches.clear();
        imageChanges.clear();
    }

    void UseClip(const PixelRect& clip) {
        if (!batches.empty() && batches.back().clip == clip) return;
        batches.push_back({.clip = clip, .firstIndex = static_cast<std::uint32_t>(indices.size())});
    }

    std::uint32_t AddVertex(const Vertex& vertex) {
        vertices.push_back(vertex);
        return static_cast<std::uint32_t>(vertices.size() - 1);
    }

    void AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        for (std::uint32_t corner : {a, b, c}) indices.push_back(corner);
        batches.back().indexCount += 3;
    }

    /// Room for the corners of so many triangles, to be written at once.
    std::uint32_t* AddTriangles(std::size_t count) {
        indices.resize(indices.size() + 3 * count);
        batches.back().indexCount += static_cast<std::uint32_t>(3 * count);
        return indices.data() + indices.size() - 3 * count;
    }

    void AddQuad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
        for (std::uint32_t corner : {a, b, c, a, c, d}) indices.push_back(corner);
        batches.back().indexCount += 6;
    }
};

} // namespace engine
