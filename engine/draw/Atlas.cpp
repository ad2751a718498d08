#include "engine/draw/Atlas.h"

#include <algorithm>
#include <atomic>
#include <bit>
#include <utility>

namespace engine {
namespace {

constexpr int whiteSide = 4;
constexpr int gap = 1; // keeps neighbours out of smoothed samples

/// Four heights for each doubling, so that what grows from frame to frame doesn't take a shelf in each.
int ShelfHeightFor(int cellHeight) {
    const int step = std::max(static_cast<int>(std::bit_floor(static_cast<unsigned>(cellHeight))) / 4, 1);
    return (cellHeight + step - 1) / step * step;
}

} // namespace

Atlas::Atlas() {
    Clear();
}

void Atlas::Clear() {
    texels.reset(); // before the new ones take as much
    texels = TakePixels(static_cast<std::size_t>(width) * height);
    for (int y = 0; y < whiteSide; ++y) std::fill_n(Row(0, y), whiteSide, 0xFFFFFFFF);
    cells.clear();
    shelves.assign(1, {.top = 0, .height = whiteSide, .used = whiteSide + gap});
    changed = {0, height};
    isIncomplete = false;
    static std::atomic<std::uint64_t> generations = 0;
    generation = ++generations;
}

bool Atlas::Grow() {
    if (height >= largestHeight) return false;
    height *= 2;
    Clear();
    return true;
}

AtlasCell* Atlas::Find(std::uint64_t key) {
    auto found = cells.find(key);
    return found == cells.end() ? nullptr : &found->second;
}

Atlas::Shelf* Atlas::FindShelf(int cellWidth, int cellHeight) {
    Shelf* best = nullptr;
    for (Shelf& shelf : shelves) {
        bool fits = shelf.used + cellWidth <= width && shelf.height >= cellHeight;
        if (fits && (!best || shelf.height < best->height)) best = &shelf;
    }
    // A tall shelf is kept for tall things while there is room for another.
    int free = shelves.back().top + shelves.back().height + gap;
    bool wastes = best && best->height > cellHeight + cellHeight / 4 + 4;
    if (best && !wastes) return best;
    if (cellWidth > width || free + cellHeight > height) return best;
    shelves.push_back({.top = free, .height = std::min(ShelfHeightFor(cellHeight), height - free)});
    return &shelves.back();
}

AtlasCell& Atlas::Add(std::uint64_t key, int cellWidth, int cellHeight) {
    Shelf* shelf = FindShelf(cellWidth, cellHeight);
    if (!shelf) {
        isIncomplete = true;
        nothing = {};
        return nothing;
    }
    AtlasCell cell{.x = shelf->used, .y = shelf->top, .width = cellWidth, .height = cellHeight};
    shelf->used += cellWidth + gap;
    NoteChange(cell);
    return cells.insert_or_assign(key, cell).first->second;
}

void Atlas::NoteChange(const AtlasCell& cell) {
    if (changed.first >= changed.end) changed = {cell.y, cell.y};
    changed.first = std::min(changed.first, cell.y);
    changed.end = std::max(changed.end, cell.y + cell.height);
}

Atlas::Rows Atlas::TakeChangedRows() {
    return std::exchange(changed, Rows());
}

} // namespace engine
