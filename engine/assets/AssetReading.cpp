/*
 * Fills a record from a JSON object by its reflected fields and reports unknown keys with file and
 * place, without giving up on the rest.
 */
#include "engine/assets/AssetReading.h"

#include "engine/core/Faults.h"
#include "engine/data/JsonReader.h"

namespace engine {

// The options point to this object, so it has to outlive the reader that uses them.
JsonReadOptions AssetReading::Options() {
    return {.context = this, .onUnknownKey = [](JsonReader& reader, const Type& record, std::string_view key) {
                reader.Context<AssetReading>().Report(reader, fmt::format("{} has no field '{}'", record.name, key));
            }};
}

void AssetReading::ReadFields(JsonReader& reader, const Type& type, void* record, std::string_view ownKey) {
    const FieldList& fields = type.Fields();
    std::string_view key;
    reader.BeginObject();
    while (reader.NextKey(key)) {
        if (const Field* field = fields.FindKey(key)) {
            reader.Read(*field->type, field->In(record));
            continue;
        }
        if (key != ownKey) {
            reader.Context<AssetReading>().Report(reader, fmt::format("{} has no field '{}'", type.name, key));
        }
        // The value has to be passed over for the caller's own key too, or the reader would not
        // stand at the next key.
        reader.Skip();
    }
}

void AssetReading::Report(const JsonReader& reader, std::string_view mistake) const {
    Faults::Report("{}: {} ({})", file, mistake, reader.Place());
}

} // namespace engine
