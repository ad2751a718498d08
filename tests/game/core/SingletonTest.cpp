/*
 * Pins what the singleton bases do when there is a second object of a class or none, and when a
 * data asset gets its instance. Components are held through Ref, which turns false once its target
 * is destroyed, so a test can still ask about them. Destruction takes effect with a frame, which
 * is why the loop runs before such checks.
 */
#include "game/core/Singleton.h"
#include "engine/assets/Classes.h"
#include "engine/core/Loop.h"
#include "game/core/SingletonScriptableObject.h"
#include "tests/TestFolder.h"

#include <fstream>

using namespace game;
using engine::Ref;

namespace {

// The base names look alike but differ by namespace: core::Singleton keeps the first object,
// helper::Singleton follows the latest. Each class passes itself to its base and so has an
// instance of its own.
class Ignoring : public core::Singleton<Ignoring> {};
class Yielding : public helper::Singleton<Yielding> {};
class Persistent : public helper::PersistentSingleton<Persistent> {};
class Humble : public helper::PersistentHumbleSingleton<Humble> {};

struct SingletonTest : testing::Test {
    engine::App app{{.virtualTime = true}};

    /// Two of a class, the second a frame later; then a frame in which what was destroyed goes.
    template <class T>
    std::pair<Ref<T>, Ref<T>> MakeTwo() {
        Ref<T> first = &engine::SceneObject::Create("first").AddComponent<T>();
        app.GetLoop().RunFrame(0.02);
        Ref<T> second = &engine::SceneObject::Create("second").AddComponent<T>();
        app.GetLoop().RunFrame(0.02);
        return {first, second};
    }
    template <class T>
    bool SurvivesScenes(Ref<T> component) {
        // An object that outlasts scene changes sits in the kept scene, so no scene has to be
        // changed to find out.
        return component->GetObject().GetScene() == &app.GetScenes().Kept();
    }
};

TEST_F(SingletonTest, ASecondOneIsTreatedAsItsBaseSays) {
    auto [ignored1, ignored2] = MakeTwo<Ignoring>();
    EXPECT_EQ(&Ignoring::Instance(), ignored1.Get());
    // The second object stays alive but is never handed out as the instance.
    EXPECT_TRUE(ignored2);
    EXPECT_FALSE(SurvivesScenes(ignored1));

    // The later object takes over here, and the earlier one lives on unused.
    auto [yielding1, yielding2] = MakeTwo<Yielding>();
    EXPECT_EQ(&Yielding::Instance(), yielding2.Get());
    EXPECT_TRUE(yielding1);

    // The persistent bases destroy the loser: this one removes the newcomer, the humble one below
    // the older object.
    auto [persistent1, persistent2] = MakeTwo<Persistent>();
    EXPECT_EQ(&Persistent::Instance(), persistent1.Get());
    EXPECT_FALSE(persistent2);
    EXPECT_TRUE(SurvivesScenes(persistent1));

    auto [humble1, humble2] = MakeTwo<Humble>();
    EXPECT_EQ(&Humble::Instance(), humble2.Get());
    EXPECT_FALSE(humble1);
    EXPECT_TRUE(SurvivesScenes(humble2));
}

TEST_F(SingletonTest, OneThatIsMissingIsMadeAndNamedAfterItsClass) {
    Ref<Yielding> made = &Yielding::Instance();
    EXPECT_EQ(made->Name(), "Yielding");
    EXPECT_EQ(&Yielding::Instance(), made.Get());
    Destroy(&made->GetObject());
    app.GetLoop().RunFrame(0.02);
    EXPECT_FALSE(made);
    // TryInstance only looks. The empty list of roots proves that it made nothing, while Instance
    // in the last line makes a new one.
    EXPECT_EQ(Yielding::TryInstance(), nullptr);
    EXPECT_TRUE(app.GetScenes().Active().Roots().empty());
    EXPECT_TRUE(Yielding::Instance().IsActive());
}

class Palette : public SingletonScriptableObject<Palette> {
public:
    int color = 0;
    // Lets the loader fill color from the JSON member of the same name.
    REFLECT(Palette, color)
};

TEST_F(SingletonTest, ADataAssetIsFoundAsSoonAsItExists) {
    // The class has to be registered under its name before an asset that names it can be read.
    engine::classes->Add<Palette>();
    // This miss must not be remembered, or the lookup after AddFolder would fail as well.
    EXPECT_EQ(Palette::GetInstance(), nullptr);
    TestFolder folder;
    std::filesystem::create_directory(folder.path / "content");
    // The stream is a temporary, so the file is written and closed at the end of this statement,
    // before AddFolder reads it.
    std::ofstream(folder.path / "content/palette.json") << R"({"ScriptableObjects": {"Palette": {"color": 3}}})";
    engine::Assets::AddFolder(folder.path);
    ASSERT_NE(Palette::GetInstance(), nullptr);
    EXPECT_EQ(Palette::GetInstance()->color, 3);
}

} // namespace
