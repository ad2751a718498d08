#include "localserver/Call.h"

#include "engine/data/Numbers.h"
#include "engine/data/Utf8.h"

using namespace engine;

namespace localserver {
namespace {

constexpr std::size_t longestField = 8 * 1024; // bytes
constexpr std::size_t longestList = 1000;

/// The reader would round a fraction, and take texts and lists of any length.
bool Fits(const Json& value, const Type& type) {
    if (value.Count() > longestList) return false;
    switch (type.kind) {
    case TypeKind::Integer:
    case TypeKind::Enum: {
        double number = ParseNumber<double>(value.Text()).value_or(0);
        return number == std::floor(number);
    }
    case TypeKind::Text: return value.Text().size() <= longestField;
    case TypeKind::Holder: return Fits(value, type.element());
    case TypeKind::List:
        return std::ranges::all_of(value.Items(), [&](const Json& item) { return Fits(item, type.element()); });
    case TypeKind::Map:
    case TypeKind::Record:
        for (const auto& [key, member] : value.Fields()) {
            const Field* field = type.kind == TypeKind::Record ? type.Fields().FindKey(key) : nullptr;
            if (field && !Fits(member, *field->type)) return false;
            if (type.kind == TypeKind::Map && !Fits(member, type.element())) return false;
        }
        return true;
    default: return true;
    }
}

} // namespace

bool IsOneLine(std::string_view text) {
    while (!text.empty()) {
        char32_t letter = TakeUtf8(text);
        bool isControl = letter < 0x20 || (letter >= 0x7F && letter < 0xA0);
        bool isSeparator = letter == 0x2028 || letter == 0x2029; // of lines and paragraphs
        if (isControl || isSeparator || letter == replacementCharacter) return false;
    }
    return true;
}

void Call::Read(const Json& value, std::string_view name, const Type& type, void* into) {
    if (value.IsAbsent() || value.IsNull()) throw Refusal(fmt::format("{} is missing", name));
    try {
        if (Fits(value, type)) return ReadJson(value.Dump(), type, into);
    } catch (const JsonError&) {
    }
    throw Refusal(fmt::format("{} makes no sense", name));
}

std::string Call::RepeatNumber() const {
    const std::string* number = request.headers.Find("Idempotency-Key");
    return number ? *number : "";
}

std::string Call::Line(std::string_view key, std::size_t longest) const {
    auto text = Get<std::string>(key);
    if (text.empty() || text.size() > longest || !IsOneLine(text)) {
        throw Refusal(fmt::format("This {} can't be used", key));
    }
    return text;
}

std::int32_t Call::Number(std::size_t place) const {
    if (auto number = ParseNumber<std::int32_t>(places.at(place))) return *number;
    throw Refusal("There is no such thing", 404);
}

std::int32_t Call::Query(std::string_view name, std::int32_t otherwise) const {
    return ParseNumber<std::int32_t>(request.Query(name)).value_or(otherwise);
}

} // namespace localserver
