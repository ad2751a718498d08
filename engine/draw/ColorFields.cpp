/*
 * Converts colours to and from JSON: a text is looked up among the app's names and then parsed, an
 * object is read share by share, and writing gives eight hex digits.
 */
#include "engine/draw/ColorFields.h"

#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"
#include "engine/draw/ColorNames.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace engine {

void FieldConverter<Color>::Read(JsonReader& reader, Color& value) {
    if (reader.Peek() == Json::Kind::Text) {
        std::string text = reader.ReadText();
        std::optional<Color> color;
        // An app without names leaves `find` empty, and calling an empty function would throw.
        if (!text.starts_with('#') && colorNames->find) color = colorNames->find(text);
        if (!color) color = Color::Parse(text);
        if (!color) reader.Fail("'" + text + "' is no colour");
        value = *color;
        return;
    }
    // Keys that the object leaves out keep the defaults of `Color`, not what `value` held before.
    value = {};
    std::string_view key;
    reader.BeginObject();
    while (reader.NextKey(key)) {
        float* share = key == "r" ? &value.r : key == "g" ? &value.g : key == "b" ? &value.b : &value.a;
        if (key != "r" && key != "g" && key != "b" && key != "a") {
            reader.Skip();
        } else {
            reader.Read(*share);
        }
    }
}

void FieldConverter<Color>::Write(JsonWriter& writer, const Color& value) {
    // Clamped before rounding, so that a share fits two digits: 0.5 becomes 127.5, then 128,
    // written "80".
    auto byte = [](float share) { return static_cast<int>(std::lround(std::clamp(share, 0.0f, 1.0f) * 255)); };
    writer.WriteText(
        fmt::format("#{:02X}{:02X}{:02X}{:02X}", byte(value.r), byte(value.g), byte(value.b), byte(value.a)));
}

} // namespace engine
