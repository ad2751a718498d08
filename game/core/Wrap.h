#pragma once
#include <fmt/format.h>
#include <functional>
#include <utility>

namespace game {

/// A value in an object of its own. Converts from and to the value, prints and hashes like it.
template <class T>
struct Wrap {
    T Value{};

    Wrap(T value) : Value(std::move(value)) {}
    operator const T&() const { return Value; }

    static void Assign(Wrap& target, T value) { target.Value = std::move(value); }
};

} // namespace game

template <class T>
struct std::hash<game::Wrap<T>> {
    std::size_t operator()(const game::Wrap<T>& wrap) const { return std::hash<T>()(wrap.Value); }
};

template <class T>
struct fmt::formatter<game::Wrap<T>> : fmt::formatter<T> {
    auto format(const game::Wrap<T>& wrap, auto& context) const {
        return fmt::formatter<T>::format(wrap.Value, context);
    }
};
