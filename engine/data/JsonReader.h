#pragma once
#include "engine/data/Json.h"

namespace engine {

/// Reads JSON text step by step. Only converters of field types need it; everyone else calls ReadJson.
class JsonReader {
public:
    /// Reading may begin at any value within the text.
    explicit JsonReader(std::string_view text, const JsonReadOptions& options = {}, std::size_t start = 0);

    /// The kind of the value that comes next.
    Json::Kind Peek();

    /// Each reads the next value. The scalar ones convert numbers and truth values from and to text.
    bool ReadBool();
    std::int64_t ReadInteger();
    double ReadReal();
    std::string ReadText();
    Json ReadDocument();
    void Skip();
    template <class T>
    void Read(T& value) {
        Read(TypeOf<T>(), &value);
    }
    void Read(const Type& type, void* value);

    /// reader.BeginList(); while (reader.NextItem()) { ...read one value... }
    void BeginList();
    bool NextItem();
    /// reader.BeginObject(); while (reader.NextKey(key)) { ...read one value... }
    /// The key is only valid until the next value is read.
    void BeginObject();
    bool NextKey(std::string_view& key);

    /// Where the next value begins within the text, for reading it later.
    std::size_t Position();
    std::string_view Source() const { return text; }

    bool HasContext() const { return options.context != nullptr; }
    /// What the caller handed over in JsonReadOptions.
    template <class C>
    C& Context() const {
        return *static_cast<C*>(options.context);
    }

    /// Throws a JsonError that names the place reached.
    [[noreturn]] void Fail(std::string_view reason) const;
    /// The place reached, for people: "items[3].title, line 1 column 90".
    std::string Place() const;

    /// Fails when anything but white space is left.
    void End();

private:
    [[noreturn]] void FailKind(std::string_view wanted);
    void SkipBlanks();
    void Enter(char bracket);
    bool Next(char closing);

    // Texts are views of the source where they stand there as they are, else of the scratch text.
    std::string_view ScanText();
    std::string_view ScanMixedText(std::size_t start);
    void ScanEscape();
    void ScanUnicodeEscape();
    char32_t ScanHex();
    std::string_view ScanNumber();
    std::string_view ScanWord(std::string_view word);
    std::string_view ScanPlain(std::string_view wanted);

    void ReadNull(const Type& type, void* value);
    void ReadRecord(const Type& type, void* record);
    void ReadHolder(const Type& type, void* holder);
    void ReadMap(const Type& type, void* map);

    std::string_view text;
    std::size_t at = 0;
    int depth = 0;
    bool first = false; // of a list or object just entered
    std::string scratch;
    JsonReadOptions options;
};

} // namespace engine
