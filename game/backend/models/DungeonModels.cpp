/*
 * Converts between the texts in the server's JSON and the ids and enum values that the dungeon
 * models hold. The models name these converters with Using in their REFLECT lists.
 */
#include "game/backend/models/DungeonModels.h"

#include "engine/data/Numbers.h"

namespace game {

static int IdOf(const engine::Json& text) {
    // Text that is no number, such as "abc", becomes 0 instead of an error.
    return engine::ParseNumber<int>(text.Text()).value_or(0);
}

void ItemIdText::Read(engine::JsonReader& reader, int& id) {
    id = IdOf(reader.ReadDocument());
}

void ItemIdText::Write(engine::JsonWriter& writer, const int& id) {
    writer.WriteText(std::to_string(id));
}

void ItemIdTexts::Read(engine::JsonReader& reader, std::vector<int>& ids) {
    ids.clear();
    const engine::Json texts = reader.ReadDocument();
    // An odd entry is kept as 0 rather than dropped, so the ids after it keep their positions.
    for (const engine::Json& text : texts.Items()) ids.push_back(IdOf(text));
}

void ItemIdTexts::Write(engine::JsonWriter& writer, const std::vector<int>& ids) {
    writer.BeginList();
    for (int id : ids) ItemIdText::Write(writer, id);
    writer.EndList();
}

void ExperienceGainTypeText::Read(engine::JsonReader& reader, ExperienceGainType& value) {
    // Set before anything is read, so that null and unmatched text both end up here.
    value = ExperienceGainType::Undefined;
    if (reader.Peek() == engine::Json::Kind::Null) return reader.Skip();
    std::string text = reader.ReadText();
    for (ExperienceGainType type : engine::EnumValues<ExperienceGainType>()) {
        // Text that is no number parses to an empty result, which equals no type.
        bool isMeant = text == engine::EnumName(type) || engine::ParseNumber<int>(text) == static_cast<int>(type);
        if (isMeant) value = type;
    }
}

void ExperienceGainTypeText::Write(engine::JsonWriter& writer, const ExperienceGainType& value) {
    writer.WriteText(engine::EnumName(value));
}

} // namespace game
