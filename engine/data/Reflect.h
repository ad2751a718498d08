#pragma once
#include "engine/data/ReflectMacros.h"
#include <atomic>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <unordered_map>
#include <vector>

/// Type tables: one line inside a struct makes it readable and writable as JSON, fillable from tables and text,
/// copied and compared by field name.
///
///     struct Mail {
///         int id = 0;
///         std::string title;
///         std::optional<std::string> body;
///         std::vector<Item> items;
///         DateTime sentAt;
///         REFLECT(Mail, id, title, body, items, (sentAt, Key{"created_at"}, Optional))
///     };
///     struct BossMail : Mail {
///         int damage = 0;
///         REFLECT_DERIVED(BossMail, Mail, damage)
///     };
///     enum class MailKind { Text, Gift, Parcel = Gift };
///     REFLECT_ENUM(MailKind, Text, Gift, (Parcel, Alias{"parcel_v1"}))   // at namespace scope, behind the enumeration
///
/// Options of a field, in brackets behind its name:
///     Key{"k"}        another key than the field's name
///     Alias{"k"}      a further key accepted when reading (up to three)
///     NotWritten      read, never written
///     NotRead         written, never read
///     Optional        not written while empty: null, "", an empty list or map, a converted type's fresh value
///     NullWhenEmpty   an empty text, list or map is written as null
///     AsName, AsNumber  how an enumeration is written; numbers unless told otherwise. Both are always read
///     Using<C>        C::Read and C::Write convert this field (see FieldConverter)
///
/// Field types: bool, integers, float, double, std::string, enumerations and records with a table, std::optional,
/// std::vector, std::shared_ptr, std::unique_ptr, std::map, std::unordered_map, OrderedMap, Json, DateTime, and
/// whatever has a FieldConverter.
#define REFLECT(T, ...) ENGINE_REFLECT(T, nullptr, nullptr, __VA_ARGS__)
#define REFLECT_DERIVED(T, Base, ...)                                                                                  \
    ENGINE_REFLECT(T, &::engine::TypeOf<Base>, (&::engine::detail::BaseOffset<T, Base>), __VA_ARGS__)

#define REFLECT_ENUM(E, ...) ENGINE_ENUM(E, false, __VA_ARGS__)
/// The same for an enumeration that JSON shows by name.
#define REFLECT_NAMED_ENUM(E, ...) ENGINE_ENUM(E, true, __VA_ARGS__)

#define ENGINE_ENUM(E, enumNames, ...)                                                                                 \
    inline const ::engine::Type& ReflectedEnum(E) {                                                                    \
        static constexpr ::engine::FieldEntry values[] = {                                                             \
            ENGINE_EACH(ENGINE_VALUE, ENGINE_VALUE_OPTIONS, E, __VA_ARGS__){}};                                        \
        static constinit const ::engine::Type type = ::engine::detail::EnumType<E>(#E, values, enumNames);             \
        return type;                                                                                                   \
    }

namespace engine {

class JsonReader;
class JsonWriter;
class FieldList;
template <class K, class V>
class OrderedMap;
struct Type;
using TypeGetter = const Type& (*)();

/// The table of a type. Asking for it costs nothing; a type without a table does not compile.
template <class T>
const Type& TypeOf();

/// How a type without a table of its own is read and written. Specialise it with
///     static void Read(JsonReader& reader, T& value);
///     static void Write(JsonWriter& writer, const T& value);
/// JsonReader::Context hands it what the caller of the reading wanted it to know.
template <class T>
struct FieldConverter;

namespace detail {
template <class Converter>
const Type& ConverterType();
}

template <>
struct FieldConverter<std::vector<bool>> {
    static void Read(JsonReader& reader, std::vector<bool>& flags);
    static void Write(JsonWriter& writer, const std::vector<bool>& flags);
};

struct FieldOption {
    enum class Kind : std::uint8_t { Key, Alias, Type, Flag };
    Kind kind;
    std::uint8_t flag = 0;
    const char* text = nullptr;
    TypeGetter type = nullptr;
};

namespace option {
enum Flag : std::uint8_t { notWritten = 1, notRead = 2, omitEmpty = 4, nullWhenEmpty = 8, asName = 16, asNumber = 32 };

struct Key : FieldOption {
    constexpr Key(const char* key) : FieldOption{.kind = Kind::Key, .text = key} {}
};
struct Alias : FieldOption {
    constexpr Alias(const char* key) : FieldOption{.kind = Kind::Alias, .text = key} {}
};
inline constexpr FieldOption NotWritten{.kind = FieldOption::Kind::Flag, .flag = notWritten};
inline constexpr FieldOption NotRead{.kind = FieldOption::Kind::Flag, .flag = notRead};
inline constexpr FieldOption Optional{.kind = FieldOption::Kind::Flag, .flag = omitEmpty};
inline constexpr FieldOption NullWhenEmpty{.kind = FieldOption::Kind::Flag, .flag = nullWhenEmpty};
inline constexpr FieldOption AsName{.kind = FieldOption::Kind::Flag, .flag = asName};
inline constexpr FieldOption AsNumber{.kind = FieldOption::Kind::Flag, .flag = asNumber};
template <class Converter>
inline constexpr FieldOption Using{.kind = FieldOption::Kind::Type, .type = &detail::ConverterType<Converter>};
} // namespace option

/// One line of a table as the macros write it down: a field with its place, or an enumeration's name with its value.
struct FieldEntry {
    static constexpr int maxAliases = 3;

    const char* name = nullptr;
    std::int64_t place = 0;
    TypeGetter type = nullptr;
    const char* key = nullptr;
    const char* aliases[maxAliases] = {};
    std::uint8_t flags = 0;

    constexpr FieldEntry() = default;
    constexpr FieldEntry(const char* name, std::int64_t place, TypeGetter type)
        : name(name), place(place), type(type) {}
    constexpr FieldEntry(const char* name, std::int64_t place, TypeGetter type,
                         std::initializer_list<FieldOption> options)
        : name(name), place(place), type(type) {
        int aliasCount = 0;
        for (const FieldOption& option : options) {
            if (option.kind == FieldOption::Kind::Key) key = option.text;
            if (option.kind == FieldOption::Kind::Alias) aliases[aliasCount++] = option.text;
            if (option.kind == FieldOption::Kind::Type) this->type = option.type;
            flags |= option.flag;
        }
    }
};

enum class TypeKind : std::uint8_t {
    Bool,
    Integer, // of any width
    Real,    // float and double
    Text,
    Enum,
    Record,
    Holder, // of one value or none: std::optional, std::shared_ptr, std::unique_ptr
    List,
    Map,
    Custom, // has a FieldConverter
};

struct HolderAccess {
    void* (*get)(void* holder); // none when empty
    void* (*make)(void* holder);
    void (*reset)(void* holder);
    void (*share)(void* to, const void* from) = nullptr; // both then hold the same value; only std::shared_ptr can
};

struct ListAccess {
    void (*clear)(void* list);
    void* (*append)(void* list);
    std::size_t (*count)(const void* list);
    void* (*at)(void* list, std::size_t index);
};

struct MapAccess {
    void (*clear)(void* map);
    std::size_t (*count)(const void* map);
    void* (*insert)(void* map, const void* key);
    void* (*find)(void* map, const void* key); // none when absent
    void (*walk)(void* map, void* context, void (*visit)(void* context, const void* key, void* value));
};

struct CustomAccess {
    void (*read)(JsonReader& reader, void* value);
    void (*write)(JsonWriter& writer, const void* value);
    void (*copy)(void* to, const void* from);
    bool (*equal)(const void* a, const void* b);
    bool (*isEmpty)(const void* value);
};

/// What is known of a type while the program runs. Lives for the process.
struct Type {
    std::string_view name;
    TypeKind kind;
    bool isSigned = false;
    std::uint32_t size = 0;
    bool enumNames = false;                       // an enumeration that is written by name
    void (*renew)(void* value) = nullptr;         // replaces a record or converted value by a fresh one
    bool (*isExact)(const void* value) = nullptr; // of classes: whether the object is of this very type
    TypeGetter element = nullptr;                 // of holders, lists and maps
    TypeGetter key = nullptr;                     // of maps
    const HolderAccess* holder = nullptr;
    const ListAccess* list = nullptr;
    const MapAccess* map = nullptr;
    const CustomAccess* custom = nullptr;

    TypeGetter base = nullptr;
    std::size_t (*baseOffset)() = nullptr;
    const FieldEntry* entries = nullptr; // of records and enumerations, up to one without a name
    mutable std::atomic<const FieldList*> fieldList{nullptr};

    /// All fields of a record, those of its bases first. Made at the first call.
    const FieldList& Fields() const;
};

/// A field of a record, ready for use.
struct Field {
    std::string_view name;
    std::string_view key; // in JSON
    const Type* type;
    std::size_t offset; // from the record's start, also for fields of a base
    std::uint8_t flags;
    const FieldEntry* entry;

    void* In(void* record) const { return static_cast<char*>(record) + offset; }
    const void* In(const void* record) const { return static_cast<const char*>(record) + offset; }
    bool Has(option::Flag flag) const { return flags & flag; }
};

/// The fields of one record type in order, found by name or by key.
class FieldList {
public:
    explicit FieldList(const Type& record);

    auto begin() const { return fields.begin(); }
    auto end() const { return fields.end(); }
    std::size_t size() const { return fields.size(); }
    const Field& operator[](std::size_t index) const { return fields[index]; }

    /// By the name in the code; none when there is no such field.
    const Field* Find(std::string_view name) const;

    /// By JSON key or alias: the exact one, else one that differs in letter case only.
    const Field* FindKey(std::string_view key) const;

private:
    struct Slot {
        std::string_view key;
        const Field* field = nullptr;
    };

    void AddEntries(const Type& record, std::size_t offset);
    template <class Visit>
    void ForEachKey(Visit visit) const;
    void AddKey(std::string_view key, const Field& field);

    std::vector<Field> fields;
    std::vector<Slot> slots; // open addressing over keys without regard to case
};

/// The name of an enumeration's value; empty when it has none. Of several names the first listed counts.
std::string_view EnumName(const Type& type, std::int64_t value);
/// The value behind a name or alias: the exact one, else one that differs in letter case only.
std::optional<std::int64_t> EnumValue(const Type& type, std::string_view name);

template <class E>
std::string_view EnumName(E value) {
    return EnumName(TypeOf<E>(), static_cast<std::int64_t>(value));
}
template <class E>
std::optional<E> EnumFromName(std::string_view name) {
    auto value = EnumValue(TypeOf<E>(), name);
    return value ? std::optional<E>(static_cast<E>(*value)) : std::nullopt;
}
/// All listed values in order, those with several names once for each.
template <class E>
std::vector<E> EnumValues() {
    std::vector<E> values;
    for (const FieldEntry* entry = TypeOf<E>().entries; entry->name; entry++) {
        values.push_back(static_cast<E>(entry->place));
    }
    return values;
}

/// Integers and enumerations of any width.
std::int64_t GetInteger(const Type& type, const void* value);
void SetInteger(const Type& type, void* value, std::int64_t number);
bool FitsInteger(const Type& type, std::int64_t number);

} // namespace engine

#include "engine/data/TypeMakers.h"

namespace engine {

template <class T>
const Type& TypeOf() {
    if constexpr (std::is_enum_v<T>) {
        return ReflectedEnum(T{});
    } else if constexpr (requires { typename T::ReflectedSelf; }) {
        static_assert(std::is_same_v<typename T::ReflectedSelf, T>,
                      "a record that derives from another needs a table of its own: REFLECT_DERIVED");
        return T::ReflectedType();
    } else {
        return detail::TypeMaker<T>::type;
    }
}

template <>
const Type& TypeOf<bool>();
template <>
const Type& TypeOf<char>();
template <>
const Type& TypeOf<signed char>();
template <>
const Type& TypeOf<unsigned char>();
template <>
const Type& TypeOf<short>();
template <>
const Type& TypeOf<unsigned short>();
template <>
const Type& TypeOf<int>();
template <>
const Type& TypeOf<unsigned>();
template <>
const Type& TypeOf<long>();
template <>
const Type& TypeOf<unsigned long>();
template <>
const Type& TypeOf<long long>();
template <>
const Type& TypeOf<unsigned long long>();
template <>
const Type& TypeOf<float>();
template <>
const Type& TypeOf<double>();
template <>
const Type& TypeOf<std::string>();

} // namespace engine

#define ENGINE_REFLECT(T, baseType, baseOffset, ...)                                                                   \
    using ReflectedSelf = T;                                                                                           \
    template <class Self = T>                                                                                          \
    static const ::engine::Type& ReflectedType() {                                                                     \
        static constexpr ::engine::FieldEntry fields[] = {                                                             \
            ENGINE_EACH(ENGINE_FIELD, ENGINE_FIELD_OPTIONS, T, __VA_ARGS__){}};                                        \
        static constinit const ::engine::Type type =                                                                   \
            ::engine::detail::RecordType<Self>(#T, fields, baseType, baseOffset);                                      \
        return type;                                                                                                   \
    }
#define ENGINE_FIELD(T, field) {#field, offsetof(T, field), &::engine::TypeOf<decltype(T::field)>},
#define ENGINE_FIELD_OPTIONS(T, field, ...)                                                                            \
    {#field, offsetof(T, field), &::engine::TypeOf<decltype(T::field)>, {ENGINE_OPTIONS(__VA_ARGS__)}},
#define ENGINE_VALUE(E, value) {#value, static_cast<::std::int64_t>(E::value), nullptr},
#define ENGINE_VALUE_OPTIONS(E, value, ...)                                                                            \
    {#value, static_cast<::std::int64_t>(E::value), nullptr, {ENGINE_OPTIONS(__VA_ARGS__)}},

// Options are looked up here, whatever the record or its namespace calls Key or Optional.
#define ENGINE_OPTIONS(a, ...) ::engine::option::a __VA_OPT__(, ENGINE_OPTIONS_2(__VA_ARGS__))
#define ENGINE_OPTIONS_2(a, ...) ::engine::option::a __VA_OPT__(, ENGINE_OPTIONS_3(__VA_ARGS__))
#define ENGINE_OPTIONS_3(a, ...) ::engine::option::a __VA_OPT__(, ENGINE_OPTIONS_4(__VA_ARGS__))
#define ENGINE_OPTIONS_4(a, ...) ::engine::option::a __VA_OPT__(, ENGINE_OPTIONS_5(__VA_ARGS__))
#define ENGINE_OPTIONS_5(a) ::engine::option::a
