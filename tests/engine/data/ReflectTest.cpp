/*
 * Checks what field lists and enumeration names allow beyond JSON: finding a field by name and
 * reaching it in a record, copying and comparing records, setting fields from plain text and
 * filling records from a table. The types at the top are the material: Spell has many kinds of
 * field, Hero has two bases, and Huge has a very long field list. TypeOf gives the list, Find
 * picks a field from it, and In turns that field into an address inside a given record.
 */
#include "engine/data/Csv.h"
#include "engine/data/Json.h"
#include "engine/data/Values.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Spell {
    enum class Target { Enemy, Ally };

    int damage = 0;
    float range = 0;
    std::string name;
    std::vector<int> effects;
    Target target = Target::Ally;
    std::optional<int> limit;
    bool isActive = false;
    std::map<std::string, int> costs;
    std::shared_ptr<Spell> next;
    REFLECT(Spell, damage, range, name, effects, target, limit, isActive, costs, next)
};
REFLECT_ENUM(Spell::Target, Enemy, Ally)

/// Only what is present changes a spell.
struct SpellChange {
    // An int here but a float in Spell, so copying has to convert as well as match the name.
    std::optional<int> range;
    std::optional<std::string> name;
    std::optional<Spell::Target> target;
    // Holds a value but has no counterpart in Spell, so CopyFields must pass over it.
    int unknownToSpells = 1;
    REFLECT(SpellChange, range, name, target, unknownToSpells)
};

struct Unit {
    virtual ~Unit() = default;
    int health = 1;
    REFLECT(Unit, health)
};

struct Named {
    std::string name = "none";
    REFLECT(Named, name)
};

struct Hero : Named, Unit {
    int level = 2;
    // Unit is the reflected base, so its health comes first. The name inherited from Named is
    // listed like one of Hero's own fields.
    REFLECT_DERIVED(Hero, Unit, level, name)
};

#define TEN(p) p##0, p##1, p##2, p##3, p##4, p##5, p##6, p##7, p##8, p##9
// Digits are appended twice: HUNDRED(a) becomes TEN(a0) to TEN(a9), and those become a00 to a99.
// Huge thus has 3 * 100 + 2 * 10 = 320 fields, the last being e9.
#define HUNDRED(p)                                                                                                     \
    TEN(p##0), TEN(p##1), TEN(p##2), TEN(p##3), TEN(p##4), TEN(p##5), TEN(p##6), TEN(p##7), TEN(p##8), TEN(p##9)
struct Huge {
    int HUNDRED(a), HUNDRED(b), HUNDRED(c), TEN(d), TEN(e);
    REFLECT(Huge, HUNDRED(a), HUNDRED(b), HUNDRED(c), TEN(d), TEN(e))
};

} // namespace

TEST(Reflect, ListsFieldsOfARecordAndItsBase) {
    Hero hero;
    hero.health = 7;
    EXPECT_EQ(ToJson(hero), R"({"health":7,"level":2,"name":"none"})");
    const FieldList& fields = TypeOf<Hero>().Fields();
    *static_cast<int*>(fields.Find("health")->In(&hero)) = 9;
    EXPECT_EQ(hero.health, 9);
    // Find respects case, unlike the reading of JSON fields.
    EXPECT_EQ(fields.Find("Health"), nullptr);

    EXPECT_EQ(TypeOf<Huge>().Fields().size(), 320u);
    EXPECT_EQ(FromJson<Huge>(R"({"e9":5})").e9, 5);
}

TEST(Reflect, NeverShowsADerivedRecordAsItsBase) {
    std::vector<std::shared_ptr<Unit>> units{std::make_shared<Unit>()};
    EXPECT_EQ(ToJson(units), R"([{"health":1}])");
    units.push_back(std::make_shared<Hero>());
    // The list knows its elements as Unit. Written that way, the Hero would silently lose level
    // and name, so writing throws instead.
    EXPECT_THROW(ToJson(units), JsonError);
}

TEST(Reflect, FindsEnumerationsByNameAndValue) {
    EXPECT_EQ(EnumName(Spell::Target::Ally), "Ally");
    EXPECT_EQ(EnumName(static_cast<Spell::Target>(9)), "");
    EXPECT_EQ(EnumFromName<Spell::Target>("enemy"), Spell::Target::Enemy);
    EXPECT_EQ(EnumFromName<Spell::Target>("Foe"), std::nullopt);
    EXPECT_EQ(EnumValues<Spell::Target>().size(), 2u);
}

TEST(Reflect, CopiesPresentFieldsByName) {
    Spell spell{.damage = 3, .range = 1.5f, .name = "Frost", .target = Spell::Target::Enemy};
    // An empty optional leaves a plain field alone, so name stays "Frost".
    CopyFields(SpellChange{.range = 4, .target = Spell::Target::Ally}, spell);
    EXPECT_EQ(spell.range, 4);
    EXPECT_EQ(spell.name, "Frost");
    EXPECT_EQ(spell.target, Spell::Target::Ally);

    Spell copy{.limit = 5};
    spell.effects = {1, 2};
    spell.costs = {{"mana", 3}};
    spell.next = std::make_shared<Spell>();
    CopyFields(spell, copy);
    EXPECT_TRUE(EqualValues(spell, copy));
    // Here the target field is optional too, so the empty limit is copied and replaces the 5.
    EXPECT_EQ(copy.limit, std::nullopt);
    EXPECT_EQ(copy.next, spell.next);
    // The map was copied, so this makes 4 in copy and leaves 3 in spell, while next is the same
    // shared object in both.
    copy.costs["mana"]++;
    EXPECT_FALSE(EqualValues(spell, copy));
}

TEST(Reflect, SetsFieldsFromText) {
    struct Case {
        std::string_view field;
        std::string_view text;
        std::string_view result; // empty when refused
    };
    // Lists take both semicolons and commas but are written with semicolons, and a trailing
    // separator is refused. Names joined by | are combined as bits: Enemy|Ally is 0 | 1, which is
    // Ally.
    const Case cases[] = {
        {"damage", " 12 ", "12"},
        {"damage", "many", ""},
        {"range", "0.5", "0.5"},
        {"range", "0,5", ""},
        {"name", "a;b", "a;b"},
        {"effects", "1;2,3", "1;2;3"},
        {"effects", "1;", ""},
        {"effects", "[4]", "4"},
        {"target", "Enemy", "Enemy"},
        {"target", "0", "Enemy"},
        {"target", "Enemy|Ally", "Ally"},
        {"target", "Ally|Nobody", ""},
        {"limit", "3", "3"},
        {"isActive", "TRUE", "true"},
        {"isActive", "on", ""},
        {"costs", R"({"gold":1})", R"({"gold":1})"},
    };
    for (const Case& test : cases) {
        Spell spell;
        // Find gives null for an unknown name, so each case has to name a Spell field exactly.
        const Field& field = *TypeOf<Spell>().Fields().Find(test.field);
        bool isSet = SetFromText(*field.type, field.In(&spell), test.text);
        EXPECT_EQ(isSet, !test.result.empty()) << test.field << " " << test.text;
        if (isSet) EXPECT_EQ(ValueText(*field.type, field.In(&spell)), test.result);
    }
}

TEST(Csv, FillsRecordsByColumnName) {
    // The byte order mark and the line of blanks are skipped, and the column without a name is
    // ignored. Quotes count just at the start of a cell: there they protect the comma, the doubled
    // quotes and the line break, while in 5" bolt the quote is plain text.
    auto spells = ReadCsv<Spell>("\xEF\xBB\xBFname,damage,,effects,target\r\n"
                                 "\"Frost, \"\"the\"\"\ncold\",3,ignored,1;2,Enemy\r\n"
                                 "  \r\n"
                                 "5\" bolt,,,,\r\n");
    ASSERT_EQ(spells.size(), 2u);
    EXPECT_EQ(spells[0].name, "Frost, \"the\"\ncold");
    EXPECT_EQ(spells[0].effects, (std::vector{1, 2}));
    EXPECT_EQ(spells[1].name, "5\" bolt");
    EXPECT_EQ(spells[1].target, Spell::Target::Enemy); // an empty cell is 0, not the fresh record's value

    struct Case {
        std::string_view text;
        std::string_view error;
    };
    const Case cases[] = {
        {"", "the table is empty"},
        {"name,damage\n\nFrost,x", "line 3: \"x\" does not fit column damage (int)"},
        {"name,damage\nFrost", "line 2: too short for column damage"},
        {"name\n\"Frost", "line 2: a cell has no closing quote"},
        {"name\n\"Frost\"x", "line 2: text behind a closing quote"},
    };
    for (const Case& test : cases) {
        try {
            ReadCsv<Spell>(test.text);
            ADD_FAILURE() << test.text;
        } catch (const CsvError& error) {
            EXPECT_EQ(error.what(), test.error);
        }
    }
    // With quotes turned off, they stay in the cell as ordinary characters.
    EXPECT_EQ(ReadCsv<Spell>("name\n\"a\"", {.quotes = false})[0].name, "\"a\"");
}
