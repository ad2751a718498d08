/*
 * Holds joysticks by keyboard, mouse and script, and checks where they point while held and at the
 * moment they are let go. The fixture builds a screen with three sticks, a tilted camera and a
 * hero who stands away from the world's origin, so that aiming relative to the wrong point would
 * show. Tests place the cursor by an offset from the hero, send keys through the play driver or
 * raw input events, and then read the sticks.
 */
#include "engine/view/StickKeys.h"

#include "engine/assets/Assets.h"
#include "engine/core/Rotation.h"
#include "engine/play/Play.h"
#include "engine/ui/Button.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiRect.h"
#include "engine/view/Camera.h"
#include "tests/AppRig.h"

using namespace engine;

namespace {

struct ReleasedStick : Joystick {
    // The direction is noted before the base class handles the release, so the tests see the aim
    // that the release itself carried.
    void OnPointerUp(const Pointer& pointer) override {
        releasedAt.push_back(Direction());
        Joystick::OnPointerUp(pointer);
    }
    std::vector<glm::vec2> releasedAt;
};

testing::AssertionResult Points(glm::vec2 direction, glm::vec2 expected) {
    if (glm::distance(direction, expected) < 0.01f) return testing::AssertionSuccess();
    return testing::AssertionFailure() << direction.x << ", " << direction.y;
}

struct Sticks : testing::Test, AppRig {
    Sticks() {
        camera.GetTransform().SetPose({0, 20, -10}, Rotation::FromEuler({60, 0, 0}));
        hero.GetTransform().SetPosition({1, 0, 2});
        *aimOrigin = &hero;
        play.Frame();
    }

    template <class T>
    T& Add(std::string name, glm::vec2 corner, glm::vec2 size = {200, 200}) {
        UiRect& rect = UiRect::Create(std::move(name), screen);
        rect.Pin({0, 0}, corner, size);
        return rect.GetObject().AddComponent<T>();
    }
    ReleasedStick& AddStick(const std::string& name, float left) {
        auto& stick = Add<ReleasedStick>(name, {left, 0});
        // The stick's name also selects its key binding, so a new stick needs an asset of the same
        // name under Keys.
        stick.GetObject().AddComponent<StickKeys>().binding = Assets::Load<KeyBinding>("Keys/" + name);
        return stick;
    }
    void PointAt(glm::vec2 fromHero) {
        // The second number of the offset becomes world z: {-1.5, 2} from the hero at (1, 0, 2) is
        // (-0.5, 0, 4). The point must be in front of the camera, or there is no place to read.
        play.MoveCursor(camera.ToCanvas(hero.GetTransform().Position() + glm::vec3(fromHero.x, 0, fromHero.y))->place);
    }

    // Members are built in the order of their declaration, and AddStick hangs sticks under the
    // screen, so the screen has to stay above them.
    SceneObject& screen = Screen::Create("screen").GetObject();
    Camera& camera = SceneObject::Create("camera").AddComponent<Camera>();
    SceneObject& hero = SceneObject::Create("hero");
    ReleasedStick& move = AddStick("Move", 0);
    ReleasedStick& attack = AddStick("Attack", 300);
    ReleasedStick& skill = AddStick("Skill1", 600);
    Play play;
};

TEST_F(Sticks, KeysWalkWhileTheMouseAims) {
    uiInput->Feed(KeyEvent{.key = Key('Z'), .position = Key('W')}); // a French keyboard
    play.KeyDown("right");
    // With a range of 5, the offset {-1.5, 2} deflects the stick by {-0.3, 0.4}.
    skill.GetComponent<StickKeys>()->aimRange = 5;
    PointAt({-1.5f, 2});
    play.KeyDown("1");
    EXPECT_TRUE(Points(move.Direction(), {0.707f, 0.707f}));
    EXPECT_TRUE(Points(skill.Direction(), {-0.3f, 0.4f}));

    // Divided by the range this would be just 0.02 long; the release still carries a length of
    // 0.35 in the same direction.
    PointAt({0, -0.1f});
    play.KeyUp("1");
    play.KeyUp("right");
    ASSERT_EQ(skill.releasedAt.size(), 1);
    EXPECT_TRUE(Points(skill.releasedAt[0], {0, -0.35f})) << "a cursor on the hero casts, too";
    EXPECT_TRUE(Points(move.Direction(), {0, 1}));
}

TEST_F(Sticks, AnInterruptedAimEndsInTheMiddle) {
    // The popup comes last because it stays and covers the screen, which would disturb later
    // rounds.
    const std::function<void()> interruptions[]{
        [&] { play.Key("mouseright"); },
        [&] { UiInput::Lock lock; },
        [&] { uiInput->Feed(AppEvent{AppEvent::Kind::FocusLost}); },
        [&] { Add<Button>("popup", {0, 0}, {1080, 1920}); },
    };
    PointAt({2, 0});
    for (const auto& interrupt : interruptions) {
        play.KeyDown("1");
        EXPECT_TRUE(Points(skill.Direction(), {1, 0}));
        interrupt();
        play.Run(0.2);
        EXPECT_TRUE(Points(skill.Direction(), {0, 0}));
        play.KeyUp("1");
        // Taking the record out leaves it empty, so every round counts its own release.
        const auto releases = std::exchange(skill.releasedAt, {});
        ASSERT_EQ(releases.size(), 1);
        EXPECT_TRUE(Points(releases[0], {0, 0}));
    }
}

TEST_F(Sticks, TheLeftButtonAttacksUnlessAWidgetTakesIt) {
    PointAt({0, 3});
    play.Key("mouseleft"); // down and up within one frame
    play.Frame();
    ASSERT_EQ(attack.releasedAt.size(), 1);
    EXPECT_TRUE(Points(attack.releasedAt[0], {0, 1}));

    play.MoveCursor(Add<Button>("pause", {0, 800}).GetRect().CanvasArea().Center());
    play.Key("mouseleft");
    play.Frame();
    EXPECT_EQ(attack.releasedAt.size(), 1);
}

TEST_F(Sticks, AScriptHoldsEachWithAFingerOfItsOwn) {
    Add<Button>("pause", {0, 800});
    // The second step for Move shifts the finger that already holds it, so no release is recorded
    // there.
    for (const char* step : {"stick Move 0 1", "stick Skill1 -1 0", "tap pause", "stick Move 0.5 0"}) play.Step(step);
    EXPECT_TRUE(Points(move.Direction(), {0.5f, 0}));
    EXPECT_TRUE(Points(skill.Direction(), {-1, 0}));
    play.Step("release Skill1");
    EXPECT_EQ(skill.releasedAt.size(), 1);
    EXPECT_TRUE(move.releasedAt.empty());
    EXPECT_THROW(play.Step("release Skill1"), PlayFailure);
}

} // namespace
