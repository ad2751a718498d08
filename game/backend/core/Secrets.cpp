/*
 * Finds secret values and e-mail addresses in a text and puts three asterisks in their place,
 * leaving the rest as it was. A single scan goes from name to name; a secret name that is followed
 * by a colon or an equals sign has its value measured by `ValueAt` and cut out. The result then
 * goes through `MaskEmailAddresses`. Nothing is parsed as JSON, so a quoted value that breaks off
 * is masked up to the end of the text.
 */
#include "game/backend/core/Secrets.h"

#include "engine/data/Letters.h"

#include <algorithm>
#include <array>
#include <cctype>

namespace game {
namespace {

// Compared with the whole lowered name, so entries must be lower case, and `key` doesn't match
// `monkey`.
constexpr std::array<std::string_view, 8> secretNames = {
    "authorization", "zumbo-game-api-key", "guest_id", "api_key", "key", "code", "receipt", "hash"};
constexpr std::array<std::string_view, 2> secretParts = {"password", "token"}; // anywhere in a name

bool IsNameLetter(char c) {
    // `isalnum` is undefined for the negative values that a plain `char` may hold. The hyphen
    // keeps a name like `zumbo-game-api-key` in one piece.
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '-';
}

bool IsSecret(std::string_view name) {
    std::string lower = engine::ToLower(name);
    return std::find(secretNames.begin(), secretNames.end(), lower) != secretNames.end() ||
           std::any_of(secretParts.begin(), secretParts.end(),
                       [&](std::string_view part) { return lower.find(part) != lower.npos; });
}

std::size_t Skip(std::string_view text, std::size_t at, std::string_view letters) {
    return std::min(text.find_first_not_of(letters, at), text.size());
}

/// The place of the quote that ends a text. Within a text in a text, quotes and their backslashes are escaped once
/// more.
std::size_t EndOfQuoted(std::string_view text, std::size_t start, std::size_t backslashes) {
    std::size_t before = 0;
    for (std::size_t at = start; at < text.size(); at++) {
        // After an opening quote with one backslash, a quote behind 1 backslash ends the text (1 %
        // 4 is 1), while one behind 3 belongs to it. A quote with fewer backslashes than the
        // opening one ends it too.
        bool isEnd = text[at] == '"' && (before < backslashes || before % (2 * backslashes + 2) == backslashes);
        if (isEnd) return at - std::min(before, backslashes);
        before = text[at] == '\\' ? before + 1 : 0;
    }
    return text.size();
}

/// Where the value at `at` begins and ends, without its quotes.
std::pair<std::size_t, std::size_t> ValueAt(std::string_view text, std::size_t at, char separator) {
    std::size_t start = Skip(text, at, "\\");
    if (start < text.size() && text[start] == '"') return {start + 1, EndOfQuoted(text, start + 1, start - at)};
    if (start < text.size() && text[start] == '[') return {start + 1, std::min(text.find(']', start), text.size())};
    // A space ends a value only after an equals sign, because a header such as `Authorization:
    // Bearer abc` has one within its value.
    std::string_view ends = separator == '=' ? "&\" \r\n" : ",}]\"\r\n";
    return {at, std::min(text.find_first_of(ends, at), text.size())};
}

std::string MaskEmailAddresses(std::string text) {
    auto isLocal = [](char c) {
        return IsNameLetter(c) || (c & 0x80) || c == '.' || c == '+' || c == '%' || c == '\'';
    };
    auto isDomain = [](char c) { return IsNameLetter(c) || (c & 0x80) || c == '.'; };
    for (std::string_view sign : {"@", "%40"}) {
        for (std::size_t at = text.find(sign); at != text.npos; at = text.find(sign, at + 1)) {
            std::size_t start = at, end = at + sign.size();
            while (start > 0 && isLocal(text[start - 1])) start--;
            while (end < text.size() && isDomain(text[end])) end++;
            if (start == at || text.find('.', at) >= end) continue;
            text.replace(start, end - start, "***");
            at = start;
        }
    }
    return text;
}

} // namespace

std::string MaskSecrets(std::string_view text) {
    std::string masked;
    std::size_t copied = 0;
    for (std::size_t at = 0; at < text.size();) {
        std::size_t start = at;
        while (at < text.size() && IsNameLetter(text[at])) at++;
        if (at == start) {
            at++;
            continue;
        }
        std::string_view name = text.substr(start, at - start);
        std::size_t separator = Skip(text, at, "\\\" ");
        bool isNamed = separator < text.size() && (text[separator] == ':' || text[separator] == '=');
        if (!isNamed || !IsSecret(name)) continue;

        auto [valueStart, valueEnd] = ValueAt(text, Skip(text, separator + 1, " "), text[separator]);
        bool isNothing = valueStart == valueEnd || text[valueStart] == '{' || text.substr(valueStart, 4) == "null";
        // `at` still stands right behind the name, so the scan goes on inside the value.
        if (isNothing) continue; // the members of an object are judged by their own names
        masked += text.substr(copied, valueStart - copied);
        masked += "***";
        at = copied = valueEnd;
    }
    masked += text.substr(copied);
    return MaskEmailAddresses(std::move(masked));
}

} // namespace game
