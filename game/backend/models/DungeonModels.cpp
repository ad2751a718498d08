#include "game/backend/models/DungeonModels.h"

#include "engine/data/Numbers.h"

namespace game {

void ExperienceGainTypeText::Read(engine::JsonReader& reader, ExperienceGainType& value) {
    value = ExperienceGainType::Undefined;
    if (reader.Peek() == engine::Json::Kind::Null) return reader.Skip();
    std::string text = reader.ReadText();
    for (ExperienceGainType type : engine::EnumValues<ExperienceGainType>()) {
        bool isMeant = text == engine::EnumName(type) || engine::ParseNumber<int>(text) == static_cast<int>(type);
        if (isMeant) value = type;
    }
}

void ExperienceGainTypeText::Write(engine::JsonWriter& writer, const ExperienceGainType& value) {
    writer.WriteText(engine::EnumName(value));
}

} // namespace game
