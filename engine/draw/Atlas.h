#pragma once
#include "engine/draw/PixelMemory.h"
#include "engine/draw/Rect.h"

#include <cstdint>
#include <unordered_map>
#include <vector>

namespace engine {

/// A place in the atlas, in texels. Letters also say where their image lies from the point they are written at.
struct AtlasCell {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;
    int left = 0;
    int top = 0;
    std::uint32_t revision = 0; // of the picture that was copied here
};

/// The one texture that frames are drawn from: letters, masks of shapes, images. It only remembers what can be made
/// again, so when it is full it is emptied and the frame drawn once more.
class Atlas {
public:
    static constexpr int width = 2048;
    static constexpr int firstHeight = 2048;
    static constexpr int largestHeight = 8192;
    static constexpr float whiteTexel = 2; // the centre of some white texels, in both directions

    Atlas();

    AtlasCell* Find(std::uint64_t key);

    /// Without room it returns an empty cell and notes that the frame is incomplete.
    AtlasCell& Add(std::uint64_t key, int cellWidth, int cellHeight);

    std::uint32_t* Row(int x, int y) { return &texels[static_cast<std::size_t>(y) * width + x]; }
    const std::uint32_t* Texels() const { return texels.get(); }
    int Height() const { return height; }

    bool IsIncomplete() const { return isIncomplete; }
    void Clear();
    /// Doubles the height and clears; false when it can't grow further.
    bool Grow();

    /// Another number after every clearing, and in every atlas: the same triangles show other things then.
    std::uint64_t Generation() const { return generation; }

    /// Rows that were written since the last call.
    struct Rows {
        int first = 0;
        int end = 0;
    };
    Rows TakeChangedRows();
    void NoteChange(const AtlasCell& cell);

private:
    /// Cells of like height in a row.
    struct Shelf {
        int top = 0;
        int height = 0;
        int used = 0;
    };
    Shelf* FindShelf(int cellWidth, int cellHeight);

    PixelMemory texels;
    int height = firstHeight;
    std::unordered_map<std::uint64_t, AtlasCell> cells;
    std::vector<Shelf> shelves;
    Rows changed;
    std::uint64_t generation = 0;
    bool isIncomplete = false;
    AtlasCell nothing;
};

} // namespace engine
