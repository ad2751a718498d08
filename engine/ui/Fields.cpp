#include "engine/ui/Fields.h"

#include "engine/core/App.h"
#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"
#include "engine/ui/Theme.h"

#include <cmath>

namespace engine {

void FieldConverter<Color>::Read(JsonReader& reader, Color& color) {
    if (reader.Peek() == Json::Kind::Object) {
        color.a = 1;
        std::string_view key;
        reader.BeginObject();
        while (reader.NextKey(key)) {
            std::size_t channel = std::string_view("rgba").find(key);
            float* channels[]{&color.r, &color.g, &color.b, &color.a};
            if (channel >= std::size(channels)) reader.Fail("a colour has only r, g, b and a");
            *channels[channel] = static_cast<float>(reader.ReadReal());
        }
        return;
    }
    std::string text = reader.ReadText();
    std::optional<Color> found;
    if (!text.starts_with('#')) found = theme->FindColor(text);
    if (!found) found = Color::Parse(text);
    if (!found) reader.Fail("this is no colour");
    color = *found;
}

void FieldConverter<Color>::Write(JsonWriter& writer, const Color& color) {
    auto byte = [](float share) { return std::lround(std::clamp(share, 0.0f, 1.0f) * 255); };
    std::string code = fmt::format("#{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b));
    if (byte(color.a) != 255) code += fmt::format("{:02X}", byte(color.a));
    writer.WriteText(code);
}

void FieldConverter<Rect>::Read(JsonReader& reader, Rect& area) {
    glm::vec4 value{area.x, area.y, area.width, area.height};
    reader.Read(value);
    area = {value.x, value.y, value.z, value.w};
}

void FieldConverter<Rect>::Write(JsonWriter& writer, const Rect& area) {
    writer.Write(std::vector{area.x, area.y, area.width, area.height});
}

} // namespace engine
