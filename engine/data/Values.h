#pragma once
#include "engine/data/Reflect.h"

namespace engine {

// What can be done with any value whose type has a table.

/// Same type and same content. Shared records are compared by content too.
bool EqualValues(const Type& type, const void* a, const void* b);
template <class T>
bool EqualValues(const T& a, const T& b) {
    return EqualValues(TypeOf<T>(), &a, &b);
}

/// Copies each field into the one of the same name, converting where the types differ. Fields that the other record
/// lacks are passed over. An empty std::optional or pointer leaves a field that cannot be empty as it is, so a record
/// of optional fields works as a set of changes.
void CopyFields(const Type& fromType, const void* from, const Type& toType, void* to);
template <class From, class To>
void CopyFields(const From& from, To& to) {
    CopyFields(TypeOf<From>(), &from, TypeOf<To>(), &to);
}

/// Reads a text from a table cell, a layout or a script parameter: numbers with a point, true or false, names or
/// numbers of enumerations, joined ones for flags ("Damage|Heal"), lists separated by ; or comma, anything else as
/// JSON. Says whether the text fits; if not, the value is unchanged, except for lists, records and maps.
bool SetFromText(const Type& type, void* value, std::string_view text);
template <class T>
bool SetFromText(T& value, std::string_view text) {
    return SetFromText(TypeOf<T>(), &value, text);
}

/// The text that SetFromText reads back.
std::string ValueText(const Type& type, const void* value);
template <class T>
std::string ValueText(const T& value) {
    return ValueText(TypeOf<T>(), &value);
}

/// Sets 0, false, an empty text, list or pointer; a record becomes a fresh one.
void ClearValue(const Type& type, void* value);

/// Whether there is nothing in it: an empty text, list, map or pointer. Numbers and records are never empty.
bool IsEmptyValue(const Type& type, const void* value);

} // namespace engine
