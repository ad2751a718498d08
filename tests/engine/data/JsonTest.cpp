/*
 * Checks how reflected records and free Json documents are read from text and written back.
 * Records go through ReadJson or FromJson and return through ToJson, while documents go through
 * Parse and Dump; the expected text is compared character by character, so field order and number
 * spelling count as well. The record types at the top are built to cover field kinds and options,
 * and most tests walk a table of cases over them. The last two tests load the reader with deep,
 * large and randomly damaged text.
 */
#include "engine/data/Json.h"
#include "engine/data/DateTime.h"
#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"
#include "engine/data/Vectors.h"
#include <gtest/gtest.h>
#include <random>

using namespace engine;

namespace {

// Gift and Parcel share the value 1. Reading takes either name, but writing 1 by name gives
// "Gift", the first one listed.
enum class MailKind { Text, Gift, Parcel = Gift, Old = 7 };
REFLECT_ENUM(MailKind, Text, Gift, Parcel, (Old, Alias{"ancient"}))

enum class Rarity : std::int8_t { Common = -1, Rare = 5 };
// Values of this enumeration are written by name unless a field says AsNumber, whereas MailKind is
// written as a number unless AsName or the enumNames option asks for names.
REFLECT_NAMED_ENUM(Rarity, Common, Rare)

struct Item {
    int id = 0;
    float power = 1;
    Rarity rarity = Rarity::Common;
    REFLECT(Item, id, power, rarity)
};

struct Mail {
    int id = 0;
    std::string title;
    std::optional<std::string> body;
    std::vector<Item> items;
    MailKind kind = MailKind::Text;
    MailKind shownKind = MailKind::Gift;
    std::string note;
    Json extra;
    std::shared_ptr<Item> gift;
    OrderedMap<std::string, int> counts;
    std::map<MailKind, bool> seen;
    DateTime sentAt;
    std::vector<bool> flags;
    // Fields are written in the order of this list. An Optional field may be left out of the text
    // and is not written while it is empty, which is why the round trip below gets by without
    // "note".
    REFLECT(Mail, id, title, (body, Key{"text"}), items, kind, (shownKind, AsName), (note, Optional, Alias{"remark"}),
            extra, gift, counts, seen, (sentAt, Optional), flags)
};

struct BossMail : Mail {
    std::uint64_t damage = 0;
    // The fields of Mail are written before damage, so damage stands last in the expected text.
    REFLECT_DERIVED(BossMail, Mail, damage)
};

/// One field of each plain kind, to see what each takes and refuses.
struct Plain {
    bool flag = true;
    std::int8_t small = 1;
    std::uint32_t count = 1;
    std::int64_t large = 1;
    std::uint64_t largest = 1;
    float share = 1;
    double real = 1;
    std::string text = "x";
    MailKind kind = MailKind::Old;
    std::optional<int> maybe = 1;
    // Starts with id 1 where a fresh Item has 0. That tells null, which resets the item to id 0,
    // from an object without an id, which leaves the 1 in place.
    Item item{.id = 1};
    glm::vec2 place{1, 2};
    REFLECT(Plain, flag, small, count, large, largest, share, real, text, kind, maybe, item, place)
};

/// Text that a peer wraps in brackets; how many brackets is up to whoever reads.
struct Bracketed {
    static void Read(JsonReader& reader, std::string& value) {
        // The count comes from the context that the caller of the read passes in. With 2, "<<v>>"
        // has 5 characters, and substr(2, 5 - 4) leaves "v".
        auto count = static_cast<std::size_t>(reader.Context<int>());
        value = reader.ReadText();
        value = value.substr(count, value.size() - 2 * count);
    }
    // Puts on one pair of brackets whatever the context is, so reading this back takes a count of
    // 1.
    static void Write(JsonWriter& writer, const std::string& value) { writer.WriteText("<" + value + ">"); }
};

struct Options {
    std::string secret = "s";
    int computed = 5;
    std::string wrapped = "w";
    std::vector<int> list;
    Rarity rarity = Rarity::Rare;
    // NotWritten still lets secret be read, and NotRead still lets computed be written. An empty
    // list becomes null, and rarity appears under "r" as its number.
    REFLECT(Options, (secret, NotWritten), (computed, NotRead), (wrapped, Using<Bracketed>), (list, NullWhenEmpty),
            (rarity, AsNumber, Key{"r"}))
};

// Gives the message of a JsonError, or an empty text when the action succeeds. An exception of
// another type passes through and fails the test that called it.
std::string ErrorOf(std::function<void()> action) {
    try {
        action();
    } catch (const JsonError& error) {
        return error.what();
    }
    return "";
}

} // namespace

TEST(Json, WritesWhatItReadsForEveryKindOfField) {
    // Spelled just as the writer would spell it, since it must come back unchanged: "z" stays
    // before "a" in counts, 1.50 keeps its zero in extra, and the unnamed MailKind 9 appears as
    // the key "9".
    std::string text =
        R"({"id":-3,"title":"Ph\"ở","text":null,"items":[{"id":1,"power":0.1,"rarity":"Rare"}],"kind":1,)"
        R"("shownKind":"Text","extra":{"b":1.50,"a":[null,true]},"gift":{"id":2,"power":1.0,"rarity":"Common"},)"
        R"("counts":{"z":1,"a":2},"seen":{"Gift":true,"9":false},"sentAt":"2024-05-01T10:20:30.5Z",)"
        R"("flags":[true,false],"damage":18446744073709551615})";
    auto mail = FromJson<BossMail>(text);
    EXPECT_EQ(mail.title, "Ph\"ở");
    EXPECT_EQ(mail.sentAt, MakeDateTime(2024, 5, 1, 10, 20, 30) + std::chrono::milliseconds(500));
    EXPECT_EQ(ToJson(mail), text);
    // The same text again, this time by way of a parsed document instead of straight from the
    // text.
    EXPECT_EQ(ToJson(Json::Parse(text).To<BossMail>()), text);
}

TEST(Json, TakesValuesInTheFormsThatServersSend) {
    struct Case {
        std::string_view key;
        std::string_view sent;
        std::string_view read; // empty when it is refused
    };
    // A number with a fraction is cut for an integer field (2.5 gives 2), but one out of range is
    // refused. 9007199254740993 is 2^53 + 1, which a double cannot hold, so it shows that integers
    // take no detour through one. Unknown enumeration numbers such as 99 are kept, unknown names
    // are refused.
    const Case cases[] = {
        {"flag", "false", "false"},
        {"flag", "0", "false"},
        {"flag", "\"True\"", "true"},
        {"flag", "\"yes\"", ""},
        {"flag", "null", ""},
        {"flag", "tru", ""},
        {"small", "-128", "-128"},
        {"small", "128", ""},
        {"small", "\"12\"", "12"},
        {"small", "2.5", "2"},
        {"small", "\"\"", ""},
        {"small", "{}", ""},
        {"small", "null", ""},
        {"count", "4294967295", "4294967295"},
        {"count", "-1", ""},
        {"count", "1e3", "1000"},
        {"large", "-9223372036854775808", "-9223372036854775808"},
        {"large", "9007199254740993", "9007199254740993"},
        {"large", "9223372036854775808", ""},
        {"largest", "18446744073709551615", "18446744073709551615"},
        {"largest", "-1", ""},
        {"share", "0.1", "0.1"},
        {"share", "\"1e-3\"", "0.001"},
        {"share", "3", "3.0"},
        {"share", "1,5", ""},
        {"real", "0.1234567890123456", "0.1234567890123456"},
        {"real", "1e-400", "0.0"},
        {"real", "1e999", ""},
        {"real", "\"NaN\"", "\"NaN\""},
        {"real", "true", ""},
        {"text", "12.50", "\"12.50\""},
        {"text", "true", "\"true\""},
        {"text", "null", "\"\""},
        {"text", "[]", ""},
        {"kind", "1", "1"},
        {"kind", "99", "99"},
        {"kind", "\"Old\"", "7"},
        {"kind", "\"parcel\"", "1"},
        {"kind", "\"ancient\"", "7"},
        {"kind", "\"0\"", "0"},
        {"kind", "\"Letter\"", ""},
        {"kind", "null", ""},
        {"maybe", "null", "null"},
        {"maybe", "\"5\"", "5"},
        {"item", "null", R"({"id":0,"power":1.0,"rarity":"Common"})"},
        {"item", R"({"power":2,"other":[{}]})", R"({"id":1,"power":2.0,"rarity":"Common"})"},
        {"ITEM", R"({"Id":3})", R"({"id":3,"power":1.0,"rarity":"Common"})"},
        {"item", "[]", ""},
        {"place", "[3, 4.5]", R"({"x":3.0,"y":4.5})"},
        {"place", R"({"y":5})", R"({"x":1.0,"y":5.0})"},
        {"place", "[3]", ""},
    };
    for (const Case& test : cases) {
        // Doubled braces stand for single ones in fmt, so the case small and 128 becomes {"small":
        // 128}.
        std::string text = fmt::format("{{\"{}\": {}}}", test.key, test.sent);
        Plain record;
        std::string error = ErrorOf([&] { ReadJson(text, record); });
        EXPECT_EQ(error.empty(), !test.read.empty()) << text << " " << error;
        // Field names are matched without regard to case when read, but the record is written
        // under its own spelling, so the result of "ITEM" is found under "item".
        std::string key(test.key == "ITEM" ? "item" : test.key);
        if (error.empty()) EXPECT_EQ(Json::From(record)[key].Dump(), test.read) << text;
    }
}

TEST(Json, FollowsTheOptionsOfFields) {
    EXPECT_EQ(ToJson(Options()), R"({"computed":5,"wrapped":"<w>","list":null,"r":5})");
    int brackets = 2;
    // The context is a plain pointer to brackets, which therefore has to live until the read is
    // over.
    auto read = FromJson<Options>(R"({"secret":"t","computed":6,"wrapped":"<<v>>","r":-1})", {.context = &brackets});
    EXPECT_EQ(read.secret + read.wrapped, "tv");
    EXPECT_EQ(read.computed, 5);
    EXPECT_EQ(ToJson(Rarity::Rare), "\"Rare\"");
    EXPECT_EQ(ToJson(MailKind::Gift, {.enumNames = true}), "\"Gift\"");
}

TEST(Json, NamesThePlaceOfAFaultButNoValue) {
    struct Case {
        std::string_view text;
        std::string_view message;
    };
    // A value of the wrong kind is reported where it starts: the 5 stands in column 11. A text
    // that fails to convert is reported just behind its closing quote, hence column 31. The
    // offending text "secret" must not turn up in the message.
    const Case cases[] = {
        {"{\"title\": \"x\",\n \"items\": [{}, {\"id\": \"secret\"}]}",
         "this does not fit int (items[1].id, line 2 column 31)"},
        {R"({"items": 5})", "expected a list, found a number (items, line 1 column 11)"},
        {R"({"gift": {"id": null}})", "expected int, found null (gift.id, line 1 column 17)"},
        {"", "the text ends too early (line 1 column 1)"},
        {"<html>", "unexpected character (line 1 column 1)"},
        {"{} {}", "unexpected text behind the value (line 1 column 4)"},
    };
    for (const Case& test : cases) {
        EXPECT_EQ(ErrorOf([&] { FromJson<Mail>(test.text); }), test.message) << test.text;
    }
}

TEST(Json, KeepsDocumentsAsTheyAre) {
    // Numbers keep their spelling here, so 0.10, 1E+05 and one too long for 64 bits must come back
    // as they were sent.
    for (std::string_view text : {
             R"({"z":1,"a":{"b":[],"c":{}},"n":null,"t":"","big":12345678901234567890123,"f":1.0,"e":1E+05})",
             R"([-0,0.10,"é\n\u0001",true,[[[]]]])",
             R"("just text")",
             "17",
         }) {
        EXPECT_EQ(Json::Parse(text).Dump(), text);
    }
    // A repeated key keeps its first place but takes the last value.
    EXPECT_EQ(Json::Parse(R"({"a":1,"b":2,"a":3})").Dump(), R"({"a":3,"b":2})");
    EXPECT_EQ(Json::Parse(R"({"a":[1,{}],"b":{}})").Dump({.indent = 2}),
              "{\n  \"a\": [\n    1,\n    {}\n  ],\n  \"b\": {}\n}");
}

TEST(Json, RefusesWhatIsNoJson) {
    // The lone byte order mark is refused because no value follows it; in front of a value it is
    // skipped, as the next test shows.
    for (std::string_view text : {"{",   "[1,]",    "[1 2]",       "{\"a\"}", "{\"a\":}", "{a:1}", "{\"a\":1,}",
                                  "01",  "1.",      ".5",          "+1",      "-",        "1e",    "nul",
                                  "\"a", "\"\\x\"", "\"\\u12g4\"", "\"\\u12", "\"a\nb\"", "]",     "\xEF\xBB\xBF",
                                  "NaN", "'a'",     "[1]]",        "\"\\"}) {
        EXPECT_THROW(Json::Parse(text), JsonError) << text;
    }
}

TEST(Json, UnderstandsEscapesAndMendsBrokenUtf8) {
    struct Case {
        std::string_view json;
        std::string_view text;
    };
    // Half a surrogate pair becomes one U+FFFD, and so does each byte of the broken UTF-8 here.
    // The literals are split after \xFF because a hex escape would otherwise take the following b
    // as another digit.
    const Case cases[] = {
        {R"("\"\\\/\b\f\n\r\t")", "\"\\/\b\f\n\r\t"},
        {R"("\u00e9\uD83D\uDE00!")", "é😀!"},
        {R"("\uD83Dx\uDE00")", "\uFFFDx\uFFFD"},
        {R"("\uD83D\u0041")", "\uFFFD"
                              "A"},
        {"\"a\xFF"
         "b\"",
         "a\uFFFD"
         "b"},
        {"\"\xC0\xAF\xE2\x82\"", "\uFFFD\uFFFD\uFFFD\uFFFD"},
        {"\"\xED\xA0\x80\"", "\uFFFD\uFFFD\uFFFD"},
        {"\xEF\xBB\xBF\"marked\"", "marked"},
    };
    for (const Case& test : cases) EXPECT_EQ(Json::Parse(test.json).Text(), test.text) << test.json;
    EXPECT_EQ(ToJson(std::string("a\xFF\x01")), "\"a\uFFFD\\u0001\"");
    // Built by length, because a plain "\0" literal would convert to an empty string.
    EXPECT_EQ(Json::Parse("\"\\u0000\"").Text(), std::string(1, '\0'));
}

TEST(Json, SelectsByPathAndTellsNullFromAbsent) {
    Json json = Json::Parse(R"({"data":{"rewards":[{"id":5},{"id":null}],"time_left":"12"},"list":[[1,2]]})");
    EXPECT_EQ(json.Select("data.rewards[0].id").To<int>(), 5);
    EXPECT_TRUE(json.Select("data.rewards[1].id").IsNull());
    EXPECT_EQ(json.Select("data.time_left").To<int>(), 12);
    EXPECT_EQ(json.Select("list[0][1]").Text(), "2");
    // Compares addresses: an empty path gives the document itself and not a copy.
    EXPECT_EQ(&json.Select(""), &json);
    // An index past the end, a name asked of a list, an index asked of an object and a malformed
    // path all give an absent value instead of an exception.
    for (auto path : {"data.rewards[2]", "data.rewards.id", "nothing.at.all", "data[0]", "list[x]", "list[0"}) {
        EXPECT_TRUE(json.Select(path).IsAbsent()) << path;
    }
    EXPECT_EQ(json["none"].To<std::vector<int>>().size(), 0u);

    Json body = Json::Object({{"box_id", 12}, {"amount", 3.0f}, {"name", nullptr}, {"first", true}});
    body.Set("ids", Json::Array({1, "two"}));
    body.Fields().erase("amount");
    EXPECT_EQ(body.Dump(), R"({"box_id":12,"name":null,"first":true,"ids":[1,"two"]})");
}

TEST(Json, ChangesSharedRecordsInPlaceWhenAsked) {
    auto shared = std::make_shared<Item>(Item{.id = 1, .power = 7});
    Mail mail{.gift = shared};
    // In place, the Item that shared points to is changed, and its power of 7 stays because the
    // text does not mention it.
    ReadJson(R"({"gift":{"id":2}})", mail, {.inPlace = true});
    EXPECT_EQ(mail.gift, shared);
    EXPECT_EQ(shared->id, 2);
    EXPECT_EQ(shared->power, 7);

    // Without inPlace the field gets a new Item: shared keeps id 2, and the new one starts from
    // the default power of 1.
    ReadJson(R"({"gift":{"id":3}})", mail);
    EXPECT_EQ(shared->id, 2);
    EXPECT_EQ(mail.gift->power, 1);
}

TEST(Json, SurvivesDeepNestingAndReadsLargeAnswers) {
    // Nesting this deep must end in a JsonError before it uses up the stack.
    for (std::string_view part : {"[", "{\"a\":", "[{\"extra\":"}) {
        std::string deep;
        for (int i = 0; i < 100'000; i++) deep += part;
        EXPECT_THROW(Json::Parse(deep), JsonError);
        // Mail has no field "unknown", so here the nesting sits in a value that the reader has to
        // skip.
        EXPECT_THROW(FromJson<Mail>("{\"unknown\":" + deep), JsonError);
    }

    std::string mail = ToJson(Mail{.id = 7, .title = std::string(1000, 'x')});
    std::string large = "[" + mail;
    while (large.size() < 20'000'000) large += "," + mail;
    // The list is closed only here; finding id 7 in the last record shows that the reading got to
    // the end.
    EXPECT_EQ(FromJson<std::vector<Mail>>(large + "]").back().id, 7);
}

TEST(Json, BrokenDocumentsEndInErrorsNeverInCrashes) {
    std::string sound = ToJson(BossMail{{.id = 1,
                                         .title = "é",
                                         .body = "b",
                                         .items{{}, {}},
                                         .extra = Json::Parse("[1e5,{}]"),
                                         .gift = std::make_shared<Item>(),
                                         .counts{{"a", 1}},
                                         .seen{{MailKind::Gift, true}}}});
    constexpr std::string_view spice = "{}[]\",:\\u0e-.+1nt\x80\xF0\n";
    // A fixed seed gives the same damaged texts in every run, so a failure can be repeated.
    std::mt19937 random(7);
    int readable = 0;
    for (int round = 0; round < 5'000; round++) {
        std::string text = sound;
        // Makes one to three changes: replace a character, erase up to 8, insert one, or repeat up
        // to 12 from elsewhere in the text.
        for (std::size_t changes = random() % 3 + 1; changes > 0; changes--) {
            std::size_t place = random() % text.size();
            switch (random() % 4) {
            case 0: text[place] = spice[random() % spice.size()]; break;
            case 1: text.erase(place, random() % 9); break;
            case 2: text.insert(place, 1, spice[random() % spice.size()]); break;
            case 3: text.insert(place, text.substr(random() % text.size(), 12)); break;
            }
            // The next change takes a remainder by the size, which must not be zero.
            if (text.empty()) text = "0";
        }
        BossMail mail;
        bool isRead = ErrorOf([&] { ReadJson(text, mail); }).empty();
        if (!isRead) continue;
        // What was understood can be written and understood again.
        std::string written = ToJson(mail);
        // Compared with the first writing and not with the damaged text, which may spell the same
        // values differently.
        EXPECT_EQ(ToJson(FromJson<BossMail>(written)), written) << text;
        EXPECT_EQ(Json::Parse(Json::Parse(text).Dump()), Json::Parse(text)) << text;
        readable++;
    }
    // Makes sure that enough damaged texts were still readable for the checks in the loop to mean
    // something.
    EXPECT_GT(readable, 300);
}
