#pragma once
#include "engine/core/App.h"
#include "engine/data/Reflect.h"
#include "engine/draw/Color.h"

#include <functional>

namespace engine {

/// The app's own names for colours, which count before common ones; the theme of its screens gives them.
struct ColorNames {
    std::function<std::optional<Color>(std::string_view name)> find;
};
inline const PerApp<ColorNames> colorNames;

/// Colours as fields: written as "#RRGGBBAA"; also read from names, other texts that `Color::Parse` knows and
/// {"r":1,"g":0.5,"b":0,"a":1}.
template <>
struct FieldConverter<Color> {
    static void Read(JsonReader& reader, Color& value);
    static void Write(JsonWriter& writer, const Color& value);
};

} // namespace engine
