#pragma once
#include <type_traits>

namespace game {

/// Says beside an enumeration that its values combine:
///
///     template <>
///     inline constexpr bool isFlags<TargetFilter> = true;
template <class E>
inline constexpr bool isFlags = false;

template <class E>
concept Flags = std::is_enum_v<E> && isFlags<E>;

template <Flags E>
constexpr E operator|(E a, E b) {
    return static_cast<E>(static_cast<std::underlying_type_t<E>>(a) | static_cast<std::underlying_type_t<E>>(b));
}

/// Whether any of `wanted` is set.
template <Flags E>
constexpr bool Has(E flags, E wanted) {
    return (static_cast<std::underlying_type_t<E>>(flags) & static_cast<std::underlying_type_t<E>>(wanted)) != 0;
}

} // namespace game
