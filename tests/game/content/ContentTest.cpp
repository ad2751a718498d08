/*
 * Checks the way from content files to tables and from tables to reported mistakes. The first
 * tests load small JSON assets through ContentRig and look at how tables treat repeated IDs,
 * derived rows and reloads. The middle part runs the checks for rows, pictures and texts and
 * compares their findings word for word, first on loaded content and then on small types made for
 * the purpose. The last part reads CSV, at first cell by cell into a reflected type and finally
 * through the provider that fills the same storage.
 */
#include "engine/data/Json.h"
#include "game/content/ContentCheck.h"
#include "game/content/CsvDataProvider.h"
#include "game/content/FieldChecker.h"
#include "game/content/RowAsset.h"
#include "game/content/Scripts.h"
#include "game/content/rows/AccountExpConfig.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/DungeonFloorConfig.h"
#include "game/content/rows/DungeonRewardConfig.h"
#include "game/content/rows/ProjectileData.h"
#include "game/core/AdditionalKeyValue.h"
#include "game/flow/CheckContent.h"
#include "game/flow/LayoutCheck.h"
#include "game/flow/TextCheck.h"
#include "tests/TestLayouts.h"
#include "tests/game/content/ContentRig.h"
#include "tests/game/ui/ScreenRig.h"

#include <fstream>

using namespace game;

TEST(Content, IsThereInTheFirstFrameAndKeepsItsRowsAcrossAReload) {
    ContentRig rig;
    rig.Add(R"({"Scriptable/GameConfig/ProjectileData": [{"ProjectileID": 26, "Name": "Frost ball", "Speed": 12}]})");
    ContentManager& content = rig.Load();
    ASSERT_TRUE(content.Initialized());
    const ProjectileData* ball = ContentManager::Instance()->GetProjectileData(26);
    ASSERT_TRUE(ball);
    EXPECT_EQ(ball->Speed, 12);
    EXPECT_EQ(content.GetProjectileData(27), nullptr);

    // After the reload the row must have the same address, since others may hold the pointer, and
    // it must not be in the table twice.
    content.ReInitializeAsync().Result();
    EXPECT_EQ(content.GetProjectileData(26), ball);
    EXPECT_EQ(content.Storage.ProjectileDatas.Rows().size(), 1u);
}

namespace {

// A row type the game doesn't know, with a field beyond those of its base.
struct HomingBall : ProjectileData {
    int Turns = 0;
    REFLECT_DERIVED(HomingBall, ProjectileData, Turns)
};

} // namespace

TEST(Content, TablesTakeDerivedRowsAndPassOverOtherAssets) {
    ContentRig rig;
    // The class has to be registered before Load, because the JSON asks for it by name.
    engine::classes->Add<RowAsset<HomingBall>>();
    // Assets of another row type lie in two of the folders. They are skipped without making the
    // load fail.
    rig.Add(R"({"Scriptable/GameConfig/ProjectileData": [
        {"class": "HomingBall", "ProjectileID": 26, "Speed": 12, "Turns": 3},
        {"class": "AccountExpConfig", "Level": 5}],
        "Scriptable/GameConfig/LevelUpData": [{"class": "AccountExpConfig", "Level": 5}]})");
    ContentManager& content = rig.Load();
    EXPECT_TRUE(content.Initialized()) << rig.log;
    ASSERT_EQ(content.Storage.ProjectileDatas.Rows().size(), 1u);
    const ProjectileData* row = content.GetProjectileData(26);
    EXPECT_EQ(row->Speed, 12);
    // The table hands out the base type, but the object behind it was created as the class named
    // in the JSON.
    EXPECT_EQ(static_cast<const HomingBall*>(row)->Turns, 3);
}

TEST(Content, OnlyTheFirstManagerStays) {
    ContentRig rig;
    ContentManager& first = rig.Load();
    // The Ref becomes empty when its component is destroyed, so it can be tested safely after the
    // frame in which the second manager goes away.
    engine::Ref<ContentManager> second = &engine::SceneObject::Create("Again").AddComponent<ContentManager>();
    rig.app.GetLoop().RunFrame(0.01);
    EXPECT_FALSE(second);
    EXPECT_EQ(ContentManager::Instance(), &first);
}

TEST(Content, TwoRowsWithOneIdStopTheLoad) {
    ContentRig rig;
    // A repeated ID ends the loading at that table. The first projectile can still be found, but
    // the level row, valid in itself, is never read.
    rig.Add(R"({"Scriptable/GameConfig/ProjectileData": [{"ProjectileID": 26}, {"ProjectileID": 26}],
                "Scriptable/GameConfig/AccountExpConfigPath": [{"Level": 5, "Exp": 100}]})");
    ContentManager& content = rig.Load();
    EXPECT_FALSE(content.Initialized());
    EXPECT_TRUE(content.GetProjectileData(26));
    EXPECT_FALSE(content.GetAccountExpConfig(5));
    EXPECT_NE(rig.log.find("ProjectileDatas: there are two rows with ProjectileID 26"), std::string::npos) << rig.log;
}

TEST(Content, ALaterLevelRowTakesThePlaceOfTheFirst) {
    ContentRig rig;
    rig.Add(R"({"Scriptable/GameConfig/AccountExpConfigPath": [
        {"Level": 5, "Exp": 100}, {"Level": 6, "Exp": 300}, {"Level": 5, "Exp": 120}]})");
    ContentManager& content = rig.Load();
    std::vector<int> needed;
    for (const AccountExpConfig* row : content.Storage.AccountExpConfigs.Rows()) needed.push_back(row->Exp);
    // The row with 120 stands where the one with 100 stood, ahead of level 6, so replacing doesn't
    // change the order.
    EXPECT_EQ(needed, (std::vector{120, 300}));
}

TEST(Content, OfTwoCharactersWithOneIdTheFirstStays) {
    ContentRig rig;
    // Unlike with projectiles, a repeated character doesn't stop the load; unlike with levels, the
    // later row is the one dropped.
    rig.Add(R"({"Scriptable/GameConfig/CharacterData": [
        {"CharID": 900001, "CharacterName": "Anh"}, {"CharID": 900001, "CharacterName": "Em"}]})");
    ContentManager& content = rig.Load();
    EXPECT_TRUE(content.Initialized());
    EXPECT_EQ(content.GetCharacterData(900001)->CharacterName, "Anh");
}

TEST(Content, FloorsBelongToTheirDungeon) {
    ContentRig rig;
    rig.Add(R"({"Scriptable/LevelConfig/LevelDungeonConfig": [
        {"ID": 3, "DungeonID": 1}, {"ID": 3, "DungeonID": 3}, {"ID": 4, "DungeonID": 2}]})");
    ContentManager& content = rig.Load();
    // The number is compared with ID, not with DungeonID: two rows have ID 3, while a single one
    // has DungeonID 3. In these rows ID therefore names the dungeon and DungeonID the floor, as
    // the calls with two numbers show: 3 and 3 exist together, 3 and 2 don't.
    EXPECT_EQ(content.GetAllDungeonFloorConfigs(3).size(), 2u);
    EXPECT_TRUE(content.GetAllDungeonFloorConfigs(5).empty());
    EXPECT_TRUE(content.GetDungeonFloorConfig(3, 3));
    EXPECT_FALSE(content.GetDungeonFloorConfig(3, 2));
}

TEST(Content, ACollectionBelongsToWhatItsFirstRowNames) {
    ContentRig rig;
    // The first collection also contains 101 but is filed under 100, from its first entry. That
    // leaves 101 free for the second.
    rig.Add(R"({"Scriptable/GameConfig/LevelUpData": [
        {"LevelUpDatas": [{"objUpgradeId": 100}, {"objUpgradeId": 101}]},
        {"LevelUpDatas": [{"objUpgradeId": 101}]},
        {"LevelUpDatas": [{"objUpgradeId": 100}]}]})");
    ContentManager& content = rig.Load();
    EXPECT_EQ(content.Storage.LevelupData.Find(100).size(), 2u);
    EXPECT_EQ(content.Storage.LevelupData.Find(101).size(), 1u);
    EXPECT_FALSE(content.Initialized()); // the third is for the same hero as the first
}

TEST(Content, OnlyMissingBuffsAreLogged) {
    ContentRig rig;
    ContentManager& content = rig.Load();
    // Drops what the load itself logged, so that the comparisons see the lookups alone.
    rig.log.clear();
    EXPECT_FALSE(content.GetSpellData(-42));
    EXPECT_EQ(rig.log, "");
    EXPECT_FALSE(content.GetBuffData(-42));
    EXPECT_EQ(rig.log, "Buff with id = -42 doesn't exist\n");
}

TEST(Content, MistakesNameBothEnds) {
    ContentRig rig;
    // The reward -1 stands for none and isn't reported. The dungeon -77 is an ordinary missing ID,
    // and one reward against two values breaks the rule that both lists are equally long.
    rig.Add(R"({"Scriptable/LevelConfig/DungeonRewardConfigs": [
        {"ID": 7, "DungeonID": -77, "FirstRewards": [-1], "FirstRewardValues": [3, 4], "ModeLevel": 1}]})");
    rig.Load();
    ContentFindings findings;
    CheckRows(ContentManager::Instance()->Storage, findings);
    EXPECT_EQ(findings.mistakes, (std::vector<std::string>{
                                     "DungeonRewardConfig 7: DungeonID names -77, which DungeonConfigs doesn't have",
                                     "DungeonRewardConfig 7: FirstRewardValues has 2 entries and FirstRewards has 1"}));
}

TEST(Content, AnimationsAndPartsThatAModelLacksAreNamed) {
    ContentRig rig;
    // The model has a part 'Head' and the animator knows 'slam'; 'waltz', 'Fin' and 'Stalk' are
    // missing on purpose. Buffs 900001 and 900003 use the head and must stay unmentioned.
    rig.Add(R"({"Scriptable/GameConfig/CharacterData": [
        {"CharID": 900001, "ModelCode": "Plum", "AnimatorName": "Animators/Plum", "ActiveSpellsID": [900001]}],
        "Scriptable/GameConfig/SpellData": [
        {"SpellID": 900001, "CastAnimation": "slam", "DashAnimation": "waltz", "CastingVfxIDs": [900001, 900002]}],
        "Scriptable/GameConfig/VfxData": [
        {"VfxID": 900001, "AttachBoneName": "Head"}, {"VfxID": 900002, "AttachBoneName": "Fin"},
        {"VfxID": 900003, "AttachBoneName": "Stalk"}],
        "Scriptable/GameConfig/BuffData": [
        {"ID": 900001, "VfxTriggered": 900001}, {"ID": 900002, "VfxTriggered": 900002},
        {"ID": 900003, "VfxTriggered": 900001, "IsDebuff": true}, {"ID": 900004, "VfxTriggered": 900003, "IsDebuff": true}],
        "Animators": {"Plum": {"triggers": ["slam"], "states": [{"name": "slam"}]}}})");
    // The model file is named after the ModelCode, "Plum", with _00 behind it. It has to be there
    // before Load turns to the folder.
    std::filesystem::create_directories(rig.Folder() / "characters");
    std::ofstream(rig.Folder() / "characters/Plum_00.json")
        << R"({"Figure": {"model": {"pieces": [{"name": "Head"}]}}})";
    rig.Load();
    ContentFindings findings;
    CheckRows(ContentManager::Instance()->Storage, findings);
    // Rows this sparse cause other findings as well; those about animations and parts share the
    // words "asks for".
    std::erase_if(findings.mistakes, [](const std::string& line) { return line.find(" asks for ") == line.npos; });
    // True if the line was found exactly once, so a repeated finding fails, too.
    const auto names = [&](std::string_view line) { return std::ranges::count(findings.mistakes, line) == 1; };
    EXPECT_TRUE(names("BuffDatas 900002: effect 900002 asks for the part 'Fin', which no model has"));
    // For a debuff the finding names the model that lacks the part, while the ordinary buff above
    // is reported because no model at all has it.
    EXPECT_TRUE(names("BuffDatas 900004: effect 900003 asks for the part 'Stalk', which 'Plum_00' lacks"));
    // These two have been dealt with. Removing them lets the rest be compared as a whole, which
    // shows that nothing else was reported.
    std::erase_if(findings.mistakes, [](const std::string& line) {
        return line.starts_with("BuffDatas 900002") || line.starts_with("BuffDatas 900004");
    });
    const std::string row = "CharacterDatas 900001: ";
    EXPECT_EQ(findings.mistakes,
              (std::vector{row + "spell 900001 asks for the animation 'waltz', which 'Animators/Plum' lacks",
                           row + "effect 900002 of spell 900001 asks for the part 'Fin', which 'Plum_00' lacks"}));
}

TEST(Content, PicturesThatLayoutsNameMustExist) {
    ScreenRig rig;
    TestLayouts layouts;
    // The names sit at different depths: in the layout's own picture, in a child, and in a list of
    // a component. One good name stands beside each kind of bad one.
    layouts.Add("Panels/Card", R"({"rect": "fill", "Image": {"sprite": "sword"}, "children": [
        {"name": "hat", "Image": {"sprite": "swrod"}},
        {"name": "rank", "RankComponent": {"ranksCup": ["Atlas/trophy_1", "Atlas/trophy_99"]}}]})");
    ContentFindings findings;
    CheckPictures("Panels/Card", findings);
    // The trophy comes first although its child stands last in the layout, so the findings don't
    // follow the layout's order.
    EXPECT_EQ(findings.mistakes, (std::vector<std::string>{"layout Panels/Card: there is no picture 'Atlas/trophy_99'",
                                                           "layout Panels/Card: there is no picture 'swrod'"}));
}

TEST(Content, TextsAreWrittenAlikeAndSentencesStandOnce) {
    ContentFindings findings;
    // One check goes through all the files, because it has to remember sentences to find them
    // again in a later one.
    TextCheck check(findings);
    // The same label occurs twice but is reported once, and a word all in capitals passes.
    check.CheckFile("layouts/Card.json", R"({"Text": {"text": "Level Up"}, "children": [
        {"name": "btnRaise", "change": {"label": {"Text": {"text": "Level Up"}}}},
        {"name": "btnPlay", "change": {"label": {"Text": {"text": "PLAY"}}}},
        {"name": "link", "Button": {}, "children": [{"Text": {"text": "Connect Kovex ID"}}]}]})");
    check.CheckFile("layouts/Tip.json", R"({"Text": {"text": "Come back soon."}})");
    // The sentence is reported for the file read second, with the first as the place where it
    // already stands.
    check.CheckFile("content/Texts/Tips.json", R"({"TIPS/BACK": "Come back soon."})");
    check.CheckFile("content/Heroes.json", "{\"Name\": \"Ly\",\n\"Description\": \"Doesn’t wait.\"}");
    EXPECT_EQ(findings.mistakes, (std::vector<std::string>{
                                     "layouts/Card.json: 'Level Up' has capital letters inside",
                                     "content/Texts/Tips.json: 'Come back soon.' stands in layouts/Tip.json, too",
                                     "content/Heroes.json: there is a curly apostrophe in line 2",
                                 }));
}

// Each row type says what it refers to; a name that doesn't exist fails here.
TEST(Content, ShipsWithoutMistakes) {
    EXPECT_EQ(CheckContent(), 0);
}

namespace {

// Gives the checks a nested field to reach, written as "prizes.itemId".
struct Prize {
    int itemId = 0;
    REFLECT(Prize, itemId)
};

// A made-up row with a field for each sort of check below. The defaults matter: price is 0 and the
// stall is open, so a test sets no more than what it is about.
struct Stall {
    bool isOpen = true;
    float price = 0;
    std::string script;
    std::vector<AdditionalKeyValue> values;
    std::vector<Prize> prizes;
    REFLECT(Stall, isOpen, price, script, values, prizes)
};

struct Barker {
    // The first label just has to be present. The second also says that its value is an ID in
    // GameItemConfig.
    static constexpr ScriptLabel labels[]{"volume", {"prize_id", "GameItemConfig"}};
    explicit Barker(int pitch) : pitch(pitch) {}
    int pitch;
};
using Barkers = ScriptRegistry<ScriptKind::Spell, Barker, int>;

// Runs a single check on one stall and joins the findings by line breaks, so an empty result means
// no mistake. The storage is empty, so an ID that is looked up can't be found.
std::string MistakesOf(const Stall& stall, const FieldCheck& check) {
    engine::App app{{.virtualTime = true}};
    ContentDataStorage storage;
    Barkers::Add<Barker>();
    ContentFindings findings;
    RowReport report(storage, "Stall", findings);
    // Run gets the row as a bare pointer and reads it by the type given here, so the two must
    // match.
    FieldChecker(engine::TypeOf<Stall>(), check).Run(&stall, report);
    return fmt::format("{}", fmt::join(findings.mistakes, "\n"));
}

} // namespace

TEST(Content, AScriptIsCreatedByNameAndItsRowsAreCheckedForItsLabels) {
    constexpr FieldCheck check{.fields = "script", .script = ScriptKind::Spell, .labelsIn = "values"};
    // The label is written with a stray space and still counts as prize_id: its value is looked
    // up, and just 'volume' is reported as absent.
    EXPECT_EQ(MistakesOf({.script = "Barker", .values = {{"prize_ id", "12"}}}, check),
              "Stall: Barker reads the label 'volume', which values doesn't have\n"
              "Stall: prize_id names 12, which GameItemConfig doesn't have");
    // Barker is registered for spells. Asking for the same name as a projectile script finds
    // nothing.
    EXPECT_EQ(MistakesOf({.script = "Barker"}, {.fields = "script", .script = ScriptKind::Projectile}),
              "Stall: the script Barker has no class");

    engine::App app;
    Barkers::Add<Barker>();
    EXPECT_EQ(Barkers::Create("Barker", 3)->pitch, 3);
    // A misspelt name gives an empty result instead of an exception, so callers have to test it.
    EXPECT_FALSE(Barkers::Create("Barkr", 3));
}

TEST(Content, ChecksSayWhatIsWrong) {
    // Three IDs for three outcomes: -1 names nothing and passes, 0 is reported with a hint at -1,
    // and 12 is plainly missing.
    const Stall stall{.prizes = {{-1}, {0}, {12}}};
    EXPECT_EQ(MistakesOf(stall, {.fields = "price", .needed = true}), "Stall: price is 0; was it forgotten?");
    EXPECT_EQ(MistakesOf(stall, {.fields = "price", .min = 1, .max = 9}), "Stall: price is 0, below 1");
    EXPECT_EQ(MistakesOf(stall, {.fields = "prizes.itemId", .linksTo = "GameItemConfig"}),
              "Stall: prizes.itemId names 0, which GameItemConfig doesn't have (-1 would name none)\n"
              "Stall: prizes.itemId names 12, which GameItemConfig doesn't have");
    EXPECT_EQ(MistakesOf({.script = "heart"}, {.fields = "script", .assetIn = ""}), "");
    // The folder is put before the name, so 'Hit' is looked for as 'Sfx/Hit'.
    EXPECT_EQ(MistakesOf({.script = "Hit"}, {.fields = "script", .assetIn = "Sfx/"}), "");
    EXPECT_EQ(MistakesOf({.script = "Hitt"}, {.fields = "script", .assetIn = "Sfx/"}),
              "Stall: script names 'Sfx/Hitt', which isn't among the assets");
    // The price is 0 here, too, but the rule applies to open stalls alone.
    EXPECT_EQ(MistakesOf({.isOpen = false}, {.fields = "price", .needed = true, .when = "isOpen"}), "");
    // A check that names an unknown field or table is a mistake in the code, not in the content,
    // so it throws instead of adding a finding.
    EXPECT_THROW(MistakesOf(stall, {.fields = "cost", .needed = true}), std::logic_error);
    EXPECT_THROW(MistakesOf(stall, {.fields = "price", .linksTo = "Prices"}), std::logic_error);
}

namespace {

// The values start at 1, so the 0 that an empty cell gives can be told from both names.
enum class Colour { Red = 1, Green = 2 };
REFLECT_ENUM(Colour, Red, Green)

struct Paint {
    // Starts at -1 to show that an empty cell writes 0 and doesn't leave the field as it was.
    int ID = -1;
    std::string Name;
    bool Glows = false;
    float Weight = 0;
    unsigned Count = 0;
    Colour Colour = Colour::Red;
    std::vector<int> Mixes;
    // A list of whole rows can't be written in a cell; it may only be left empty.
    std::vector<Paint> Shades;
    REFLECT(Paint, ID, Name, Glows, Weight, Count, Colour, Mixes, Shades)
};

std::vector<std::shared_ptr<void>> Read(std::string_view text) {
    // The reader knows rows by their reflected type alone and gets them from this function. A
    // shared_ptr<void> made from a shared_ptr<Paint> still destroys a Paint.
    return ReadCsvRows(text, engine::TypeOf<Paint>(), [] { return std::shared_ptr<void>(std::make_shared<Paint>()); });
}

/// The row of a table with one column and one cell, as JSON, or "fails".
std::string ReadCell(std::string_view column, std::string_view cell) {
    try {
        // The second column keeps the line from being blank when the cell is empty, since blank
        // lines give no row. For ID and 5 the table is "ID,Name" above "5,x".
        auto rows = Read(fmt::format("{},Name\n{},x", column, cell));
        const engine::Field& field = *engine::TypeOf<Paint>().Fields().Find(column);
        std::string value;
        // Writing the field back as JSON lets one table of strings cover all the types; an enum
        // comes out as its number.
        engine::WriteJson(value, *field.type, field.In(rows.at(0).get()));
        return value;
    } catch (const ContentError&) {
        // Other exceptions pass through and fail the test, so "fails" stands for a cell that was
        // turned down in the intended way.
        return "fails";
    }
}

} // namespace

TEST(ContentCsv, ReadsCellsStrictly) {
    struct Case {
        std::string_view column, cell, value;
    };
    // Spaces around a number are dropped, and so are the typed characters \r\n, which are
    // backslashes and letters here and not a line end. A list may not end in a semicolon. Names of
    // an enum must match in case: "Green" gives 2, while "green" doesn't fail but comes out as 1,
    // which is Red.
    for (const Case& c : std::initializer_list<Case>{{"ID", " 5 ", "5"},
                                                     {"ID", "", "0"},
                                                     {"ID", "5\\r\\n", "5"},
                                                     {"ID", "1.5", "fails"},
                                                     {"Count", "-1", "fails"},
                                                     {"Glows", "TRUE", "true"},
                                                     {"Glows", "1", "fails"},
                                                     {"Weight", "0.5", "0.5"},
                                                     {"Weight", "x", "fails"},
                                                     {"Mixes", "1;2;3", "[1,2,3]"},
                                                     {"Mixes", "1;2;3;", "fails"},
                                                     {"Mixes", "", "[]"},
                                                     {"Colour", "2", "2"},
                                                     {"Colour", "Green", "2"},
                                                     {"Colour", "green", "1"},
                                                     {"Colour", "-1", "fails"},
                                                     {"Colour", "", "0"},
                                                     {"Shades", "", "[]"},
                                                     {"Shades", "1", "fails"}}) {
        EXPECT_EQ(ReadCell(c.column, c.cell), c.value) << c.column << " " << c.cell;
    }
}

TEST(ContentCsv, FindsColumnsByNameWhateverTheLineEnds) {
    // The column Unknown belongs to no field and is passed over, and the blank line in the middle
    // makes no row, so two remain.
    auto rows = Read("Name,Unknown,ID\r\nHero,x,5\r\n\r\nFoe,y,6\r\n");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(static_cast<Paint*>(rows[1].get())->ID, 6);
    EXPECT_EQ(static_cast<Paint*>(rows[1].get())->Name, "Foe");
    // A line with fewer cells than the header is an error, and so is a text without any header.
    EXPECT_THROW(Read("Name,ID\nHero"), ContentError);
    EXPECT_THROW(Read(" \n"), ContentError);
}

TEST(ContentCsv, FillsTheSameTables) {
    ContentRig rig;
    // Each table that has a CSV step gets a file with a header and no rows, so the provider finds
    // something to read for all of them.
    for (const TableInfo& info : AllTables()) {
        if (info.csv.step) rig.AddText(info.csv.path, "Unknown\n");
    }
    // Comes after the loop because it writes over the empty file made there for the same table.
    rig.AddText("CSV/GameConfig/ProjectileData", "ProjectileID,Path,Scale\n26,Ball,1;1;1\n");
    engine::Assets::AddFolder(rig.Folder());
    ContentDataStorage storage;
    CsvDataProvider provider(storage);
    auto load = provider.Initialize();
    // Initialize only starts the work; the loop has to run for it to finish before its result is
    // taken.
    rig.app.GetLoop().Run(10);
    load.Result();
    EXPECT_TRUE(provider.Initialized());
    // The cell holds just "Ball"; the folder in front of it is added by the row.
    EXPECT_EQ(storage.ProjectileDatas.Find(26)->GetModelName(), "Graphics/Projectiles/Ball");
}
