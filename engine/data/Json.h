#pragma once
#include "engine/data/OrderedMap.h"
#include "engine/data/Reflect.h"
#include <concepts>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

class Json;

struct JsonStyle {
    int indent = 0;         // spaces per level; 0 writes everything on one line
    bool enumNames = false; // enumerations by name instead of by number, where a field states nothing else
};

struct JsonReadOptions {
    /// Values behind pointers and optionals that are present are changed where they are, instead of being replaced by
    /// new ones, so that others who hold them see the change.
    bool inPlace = false;
    /// Leaves null out of lists of pointers, so that who walks them never meets an empty one.
    bool dropNullItems = false;
    /// For converters of field types that need to know more (see JsonReader.h).
    void* context = nullptr;
    /// Told of every key that a record has no field for: mistakes in files that people write.
    void (*onUnknownKey)(JsonReader& reader, const Type& record, std::string_view key) = nullptr;
};

/// Text that is no JSON, or JSON that does not fit what it is read into.
/// The message names the place ("items[3].title, line 1 column 90") but never a value: answers can hold secrets.
class JsonError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// Fills any value whose type has a table, without building a document: records, lists, maps, plain values.
/// Unknown keys are ignored, absent keys leave their field as it is, and null empties texts, lists, pointers and
/// records. Numbers are also read from text and the reverse.
void ReadJson(std::string_view text, const Type& type, void* value, const JsonReadOptions& options = {});
template <class T>
void ReadJson(std::string_view text, T& value, const JsonReadOptions& options = {}) {
    ReadJson(text, TypeOf<T>(), &value, options);
}
template <class T>
T FromJson(std::string_view text, const JsonReadOptions& options = {}) {
    T value{};
    ReadJson(text, TypeOf<T>(), &value, options);
    return value;
}

/// Appends the value to the text.
void WriteJson(std::string& text, const Type& type, const void* value, const JsonStyle& style = {});
template <class T>
std::string ToJson(const T& value, const JsonStyle& style = {}) {
    std::string text;
    WriteJson(text, TypeOf<T>(), &value, style);
    return text;
}

/// A JSON document, or any part of one, that is changed and passed on freely. Keeps the order of keys and the digits of
/// numbers. An absent value (nothing there) and null are different things.
///
///     Json body = Json::Object({{"box_id", 12}, {"amount", 3}});
///     Json answer = Json::Parse(text);
///     if (answer["error"].IsAbsent()) rewards = answer.Select("data.rewards").To<std::vector<Reward>>();
class Json {
public:
    enum class Kind { Absent, Null, Bool, Number, Text, List, Object };
    using List = std::vector<Json>;
    using Members = OrderedMap<std::string, Json>;

    Json();
    Json(std::nullptr_t);
    Json(std::string text);
    Json(std::string_view text) : Json(std::string(text)) {}
    Json(const char* text) : Json(std::string(text)) {}
    Json(std::same_as<bool> auto value) : value(value) {}
    template <std::integral N>
        requires(!std::same_as<N, bool>)
    Json(N number) : Json(Number{std::to_string(number)}) {}
    Json(float number);
    Json(double number);
    Json(List list);
    Json(Members members);
    Json(const Json&);
    Json(Json&&) noexcept;
    Json& operator=(const Json&);
    Json& operator=(Json&&) noexcept;
    ~Json();

    static Json Object(std::initializer_list<std::pair<std::string_view, Json>> members = {});
    static Json Array(std::initializer_list<Json> items = {});

    static Json Parse(std::string_view text);
    /// Appends to the text; an absent value counts as null.
    void Write(std::string& text, const JsonStyle& style = {}) const;
    std::string Dump(const JsonStyle& style = {}) const;

    template <class T>
    static Json From(const T& value, const JsonStyle& style = {}) {
        return Parse(ToJson(value, style));
    }
    /// Converts to any type with a table; an absent value gives a fresh one.
    template <class T>
    T To(const JsonReadOptions& options = {}) const {
        return IsAbsent() ? T{} : FromJson<T>(Dump(), options);
    }

    Kind GetKind() const { return static_cast<Kind>(value.index()); }
    bool IsAbsent() const { return GetKind() == Kind::Absent; }
    bool IsNull() const { return GetKind() == Kind::Null; }
    bool IsObject() const { return GetKind() == Kind::Object; }
    bool IsList() const { return GetKind() == Kind::List; }

    /// The value as people read it: texts without quotes, numbers in their digits, true and false, nothing for null and
    /// absent, lists and objects as JSON.
    std::string Text() const;

    /// Items of a list or object, 0 for everything else.
    std::size_t Count() const;

    /// Parts that do not exist are absent, not errors; so look-ups can be chained.
    const Json& operator[](std::string_view key) const;
    const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    const Json& operator[](std::size_t index) const;
    const Json& operator[](int index) const { return (*this)[static_cast<std::size_t>(index)]; }
    /// By dotted path: "data.rewards[0].id". The empty path is the value itself.
    const Json& Select(std::string_view path) const;

    /// For walking and changing. Something that is no list or object becomes an empty one first.
    List& Items();
    Members& Fields();
    const List& Items() const;
    const Members& Fields() const;
    void Set(std::string_view key, Json value) { Fields()[key] = std::move(value); }
    void Add(Json item) { Items().push_back(std::move(item)); }

    /// Numbers are the same when their digits are, objects when their keys stand in the same order.
    bool operator==(const Json& other) const;

private:
    struct Null {
        bool operator==(const Null&) const = default;
    };
    struct Number {
        std::string digits;
        bool operator==(const Number&) const = default;
    };
    friend class JsonReader;

    explicit Json(Number number);

    std::variant<std::monostate, Null, bool, Number, std::string, List, Members> value; // in the order of Kind
};

template <>
struct FieldConverter<Json> {
    static void Read(JsonReader& reader, Json& value);
    static void Write(JsonWriter& writer, const Json& value);
};

} // namespace engine
