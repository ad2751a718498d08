/*
 * Makes Rect, TextAlign and Face usable as reflected fields: the rectangle through its own
 * converter, the two enums through the names listed for them.
 */
#pragma once
#include "engine/data/Reflect.h"
#include "engine/data/Vectors.h"
#include "engine/draw/ColorFields.h"
#include "engine/draw/Rect.h"
#include "engine/draw/TextLayout.h"

namespace engine {

/// [x, y, width, height]
template <>
struct FieldConverter<Rect> {
    static void Read(JsonReader& reader, Rect& area);
    static void Write(JsonWriter& writer, const Rect& area);
};

REFLECT_NAMED_ENUM(TextAlign, Left, Center, Right)
REFLECT_NAMED_ENUM(Face, Medium, Bold, ExtraBold, Icons)

} // namespace engine
