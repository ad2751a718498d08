/*
 * Holds a JSON document as a tree of variants, with parsing, writing, look-up and comparison. Text
 * comes in through a JsonReader and goes out through one recursive function that Write, Dump and
 * the field converter share. Look-ups use the const Items and Fields, which offer an empty
 * container when the kind is wrong, and a miss ends at one shared absent value. The non-const
 * versions replace a value of the wrong kind instead.
 */
#include "engine/data/Json.h"
#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"
#include <charconv>

namespace engine {

Json::Json() = default;
Json::Json(std::nullptr_t) : value(Null()) {}
Json::Json(std::string text) : value(std::move(text)) {}
// Not forwarded to the double constructor: widened, 0.1f would become 0.10000000149 and so on, and
// the digits are what is kept.
Json::Json(float number) : Json(Parse(ToJson(number))) {}
Json::Json(double number) : Json(Parse(ToJson(number))) {}
Json::Json(List list) : value(std::move(list)) {}
Json::Json(Members members) : value(std::move(members)) {}
Json::Json(Number number) : value(std::move(number)) {}
Json::Json(const Json&) = default;
Json::Json(Json&&) noexcept = default;
Json& Json::operator=(const Json&) = default;
Json& Json::operator=(Json&&) noexcept = default;
Json::~Json() = default;

Json Json::Object(std::initializer_list<std::pair<std::string_view, Json>> members) {
    Members object;
    for (const auto& [key, value] : members) object[key] = value;
    return object;
}

Json Json::Array(std::initializer_list<Json> items) {
    return List(items);
}

Json Json::Parse(std::string_view text) {
    JsonReader reader(text);
    Json document = reader.ReadDocument();
    reader.End();
    return document;
}

static void WriteValue(JsonWriter& writer, const Json& json) {
    switch (json.GetKind()) {
    case Json::Kind::Absent:
    case Json::Kind::Null: writer.WriteNull(); break;
    case Json::Kind::Bool:
    // Text() of these is valid JSON already; writing it raw adds no quotes and leaves the digits
    // as they were read.
    case Json::Kind::Number: writer.WriteRaw(json.Text()); break;
    case Json::Kind::Text: writer.WriteText(json.Text()); break;
    case Json::Kind::List:
        writer.BeginList();
        for (const Json& item : json.Items()) WriteValue(writer, item);
        writer.EndList();
        break;
    case Json::Kind::Object:
        writer.BeginObject();
        for (const auto& [key, member] : json.Fields()) {
            writer.WriteKey(key);
            WriteValue(writer, member);
        }
        writer.EndObject();
        break;
    }
}

void Json::Write(std::string& text, const JsonStyle& style) const {
    JsonWriter writer(text, style);
    WriteValue(writer, *this);
}

std::string Json::Dump(const JsonStyle& style) const {
    std::string text;
    Write(text, style);
    return text;
}

std::string Json::Text() const {
    switch (GetKind()) {
    case Kind::Absent:
    case Kind::Null: return "";
    case Kind::Bool: return std::get<bool>(value) ? "true" : "false";
    case Kind::Number: return std::get<Number>(value).digits;
    case Kind::Text: return std::get<std::string>(value);
    // Only lists and objects get here. Dump calls back into Text() just for simpler kinds, so the
    // two don't recurse forever.
    default: return Dump();
    }
}

std::size_t Json::Count() const {
    if (IsList()) return Items().size();
    return Fields().size();
}

// Looking up a part of this value gives this value again, which lets chained look-ups run past a
// miss.
static const Json absent;

const Json& Json::operator[](std::string_view key) const {
    const Members& members = Fields();
    auto member = members.find(key);
    return member == members.end() ? absent : member->second;
}

const Json& Json::operator[](std::size_t index) const {
    const List& list = Items();
    // A negative int index arrives here as a huge number and is therefore absent.
    return index < list.size() ? list[index] : absent;
}

// "rewards[0].id" is taken apart as the key "rewards", the index 0, a dropped dot and the key
// "id".
const Json& Json::Select(std::string_view path) const {
    const Json* part = this;
    while (!path.empty()) {
        if (path[0] == '[') {
            std::size_t index = 0;
            const char* end = path.data() + path.size();
            auto [behind, error] = std::from_chars(path.data() + 1, end, index);
            // "[x]", "[-1]" and an unclosed "[1" are absent. The end must be tested before
            // `behind` is read.
            if (error != std::errc() || behind == end || *behind != ']') return absent;
            part = &(*part)[index];
            path.remove_prefix(static_cast<std::size_t>(behind + 1 - path.data()));
        } else {
            // The length is 0 only in front of a dot, as in "a..b", which looks up an empty key.
            // The dot is removed below, so the loop still moves on.
            std::size_t length = std::min(path.find_first_of(".["), path.size());
            part = &(*part)[path.substr(0, length)];
            path.remove_prefix(length);
        }
        if (path.starts_with('.')) path.remove_prefix(1);
    }
    return *part;
}

// Calling this on an object or text discards its content, even if the caller only wants to read;
// use a const reference for that.
Json::List& Json::Items() {
    if (!IsList()) value = List();
    return std::get<List>(value);
}

Json::Members& Json::Fields() {
    if (!IsObject()) value = Members();
    return std::get<Members>(value);
}

const Json::List& Json::Items() const {
    static const List none;
    return IsList() ? std::get<List>(value) : none;
}

const Json::Members& Json::Fields() const {
    static const Members none;
    return IsObject() ? std::get<Members>(value) : none;
}

bool Json::operator==(const Json& other) const {
    return value == other.value;
}

void FieldConverter<Json>::Read(JsonReader& reader, Json& value) {
    value = reader.ReadDocument();
}

void FieldConverter<Json>::Write(JsonWriter& writer, const Json& value) {
    WriteValue(writer, value);
}

} // namespace engine
