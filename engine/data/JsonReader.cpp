/*
 * Reads JSON text into typed values in one forward pass over a single position. Peek skips blanks
 * and tells the kind of the next value from its first character, the Scan methods consume one
 * token, and Read chooses by the given Type how to store it, calling itself for nested values.
 * Lists and objects are loops over NextItem or NextKey, and each round must consume exactly one
 * value, because the next round expects a comma or the closing bracket. Texts come back as views
 * of the source or of one shared scratch buffer, so a view must be used before more is read. Any
 * failure throws a JsonError naming the place.
 */
#include "engine/data/JsonReader.h"
#include "engine/data/Utf8.h"
#include "engine/data/Values.h"
#include <algorithm>
#include <charconv>
#include <fmt/format.h>

namespace engine {

namespace {

constexpr int maxDepth = 500; // lists and objects inside each other; no sound answer comes near it

constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";

bool IsDigit(char letter) {
    return letter >= '0' && letter <= '9';
}

/// Names the place in a text where reading stopped, from what stands before it: "items[3].title, line 1 column 90".
/// Only failures pay for it.
class PlaceFinder {
public:
    PlaceFinder(std::string_view text, std::size_t position) {
        text = text.substr(0, position);
        for (std::size_t at = 0; at < text.size(); at++) Take(text, at);
        line = std::count(text.begin(), text.end(), '\n') + 1;
        column = position - (text.rfind('\n') + 1) + 1;
    }

    // Joins the open levels from the outside in. An object with key items, a list at index 3 and
    // an object with key title give "items", "[3]" and ".title". An object whose key has not been
    // read yet adds nothing.
    std::string Describe() const {
        std::string path;
        for (std::size_t i = 0; i < levels.size() && i < maxShownLevels; i++) {
            if (levels[i].isList) {
                path += fmt::format("[{}]", levels[i].index);
            } else if (!levels[i].key.empty()) {
                path += path.empty() ? "" : ".";
                path += levels[i].key;
            }
        }
        if (levels.size() > maxShownLevels) path += "...";
        return fmt::format("{}{}line {} column {}", path, path.empty() ? "" : ", ", line, column);
    }

private:
    static constexpr std::size_t maxShownLevels = 20;
    struct Level {
        bool isList;
        int index = 0;
        std::string_view key;
    };

    // Keeps levels equal to the brackets still open. A comma moves the innermost level on by one
    // and drops its key, so the next text in an object is taken as a key again.
    void Take(std::string_view text, std::size_t& at) {
        switch (text[at]) {
        case '"': TakeText(text, at); break;
        case '{': levels.push_back({.isList = false}); break;
        case '[': levels.push_back({.isList = true}); break;
        case '}':
        case ']':
            if (!levels.empty()) levels.pop_back();
            break;
        case ',':
            if (!levels.empty()) levels.back() = {.isList = levels.back().isList, .index = levels.back().index + 1};
            break;
        }
    }

    // Leaves at on the closing quote, which the constructor's loop then steps over. Brackets and
    // commas inside a text are therefore not counted, and a backslash takes the following
    // character with it, so \" does not end the text.
    void TakeText(std::string_view text, std::size_t& at) {
        std::size_t start = ++at;
        while (at < text.size() && text[at] != '"') at += text[at] == '\\' ? 2 : 1;
        bool isKey = !levels.empty() && !levels.back().isList && levels.back().key.empty();
        // A key cut off by the end of the text is left out, since reading stopped inside it.
        if (isKey && at < text.size()) levels.back().key = text.substr(start, at - start);
    }

    std::vector<Level> levels;
    std::size_t line;
    std::size_t column;
};

std::string_view KindName(Json::Kind kind) {
    switch (kind) {
    case Json::Kind::Null: return "null";
    case Json::Kind::Bool: return "a truth value";
    case Json::Kind::Number: return "a number";
    case Json::Kind::Text: return "a text";
    case Json::Kind::List: return "a list";
    case Json::Kind::Object: return "an object";
    case Json::Kind::Absent: break;
    }
    return "nothing";
}

} // namespace

// The text is only viewed, so it must outlive the reader and the views it returns. A byte order
// mark is skipped only when reading begins at 0.
JsonReader::JsonReader(std::string_view text, const JsonReadOptions& options, std::size_t start)
    : text(text), at(start), options(options) {
    if (start == 0 && text.starts_with(byteOrderMark)) at = byteOrderMark.size();
}

std::string JsonReader::Place() const {
    return PlaceFinder(text, std::min(at, text.size())).Describe();
}

void JsonReader::Fail(std::string_view reason) const {
    throw JsonError(fmt::format("{} ({})", reason, Place()));
}

std::size_t JsonReader::Position() {
    SkipBlanks();
    return at;
}

// Peek may itself fail first, for example at the end of the text, and then its message is the one
// thrown.
void JsonReader::FailKind(std::string_view wanted) {
    Fail(fmt::format("expected {}, found {}", wanted, KindName(Peek())));
}

void JsonReader::SkipBlanks() {
    while (at < text.size() && (text[at] == ' ' || text[at] == '\n' || text[at] == '\r' || text[at] == '\t')) at++;
}

void JsonReader::End() {
    SkipBlanks();
    if (at != text.size()) Fail("unexpected text behind the value");
}

// Looks at one character and consumes nothing but blanks. A word such as "nul" still counts as
// Null here and is refused later by ScanWord.
Json::Kind JsonReader::Peek() {
    SkipBlanks();
    if (at == text.size()) Fail("the text ends too early");
    switch (text[at]) {
    case '{': return Json::Kind::Object;
    case '[': return Json::Kind::List;
    case '"': return Json::Kind::Text;
    case 'n': return Json::Kind::Null;
    case 't':
    case 'f': return Json::Kind::Bool;
    default:
        if (text[at] == '-' || IsDigit(text[at])) return Json::Kind::Number;
        Fail("unexpected character");
    }
}

// Lists and objects

void JsonReader::Enter(char bracket) {
    SkipBlanks();
    if (at == text.size() || text[at] != bracket) FailKind(bracket == '[' ? "a list" : "an object");
    // Reading nested values is recursive, so this limit also bounds the use of the stack. Level
    // 500 is accepted and level 501 fails.
    if (++depth > maxDepth) Fail("too many lists and objects inside each other");
    at++;
    first = true;
}

// Steps to the next item or key and returns false once the closing bracket is consumed. In "[1,2]"
// the first call finds first set and asks for no comma, the second takes the comma, and the third
// takes the bracket. After a comma it returns true without looking further, so in "[1,]" the read
// of the next item meets the bracket and fails.
bool JsonReader::Next(char closing) {
    SkipBlanks();
    if (at == text.size()) Fail("the text ends too early");
    if (text[at] == closing) {
        at++;
        depth--;
        // The enclosing list or object now has an item behind it and needs a comma next, even if
        // the inner one was empty, as in "[[],1]".
        first = false;
        return false;
    }
    if (!first) {
        if (text[at] != ',') Fail(closing == ']' ? "expected , or ]" : "expected , or }");
        at++;
    }
    first = false;
    return true;
}

void JsonReader::BeginList() {
    Enter('[');
}

bool JsonReader::NextItem() {
    return Next(']');
}

void JsonReader::BeginObject() {
    Enter('{');
}

// The key may be a view of scratch, which the next text with an escape overwrites. Convert or copy
// it before reading the value.
bool JsonReader::NextKey(std::string_view& key) {
    if (!Next('}')) return false;
    SkipBlanks();
    if (at == text.size() || text[at] != '"') Fail("expected a key in quotes");
    key = ScanText();
    SkipBlanks();
    if (at == text.size() || text[at] != ':') Fail("expected : behind the key");
    at++;
    return true;
}

// Plain values

std::string_view JsonReader::ScanWord(std::string_view word) {
    if (text.substr(at, word.size()) != word) Fail("unexpected character");
    at += word.size();
    return word;
}

// Checks the JSON number form and returns its characters unconverted, so no digits are lost here.
// At least one digit must follow a minus sign, a point or an exponent. A leading 0 ends the whole
// part, so "01" yields "0" and leaves the 1 unread. The caller must have peeked a number, as
// text[at] is read without a check.
std::string_view JsonReader::ScanNumber() {
    std::size_t start = at;
    auto digits = [&] {
        if (at == text.size() || !IsDigit(text[at])) Fail("expected a digit");
        while (at < text.size() && IsDigit(text[at])) at++;
    };
    if (text[at] == '-') at++;
    if (at < text.size() && text[at] == '0') {
        at++;
    } else {
        digits();
    }
    if (at < text.size() && text[at] == '.') {
        at++;
        digits();
    }
    if (at < text.size() && (text[at] == 'e' || text[at] == 'E')) {
        at++;
        if (at < text.size() && (text[at] == '+' || text[at] == '-')) at++;
        digits();
    }
    return text.substr(start, at - start);
}

// The fast path: a text without escapes or broken bytes is returned as a view of the source, with
// no copy. At the first such byte, or at the end of the text, ScanMixedText takes over from the
// same position.
std::string_view JsonReader::ScanText() {
    std::size_t start = ++at;
    while (at < text.size()) {
        auto letter = static_cast<unsigned char>(text[at]);
        if (letter == '"') return text.substr(start, at++ - start);
        if (letter == '\\') break;
        if (letter < 0x20) Fail("a text must not contain line breaks or control characters");
        std::size_t length = letter < 0x80 ? 1 : Utf8Length(text, at);
        if (length == 0) break;
        at += length;
    }
    return ScanMixedText(start);
}

// Copies the part already scanned into scratch and goes on from there, decoding as it copies.
std::string_view JsonReader::ScanMixedText(std::size_t start) {
    scratch.assign(text, start, at - start);
    while (at < text.size()) {
        auto letter = static_cast<unsigned char>(text[at]);
        if (letter == '"') {
            at++;
            return scratch;
        }
        if (letter == '\\') {
            ScanEscape();
            continue;
        }
        if (letter < 0x20) Fail("a text must not contain line breaks or control characters");
        std::size_t length = letter < 0x80 ? 1 : Utf8Length(text, at);
        if (length == 0) {
            AppendUtf8(scratch, replacementCharacter);
            // One byte at a time, so reading picks up again at the next byte that starts a valid
            // character.
            at++;
        } else {
            scratch.append(text, at, length);
            at += length;
        }
    }
    Fail("a text has no closing quote");
}

void JsonReader::ScanEscape() {
    at++;
    // At the end of the text the zero character stands in, which no case matches, so it fails as
    // an unknown escape.
    char letter = at < text.size() ? text[at++] : '\0';
    switch (letter) {
    case '"':
    case '\\':
    case '/': scratch += letter; break;
    case 'b': scratch += '\b'; break;
    case 'f': scratch += '\f'; break;
    case 'n': scratch += '\n'; break;
    case 'r': scratch += '\r'; break;
    case 't': scratch += '\t'; break;
    case 'u': ScanUnicodeEscape(); break;
    default: Fail("unknown escape");
    }
}

void JsonReader::ScanUnicodeEscape() {
    char32_t character = ScanHex();
    bool isHigh = character >= 0xD800 && character < 0xDC00;
    if (isHigh && text.substr(at, 2) == "\\u") {
        std::size_t behind = at;
        at += 2;
        char32_t low = ScanHex();
        if (low >= 0xDC00 && low < 0xE000) {
            character = 0x10000 + ((character - 0xD800) << 10) + (low - 0xDC00);
        } else {
            at = behind; // a lone half; what follows is a character of its own
        }
    }
    AppendUtf8(scratch, character);
}

char32_t JsonReader::ScanHex() {
    unsigned number = 0;
    const char* start = text.data() + at;
    // Checking where from_chars stopped refuses short runs: "12G4" ends after two characters. The
    // size is tested first so that start + 4 stays within the text.
    if (text.size() - at < 4 || std::from_chars(start, start + 4, number, 16).ptr != start + 4) {
        Fail("expected four hexadecimal digits");
    }
    at += 4;
    return number;
}

// Hands numbers, texts and truth values on as characters alike, so 5 and "5" look the same to
// SetFromText. Null, lists and objects fail, naming what was wanted.
std::string_view JsonReader::ScanPlain(std::string_view wanted) {
    switch (Peek()) {
    case Json::Kind::Number: return ScanNumber();
    case Json::Kind::Text: return ScanText();
    case Json::Kind::Bool: return ScanWord(text[at] == 't' ? "true" : "false");
    default: FailKind(wanted);
    }
}

bool JsonReader::ReadBool() {
    bool value = false;
    Read(value);
    return value;
}

std::int64_t JsonReader::ReadInteger() {
    std::int64_t number = 0;
    Read(number);
    return number;
}

double JsonReader::ReadReal() {
    double number = 0;
    Read(number);
    return number;
}

std::string JsonReader::ReadText() {
    std::string value;
    Read(value);
    return value;
}

// Whole values

void JsonReader::Skip() {
    std::string_view key;
    switch (Peek()) {
    case Json::Kind::Object:
        BeginObject();
        while (NextKey(key)) Skip();
        break;
    case Json::Kind::List:
        BeginList();
        while (NextItem()) Skip();
        break;
    case Json::Kind::Null: ScanWord("null"); break;
    default: ScanPlain("a value");
    }
}

Json JsonReader::ReadDocument() {
    switch (Peek()) {
    case Json::Kind::Object: {
        Json::Members members;
        std::string_view key;
        BeginObject();
        while (NextKey(key)) {
            // The entry is looked up before the value is read, because reading may overwrite the
            // scratch text that key points to.
            Json& member = members[key];
            member = ReadDocument();
        }
        return members;
    }
    case Json::Kind::List: {
        Json::List list;
        BeginList();
        while (NextItem()) list.push_back(ReadDocument());
        return list;
    }
    case Json::Kind::Text: return ScanText();
    // Numbers are kept as written, so the document holds them without rounding.
    case Json::Kind::Number: return Json(Json::Number{std::string(ScanNumber())});
    case Json::Kind::Bool: return ReadBool();
    default: ScanWord("null"); return nullptr;
    }
}

void JsonReader::Read(const Type& type, void* value) {
    // Custom converters get null themselves and decide what it means. For all other kinds it is
    // settled here, so the branches below never meet null as the value itself.
    bool isNull = type.kind != TypeKind::Custom && Peek() == Json::Kind::Null;
    if (isNull) return ReadNull(type, value);

    switch (type.kind) {
    case TypeKind::Bool:
    case TypeKind::Integer:
    case TypeKind::Real:
    case TypeKind::Text:
    case TypeKind::Enum:
        if (!SetFromText(type, value, ScanPlain(type.name))) Fail(fmt::format("this does not fit {}", type.name));
        break;
    case TypeKind::Record: ReadRecord(type, value); break;
    case TypeKind::Holder: ReadHolder(type, value); break;
    case TypeKind::List: {
        const Type& element = type.element();
        // With the option set, [null, {}] read into a list of holders appends one item instead of
        // two.
        bool dropsNull = options.dropNullItems && element.kind == TypeKind::Holder;
        type.list->clear(value);
        BeginList();
        while (NextItem()) {
            bool isDropped = dropsNull && Peek() == Json::Kind::Null;
            isDropped ? Skip() : Read(element, type.list->append(value));
        }
        break;
    }
    case TypeKind::Map: ReadMap(type, value); break;
    case TypeKind::Custom: type.custom->read(*this, value); break;
    }
}

void JsonReader::ReadNull(const Type& type, void* value) {
    // Relies on the order in which TypeKind is declared: kinds before Text, and Enum, have no
    // empty state and refuse null.
    bool canBeNothing = type.kind >= TypeKind::Text && type.kind != TypeKind::Enum;
    if (!canBeNothing) FailKind(type.name);
    ClearValue(type, value);
    ScanWord("null");
}

// Fields whose keys are missing from the text keep the values they had. Values go straight into
// the record, so after a failure the fields read earlier stay changed.
void JsonReader::ReadRecord(const Type& type, void* record) {
    const FieldList& fields = type.Fields();
    std::size_t expected = 0; // keys mostly come in the order of the fields
    std::string_view key;
    BeginObject();
    while (NextKey(key)) {
        // Tries the field after the last one read before searching. With fields a, b, c and keys
        // a, c, the key c misses b, is found by FindKey, and moves expected to 3.
        bool asExpected = expected < fields.size() && fields[expected].key == key;
        const Field* field = asExpected ? &fields[expected] : fields.FindKey(key);
        // The callback runs with the value still ahead. Skip consumes that value afterwards, so
        // the callback must not.
        if (!field && options.onUnknownKey) options.onUnknownKey(*this, type, key);
        if (!field || field->Has(option::notRead)) {
            Skip();
            continue;
        }
        expected = static_cast<std::size_t>(field - &fields[0]) + 1;
        Read(*field->type, field->In(record));
    }
}

void JsonReader::ReadHolder(const Type& type, void* holder) {
    // With inPlace an object already held is read into and keeps the fields the text does not
    // mention. Otherwise a new one is made each time.
    void* value = options.inPlace ? type.holder->get(holder) : nullptr;
    if (!value) value = type.holder->make(holder);
    Read(type.element(), value);
}

void JsonReader::ReadMap(const Type& type, void* map) {
    const Type& keyType = type.key();
    const Type& element = type.element();
    std::string textKey;
    std::uint64_t numberKey = 0;
    // Keys that are not texts are converted into numberKey, which has room for integers and
    // enumerations of up to 64 bits.
    void* typedKey = keyType.kind == TypeKind::Text ? static_cast<void*>(&textKey) : &numberKey;

    std::string_view key;
    type.map->clear(map);
    BeginObject();
    while (NextKey(key)) {
        // The key must be converted before Read, which may overwrite the characters it views.
        if (!SetFromText(keyType, typedKey, key)) Fail(fmt::format("this key does not fit {}", keyType.name));
        Read(element, type.map->insert(map, typedKey));
    }
}

// The bits of std::vector<bool> have no addresses of their own, so items cannot be read through
// pointers like those of other lists. Null gives an empty list.
void FieldConverter<std::vector<bool>>::Read(JsonReader& reader, std::vector<bool>& flags) {
    flags.clear();
    if (reader.Peek() == Json::Kind::Null) return reader.Skip();
    reader.BeginList();
    while (reader.NextItem()) flags.push_back(reader.ReadBool());
}

// Text behind the value fails only after value has been filled.
void ReadJson(std::string_view text, const Type& type, void* value, const JsonReadOptions& options) {
    JsonReader reader(text, options);
    reader.Read(type, value);
    reader.End();
}

} // namespace engine
