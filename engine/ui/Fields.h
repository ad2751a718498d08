#pragma once
#include "engine/data/Reflect.h"
#include "engine/data/Vectors.h"
#include "engine/draw/Color.h"
#include "engine/draw/Rect.h"
#include "engine/draw/Text.h"

namespace engine {

/// Colours as fields: a name of the theme ("gold"), a code ("#FFC93C", "#FFC93C80"), or {"r": 1, "g": 0.5, "b": 0}.
template <>
struct FieldConverter<Color> {
    static void Read(JsonReader& reader, Color& color);
    static void Write(JsonWriter& writer, const Color& color);
};

/// [x, y, width, height]
template <>
struct FieldConverter<Rect> {
    static void Read(JsonReader& reader, Rect& area);
    static void Write(JsonWriter& writer, const Rect& area);
};

REFLECT_NAMED_ENUM(TextAlign, Left, Center, Right)
REFLECT_NAMED_ENUM(Face, Medium, Bold, ExtraBold, Icons)

} // namespace engine
