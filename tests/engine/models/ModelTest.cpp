#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/data/Json.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/models/Figure.h"
#include "engine/models/FigurePicture.h"
#include "engine/models/Rig.h"
#include "tests/CaughtLog.h"

using namespace engine;

namespace {

class ModelTest : public testing::Test {
protected:
    const Rig& Read(std::string_view pieces) {
        model = std::make_unique<Model>();
        model->base = Assets::Load<Model>("Models/Builds/Upright");
        ReadJson(fmt::format(R"({{"colors": {{"main": "#0000FF"}}, "pieces": [{}]}})", pieces), *model);
        return model->GetRig();
    }
    /// The model fills the picture.
    void Paint(const Model& shown, glm::vec3 turn) {
        painter.Draw(picture, [&](Canvas& canvas) { DrawModel(canvas, shown, {0, 0, side, side}, {.turn = turn}); },
                     {side, side});
    }
    bool IsRed(float x, float y) const { return (picture.At(int(x * side), int(y * side)) >> 16 & 255) > 180; }

    static constexpr int side = 200;
    App app{{.virtualTime = true}};
    std::unique_ptr<Model> model;
    Painter painter;
    Picture picture{{side, side}};
};

TEST_F(ModelTest, RepeatsMultiplyAndLeaveTheFaceClear) {
    const std::pair<const char*, std::size_t> cases[]{{R"("ring": {"count": 5})", 5},
                                                      {R"("row": {"count": 3}, "mirror": true)", 6},
                                                      {R"("along": {"count": 4}, "ring": {"count": 2})", 8},
                                                      {R"("over": {"count": 40})", 40},
                                                      {R"("over": {"count": 40, "clear": 89})", 20}};
    for (auto [repeat, count] : cases) {
        const Rig& rig = Read(fmt::format(R"({{"shape": "Ball", "pieces": [{{"shape": "Cone", {}}}]}})", repeat));
        EXPECT_NEAR(rig.shapes[0].children.size(), count, count / 20) << repeat;
    }
}

TEST_F(ModelTest, AMirroredPartSitsOnTheOtherArmUnderTheOtherName) {
    const Rig& rig = Read(R"({"name": "RightHand", "bone": "Arm_R", "at": [0.1, -0.2, 0], "mirror": true})");
    ASSERT_TRUE(rig.HasPart("LeftHand"));
    std::vector<Frame> bones;
    auto place = [&](const char* name) { return bones[rig.FindBone(name)].origin; };
    Pose pose;
    rig.Place(pose, 0, bones);
    EXPECT_LT(glm::distance(place("LeftHand"), place("RightHand") * glm::vec3(-1, 1, 1)), 1e-4f);
    pose[Joint::LeftArm] = 90;
    rig.Place(pose, 0, bones);
    EXPECT_NEAR(place("LeftHand").z, 0.2f, 1e-3f);
    EXPECT_NEAR(place("RightHand").z, 0, 1e-3f);
}

TEST_F(ModelTest, PatchesAndBandsStayOnTheirBallAsItTurns) {
    Read(R"({"shape": "Ball", "size": 1, "bands": [{"from": 0.8, "color": "#FF0000"}],
             "pieces": [{"shape": "Patch", "size": 50, "color": "#FF0000"}]})");
    Paint(*model, {0, 0, 0});
    EXPECT_TRUE(IsRed(0.5f, 0.5f) && IsRed(0.5f, 0.1f));
    EXPECT_FALSE(IsRed(0.5f, 0.25f) || IsRed(0.04f, 0.5f));
    Paint(*model, {0, 90, 0});
    EXPECT_TRUE(IsRed(0.04f, 0.5f));
    EXPECT_FALSE(IsRed(0.5f, 0.5f));
    Paint(*model, {30, 180, 0});
    EXPECT_TRUE(IsRed(0.5f, 0.3f));
    EXPECT_FALSE(IsRed(0.5f, 0.7f));
}

TEST_F(ModelTest, AFigureGoesOnFromWhereItStoodStill) {
    Read(R"({"name": "Flag", "shape": "Ball", "motion": {"spin": [0, 30, 0]}})");
    auto& figure = SceneObject::Create("figure").AddComponent<Figure>();
    figure.SetModel(model.get());
    auto turnAfter = [&](double seconds) {
        app.GetLoop().Run(seconds);
        return glm::degrees(glm::angle(figure.FindPart("Flag")->GetTransform().LocalRotation()));
    };
    const float before = turnAfter(0.5);
    figure.SetStill(true);
    EXPECT_EQ(turnAfter(1), before);
    figure.SetStill(false);
    EXPECT_NEAR(turnAfter(0.1) - before, 3, 1);
}

TEST_F(ModelTest, TheNotchOfAConcavePolygonStaysEmpty) {
    Read(R"({"shape": "Polygon", "color": "#FF0000", "points": [[0, 0], [1, 0], [1, 1], [0.5, 0.3], [0, 1]]})");
    Paint(*model, {0, 0, 0});
    EXPECT_TRUE(IsRed(0.1f, 0.5f) && IsRed(0.9f, 0.5f) && IsRed(0.5f, 0.85f));
    EXPECT_FALSE(IsRed(0.5f, 0.4f));
}

TEST_F(ModelTest, MistakesAreNamed) {
    const std::pair<const char*, const char*> cases[]{{R"({"shape": "Ball", "color": "fur"})", "no colour 'fur'"},
                                                      {R"({"shape": "Ball", "bone": "Fin"})", "no bone 'Fin'"},
                                                      {R"({"shape": "Patch"})", "needs a ball"},
                                                      {R"({"name": "Head"})", "two parts"}};
    for (auto [piece, mistake] : cases) {
        CaughtLog log;
        Read(piece);
        EXPECT_NE(log.log.find(mistake), std::string::npos) << mistake;
    }
}

TEST_F(ModelTest, EveryShippedModelDrawsWithoutAMistake) {
    CaughtLog log;
    for (const char* folder : {"Models/Figures", "Models/Items", "Models/Props"}) {
        for (const Ref<Model>& shipped : Assets::LoadFolder<Model>(folder)) {
            Paint(*shipped, {25, 40, 0});
            EXPECT_GT(std::ranges::count_if(picture.Pixels(), std::identity()), side * side / 40) << shipped->Name();
        }
    }
    EXPECT_EQ(log.Mistakes(), "");
}

} // namespace
