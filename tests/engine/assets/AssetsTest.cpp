#include "engine/assets/Assets.h"
#include "engine/assets/Catalogue.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/assets/TemplateScenes.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Sprite.h"
#include "tests/AppRig.h"
#include "tests/TestFolder.h"

#include <fstream>

using namespace engine;

namespace {

struct ILamp {
    virtual ~ILamp() = default;
    virtual int Watts() const = 0;
};

class Spell : public DataAsset {
public:
    std::string title;
    int uses = 0;
    Ref<Spell> next;
    REFLECT(Spell, title, uses, next)
};

class Lamp : public Component, public ILamp {
public:
    int watts = 0;
    int Watts() const override { return watts; }
    REFLECT(Lamp, watts)
};

class Room : public Component {
public:
    std::string title;
    Ref<Lamp> lamp;
    std::vector<Ref<ILamp>> allLamps;
    Ref<SceneObject> self;
    Ref<SceneObject> chairTemplate;
    Ref<Spell> spell;
    REFLECT(Room, title, lamp, allLamps, self, chairTemplate, spell)

    std::string seen; // in the created hook
    void OnCreated() override { seen = fmt::format("{} {} {}", title, lamp->watts, FindFirst<Lamp>()->watts); }
};

/// The folder goes after the app, which may still read from it.
struct AssetsTest : testing::Test, TestFolder, AppRig {
    AssetsTest() {
        classes->Add<Lamp>();
        classes->Add<Room>();
        classes->Add<Spell>("Spells");
        for (const char* shelf : {"layouts", "content", "texts", "scenes", "settings"}) {
            std::filesystem::create_directory(path / shelf);
        }
        Assets::AddFolder(path);
    }
    void Write(const std::string& file, std::string_view text) {
        std::filesystem::create_directories((path / file).parent_path());
        std::ofstream(path / file) << text;
    }
};

TEST_F(AssetsTest, TemplatesAreCopiedWithTheirReferencesAndFieldsBeforeTheyAreCreated) {
    Write("layouts/Rooms/Kitchen.json", R"({
        "Room": {"title": "Kitchen", "lamp": "ceiling/bulb", "allLamps": ["bulb", "table"], "self": ".",
                 "chairTemplate": "Rooms/Chair", "spell": "Spells/Fire"},
        "children": [
            {"name": "ceiling", "position": [0, 2, 0], "children": [{"name": "bulb", "Lamp": {"watts": 60}}]},
            {"name": "table", "template": "Rooms/Chair", "change": {"cushion": {"Lamp": {"watts": 7}}},
             "Lamp": {"watts": 5, "enabled": false}},
            {"template": "Rooms/Chair", "copies": 2}
        ]})");
    Write("layouts/Rooms/Chair.json", R"({"name": "Chair", "children": [{"name": "cushion", "Lamp": {"watts": 1}}]})");
    Write("content/spells.json", R"({"Spells": {"Fire": {"title": "Fire", "next": "Spells/Ice"},
                                                "Ice": {"title": "Ice", "next": "Spells/Fire"}}})");

    Ref<Room> original = Assets::Load<Room>("Rooms/Kitchen");
    ASSERT_TRUE(original) << log;
    EXPECT_EQ(FindFirst<Room>(true), nullptr) << "templates are not part of the scenes";
    EXPECT_EQ(original->seen, "");

    Room& first = Instantiate(*original);
    Room& second = Instantiate(first); // living objects are copied alike
    EXPECT_EQ(Mistakes(), "");
    EXPECT_EQ(first.seen, "Kitchen 60 60");
    EXPECT_EQ(&second.lamp->GetObject(), second.GetObject().Find("ceiling/bulb"));
    EXPECT_EQ(second.allLamps[1]->Watts(), 5);
    EXPECT_EQ(second.self, &second.GetObject());
    EXPECT_EQ(second.GetObject().Find("table/cushion")->GetComponent<Lamp>()->watts, 7);
    EXPECT_FALSE(second.GetObject().Find("table")->GetComponent<Lamp>()->IsEnabled());
    EXPECT_TRUE(second.GetObject().Find("Chair 2/cushion"));
    EXPECT_FLOAT_EQ(second.lamp->GetTransform().Position().y, 2);
    EXPECT_EQ(second.chairTemplate, Assets::Load<SceneObject>("Rooms/Chair"));
    EXPECT_EQ(second.spell, Assets::Load<Spell>("Spells/Fire"));
    EXPECT_EQ(second.spell->next->next, second.spell);
}

TEST_F(AssetsTest, MistakesInFilesAreNamedAndTheRestWorks) {
    Write("layouts/Broken.json", R"({
        "Room": {"titel": "?", "lamp": "nowhere", "title": "Hall"},
        "Sofa": {},
        "children": [{"template": "Missing"}, {"template": "Broken"}, {"name": "a", "Lamp": {"watts": "many"}}]})");
    Ref<Room> room = Assets::Load<Room>("Broken");
    ASSERT_TRUE(room);
    EXPECT_EQ(room->title, "Hall");
    for (const char* mistake :
         {"Room has no field 'titel'", "there is no Lamp 'nowhere' (Room.lamp, line 2", "there is no component Sofa",
          "there is no template 'Missing'", "contains itself", "children[2].Lamp.watts, line 4"}) {
        EXPECT_NE(log.find(mistake), std::string::npos) << mistake << " in\n" << log;
    }
    EXPECT_NE(log.find("layouts/Broken.json: "), std::string::npos);

    Write("layouts/Garbage.json", "[1, 2");
    EXPECT_FALSE(Assets::Load<SceneObject>("Garbage"));
    EXPECT_FALSE(Assets::Load<SceneObject>("Missing"));
    EXPECT_FALSE(Assets::Load<Lamp>("Broken")) << "no such component on it";
    Write("texts/note.txt", "");
    EXPECT_TRUE(Assets::Load<std::string>("note"));
    EXPECT_FALSE(Assets::Load<std::string>("../texts/note")) << "such a path would lead anywhere";
}

TEST_F(AssetsTest, DataAssetsKeepTheirIdentityAndWhatIsWrittenIntoThem) {
    Write("content/b.json", R"({"Spells": {"Ice": {"uses": 2}}, "Other": {"Spell": {"uses": 9}}})");
    Write("content/a.json", R"({"Spells": [{"uses": 4}, {"class": "Spell", "uses": 5}], "Spellsmith": {"X": {}}})");
    Assets::Load<Spell>("Spells/Ice")->uses = 3;
    std::vector<int> uses;
    for (auto& spell : Assets::LoadFolder<Spell>("Spells")) uses.push_back(spell->uses);
    EXPECT_EQ(uses, (std::vector{4, 5, 3})) << "files by name, assets as written";
    EXPECT_EQ(Assets::Load<Spell>("Other/Spell")->uses, 9);
    EXPECT_FALSE(Assets::Load<Room>("Spells/Ice"));
    EXPECT_FALSE(Assets::Load<Spell>("Spells/Fire"));
}

TEST_F(AssetsTest, AwaitedFilesComeInTheNextFrameAndGoWithTheirLastUser) {
    Picture(PixelSize{64, 64}).Save(path / "texts/frame.png");
    auto first = Assets::LoadAsync<Picture>("frame");
    auto second = Assets::LoadAsync<Picture>("frame");
    auto missing = Assets::LoadAsync<Picture>("none");
    EXPECT_TRUE(first.IsRunning());
    app.GetLoop().RunFrame(0.01);
    ASSERT_TRUE(first.IsDone() && second.IsDone() && missing.IsDone());
    EXPECT_EQ(first.Result(), second.Result());
    EXPECT_EQ(missing.Result(), nullptr);

    std::weak_ptr<Picture> kept = first.Result();
    first = second = {};
    EXPECT_TRUE(kept.expired());
    Start(Assets::LoadAsync<Picture>("frame")); // the app ends meanwhile
}

TEST_F(AssetsTest, PicturesCanBeDescribedInsteadOfPainted) {
    Write("content/icons.json", R"({"Icons": {"Sword": {"class": "IconPicture", "icon": "sword", "box": "tile.blue"},
                                              "Anh": {"class": "Portrayal", "size": [200, 100]}}})");
    auto sword = Assets::Load<Picture>("Icons/Sword");
    ASSERT_TRUE(sword);
    EXPECT_EQ(sword, Assets::LoadAsync<Picture>("Icons/Sword").Result());
    EXPECT_NE(sword->At(sword->Size().width / 2, sword->Size().height / 8), 0u);
    EXPECT_EQ(Assets::Load<Picture>("Icons/Anh")->Size(), (PixelSize{225, 113}));
}

TEST_F(AssetsTest, TheLongestUnusedSpritesMakeRoomForOthers) {
    Write("content/icons.json", R"({"Icons": {"Wall": {"class": "Portrayal", "size": [1350, 1350]},
                                              "Sky": {"class": "Portrayal", "size": [1350, 1350]},
                                              "Sea": {"class": "Portrayal", "size": [1350, 1350]},
                                              "Sword": {"class": "Portrayal"}, "Bow": {"class": "Portrayal"}}})");
    const std::weak_ptr<const Sprite> wall = sprites->find("Icons/Wall"), sky = sprites->find("Icons/Sky");
    app.GetLoop().Run(5, 1);
    const std::weak_ptr<const Sprite> sea = sprites->find("Icons/Sea");
    for (const char* shown : {"Icons/Wall", "Icons/Sky", "Icons/Sword"}) sprites->find(shown);
    EXPECT_FALSE(wall.expired() || sky.expired() || sea.expired()) << "a screen shows them all";
    app.GetLoop().Run(5, 1);
    for (const char* shown : {"Icons/Wall", "Icons/Sea"}) sprites->find(shown);
    app.GetLoop().Run(5, 1);
    sprites->find("Icons/Wall");
    sprites->find("Icons/Bow");
    EXPECT_TRUE(sky.expired());
    EXPECT_FALSE(wall.expired() || sea.expired()) << "there is room for these";
}

TEST_F(AssetsTest, ScenesAreTemplatesWhoseObjectsComeTogether) {
    Write("scenes/Hall.json", R"({"children": [{"name": "a", "Room": {"title": "Hall", "lamp": "b"}},
                                               {"name": "b", "Lamp": {"watts": 40}}]})");
    app.GetScenes().SetSource(std::make_unique<TemplateScenes>());
    auto load = app.GetScenes().Load("Hall");
    auto missing = app.GetScenes().Load("Cellar");
    app.GetLoop().Run(0.1);
    ASSERT_TRUE(load->Finished().IsDone());
    EXPECT_TRUE(missing->Finished().HasFailed());
    EXPECT_EQ(FindFirst<Room>()->seen, "Hall 40 40");
}

TEST_F(AssetsTest, TheCatalogueLoadsByLabelAndTriesAgainAfterAFailure) {
    Write("settings/catalogue.json", R"({"preload": ["Stage/", "Rooms/Chair"], "Seat": ["Rooms/Chair"]})");
    Write("layouts/Rooms/Chair.json", "{}");
    Write("layouts/Stage/Map.json", "{}");
    Write("content/stage.json", R"({"Stage": {"Spell": {"uses": 1}}})");
    std::vector<std::string> names;
    auto load = Catalogue::LoadAll("preload", [&](const std::string& name) { names.push_back(name); });
    EXPECT_EQ(load->Progress(), 0);
    app.GetLoop().Run(0.1);
    EXPECT_TRUE(load->Finished().IsDone());
    EXPECT_EQ(load->Progress(), 1);
    EXPECT_EQ(names, (std::vector<std::string>{"Map", "Spell", "Chair"}));

    AssetReference reference;
    reference.key = "Table";
    EXPECT_THROW(Wait(reference.Load<SceneObject>()), MissingAsset);
    Write("layouts/Table.json", "{}");
    Ref<SceneObject> table = Wait(reference.Load<SceneObject>());
    EXPECT_EQ(table->Name(), "Table");
    EXPECT_EQ(reference.Get<SceneObject>(), table);
    reference.Release();
    EXPECT_FALSE(reference.Get<SceneObject>());
    EXPECT_EQ(Wait(Catalogue::Load<SceneObject>("Seat"))->Name(), "Chair");
}

} // namespace
