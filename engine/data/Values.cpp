#include "engine/data/Values.h"
#include "engine/data/Json.h"
#include "engine/data/Numbers.h"
#include <algorithm>
#include <cmath>
#include <cstring>
#include <fmt/format.h>
#include <stdexcept>

namespace engine {

static void CopyValue(const Type& fromType, const void* from, const Type& toType, void* to);

/// The tables hand out places inside a value in one form only, for reading and for changing.
static void* Unlocked(const void* value) {
    return const_cast<void*>(value);
}

bool IsEmptyValue(const Type& type, const void* value) {
    switch (type.kind) {
    case TypeKind::Text: return static_cast<const std::string*>(value)->empty();
    case TypeKind::Holder: return !type.holder->get(Unlocked(value));
    case TypeKind::List: return type.list->count(value) == 0;
    case TypeKind::Map: return type.map->count(value) == 0;
    case TypeKind::Custom: return type.custom->isEmpty(value);
    default: return false;
    }
}

void ClearValue(const Type& type, void* value) {
    switch (type.kind) {
    case TypeKind::Text: static_cast<std::string*>(value)->clear(); break;
    case TypeKind::Holder: type.holder->reset(value); break;
    case TypeKind::List: type.list->clear(value); break;
    case TypeKind::Map: type.map->clear(value); break;
    case TypeKind::Record:
    case TypeKind::Custom:
        if (type.renew) type.renew(value);
        break;
    default: std::memset(value, 0, type.size);
    }
}

// Comparing

static bool EqualMaps(const Type& type, const void* a, const void* b) {
    if (type.map->count(a) != type.map->count(b)) return false;
    struct Visit {
        const Type& type;
        const void* other;
        bool equal = true;
    } visit{type, b};
    type.map->walk(Unlocked(a), &visit, [](void* context, const void* key, void* value) {
        auto& [mapType, other, equal] = *static_cast<Visit*>(context);
        const void* found = equal ? mapType.map->find(Unlocked(other), key) : nullptr;
        equal = found && EqualValues(mapType.element(), value, found);
    });
    return visit.equal;
}

bool EqualValues(const Type& type, const void* a, const void* b) {
    switch (type.kind) {
    case TypeKind::Real:
        if (type.size == sizeof(float)) return *static_cast<const float*>(a) == *static_cast<const float*>(b);
        return *static_cast<const double*>(a) == *static_cast<const double*>(b);
    case TypeKind::Text: return *static_cast<const std::string*>(a) == *static_cast<const std::string*>(b);
    case TypeKind::Record:
        for (const Field& field : type.Fields()) {
            if (!EqualValues(*field.type, field.In(a), field.In(b))) return false;
        }
        return true;
    case TypeKind::Holder: {
        const void* heldByA = type.holder->get(Unlocked(a));
        const void* heldByB = type.holder->get(Unlocked(b));
        if (!heldByA || !heldByB || heldByA == heldByB) return heldByA == heldByB;
        return EqualValues(type.element(), heldByA, heldByB);
    }
    case TypeKind::List: {
        std::size_t count = type.list->count(a);
        if (count != type.list->count(b)) return false;
        for (std::size_t i = 0; i < count; i++) {
            if (!EqualValues(type.element(), type.list->at(Unlocked(a), i), type.list->at(Unlocked(b), i)))
                return false;
        }
        return true;
    }
    case TypeKind::Map: return EqualMaps(type, a, b);
    case TypeKind::Custom: return type.custom->equal(a, b);
    default: return std::memcmp(a, b, type.size) == 0;
    }
}

// Copying

static void CopyMap(const Type& type, const void* from, void* to) {
    struct Visit {
        const Type& type;
        void* to;
    } visit{type, to};
    type.map->clear(to);
    type.map->walk(Unlocked(from), &visit, [](void* context, const void* key, void* value) {
        auto& [mapType, target] = *static_cast<Visit*>(context);
        CopyValue(mapType.element(), value, mapType.element(), mapType.map->insert(target, key));
    });
}

static void CopyHolder(const Type& fromType, const void* from, const Type& toType, void* to) {
    if (&fromType == &toType && fromType.holder->share) return fromType.holder->share(to, from);

    const void* held = fromType.kind == TypeKind::Holder ? fromType.holder->get(Unlocked(from)) : from;
    const Type& heldType = fromType.kind == TypeKind::Holder ? fromType.element() : fromType;
    if (toType.kind != TypeKind::Holder) {
        if (held) CopyValue(heldType, held, toType, to);
    } else if (held) {
        CopyValue(heldType, held, toType.element(), toType.holder->make(to));
    } else {
        toType.holder->reset(to);
    }
}

static void CopyList(const Type& fromType, const void* from, const Type& toType, void* to) {
    toType.list->clear(to);
    std::size_t count = fromType.list->count(from);
    for (std::size_t i = 0; i < count; i++) {
        CopyValue(fromType.element(), fromType.list->at(Unlocked(from), i), toType.element(), toType.list->append(to));
    }
}

static void CopyValue(const Type& fromType, const void* from, const Type& toType, void* to) {
    if (fromType.kind == TypeKind::Holder || toType.kind == TypeKind::Holder) {
        CopyHolder(fromType, from, toType, to);
    } else if (fromType.kind == TypeKind::Record && toType.kind == TypeKind::Record) {
        CopyFields(fromType, from, toType, to);
    } else if (fromType.kind == TypeKind::List && toType.kind == TypeKind::List) {
        CopyList(fromType, from, toType, to);
    } else if (&fromType != &toType) {
        if (!SetFromText(toType, to, ValueText(fromType, from))) {
            throw std::invalid_argument(fmt::format("cannot copy {} to {}", fromType.name, toType.name));
        }
    } else if (fromType.kind == TypeKind::Text) {
        *static_cast<std::string*>(to) = *static_cast<const std::string*>(from);
    } else if (fromType.kind == TypeKind::Map) {
        CopyMap(fromType, from, to);
    } else if (fromType.kind == TypeKind::Custom) {
        fromType.custom->copy(to, from);
    } else {
        std::memcpy(to, from, toType.size);
    }
}

void CopyFields(const Type& fromType, const void* from, const Type& toType, void* to) {
    if (from == to) return;
    for (const Field& field : fromType.Fields()) {
        const Field* target = toType.Fields().Find(field.name);
        if (target) CopyValue(*field.type, field.In(from), *target->type, target->In(to));
    }
}

// Text

template <class T>
static bool SetNumber(void* value, std::string_view text) {
    std::optional<T> number = ParseNumber<T>(text);
    if (number) *static_cast<T*>(value) = *number;
    return number.has_value();
}

static bool SetBool(void* value, std::string_view text) {
    auto isAnyOf = [text](auto... words) { return ((text == words) || ...); };
    bool isTrue = isAnyOf("true", "True", "TRUE");
    if (!isTrue && !isAnyOf("false", "False", "FALSE")) {
        std::optional<double> number = ParseNumber<double>(text);
        if (!number) return false;
        isTrue = *number != 0;
    }
    *static_cast<bool*>(value) = isTrue;
    return true;
}

/// 3.0 and 1e3 are whole numbers too; real fractions are rounded.
static std::optional<std::int64_t> ParseWhole(std::string_view text) {
    std::optional<std::int64_t> number = ParseNumber<std::int64_t>(text);
    if (number) return number;
    constexpr double limit = 9.2e18; // close below the largest 64-bit number
    std::optional<double> real = ParseNumber<double>(text);
    if (!real || !(std::abs(*real) < limit)) return std::nullopt;
    return static_cast<std::int64_t>(RoundToEven(*real));
}

static bool SetInteger(const Type& type, void* value, std::string_view text) {
    bool isLargest = type.size == 8 && !type.isSigned;
    if (isLargest && SetNumber<std::uint64_t>(value, text)) return true;
    std::optional<std::int64_t> number = ParseWhole(text);
    if (!number || !FitsInteger(type, *number)) return false;
    SetInteger(type, value, *number);
    return true;
}

static bool SetFlags(const Type& type, void* value, std::string_view text) {
    std::int64_t flags = 0;
    while (true) {
        std::size_t length = std::min(text.find('|'), text.size());
        std::optional<std::int64_t> flag = EnumValue(type, text.substr(0, length));
        if (!flag) return false;
        flags |= *flag;
        if (length == text.size()) break;
        text.remove_prefix(length + 1);
    }
    SetInteger(type, value, flags);
    return true;
}

static bool SetEnum(const Type& type, void* value, std::string_view text) {
    if (std::optional<std::int64_t> number = EnumValue(type, text)) {
        SetInteger(type, value, *number);
        return true;
    }
    return text.find('|') != text.npos ? SetFlags(type, value, text) : SetInteger(type, value, text);
}

static bool SetList(const Type& type, void* list, std::string_view text) {
    type.list->clear(list);
    if (text.empty()) return true;
    while (true) {
        std::size_t length = std::min(text.find_first_of(";,"), text.size());
        if (!SetFromText(type.element(), type.list->append(list), text.substr(0, length))) return false;
        if (length == text.size()) return true;
        text.remove_prefix(length + 1);
    }
}

static bool SetFromJson(const Type& type, void* value, std::string_view text) {
    try {
        ReadJson(text, type, value);
        return true;
    } catch (const JsonError&) {
        return false;
    }
}

bool SetFromText(const Type& type, void* value, std::string_view text) {
    switch (type.kind) {
    case TypeKind::Bool: return SetBool(value, text);
    case TypeKind::Integer: return SetInteger(type, value, text);
    case TypeKind::Real:
        return type.size == sizeof(float) ? SetNumber<float>(value, text) : SetNumber<double>(value, text);
    case TypeKind::Text: *static_cast<std::string*>(value) = text; return true;
    case TypeKind::Enum: return SetEnum(type, value, text);
    case TypeKind::Holder:
        if (!text.empty()) return SetFromText(type.element(), type.holder->make(value), text);
        type.holder->reset(value);
        return true;
    case TypeKind::List: return text.starts_with('[') ? SetFromJson(type, value, text) : SetList(type, value, text);
    case TypeKind::Custom:
        // Dates and colours are JSON texts, which stand here without their quotes.
        return SetFromJson(type, value, text) || SetFromJson(type, value, ToJson(std::string(text)));
    default: return SetFromJson(type, value, text);
    }
}

static std::string ListText(const Type& type, const void* list) {
    std::string text;
    for (std::size_t i = 0; i < type.list->count(list); i++) {
        if (i > 0) text += ';';
        text += ValueText(type.element(), type.list->at(Unlocked(list), i));
    }
    return text;
}

static bool IsPlain(const Type& type) {
    return type.kind <= TypeKind::Enum;
}

std::string ValueText(const Type& type, const void* value) {
    switch (type.kind) {
    case TypeKind::Real:
        if (type.size == sizeof(float)) return NumberText(*static_cast<const float*>(value));
        return NumberText(*static_cast<const double*>(value));
    case TypeKind::Holder: {
        const void* held = type.holder->get(Unlocked(value));
        return held ? ValueText(type.element(), held) : "";
    }
    case TypeKind::List:
        if (IsPlain(type.element())) return ListText(type, value);
        break;
    default: break;
    }
    std::string json;
    WriteJson(json, type, value, {.enumNames = true});
    return Json::Parse(json).Text();
}

} // namespace engine
