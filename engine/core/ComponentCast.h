#pragma once
#include "engine/core/Component.h"

#include <array>
#include <cstddef>
#include <cstdint>
#include <typeinfo>

namespace engine {

/// A `dynamic_cast` that remembers its answers. The plain one compares the names of all bases when it fails, and
/// searches for a component fail more often than not.
template <class T>
T* ComponentCast(Component& component) {
    struct Answer {
        const std::type_info* type = nullptr;
        std::int32_t offset = 0; // from the component to its `T`
        bool fits = false;
    };
    // Classes share rows by a hash, and a row keeps the latest four.
    static constinit thread_local std::array<std::array<Answer, 4>, 16> rows{};

    const std::type_info* type = &typeid(component);
    char* const address = reinterpret_cast<char*>(&component);
    auto& row = rows[(reinterpret_cast<std::uintptr_t>(type) * 0x9E3779B97F4A7C15u) >> 60];
    for (const Answer& answer : row) {
        if (answer.type == type) return answer.fits ? reinterpret_cast<T*>(address + answer.offset) : nullptr;
    }
    auto* found = dynamic_cast<std::remove_const_t<T>*>(&component);
    const std::ptrdiff_t offset = found ? reinterpret_cast<char*>(found) - address : 0;
    row = {Answer{type, static_cast<std::int32_t>(offset), found != nullptr}, row[0], row[1], row[2]};
    return found;
}

} // namespace engine
