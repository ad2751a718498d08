/*
 * Builds a level from rows of letters and checks that its size, props, player start and enemy
 * waves come out as drawn. The components are filled in while their object is inactive, and
 * activating it turns the drawing into the level that is then asked. The second test builds
 * nothing and compares what FindMistakes reports, in order.
 */
#include "engine/core/App.h"
#include "engine/core/SceneObject.h"
#include "game/content/LevelDrawing.h"

using namespace game;

TEST(Level, IsBuiltAsItIsDrawn) {
    engine::App app{{.virtualTime = true}};
    engine::SceneObject& object = engine::SceneObject::Create("Level", {.isActive = false});
    auto& level = object.AddComponent<LevelSceneData>();
    auto& drawing = object.AddComponent<LevelDrawing>();
    drawing.letters["E"] = {.PropType = ObjectPropType::Entrance, .GroupID = 201};
    drawing.letters["X"] = {.PropType = ObjectPropType::Exit, .GroupID = 202};
    drawing.map = {"X.1", //
                   ".2E"};
    drawing.areas = {{.ID = 11, .wave = 1, .zones = "1"}, {.ID = 21, .wave = 2, .zones = "12"}};
    EXPECT_EQ(drawing.FindMistakes(), std::vector<std::string>());
    object.SetActive(true);

    EXPECT_EQ(level.Width, 3);
    EXPECT_EQ(level.Height, 2);
    EXPECT_EQ(level.ObjectProps.size(), 2u);
    ASSERT_TRUE(level.GetPlayerSpawnPoint());
    // The last row of the map lies at z 0 to 1 and positions are cell centres, so the E in column
    // 2 stands at (2.5, 0.5).
    EXPECT_EQ(level.GetPlayerSpawnPoint()->Position(), glm::vec3(2.5f, 0, 0.5f));

    EXPECT_EQ(level.MaxWave(), 2);
    // Waves are asked for from 0, so 2 is past the end of two waves. The looping variant wraps
    // instead: 7 % 2 = 1, the second wave.
    EXPECT_TRUE(level.GetSpawnAreaByWave(2).empty());
    ASSERT_EQ(level.GetSpawnAreaByWaveLoop(7).size(), 1u);
    EXPECT_EQ(level.GetSpawnAreaByWaveLoop(7)[0]->Points, (std::vector<glm::vec3>{{2.5f, 0, 1.5f}, {1.5f, 0, 0.5f}}));
}

TEST(Level, DrawingsSayWhatIsWrongWithThem) {
    LevelDrawing drawing;
    drawing.map = {"?.1", "."};
    drawing.areas = {{.ID = 5, .wave = 2, .zones = "3"}};
    EXPECT_EQ(drawing.FindMistakes(),
              (std::vector<std::string>{"the row '.' is no full row", "nothing is known of the letter '?'",
                                        "it has 0 entrances", "it has 0 exits", "a wave before 2 is missing",
                                        "no cell belongs to area 5"}));
}
