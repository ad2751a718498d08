#include "game/core/extensions/ExtensionString.h"

#include "engine/data/Pattern.h"
#include "engine/net/Http.h"

#include <algorithm>
#include <cctype>

namespace game {

std::string ExtensionString::PascalToSnake(std::string_view text) {
    std::string snake;
    for (std::size_t i = 0; i < text.size(); i++) {
        auto letter = static_cast<unsigned char>(text[i]);
        bool beginsNumber = std::isdigit(letter) && i > 0 && !std::isdigit(static_cast<unsigned char>(text[i - 1]));
        bool beginsWord = std::isupper(letter) || beginsNumber;
        if (beginsWord && i > 0 && text[i - 1] != '_') snake += '_';
        snake += static_cast<char>(std::tolower(letter));
    }
    return snake;
}

std::string ExtensionString::SnakeToPascal(std::string_view text) {
    static const engine::Pattern wordStarts(R"((^|_)([a-z\d]))");
    return wordStarts.Replace(text, R"(\U$2)");
}

std::string ExtensionString::PascalToSpace(std::string_view text) {
    static const engine::Pattern wordStarts("(?<=[a-z])[A-Z]");
    return wordStarts.Replace(text, " $0");
}

std::string ExtensionString::SpaceToPascal(std::string_view text) {
    static const engine::Pattern blanks(R"(\s+)");
    return blanks.Replace(text, "");
}

std::string ExtensionString::AddSpace(std::string_view text) {
    static const engine::Pattern wordStarts(R"((?<=\p{Ll})\p{Lu}|(?!\A)\p{Lu}(?>\p{Ll}))");
    return wordStarts.Replace(text, " $0");
}

std::string ExtensionString::ToTitleCase(std::string_view text) {
    static const engine::Pattern word(R"((\p{L})(\S*))");
    std::string_view first = text.substr(0, text.find(' '));
    if (first.empty()) return std::string(text);
    std::string title = word.Replace(first, R"(\U$1\L$2)");
    std::string result;
    for (std::size_t at = text.find(first); at != text.npos; at = text.find(first)) {
        result += text.substr(0, at);
        result += title;
        text.remove_prefix(at + first.size());
    }
    return result += text;
}

std::string ExtensionString::ToCamelCase(std::string_view text) {
    static const engine::Pattern wordStarts(R"((?<![\w'])\p{L})");
    return wordStarts.Replace(text, R"(\U$0)");
}

std::string ExtensionString::ToUpper(std::string_view text) {
    static const engine::Pattern words(R"(\p{L}+)");
    return words.Replace(text, R"(\U$0)");
}

static bool BeginsCharacter(char byte) {
    return (byte & 0xC0) != 0x80;
}

/// Where a character begins, counted from 0; the text's end when it has fewer.
static std::size_t PlaceOf(int character, std::string_view text) {
    for (std::size_t i = 0; i < text.size(); i++) {
        if (BeginsCharacter(text[i]) && character-- == 0) return i;
    }
    return text.size();
}

std::string ExtensionString::Right(std::string_view text, int count) {
    auto length = static_cast<int>(std::count_if(text.begin(), text.end(), BeginsCharacter));
    return std::string(text.substr(PlaceOf(std::max(length - count, 0), text)));
}

std::string ExtensionString::Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    std::size_t begin = text.find_first_not_of(blanks);
    return begin == text.npos ? "" : std::string(text.substr(begin, text.find_last_not_of(blanks) + 1 - begin));
}

std::string ExtensionString::Truncate(std::string_view text, int maxLength, std::string_view suffix) {
    std::size_t end = PlaceOf(maxLength, text);
    if (end == text.size()) return std::string(text);
    return fmt::format("{}{}", text.substr(0, end), suffix);
}

std::string ExtensionString::TruncateFloat(float number, int digits) {
    std::string exact = engine::FormatNumber(number, "0.##########");
    std::size_t point = std::min(exact.find('.'), exact.size());
    bool hasMore = exact.size() > point + 1 + digits;
    return hasMore ? engine::FormatNumber(number, fmt::format("F{}", digits)) : exact;
}

std::string ExtensionString::ToTime(std::int64_t seconds) {
    constexpr int day = 86400;
    if (seconds >= day) return fmt::format("{}d {}h", seconds / day, seconds % day / 3600);
    return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds % 3600 / 60, seconds % 60);
}

std::string ExtensionString::GetOrdinalNumber(int number) {
    switch (number) {
    case 1: return "ST";
    case 2: return "ND";
    case 3: return "RD";
    default: return "TH";
    }
}

std::string ExtensionString::SetHighlightString(const engine::FormatValue& value) {
    return engine::FormatText("<color=#44F7FC>{0}</color>", {value});
}

std::optional<std::map<std::string, std::string>> ExtensionString::ToParams(std::string_view url) {
    std::size_t start = url.find('?');
    if (start == url.npos) return std::nullopt;
    std::map<std::string, std::string> parameters;
    while (start < url.size()) {
        std::size_t end = std::min(url.find('&', start + 1), url.size());
        std::string_view field = url.substr(start + 1, end - start - 1);
        std::size_t equals = field.find('=');
        if (equals != field.npos) {
            std::string_view value = field.substr(equals + 1);
            parameters.try_emplace(engine::PercentDecode(field.substr(0, equals)),
                                   engine::PercentDecode(value.substr(0, value.find('='))));
        }
        start = end;
    }
    return parameters;
}

} // namespace game
