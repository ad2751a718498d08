#pragma once
#include "engine/data/TextFormat.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace game {

/// Names turned into keys and labels, and texts made fit to be shown.
class ExtensionString {
public:
    static std::string PascalToSnake(std::string_view text); // EventPack7days: event_pack_7days
    static std::string SnakeToPascal(std::string_view text); // event_pack: EventPack
    static std::string PascalToSpace(std::string_view text); // EventPack: Event Pack
    static std::string SpaceToPascal(std::string_view text); // Event Pack: EventPack
    static std::string AddSpace(std::string_view text);      // MyPVPArena: My PVP Arena
    /// Each occurrence of the first word gets a capital and small letters.
    static std::string ToTitleCase(std::string_view text);
    /// Each word gets a capital.
    static std::string ToCamelCase(std::string_view text);
    static std::string ToUpper(std::string_view text);

    /// Without the white space at both ends.
    static std::string Trim(std::string_view text);
    /// The last characters.
    static std::string Right(std::string_view text, int count);
    static std::string Truncate(std::string_view text, int maxLength, std::string_view suffix = "…");
    /// With so many decimals at most, the last one rounded.
    static std::string TruncateFloat(float number, int digits = 2);

    /// Time left, as all screens show it: 23:59:59, and from one day on 1d 4h.
    static std::string ToTime(std::int64_t seconds);
    static std::string GetOrdinalNumber(int number);
    static std::string SetHighlightString(const engine::FormatValue& value);

    /// The query of an address, decoded; of several fields of one name the first counts. A value ends at an equals sign
    /// that isn't encoded. None when there is no query.
    static std::optional<std::map<std::string, std::string>> ToParams(std::string_view url);
};

} // namespace game
