/*
 * Declares a writer that keeps just enough state between calls to place commas and line breaks, so
 * callers name only keys, values and the begin and end of lists and objects.
 */
#pragma once
#include "engine/data/Json.h"

namespace engine {

/// Writes JSON text step by step; commas and line breaks come by themselves.
class JsonWriter {
public:
    // Keeps a reference to text, which must outlive the writer, but copies the style.
    explicit JsonWriter(std::string& text, const JsonStyle& style = {}) : text(text), style(style) {}

    void WriteNull();
    void WriteBool(bool value);
    void WriteInteger(std::int64_t number);
    void WriteReal(double number);
    void WriteReal(float number);
    void WriteText(std::string_view value);
    /// Something that is JSON already.
    void WriteRaw(std::string_view json);
    template <class T>
    void Write(const T& value) {
        Write(TypeOf<T>(), &value);
    }
    void Write(const Type& type, const void* value);

    void BeginList();
    void EndList();
    void BeginObject();
    void WriteKey(std::string_view key);
    void EndObject();

private:
    // ByType leaves the choice to the enumeration's own type; the other two override it.
    enum class EnumForm { ByType, Name, Number };

    void Write(const Type& type, const void* value, EnumForm enumForm);
    void WriteEnum(const Type& type, const void* value, EnumForm enumForm);
    void WriteRecord(const Type& type, const void* record, EnumForm enumForm);
    void WriteMap(const Type& type, const void* map, EnumForm enumForm);
    void WriteQuoted(std::string_view value);
    void WriteEscape(unsigned char letter);
    template <class T>
    void WriteDigits(T number);
    template <class T>
    void WriteRealAs(T number);
    void Begin(char bracket);
    void End(char bracket);
    void Separate();
    void BreakLine();

    std::string& text;
    JsonStyle style;
    int depth = 0;
    // Set once a value has been written at the current level.
    bool needsComma = false;
    // Set between a key and its value, which then follows without comma or line break.
    bool afterKey = false;
};

} // namespace engine
