#include "game/core/extensions/ExtensionClassProperties.h"

namespace game {

engine::Json::Members ExtensionClassProperties::Read(const engine::Type& type, const void* record, Selection admits) {
    engine::Json::Members values;
    for (const engine::Field& field : type.Fields()) {
        if (admits && !admits(field)) continue;
        std::string json;
        engine::WriteJson(json, *field.type, field.In(record));
        values[field.name] = engine::Json::Parse(json);
    }
    return values;
}

} // namespace game
