/*
 * Builds small scenes, runs frames of the loop in virtual time and checks them mainly by the
 * colour of single pixels. A world point is projected through the camera, and the picture is read
 * at that place, so tests can speak of places in the world instead of pixels. The fixture also
 * makes models from short JSON texts on top of loaded base models. Other tests read component
 * state instead, such as whether an effect is alive or how often a chest has finished.
 */
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/Rotation.h"
#include "engine/core/Scenes.h"
#include "engine/data/Json.h"
#include "engine/draw/Picture.h"
#include "engine/effects/Orb.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/models/ChestView.h"
#include "engine/models/Figure.h"
#include "engine/models/Item.h"
#include "engine/models/Solid.h"
#include "engine/view/Camera.h"
#include "engine/view/GroundTile.h"

using namespace engine;

namespace {

/// A camera that looks down on the place (0, 0, 0) as battles do, into a small picture.
class WorldViewTest : public testing::Test {
protected:
    // The eye sits 40 units back along its own line of sight, so the world's origin falls on the
    // middle of the picture, at (100, 100). With a field of view of 8 degrees the picture spans
    // about 5.6 units there, or some 36 pixels per unit. The object stays inactive until the
    // camera has its target and angle.
    WorldViewTest() {
        SceneObject& object = SceneObject::Create("Camera", {.isActive = false});
        glm::quat turn = Rotation::FromEuler({64, 0, 0});
        object.GetTransform().SetPose(turn * glm::vec3(0, 0, -40), turn);
        camera = &object.AddComponent<Camera>();
        camera->SetTarget(picture);
        camera->fieldOfView = 8;
        object.SetActive(true);
    }
    template <class C>
    C& Put(glm::vec3 place) {
        // The object is switched on after it has its place and component, so activation finds
        // both.
        SceneObject& object = SceneObject::Create("Thing", {.isActive = false});
        object.GetTransform().SetPosition(place);
        C& component = object.AddComponent<C>();
        object.SetActive(true);
        return component;
    }
    // Components keep pointers to these models. A deque leaves its elements where they are when it
    // grows at the end, so references handed out earlier remain valid.
    Model& Make(const std::string& base, std::string_view json) {
        Model& model = models.emplace_back();
        ReadJson(json, model);
        model.base = Assets::Load<Model>("Models/" + base);
        return model;
    }
    /// A blue body, and a red head with a nose that reaches far to the right.
    Figure& PutDoll() {
        // Parts lean for the main camera only; seen from the ground nothing leans.
        camera->GetTransform().SetPose({0, 0, -40}, Rotation::FromYaw(0));
        Figure& figure = Put<Figure>({0, 0, 0});
        figure.SetModel(&Make("Builds/Upright", R"({"scale": 2, "colors": {"main": "#0000FF"}, "pieces": [
            {"shape": "Ball", "size": 0.3}, {"bone": "Head", "shape": "Ball", "size": 0.3, "color": "#FF0000", "pieces": [
                {"name": "Nose", "shape": "Ball", "size": 0.2, "at": [0.4, 0, 0], "color": "#FF0000"}]}]})"));
        app.GetLoop().RunFrame(0.02);
        return figure;
    }
    // The part must exist, since the result of FindPart is used without a check. Parts that are
    // switched off are looked up here, too.
    std::uint32_t PixelOf(Figure& figure, std::string_view part) {
        return PixelAt(figure.FindPart(part)->GetTransform().Position());
    }
    /// What is seen of a point of the world.
    std::uint32_t PixelAt(glm::vec3 point) {
        // A frame runs before each reading, so changes made just before the call are drawn. It
        // also moves virtual time on by 0.02 seconds.
        app.GetLoop().RunFrame(0.02);
        glm::vec2 place = camera->ToCanvas(point)->place;
        // The mask removes the highest byte, which lets Red take its channel by a shift alone:
        // 0xFF0000 gives 255. The point has to lie in front of the camera and inside the picture.
        return picture->At(static_cast<int>(place.x), static_cast<int>(place.y)) & 0xFFFFFF;
    }
    static int Red(std::uint32_t pixel) { return pixel >> 16; }
    static int Blue(std::uint32_t pixel) { return pixel & 255; }

    // Declared before the app and therefore destroyed after it, so the models outlive the scene
    // objects that point to them.
    std::deque<Model> models;
    App app{{.virtualTime = true}};
    std::shared_ptr<Picture> picture = std::make_shared<Picture>(PixelSize{200, 200});
    Camera* camera;
};

TEST_F(WorldViewTest, PointsOfTheGroundAreFoundUnderTheirPlaceOnTheScreen) {
    for (glm::vec3 point : {glm::vec3(0), glm::vec3(1.5f, 0, -2), glm::vec3(-2, 0, 1)}) {
        // The way back from the screen ends on the plane y = 0, so the points tested here all have
        // that height.
        EXPECT_LT(glm::length(camera->ToGround(camera->ToCanvas(point)->place) - point), 0.01f);
    }
    EXPECT_GT(camera->ToCanvas({1, 0, 0})->place.x, 100); // right
    EXPECT_LT(camera->ToCanvas({0, 0, 1})->place.y, 100); // ahead is up
    // The eye is near (0, 36, -17.5) and looks down and ahead; this point is above and behind it,
    // so it has no place on the canvas.
    EXPECT_FALSE(camera->ToCanvas({0, 90, -40}));         // behind the eye
    camera->isOrthographic = true;
    EXPECT_LT(glm::length(camera->ToGround(camera->ToCanvas({1, 0, 2})->place) - glm::vec3(1, 0, 2)), 0.01f);
}

TEST_F(WorldViewTest, NearThingsCoverFarOnesWhateverTheirAge) {
    // The near block is created first. If the later object were simply painted over the earlier
    // one, blue would win at the point between them.
    Solid& near = Put<Solid>({0, 0, -0.6f});
    near.model = &Make("Props/Block", R"({"colors": {"main": "#FF0000"}})");
    Put<Solid>({0, 0, 0.6f}).model = &Make("Props/Block", R"({"colors": {"main": "#0000FF"}})");
    glm::vec3 between(0, 0.7f, -0.2f); // on top of the near one, in front of the far one
    EXPECT_GT(Red(PixelAt(between)), Blue(PixelAt(between)));
    near.GetObject().SetLayer(5);
    // Clearing bit 5 hides layer 5 from this camera. The near block vanishes and the blue one
    // behind it shows.
    camera->layers = ~(1u << 5);
    EXPECT_LT(Red(PixelAt(between)), Blue(PixelAt(between)));
}

TEST_F(WorldViewTest, WeaponsMoveWithTheHandThatHoldsThem) {
    Figure& figure = PutDoll();
    SceneObject* hand = figure.FindPart("WeaponHolder_R");
    ASSERT_TRUE(hand);
    EXPECT_FALSE(figure.FindPart("Tentacle"));
    SceneObject& sword = SceneObject::Create("Model", {.parent = hand});
    sword.AddComponent<Item>().model = Assets::Load<Model>("Models/Items/Sword");
    // With no offset of its own the sword sits exactly at the hand, so moving the figure by 2 must
    // move the sword by 2 as well.
    sword.GetTransform().SetLocalPosition({});
    app.GetLoop().RunFrame(0.02);
    glm::vec3 before = sword.GetTransform().Position();
    figure.GetTransform().SetPosition({2, 0, 0});
    app.GetLoop().RunFrame(0.02);
    EXPECT_NEAR(sword.GetTransform().Position().x, before.x + 2, 0.05f);
    EXPECT_GT(sword.GetTransform().Position().y, 0.2f);
    EXPECT_EQ(sword.GetComponent<Item>()->Passes(), 0u); // the figure draws it

    sword.SetParent(nullptr);
    // The item takes up its own drawing in the frame after it has left the hand.
    app.GetLoop().RunFrame(0.02);
    EXPECT_NE(sword.GetComponent<Item>()->Passes(), 0u); // it lies on the ground
}

TEST_F(WorldViewTest, MaterialsOfTheBodyTingeAllThatSitsOnIt) {
    Figure& figure = PutDoll();
    Material& body = figure.FindPart("Body")->GetComponent<Renderer>()->OwnMaterial();
    // The value is set on the material of the body alone, yet the red nose must gain blue as well.
    // The glow is bright in both channels, so each part is tested in the channel that its own
    // colour lacks.
    body.Set("_Fresnel_Active", 1);
    EXPECT_GT(Red(PixelOf(figure, "Body")), 150);
    EXPECT_GT(Blue(PixelOf(figure, "Nose")), 150);
    // Switching the effect off has to give the body its plain blue back; otherwise the skin colour
    // test below would pass without proving anything.
    body.Set("_Fresnel_Active", 0);
    EXPECT_LT(Red(PixelOf(figure, "Body")), 60);
    body.Set("_Skincolor1", Rgb(0xFF0000));
    EXPECT_GT(Red(PixelOf(figure, "Body")), 150);
    body.Set("_Freeze_Active", 1);
    EXPECT_GT(Blue(PixelOf(figure, "Nose")), 110);
}

TEST_F(WorldViewTest, APartThatIsSwitchedOffIsHiddenWithAllThatSitsOnIt) {
    Figure& figure = PutDoll();
    // A part counts as shown when its pixel differs from the empty background at (-2, 2, 0), a
    // place the doll doesn't reach.
    auto shows = [&](std::string_view part) { return PixelOf(figure, part) != PixelAt({-2, 2, 0}); };
    EXPECT_TRUE(shows("Head") && shows("Nose"));
    figure.FindPart("Head")->SetActive(false);
    EXPECT_FALSE(shows("Head") || shows("Nose"));
    EXPECT_TRUE(shows("Body"));
    // Hiding works downwards only: the nose goes with the head, but the head stays when the nose
    // is switched off.
    figure.FindPart("Head")->SetActive(true);
    figure.FindPart("Nose")->SetActive(false);
    EXPECT_TRUE(shows("Head"));
    EXPECT_FALSE(shows("Nose"));
}

TEST_F(WorldViewTest, EffectsEndByThemselvesWithAllTheirParts) {
    ParticleSystem& sparks = Put<ParticleSystem>({0, 0, 0});
    sparks.emission = {.duration = 0.2f, .burst = 8, .life = {0.3f, 0.4f}};
    ParticleSystem& smoke =
        SceneObject::Create("Smoke", {.parent = &sparks.GetObject()}).AddComponent<ParticleSystem>();
    smoke.emission = {.duration = 0.2f, .delay = 0.5f, .burst = 8, .life = {0.3f, 0.4f}};
    // The child decides the total: 0.5 delay, 0.2 duration and at most 0.4 life make 1.1 seconds,
    // while the sparks alone need 0.6.
    EXPECT_FLOAT_EQ(sparks.TotalDuration(), 1.1f);
    sparks.Play();
    // After 0.7 seconds the sparks are over, but the smoke began at 0.5. IsPlaying speaks for the
    // one system, IsAlive for its children, too.
    app.GetLoop().Run(0.7);
    EXPECT_FALSE(sparks.IsPlaying());
    EXPECT_TRUE(sparks.IsAlive()); // the smoke is still there
    app.GetLoop().Run(0.4);
    EXPECT_FALSE(sparks.IsAlive());
}

TEST_F(WorldViewTest, SmokeNeverCoversFireAndNothingCoversAHostileShot) {
    auto cloud = [&](ParticleShape shape, Color color) {
        // One particle without speed or spread, living 9 seconds, stays as a steady ball of colour
        // at the origin while the pixels are read.
        Put<ParticleSystem>({0, 0, 0}).emission = {
            .shape = shape, .burst = 1, .life = {9, 9}, .speed = {}, .size = {1, 1}, .radius = 0, .startColor = color};
    };
    // The orb is created first and the smoke last, so neither result can come from the order of
    // creation.
    Put<Orb>({0, 0, 0.5f}).isHostile = true;
    cloud(ParticleShape::Ball, Rgb(0xFF0000));
    cloud(ParticleShape::Smoke, Rgb(0x0000FF));
    // The colour is not used; the call runs a frame so that the new effects have started before
    // the readings that count.
    PixelAt({0, 0, 0});
    EXPECT_LT(Blue(PixelAt({0, 0, -0.2f})), 20);
    EXPECT_EQ(PixelAt({0, 0, 0.5f}), 0xFFFFFFu);
}

TEST_F(WorldViewTest, AScorchMarkLiesOnAllTilesThatItTouches) {
    for (const float ahead : {-0.5f, 0.5f}) Put<GroundTile>({0, 0, ahead}).OwnMaterial().Set("_Color", Rgb(0xFF0000));
    // The mark is 3 wide around the origin and reaches from -1.5 to 1.5, across the border between
    // the two tiles. Painting it on a single tile would leave the other one red.
    Put<ParticleSystem>({0, 0, 0}).emission = {.shape = ParticleShape::Scorch,
                                               .burst = 1,
                                               .life = {9, 9},
                                               .speed = {},
                                               .size = {3, 3},
                                               .radius = 0,
                                               .startColor = Rgb(0x0000FF)};
    PixelAt({0, 0, 0});
    for (const float ahead : {-0.5f, 0.5f}) EXPECT_GT(Blue(PixelAt({0, 0, ahead})), 150) << ahead;
}

TEST_F(WorldViewTest, ChestsTellWhenTheyAreOpen) {
    ChestAnimation animation;
    animation.animations = {{.name = "idle", .length = 1}, {.name = "open", .length = 0.5f}};
    ChestView& chest = SceneObject::Create("Chest").AddComponent<ChestView>();
    chest.SetAnimation(&animation);
    int finished = 0;
    chest.onFinished.Add(&chest, [&] { ++finished; });
    // An unknown name is refused by the return value, without an exception.
    EXPECT_FALSE(chest.Play("dance", false));
    EXPECT_TRUE(chest.Play("idle", true));
    // Three rounds of the looping idle animation must not count as finished.
    app.GetLoop().Run(3);
    EXPECT_TRUE(chest.Play("open", false));
    app.GetLoop().Run(0.4);
    EXPECT_EQ(finished, 0);
    // Opening takes 0.5 seconds: nothing is told at 0.4, and long after the end it has been told
    // exactly once.
    app.GetLoop().Run(3);
    EXPECT_EQ(finished, 1);
}

} // namespace
