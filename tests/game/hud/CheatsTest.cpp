#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/modes/run/BattleSceneData.h"
#include "game/world/editor/LevelEditorHelpers.h"
#include "game/world/map/CheatData.h"
#include "tests/game/content/ContentRig.h"
#include "tests/game/meta/LobbyRig.h"

using namespace game;

namespace {

TEST(Cheats, PlayersSeeNoneOfThem) {
    GameRig game;
    game.play.Step("guest");
    game.play.Hides("Cheat");
    game.play.Step("start campaign");
    game.play.Hides("Cheat");
}

TEST(Cheats, TheServerGrantsWhatADeveloperAsksFor) {
    LobbyRig game;
    APIManager::Config().forceDev = true;
    game.EnterLobby();
    auto asked = [&] { return std::ranges::count(game.Requests(), "POST v1/my/cheat-item"); };
    game.play.Tap("btnCheatOpen");
    game.play.Run(0.1);
    game.play.Type("ipfAmount", "");
    game.play.Tap("btnCheat");
    game.play.Type("ipfAmount", "3");
    game.play.Tap("btnCheat");
    game.play.WaitFor("Cheat success");
    EXPECT_EQ(asked(), 1);

    game.play.Run(2);
    APIManager::Config().game.developerCode = "";
    game.play.Tap("btnCheat");
    game.play.Run(1);
    EXPECT_EQ(asked(), 1);
}

TEST(Cheats, TheBattlesPanelsApplyAChoiceAtOnce) {
    LobbyRig game;
    APIManager::Config().forceDev = true;
    game.EnterLobby();
    game.play.Step("start campaign");
    auto tap = [&](std::initializer_list<const char*> things) {
        for (const char* thing : things) {
            game.play.Tap(thing);
            game.play.Run(0.1);
        }
    };
    tap({"btnCheats", "btnGodMode"});
    EXPECT_TRUE(NormalGameControllerStates::Hero()->GodMode);
    EXPECT_EQ(game.play.TextOf("txtGodMode"), "on");

    tap({"btnConfig", "tabCamera"});
    EXPECT_FALSE(cheatData->UseOverrideCameraConfig) << "the preselected camera is no choice";
    tap({"tabHero", "tabCreep", "tabLevel", "themes/rows[2]"});
    EXPECT_EQ(cheatData->OverrideThemeID, 2);
    tap({"themes/rows[0]"});
    EXPECT_EQ(cheatData->OverrideThemeID, std::nullopt);
    tap({"tabMod", "oneShot/toggle"});
    EXPECT_TRUE(NormalGameControllerStates::Hero()->OneShotKill);
}

TEST(LevelEditor, StandInsServeAndClearOnlyWhereTheGameHasNoServices) {
    for (bool hasGame : {false, true}) {
        ContentRig rig;
        rig.Add(R"({"Scriptable/LevelConfig/LevelMapConfig": [{"MapID": 7}]})");
        engine::Assets::UseOnly(rig.Folder());
        const ContentManager* own = hasGame ? &rig.Load() : nullptr;
        auto& editor = engine::SceneObject::Create("Editor");
        editor.AddComponent<LevelEditorContentManager>();
        editor.AddComponent<LevelEditorGraphicLoader>();
        for (bool isActive : {true, false, true}) {
            editor.SetActive(isActive);
            rig.app.GetLoop().RunFrame(0.01);
        }
        EXPECT_NE(ContentManager::Instance()->GetLevelMapConfig(7), nullptr);
        EXPECT_EQ(GraphicLoader::TryInstance(), editor.GetComponent<LevelEditorGraphicLoader>());

        Destroy(&editor);
        rig.app.GetLoop().RunFrame(0.01);
        EXPECT_EQ(ContentManager::Instance().Get(), own);
        EXPECT_EQ(GraphicLoader::TryInstance(), nullptr);
    }
}

} // namespace
