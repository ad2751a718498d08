/*
 * Turns the static tables written by the reflection macros into field lists that can be searched,
 * and reads and writes enumerations and integers through their type descriptions. A record's list
 * is built when Fields is first called: AddEntries flattens the bases and the record into one
 * vector, then AddKey enters keys and aliases into a hash table. FindKey depends on the order of
 * those insertions. Enumerations have no such list; their names are searched directly in the
 * table.
 */
#include "engine/data/Reflect.h"
#include <bit>
#include <cstring>
#include <mutex>

namespace engine {

// Changes A to Z only, whatever the locale, so bytes of UTF-8 letters stay as they are.
static char LowerCase(char letter) {
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 'a' - 'A') : letter;
}

static bool SameIgnoringCase(std::string_view a, std::string_view b) {
    if (a.size() != b.size()) return false;
    for (std::size_t i = 0; i < a.size(); i++) {
        if (LowerCase(a[i]) != LowerCase(b[i])) return false;
    }
    return true;
}

// Keys that SameIgnoringCase calls equal must get the same hash, or FindKey would start in the
// wrong place; both therefore use LowerCase.
static std::size_t HashIgnoringCase(std::string_view text) {
    std::uint64_t hash = 14695981039346656037u;
    for (char letter : text) hash = (hash ^ static_cast<unsigned char>(LowerCase(letter))) * 1099511628211u;
    // The slot is taken from the low bits, so the high half is mixed into them.
    return hash ^ hash >> 32;
}

const FieldList& Type::Fields() const {
    // Once the list exists this needs no lock. The acquire pairs with the release below, so a
    // thread that sees the pointer also sees the finished list.
    const FieldList* list = fieldList.load(std::memory_order_acquire);
    if (list) return *list;

    static std::recursive_mutex making;
    std::lock_guard lock(making);
    // Another thread may have made the list while this one waited for the lock.
    list = fieldList.load(std::memory_order_relaxed);
    if (!list) {
        list = new FieldList(*this);
        fieldList.store(list, std::memory_order_release);
    }
    return *list;
}

FieldList::FieldList(const Type& record) {
    // Must be complete before any AddKey: the slots keep pointers into the vector, which growing
    // would invalidate.
    AddEntries(record, 0);

    std::size_t keyCount = 0;
    ForEachKey([&](std::string_view, const Field&) { keyCount++; });
    // A power of two, so that a mask can wrap the index, and more than twice the keys, so that a
    // free slot ends every search: 3 keys give 8 slots.
    slots.resize(std::bit_ceil(keyCount * 2 + 1));
    ForEachKey([&](std::string_view key, const Field& field) { AddKey(key, field); });
}

void FieldList::AddEntries(const Type& record, std::size_t offset) {
    // Offsets add up through the levels, so a field of a base's base also counts from the start of
    // the outermost record.
    if (record.base) AddEntries(record.base(), offset + record.baseOffset());
    for (const FieldEntry* entry = record.entries; entry->name; entry++) {
        std::string_view key = entry->key ? entry->key : entry->name;
        fields.push_back({.name = entry->name,
                          .key = key,
                          .type = &entry->type(),
                          .offset = offset + static_cast<std::size_t>(entry->place),
                          .flags = entry->flags,
                          .entry = entry});
    }
}

template <class Visit>
void FieldList::ForEachKey(Visit visit) const {
    // A derived record's own field comes before one of its base that has the same key.
    for (auto field = fields.rbegin(); field != fields.rend(); ++field) visit(field->key, *field);
    // Aliases come after all keys, so a field's own key wins over an equal alias of another field.
    for (const Field& field : fields) {
        for (const char* alias : field.entry->aliases) {
            if (alias) visit(alias, field);
        }
    }
}

// Takes the next free slot, without looking for duplicates. Equal keys start at the same slot, so
// the one added first is found first.
void FieldList::AddKey(std::string_view key, const Field& field) {
    std::size_t slot = HashIgnoringCase(key);
    while (slots[slot & (slots.size() - 1)].field) slot++;
    slots[slot & (slots.size() - 1)] = {key, &field};
}

// A near match does not end the search, as the exact key may come later: with keys "ID" and "id",
// asking for "id" may pass "ID" first. Only an empty slot proves that there is no exact one.
const Field* FieldList::FindKey(std::string_view key) const {
    const Field* similar = nullptr;
    for (std::size_t slot = HashIgnoringCase(key);; slot++) {
        const Slot& candidate = slots[slot & (slots.size() - 1)];
        if (!candidate.field) return similar;
        if (candidate.key == key) return candidate.field;
        if (!similar && SameIgnoringCase(candidate.key, key)) similar = candidate.field;
    }
}

const Field* FieldList::Find(std::string_view name) const {
    // Backwards, so that a derived record's field hides one of the same name in its base.
    for (auto field = fields.rbegin(); field != fields.rend(); ++field) {
        if (field->name == name) return &*field;
    }
    return nullptr;
}

std::string_view EnumName(const Type& type, std::int64_t value) {
    for (const FieldEntry* entry = type.entries; entry->name; entry++) {
        // A Key option replaces the name in the code. The view points into the static table and
        // stays valid.
        if (entry->place == value) return entry->key ? entry->key : entry->name;
    }
    return {};
}

std::optional<std::int64_t> EnumValue(const Type& type, std::string_view name) {
    const FieldEntry* similar = nullptr;
    // Remembers the first entry that differs in case only, while the loop goes on looking for an
    // exact one. Unset keys and aliases are null and are skipped.
    auto matches = [&](const FieldEntry& entry, const char* candidate) {
        if (!candidate) return false;
        if (!similar && SameIgnoringCase(candidate, name)) similar = &entry;
        return candidate == name;
    };
    for (const FieldEntry* entry = type.entries; entry->name; entry++) {
        bool found = matches(*entry, entry->name) || matches(*entry, entry->key);
        for (const char* alias : entry->aliases) found = found || matches(*entry, alias);
        if (found) return entry->place;
    }
    return similar ? std::optional(similar->place) : std::nullopt;
}

std::int64_t GetInteger(const Type& type, const void* value) {
    // The last two arguments only carry the types. The sign decides how a narrow value widens: a
    // byte of 0xFF gives -1 when signed, otherwise 255.
    auto get = [value]<class Signed, class Unsigned>(bool isSigned, Signed, Unsigned) -> std::int64_t {
        if (isSigned) return *static_cast<const Signed*>(value);
        return static_cast<std::int64_t>(*static_cast<const Unsigned*>(value));
    };
    switch (type.size) {
    case 1: return get(type.isSigned, std::int8_t(), std::uint8_t());
    case 2: return get(type.isSigned, std::int16_t(), std::uint16_t());
    case 4: return get(type.isSigned, std::int32_t(), std::uint32_t());
    // An unsigned value above the signed range comes out negative with the same bits, and
    // SetInteger stores those bits again.
    default: return *static_cast<const std::int64_t*>(value);
    }
}

// Does not check the range: 300 stored in one byte becomes 44. Ask FitsInteger first where that
// matters.
void SetInteger(const Type& type, void* value, std::int64_t number) {
    // Narrowing keeps the low bytes, which come first on every machine we run on.
    static_assert(std::endian::native == std::endian::little);
    std::memcpy(value, &number, type.size);
}

bool FitsInteger(const Type& type, std::int64_t number) {
    // Handled apart because the shift below would overflow for 8 bytes.
    if (type.size == 8) return type.isSigned || number >= 0;
    // One past the largest value: for one byte 128 when signed, giving -128 to 127, and 256 when
    // unsigned, giving 0 to 255.
    std::int64_t limit = std::int64_t(1) << (type.size * 8 - type.isSigned);
    return number < limit && number >= (type.isSigned ? -limit : 0);
}

template <class T>
static constexpr Type IntegerType(std::string_view name) {
    // Takes sign and size from the compiler, as those of char and long depend on the platform.
    return {.name = name, .kind = TypeKind::Integer, .isSigned = std::is_signed_v<T>, .size = sizeof(T)};
}

// The description is variadic because the commas within its braces would otherwise split it. With
// constinit the tables are ready before any code runs, so other static objects can use them.
#define ENGINE_PLAIN_TYPE(T, ...)                                                                                      \
    template <>                                                                                                        \
    const Type& TypeOf<T>() {                                                                                          \
        static constinit const Type type = __VA_ARGS__;                                                                \
        return type;                                                                                                   \
    }
// long and long long are distinct types even at equal width, so each has its own table;
// std::int64_t may be either.
ENGINE_PLAIN_TYPE(bool, {.name = "bool", .kind = TypeKind::Bool, .size = sizeof(bool)})
ENGINE_PLAIN_TYPE(char, IntegerType<char>("char"))
ENGINE_PLAIN_TYPE(signed char, IntegerType<signed char>("signed char"))
ENGINE_PLAIN_TYPE(unsigned char, IntegerType<unsigned char>("unsigned char"))
ENGINE_PLAIN_TYPE(short, IntegerType<short>("short"))
ENGINE_PLAIN_TYPE(unsigned short, IntegerType<unsigned short>("unsigned short"))
ENGINE_PLAIN_TYPE(int, IntegerType<int>("int"))
ENGINE_PLAIN_TYPE(unsigned, IntegerType<unsigned>("unsigned"))
ENGINE_PLAIN_TYPE(long, IntegerType<long>("long"))
ENGINE_PLAIN_TYPE(unsigned long, IntegerType<unsigned long>("unsigned long"))
ENGINE_PLAIN_TYPE(long long, IntegerType<long long>("long long"))
ENGINE_PLAIN_TYPE(unsigned long long, IntegerType<unsigned long long>("unsigned long long"))
ENGINE_PLAIN_TYPE(float, {.name = "float", .kind = TypeKind::Real, .size = sizeof(float)})
ENGINE_PLAIN_TYPE(double, {.name = "double", .kind = TypeKind::Real, .size = sizeof(double)})
ENGINE_PLAIN_TYPE(std::string, {.name = "text", .kind = TypeKind::Text, .size = sizeof(std::string)})

} // namespace engine
