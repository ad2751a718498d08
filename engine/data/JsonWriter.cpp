/*
 * Appends JSON to a string owned by the caller, either from single calls or by walking a value
 * along its Type. Every key, value and opening bracket first goes through Separate, which decides
 * from afterKey, needsComma and depth whether a comma or a line break is due. Write chooses by the
 * kind of the type and calls itself for nested values, carrying along how enumerations are to be
 * written. Begin and end calls must pair up, and each key must be followed by exactly one value,
 * as nothing here checks that.
 */
#include "engine/data/JsonWriter.h"
#include "engine/data/Utf8.h"
#include "engine/data/Values.h"
#include <charconv>
#include <cmath>
#include <fmt/format.h>

namespace engine {

// Without an indent the output stays on one line. With an indent of 4 at depth 2, the new line
// starts with 8 spaces.
void JsonWriter::BreakLine() {
    if (style.indent == 0) return;
    text += '\n';
    text.append(static_cast<std::size_t>(depth * style.indent), ' ');
}

// For {"a":1,"b":2} the first key finds needsComma unset, the 1 follows its key directly and sets
// needsComma, and the second key then gets its comma. At depth 0 no line is broken, so the output
// does not begin with an empty line.
void JsonWriter::Separate() {
    if (afterKey) {
        afterKey = false;
        return;
    }
    if (needsComma) text += ',';
    if (depth > 0) BreakLine();
}

void JsonWriter::Begin(char bracket) {
    Separate();
    text += bracket;
    depth++;
    needsComma = false;
}

// The depth drops first, so the closing bracket lines up with the line that opened it. needsComma
// tells whether anything was written inside: an empty list stays "[]" even with an indent. Setting
// it afterwards makes the whole list or object count as one item of its parent.
void JsonWriter::End(char bracket) {
    depth--;
    if (needsComma) BreakLine();
    text += bracket;
    needsComma = true;
}

void JsonWriter::BeginList() {
    Begin('[');
}

void JsonWriter::EndList() {
    End(']');
}

void JsonWriter::BeginObject() {
    Begin('{');
}

void JsonWriter::EndObject() {
    End('}');
}

void JsonWriter::WriteKey(std::string_view key) {
    Separate();
    WriteQuoted(key);
    text += style.indent == 0 ? ":" : ": ";
    afterKey = true;
}

// The text goes in unchecked, so it must be exactly one complete value.
void JsonWriter::WriteRaw(std::string_view json) {
    Separate();
    text += json;
    needsComma = true;
}

void JsonWriter::WriteNull() {
    WriteRaw("null");
}

void JsonWriter::WriteBool(bool value) {
    WriteRaw(value ? "true" : "false");
}

template <class T>
void JsonWriter::WriteDigits(T number) {
    // Enough for the longest cases, 20 characters for a 64-bit integer and 24 for a double, so the
    // result of to_chars needs no check.
    char digits[32];
    char* end = std::to_chars(digits, digits + sizeof(digits), number).ptr;
    WriteRaw({digits, end});
}

void JsonWriter::WriteInteger(std::int64_t number) {
    WriteDigits(number);
}

// JSON has no numbers for NaN and the infinities, so they are written as texts.
template <class T>
void JsonWriter::WriteRealAs(T number) {
    if (std::isnan(number)) return WriteText("NaN");
    if (std::isinf(number)) return WriteText(number > 0 ? "Infinity" : "-Infinity");

    // Marks where this number begins, so the search below does not find a point in earlier output.
    // A comma, line break or indent written in between contains neither "." nor "e".
    std::size_t start = text.size();
    WriteDigits(number);
    // 1.0 stays a fraction for readers that tell the two apart.
    if (text.find_first_of(".e", start) == text.npos) text += ".0";
}

void JsonWriter::WriteReal(double number) {
    WriteRealAs(number);
}

// Kept apart from double because to_chars writes the shortest digits that give back the same value
// of that type: 0.1f becomes 0.1, but widened to double it would become 0.10000000149011612.
void JsonWriter::WriteReal(float number) {
    WriteRealAs(number);
}

void JsonWriter::WriteText(std::string_view value) {
    Separate();
    WriteQuoted(value);
    needsComma = true;
}

// Copies plain stretches whole and stops only at characters that need an escape; done marks where
// the uncopied stretch begins. For a"b it stops at 1, appends the a and the escaped quote, sets
// done to 2, and appends the b after the loop. Valid characters beyond ASCII are copied as they
// are.
void JsonWriter::WriteQuoted(std::string_view value) {
    text += '"';
    std::size_t done = 0;
    for (std::size_t at = 0; at < value.size();) {
        auto letter = static_cast<unsigned char>(value[at]);
        std::size_t length = letter < 0x80 ? 1 : Utf8Length(value, at);
        bool plain = letter >= 0x20 && letter != '"' && letter != '\\' && length > 0;
        if (plain) {
            at += length;
            continue;
        }
        text.append(value, done, at - done);
        WriteEscape(letter);
        done = ++at;
    }
    text.append(value, done);
    text += '"';
}

void JsonWriter::WriteEscape(unsigned char letter) {
    switch (letter) {
    case '"': text += "\\\""; break;
    case '\\': text += "\\\\"; break;
    case '\b': text += "\\b"; break;
    case '\f': text += "\\f"; break;
    case '\n': text += "\\n"; break;
    case '\r': text += "\\r"; break;
    case '\t': text += "\\t"; break;
    default:
        if (letter < 0x20) {
            text += fmt::format("\\u{:04x}", letter);
        } else {
            AppendUtf8(text, replacementCharacter); // a broken byte
        }
    }
}

// Whole values

void JsonWriter::Write(const Type& type, const void* value) {
    Write(type, value, style.enumNames ? EnumForm::Name : EnumForm::ByType);
}

void JsonWriter::Write(const Type& type, const void* value, EnumForm enumForm) {
    switch (type.kind) {
    case TypeKind::Bool: WriteBool(*static_cast<const bool*>(value)); break;
    case TypeKind::Integer:
        // Large unsigned values do not fit the signed number WriteInteger takes: the highest one
        // would come out as -1.
        if (type.size == 8 && !type.isSigned) {
            WriteDigits(*static_cast<const std::uint64_t*>(value));
        } else {
            WriteInteger(GetInteger(type, value));
        }
        break;
    case TypeKind::Real:
        if (type.size == sizeof(float)) {
            WriteReal(*static_cast<const float*>(value));
        } else {
            WriteReal(*static_cast<const double*>(value));
        }
        break;
    case TypeKind::Text: WriteText(*static_cast<const std::string*>(value)); break;
    case TypeKind::Enum: WriteEnum(type, value, enumForm); break;
    case TypeKind::Record: WriteRecord(type, value, enumForm); break;
    case TypeKind::Holder:
        // get takes a pointer that is not const, as reading fills values through it too. Here the
        // held value is only read.
        if (const void* held = type.holder->get(const_cast<void*>(value))) {
            Write(type.element(), held, enumForm);
        } else {
            WriteNull();
        }
        break;
    case TypeKind::List: {
        const Type& element = type.element();
        std::size_t count = type.list->count(value);
        BeginList();
        for (std::size_t i = 0; i < count; i++) {
            Write(element, type.list->at(const_cast<void*>(value), i), enumForm);
        }
        EndList();
        break;
    }
    case TypeKind::Map: WriteMap(type, value, enumForm); break;
    // A converter is not given enumForm. What it writes through the public Write follows the style
    // again, not the option of the field around it.
    case TypeKind::Custom: type.custom->write(*this, value); break;
    }
}

// Falls back to the number when no name is found, so a value outside the named ones is still
// written.
void JsonWriter::WriteEnum(const Type& type, const void* value, EnumForm enumForm) {
    std::int64_t number = GetInteger(type, value);
    bool byName = enumForm == EnumForm::Name || (enumForm == EnumForm::ByType && type.enumNames);
    std::string_view name = byName ? EnumName(type, number) : std::string_view();
    if (name.empty()) {
        WriteInteger(number);
    } else {
        WriteText(name);
    }
}

void JsonWriter::WriteRecord(const Type& type, const void* record, EnumForm enumForm) {
    // Writing a derived object through its base type would drop fields silently, so it throws
    // instead. Text appended before that stays in the caller's string.
    if (type.isExact && !type.isExact(record)) {
        throw JsonError(fmt::format("a record derived from {} would lose its own fields here", type.name));
    }
    BeginObject();
    for (const Field& field : type.Fields()) {
        const void* value = field.In(record);
        if (field.Has(option::notWritten)) continue;
        // Must come before the key, because a key without a value would break the output. It also
        // wins over nullWhenEmpty when a field has both.
        if (field.Has(option::omitEmpty) && IsEmptyValue(*field.type, value)) continue;
        WriteKey(field.key);
        if (field.Has(option::nullWhenEmpty) && IsEmptyValue(*field.type, value)) {
            WriteNull();
        } else {
            // A field's own option replaces the form handed down and applies to everything nested
            // in it, until a deeper field sets another. asName wins over asNumber.
            EnumForm wanted = field.Has(option::asName)     ? EnumForm::Name
                              : field.Has(option::asNumber) ? EnumForm::Number
                                                            : enumForm;
            Write(*field.type, value, wanted);
        }
    }
    EndObject();
}

void JsonWriter::WriteMap(const Type& type, const void* map, EnumForm enumForm) {
    // walk takes a plain function and a context pointer, so the lambda captures nothing and finds
    // what it needs here. The references are used only while walk runs.
    struct Visit {
        JsonWriter& writer;
        const Type& key;
        const Type& element;
        EnumForm enumForm;
    } visit{*this, type.key(), type.element(), enumForm};

    BeginObject();
    type.map->walk(const_cast<void*>(map), &visit, [](void* context, const void* key, void* value) {
        auto& [writer, keyType, element, enumForm] = *static_cast<Visit*>(context);
        if (keyType.kind == TypeKind::Text) {
            writer.WriteKey(*static_cast<const std::string*>(key));
        } else {
            // Keys of enumerations are names, as the peers' dictionaries write them.
            std::int64_t number = GetInteger(keyType, key);
            std::string_view name = keyType.kind == TypeKind::Enum ? EnumName(keyType, number) : std::string_view();
            // JSON keys must be texts, so numbers are quoted too: 7 becomes "7". enumForm applies
            // to the values only.
            writer.WriteKey(name.empty() ? std::to_string(number) : std::string(name));
        }
        writer.Write(element, value, enumForm);
    });
    EndObject();
}

void FieldConverter<std::vector<bool>>::Write(JsonWriter& writer, const std::vector<bool>& flags) {
    writer.BeginList();
    for (bool flag : flags) writer.WriteBool(flag);
    writer.EndList();
}

// Appends to text without clearing it.
void WriteJson(std::string& text, const Type& type, const void* value, const JsonStyle& style) {
    JsonWriter(text, style).Write(type, value);
}

} // namespace engine
