/*
 * Checks how levels are put together from their layouts, how their mistakes are reported, how prop
 * tiles choose a model and how pools hand out objects. The level tests register a JSON layout with
 * a ContentRig, load the content and then either instantiate the layout or run the row's check
 * against it. Templates and rows must be added before Load, because the tests look them up right
 * after it. The tile tests first try the matching rules alone, then the manager that applies them
 * to neighbouring cells and shows the results under a pool object.
 */
#include "engine/assets/Instantiate.h"
#include "engine/effects/Lines.h"
#include "game/content/levels/LevelDrawing.h"
#include "game/content/levels/LevelSceneData.h"
#include "game/content/rows/LevelMapConfig.h"
#include "game/world/PoolServices.h"
#include "game/world/map/PropsTileManager.h"
#include "tests/game/content/ContentRig.h"
#include "tests/game/content/RowHelpers.h"

using namespace game;

namespace {

// Two tests share this layout. The areas of wave 4 stand around the one of wave 2, which shows how
// areas are grouped, and 'late too' has no points on purpose, which the check has to report.
constexpr std::string_view layout = R"({
    "LevelSceneData": {"Width": 20, "Height": 14, "GroundPlace": "ground"},
    "children": [
        {"name": "ground", "Ground": {}},
        {"name": "rock", "LevelEditorObjectPoint": {"PropType": "Wall", "GroupID": -9}},
        {"name": "start", "position": [2, 0, 7], "LevelEditorObjectPoint": {"PropType": "Entrance", "GroupID": -9}},
        {"name": "late", "LevelEditorSpawningArea": {"ID": 1, "Wave": 4, "Points": [[5, 0, 5]]}},
        {"name": "early", "LevelEditorSpawningArea": {"ID": 2, "Wave": 2, "Points": [[9, 0, 5]]}},
        {"name": "late too", "LevelEditorSpawningArea": {"ID": 3, "Wave": 4}}]})";

} // namespace

TEST(Levels, KnowTheirWavesAndWhereThePlayerStarts) {
    ContentRig rig;
    rig.AddTemplate("Levels/900007", layout);
    rig.Load();
    LevelSceneData& level = engine::Instantiate(*engine::Assets::Load<LevelSceneData>("Levels/900007"));

    ASSERT_TRUE(level.GetPlayerSpawnPoint()) << rig.log;
    EXPECT_EQ(level.GetPlayerSpawnPoint()->Position(), glm::vec3(2, 0, 7));
    // The spawn point has to be found again after the first prop's object is destroyed and a frame
    // has passed, so the level must cope with props that are gone.
    engine::Destroy(&level.ObjectProps()[0]->GetObject()); // as building it does
    rig.app.GetLoop().RunFrame(0.01);
    EXPECT_TRUE(level.GetPlayerSpawnPoint());

    // The waves are the different numbers in use, 4 and 2, and not the highest number. Three areas
    // in all make the count of 3.
    EXPECT_EQ(level.MaxWave(), 2);
    EXPECT_EQ(level.CountEnemy(), 3);
    // Waves stand in the order in which their number first appears among the children, not sorted:
    // index 0 is wave 4 with two areas, index 1 is wave 2.
    EXPECT_EQ(level.GetSpawnAreaByWave(0).size(), 2u);
    EXPECT_TRUE(level.GetSpawnAreaByWave(7).empty());
    EXPECT_TRUE(level.GetSpawnAreaByWave(-1).empty());
    // Looping takes 7 % 2 = 1, which is wave 2 with the single area 2, whereas the plain lookup
    // above gives nothing for 7 or for a negative index.
    ASSERT_EQ(level.GetSpawnAreaByWaveLoop(7).size(), 1u);
    EXPECT_EQ(level.GetSpawnAreaByWaveLoop(7)[0]->ID, 2);
}

TEST(Levels, MayListTheirWavesThemselves) {
    ContentRig rig;
    rig.AddTemplate("Levels/900007", R"({
        "LevelSceneData": {"areas": [{"SpawnAreas": ["left", "right"]}, {"SpawnAreas": ["left"]}]},
        "children": [{"name": "left", "LevelEditorSpawningArea": {"ID": 1}},
                     {"name": "right", "LevelEditorSpawningArea": {"ID": 2}}]})");
    rig.Load();
    LevelSceneData& level = engine::Instantiate(*engine::Assets::Load<LevelSceneData>("Levels/900007"));
    // An area counts once for each wave that lists it: two in the first and 'left' again in the
    // second make 3, although only two areas exist.
    EXPECT_EQ(level.CountEnemy(), 3) << rig.log;
    ASSERT_EQ(level.GetSpawnAreaByWave(1).size(), 1u);
    EXPECT_EQ(level.GetSpawnAreaByWave(1)[0], level.GetInChildren<LevelEditorSpawningArea>());
}

TEST(SpawningAreas, TakeTheCellsWithinTheirOutline) {
    ContentRig rig;
    auto& area = engine::SceneObject::Create("Area").AddComponent<LevelEditorSpawningArea>();
    area.GetTransform().SetPosition({10, 0, 20});
    area.Tilemap = &engine::SceneObject::Create("Grid").AddComponent<LevelDrawing>();
    area.Outline().isLocal = true;
    // The slanted side runs along x + z = 3.3. A cell belongs to the area when its centre lies
    // inside: (1.5, 1.5) adds up to 3 and is in, (1.5, 2.5) adds up to 4 and is out. That leaves 3
    // + 2 + 1 = 6 cells.
    area.Outline().points = {{0.2f, 0, 0.2f}, {3.1f, 0, 0.2f}, {0.2f, 0, 3.1f}}; // half a square
    area.GeneratePoints();
    // The outline is local, so the area's position (10, 20) is added to each centre. The points
    // run through z first and then move on in x, and the comparison depends on that order.
    EXPECT_EQ(area.Points, (std::vector<glm::vec3>{{10.5f, 0, 20.5f},
                                                   {10.5f, 0, 21.5f},
                                                   {10.5f, 0, 22.5f},
                                                   {11.5f, 0, 20.5f},
                                                   {11.5f, 0, 21.5f},
                                                   {12.5f, 0, 20.5f}}));
    EXPECT_EQ(LevelEditorSpawningArea::GetColorById(1), (engine::Color{1, 0, 0, 1}));
    EXPECT_NEAR(LevelEditorSpawningArea::GetColorById(4).r, 0.3, 1e-6);
}

TEST(Levels, CanBeDrawnInLetters) {
    ContentRig rig;
    rig.AddTemplate("Levels/900007", R"({
        "LevelSceneData": {"GroundPlace": "ground", "ForceSpawnDelay": true},
        "LevelDrawing": {"letters": {"E": {"PropType": "Entrance", "GroupID": -9}},
                         "areas": [{"ID": 1, "Wave": 1, "zones": "1"}, {"ID": 2, "Wave": 2, "zones": "12"}],
                         "map": ["?.1",
                                 ".2E"]},
        "children": [{"name": "ground", "Ground": {}}]})");
    ContentManager& content = rig.Load();
    // The drawing's own mistakes come first, then those of the props and areas built from it.
    // Drawn areas are called 'Area' and their ID. No complaint about the second wave appears,
    // because this layout sets ForceSpawnDelay.
    EXPECT_EQ(MistakesOf(LevelMapConfig{.MapID = 900007, .SpawningGroupID = -5}, content.Storage),
              "Row: nothing is known of the letter '?'\n"
              "Row: 0 exits are drawn\n"
              "Row: 'Entrance' in its layout names -9, which LevelObjectGroupConfigs doesn't have\n"
              "Row: no monsters appear in 'Area 1': SpawningAreaConfigs -5 has no area 1\n"
              "Row: no monsters appear in 'Area 2': SpawningAreaConfigs -5 has no area 2");

    LevelSceneData& level = engine::Instantiate(*engine::Assets::Load<LevelSceneData>("Levels/900007"));
    EXPECT_EQ(glm::ivec2(level.Width, level.Height), glm::ivec2(3, 2));
    EXPECT_EQ(level.GetPlayerSpawnPoint()->Position(), glm::vec3(2.5f, 0, 0.5f));
    ASSERT_EQ(level.GetSpawnAreaByWave(1).size(), 1u);
    // Index 1 is the wave numbered 2, whose area covers the zones 1 and 2. Points are gathered
    // from the top row down, so the 1 at z 1.5 comes before the 2 at z 0.5.
    EXPECT_EQ(level.GetSpawnAreaByWave(1)[0]->Points, (std::vector<glm::vec3>{{2.5f, 0, 1.5f}, {1.5f, 0, 0.5f}}));
}

TEST(Levels, CanBeTheMirrorImageOfAnother) {
    ContentRig rig;
    rig.AddTemplate("Levels/900007", R"({
        "LevelSceneData": {}, "children": [{"name": "gate", "position": [0.5, 0, 1], "rotation": [0, 90, 0]}],
        "LevelDrawing": {"letters": {"E": {"PropType": "Entrance"}}, "areas": [{"ID": 1, "zones": "1"}],
                         "map": ["...1", "E..."]}})");
    // The second level takes everything from the first through its template and only switches the
    // mirroring on.
    rig.AddTemplate("Levels/900008", R"({"template": "Levels/900007", "LevelDrawing": {"isMirrored": true}})");
    rig.Load();
    LevelSceneData& level = engine::Instantiate(*engine::Assets::Load<LevelSceneData>("Levels/900008"));
    // The map is 4 cells wide and x becomes 4 - x: the E moves from 0.5 to 3.5, the 1 from 3.5 to
    // 0.5. Positions along z stay as they are.
    EXPECT_EQ(level.GetPlayerSpawnPoint()->Position(), glm::vec3(3.5f, 0, 0.5f)) << rig.log;
    EXPECT_EQ(level.GetSpawnAreaByWave(0)[0]->Points, (std::vector<glm::vec3>{{0.5f, 0, 1.5f}}));
    const engine::Transform& gate = level.GetObject().Children().front()->GetTransform();
    // Children that are not drawn in letters are mirrored as well, at their full position and not
    // by cell: 4 - 0.5 = 3.5.
    EXPECT_EQ(gate.Position(), glm::vec3(3.5f, 0, 1));
    // Turned by 90 degrees the gate faced +x, and its mirror image must face -x. Moving it without
    // turning it would leave 1 here.
    EXPECT_NEAR((gate.Rotation() * glm::vec3(0, 0, 1)).x, -1, 1e-5);
}

TEST(Levels, ChecksFindWhatAFloorWouldStumbleOver) {
    ContentRig rig;
    rig.AddTemplate("Levels/900007", layout);
    ContentManager& content = rig.Load();
    EXPECT_EQ(MistakesOf(LevelMapConfig{.MapID = 900008}, content.Storage), "Row: there is no layout Levels/900008");
    // The props are reported first, then the areas wave by wave. This is why 'late too' comes
    // before 'early', although it stands after it in the layout. One area can bring two messages,
    // as 'late too' does.
    EXPECT_EQ(MistakesOf(LevelMapConfig{.MapID = 900007, .SpawningGroupID = -5}, content.Storage),
              "Row: its second wave never comes: its layout has neither TimeDelay nor ForceSpawnDelay\n"
              "Row: 'rock' in its layout names -9, which LevelObjectGroupConfigs doesn't have\n"
              "Row: 'start' in its layout names -9, which LevelObjectGroupConfigs doesn't have\n"
              "Row: no monsters appear in 'late': SpawningAreaConfigs -5 has no area 1\n"
              "Row: 'late too' in its layout has no points\n"
              "Row: no monsters appear in 'late too': SpawningAreaConfigs -5 has no area 3\n"
              "Row: no monsters appear in 'early': SpawningAreaConfigs -5 has no area 2");
}

namespace {

using enum PropNeighborType;

/// A straight piece, drawn from front to back.
PropTileRule Straight(PropRuleTransform transform) {
    // The eight neighbours are listed row by row without the middle, beginning with the row ahead:
    // 1 is ahead, 3 and 4 are to the left and right, 6 is behind. This piece wants its own kind at
    // 1 and 6 and none at 3 and 4.
    return {transform, {}, {DontCare, This, DontCare, NotThis, NotThis, DontCare, This, DontCare}};
}

/// Where the front of the model points, as x and z; nowhere when the rule doesn't fit.
glm::ivec2 FrontOf(const PropTileRule& rule, const PropNeighbors& neighbors) {
    auto rotation = rule.Match(neighbors);
    // Rounding removes the small errors of the rotation, so that whole numbers can be compared. A
    // fitting rule gives a direction of length 1, so (0, 0) can only mean that nothing fitted.
    glm::vec3 front = rotation ? glm::round(*rotation * glm::vec3(0, 0, 1)) : glm::vec3(0);
    return {front.x, front.z};
}

} // namespace

TEST(PropTiles, RulesTurnWithTheirPattern) {
    const PropNeighbors alongZ{0, 1, 0, 0, 0, 0, 1, 0};
    const PropNeighbors alongX{0, 0, 0, 1, 1, 0, 0, 0};
    EXPECT_EQ(FrontOf(Straight(PropRuleTransform::Fixed), alongZ), glm::ivec2(0, 1));
    EXPECT_EQ(FrontOf(Straight(PropRuleTransform::Fixed), alongX), glm::ivec2(0, 0));
    // Two quarter turns would fit a straight piece along x. The expected -x pins down which of
    // them is taken.
    EXPECT_EQ(FrontOf(Straight(PropRuleTransform::Rotated), alongX), glm::ivec2(-1, 0));

    // Only the first two neighbours are given here, and the ones left out do not hinder a match.
    const PropTileRule end{PropRuleTransform::Rotated, {}, {DontCare, This}}; // it goes on ahead
    EXPECT_EQ(FrontOf(end, {0, 0, 0, 0, 1, 0, 0, 0}), glm::ivec2(1, 0));
    const PropTileRule corner{PropRuleTransform::MirrorX, {}, {DontCare, DontCare, DontCare, NotThis, This}};
    // The pattern wants its neighbour on the right and finds it on the left. The fit is a half
    // turn, so the front points to -z.
    EXPECT_EQ(FrontOf(corner, {0, 0, 0, 1, 0, 0, 0, 0}), glm::ivec2(0, -1));
}

TEST(PropTiles, TakeTheirLookFromTheTilesBesideThemAndComeFromAPool) {
    ContentRig rig;
    rig.AddTemplate("Tiles/End", R"({"position": 0})");
    rig.AddTemplate("Tiles/Alone", R"({"position": 0})");
    rig.Add(R"({"PropTiles": {"Road": {"defaultPropTile": "Tiles/Alone", "propTileRules": [
        {"tranformRule": "Rotated", "neighbors": [0, 1], "graphics": ["Tiles/End"]}]}}})");
    rig.Load();
    auto& tiles = PropsTileManager::Instance();
    tiles.propTileDatas = {{ObjectPropType::RoadOption1, {{1, engine::Assets::Load<PropTile>("PropTiles/Road")}}}};
    // Lists only the active children, since tiles that were given back stay under the pool object
    // and would otherwise show up too.
    auto shown = [] {
        std::string names;
        for (const engine::SceneObject* tile : engine::App::Current().GetScenes().FindObject("PropsPool")->Children()) {
            if (tile->IsActive()) names += fmt::format("{} {}, ", tile->Name(), tile->GetTransform().Position().x);
        }
        return names;
    };

    tiles.InitializeManager(7); // which has the look of the first
    tiles.AddLevelProps({3.5, 0, 5}, ObjectPropType::RoadOption1);
    tiles.AddLevelProps({4.5, 0, 5}, ObjectPropType::Hole); // has no look, and is a neighbour all the same
    tiles.AddLevelProps({8.5, 0, 5}, ObjectPropType::RoadOption1);
    rig.log.clear();
    tiles.PopulatePropsData();
    // The tile at 3.5 has the hole at 4.5 beside it, so the rotated rule fits and gives End. The
    // one at 8.5 has no neighbour and falls back to the default, which is also logged.
    EXPECT_EQ(shown(), "End 3.5, Alone 8.5, ");
    EXPECT_EQ(rig.log, "Can't found rule for props at (8, 0, 5)\n");

    // Cells are found by the whole numbers below a position, so the prop at (4.5, 5) is in cell
    // (4, 5).
    EXPECT_EQ(tiles.GetPropTileAtPosition({4, 5})->type, ObjectPropType::Hole);
    EXPECT_FALSE(tiles.GetPropTileAtPosition({5, 5}));
    EXPECT_TRUE(tiles.DefaultProps(ObjectPropType::RoadOption1));
    EXPECT_FALSE(tiles.GetObjectPropTypeRules(ObjectPropType::Hole));

    tiles.ClearAllProps();
    EXPECT_EQ(shown(), "");
    tiles.AddLevelProps({1.5, 0, 1}, ObjectPropType::RoadOption1);
    tiles.PopulatePropsData();
    EXPECT_EQ(shown(), "Alone 1.5, ");
    // The lone tile was taken from the pool again: End, Alone and the nursery make 3, and a
    // freshly made tile would make 4.
    EXPECT_EQ(engine::App::Current().GetScenes().FindObject("PropsPool")->Children().size(), 3u); // with the nursery
}

TEST(PoolServices, LendEffectsForAsLongAsTheyShow) {
    ContentRig rig;
    rig.AddTemplate("Spark", R"({"ParticleSystem": {"emission": {"duration": 0.5, "burst": 3, "life": [0.5, 0.5]}}})");
    rig.Load();
    const engine::SceneObject& original = *engine::Assets::Load<engine::SceneObject>("Spark");
    // The handle can still be asked after its object has ended, which a plain reference could not.
    engine::Ref<engine::SceneObject> first = &PoolServices::Spawn(PoolName::EffectPool, original, {});
    rig.app.GetLoop().Run(0.3);
    EXPECT_TRUE(first);
    // Emission lasts 0.5 seconds and a particle lives for 0.5 more, so the spark is still there
    // after 0.3 seconds and has ended by 1.3.
    rig.app.GetLoop().Run(1);
    EXPECT_TRUE(first.IsGone());

    engine::SceneObject& stranger = engine::SceneObject::Create("Stranger");
    // An object that the pool never lent is accepted too and merely switched off.
    PoolServices::DeSpawn(PoolName::EffectPool, stranger);
    EXPECT_FALSE(stranger.IsActive());
}
