/*
 * Reads and writes a Rect as four numbers in the order x, y, width, height, which both directions
 * must share for saved data to load again.
 */
#include "engine/ui/Fields.h"

#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"

namespace engine {

void FieldConverter<Rect>::Read(JsonReader& reader, Rect& area) {
    glm::vec4 value{area.x, area.y, area.width, area.height};
    reader.Read(value);
    area = {value.x, value.y, value.z, value.w};
}

void FieldConverter<Rect>::Write(JsonWriter& writer, const Rect& area) {
    writer.Write(std::vector{area.x, area.y, area.width, area.height});
}

} // namespace engine
