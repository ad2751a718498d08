#pragma once
#include <algorithm>
#include <vector>

namespace engine {

/// An asset that extends a `base`, with all that it extends, the oldest first. A circle ends where it would repeat.
template <class T>
std::vector<const T*> Lineage(const T& youngest) {
    std::vector<const T*> line;
    for (const T* link = &youngest; link && std::ranges::find(line, link) == line.end(); link = link->base.Get()) {
        line.insert(line.begin(), link);
    }
    return line;
}

} // namespace engine
