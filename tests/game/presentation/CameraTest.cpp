#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/draw/Picture.h"
#include "engine/view/SceneLight.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CameraSettings.h"
#include "game/content/rows/EnvironmentLightConfig.h"
#include "game/core/events/APIEventManager.h"
#include "game/flow/GameClasses.h"
#include "game/presentation/camera/CameraController.h"
#include "game/presentation/camera/CameraMgr.h"
#include "game/presentation/effects/EnvironmentLightsManager.h"
#include "tests/game/combat/BattleRig.h"

using namespace engine;
using namespace game;

namespace {

struct Stage : AppRig {
    Stage() {
        AddGameClasses(*classes);
        Instantiate(*Assets::Load<SceneObject>("Battle/Presentation"));
    }
};

TEST(BattleCamera, FollowsWithALagWithinItsZone) {
    const struct {
        CameraSettings row;
        double frame;
        glm::vec3 expected;
    } cases[]{
        {{.ActiveZoneWidth = -1, .ActiveZoneHeight = -1}, 0.05, {20, 1, 4}},
        {{.ActiveZoneWidth = -1, .ActiveZoneHeight = -1}, 0.2, {40, 2, 8}},
        {{.ActiveZoneWidth = 20, .ActiveZoneHeight = 30, .ActiveZonePositionX = 10, .ActiveZonePositionZ = 40},
         0.2,
         {20, 2, 25}},
        {{.ActiveZoneWidth = -1,
          .ActiveZoneHeight = -1,
          .ActiveZonePositionX = -1,
          .ActiveZonePositionZ = 3,
          .FixedVertical = true,
          .FixedHorizontal = true},
         0.2,
         {40, 2, 3}},
    };
    Stage stage;
    CameraController& rig = CameraController::Instance();
    SceneObject& hero = SceneObject::Create("Hero");
    hero.GetTransform().SetPosition({40, 2, 8});
    rig.SetTarget(&hero);
    for (auto [row, frame, expected] : cases) {
        row.SmoothSpeed = 10;
        row.FieldOfView = 41;
        rig.LoadSettings(row);
        rig.GetTransform().SetPosition({});
        stage.app.GetLoop().RunFrame(frame);
        EXPECT_LT(glm::distance(rig.GetTransform().Position(), expected), 1e-3f) << frame;
        EXPECT_EQ(Camera::Main()->fieldOfView, 41);
    }
}

TEST(BattleCamera, LeansTowardsABossInAWideWindow) {
    BattleRig battle;
    const auto hero = battle.Hero({10, 0, 5});
    const auto boss = battle.Monster(BattleRig::idleBoss, {10, 0, 13});
    const CameraSettings row{.SmoothSpeed = 20, .ActiveZoneWidth = -1, .ActiveZoneHeight = -1};
    CameraController& rig = CameraController::Instance();
    rig.LoadSettings(row);
    rig.SetTarget(&hero->GetObject());
    APIEventManager::Dispatcher().PostEvent(EventID::RegisterBossCharacter, boss);
    const auto placeIn = [&](PixelSize window) {
        for (Camera* camera : FindAll<Camera>()) camera->SetTarget(std::make_shared<Picture>(window));
        battle.Run(2);
        return rig.GetTransform().Position().z;
    };
    EXPECT_NEAR(placeIn({1080, 1920}), 5, 0.1);
    EXPECT_GT(placeIn({1920, 1080}), 8);
    battle.Hit(*boss, 1e9f);
    EXPECT_NEAR(placeIn({1920, 1080}), 5, 0.1);
}

TEST(BattleCamera, ShowsABossAcrossTheArenaBelowItsBarInAWideWindow) {
    constexpr glm::vec2 belowBar{960, 95}; // and below the name
    constexpr float bossHeight = 2.5f;
    BattleRig battle;
    const auto hero = battle.Hero({10, 0, 1.5f});
    const auto boss = battle.Monster(BattleRig::idleBoss, {10, 0, 11.5f});
    CameraController& rig = CameraController::Instance();
    rig.LoadSettings(*ContentManager::Instance()->GetCameraSettings(1));
    rig.SetTarget(&hero->GetObject());
    APIEventManager::Dispatcher().PostEvent(EventID::RegisterBossCharacter, boss);
    for (Camera* camera : FindAll<Camera>()) camera->SetTarget(std::make_shared<Picture>(PixelSize{1920, 1080}));
    battle.Run(2);
    EXPECT_GT(rig.MainCamera()->ToGround(belowBar).z, boss->Position().z + bossHeight);
}

TEST(BattleCamera, DoesNotLeapWhenABossAppearsOrAFallenOneVanishes) {
    BattleRig battle;
    const auto hero = battle.Hero({10, 0, 19});
    CameraController& rig = CameraController::Instance();
    rig.LoadSettings(*ContentManager::Instance()->GetCameraSettings(1));
    rig.SetTarget(&hero->GetObject());
    for (Camera* camera : FindAll<Camera>()) camera->SetTarget(std::make_shared<Picture>(PixelSize{1080, 1920}));
    battle.Run(2);

    const float alone = rig.GetTransform().Position().z;
    const auto boss = battle.Monster(BattleRig::idleBoss, {10, 0, 13});
    APIEventManager::Dispatcher().PostEvent(EventID::RegisterBossCharacter, boss);
    battle.Run(0.02);
    EXPECT_LT(rig.GetTransform().Position().z, alone + 0.4f);
    battle.Run(2);
    const float together = rig.GetTransform().Position().z;
    EXPECT_GT(together, alone + 1);

    battle.Objects().RemoveObject(boss.Get(), true);
    battle.Run(2);
    EXPECT_FALSE(boss);
    EXPECT_NEAR(rig.GetTransform().Position().z, together, 0.01);
}

TEST(BattleCamera, TakesOverFromTheMainCameraAndHandsBack) {
    Stage stage;
    SceneObject& main = SceneObject::Create("Main");
    main.tag = "MainCamera";
    main.AddComponent<Camera>();
    stage.Run(0.1);
    EXPECT_FALSE(main.IsActive());
    Destroy(&CameraController::Instance().GetObject());
    stage.Run(0.1);
    EXPECT_TRUE(main.IsActive());
    EXPECT_EQ(CameraMgr::Instance().GetCamera(CameraType::GameCamera), nullptr);
}

TEST(FloorLights, AreExactlyThoseOfTheSetupAndAreReused) {
    Stage stage;
    auto& lights = *FindFirst<EnvironmentLightsManager>();
    const EnvironmentLightConfig three{.LightConfig = {{}, {}, {}}};
    const EnvironmentLightConfig two{.LightConfig = {{.PositionY = 4, .InnerSpotAngle = 30, .OuterSpotAngle = 60}, {}}};
    lights.ApplyConfig(&three);
    lights.ApplyConfig(&two);
    std::vector<SceneLight*> shown = FindAll<SceneLight>();
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_EQ(shown[0]->spotAngle, 60);
    EXPECT_EQ(shown[0]->GetTransform().Position().y, 4);
    lights.ApplyConfig(nullptr);
    EXPECT_TRUE(FindAll<SceneLight>().empty());
    EXPECT_EQ(FindAll<SceneLight>(true).size(), 3u);
}

} // namespace
