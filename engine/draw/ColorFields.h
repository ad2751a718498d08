#pragma once
#include "engine/data/Reflect.h"
#include "engine/draw/Color.h"

namespace engine {

/// Colours as fields: written as "#RRGGBBAA"; also read from names, other texts that `Color::Parse` knows and
/// {"r":1,"g":0.5,"b":0,"a":1}.
template <>
struct FieldConverter<Color> {
    static void Read(JsonReader& reader, Color& value);
    static void Write(JsonWriter& writer, const Color& value);
};

} // namespace engine
