#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/data/Json.h"

using namespace engine;

namespace {

Ref<AnimationClip> Clip(const std::string& name) {
    return Assets::Load<AnimationClip>("Animations/" + name);
}

class AnimatorTest : public testing::Test {
protected:
    AnimatorTest() {
        controller.triggers = {"attack", "die"};
        controller.flags = {"running", "stun"};
        controller.numbers = {{"attack_speed", 1}};
        controller.states = {{.name = "idle", .clip = Clip("Stand")},
                             {.name = "running", .clip = Clip("Run"), .length = 0.5f},
                             {.name = "stun", .clip = Clip("Stun")},
                             {.name = "attack", .clip = Clip("Swing"), .length = 0.4f},
                             {.name = "die", .clip = Clip("Die"), .length = 0.5f, .stays = true},
                             {.name = "aiming", .clip = Clip("Aim"), .layer = 1}};
        animator.SetController(&controller);
    }
    std::string_view After(double seconds) {
        app.GetLoop().Run(seconds);
        return animator.CurrentState();
    }

    App app{{.virtualTime = true}};
    AnimatorController controller;
    Animator& animator = SceneObject::Create("Hero").AddComponent<Animator>();
};

TEST_F(AnimatorTest, TriggersPlayOnceOverWhatFlagsHold) {
    animator.SetFlag("running", true);
    animator.SetTrigger("attack");
    EXPECT_EQ(After(0.2), "attack");
    EXPECT_EQ(After(0.3), "running");
    animator.SetFlag("stun", true);
    EXPECT_EQ(After(0.1), "stun"); // listed later
    animator.SetFlag("stun", false);
    EXPECT_EQ(After(0.1), "running");

    animator.SetTrigger("attack");
    animator.ResetTrigger("attack");
    EXPECT_EQ(After(0.1), "running");

    animator.SetNumber("attack_speed", 0.25f);
    animator.SetTrigger("attack");
    EXPECT_EQ(After(1.2), "attack"); // 0.4 s at a quarter of the speed
}

TEST_F(AnimatorTest, ABlowLandsWhenItIsToldTo) {
    controller.numbers = {{Animator::blowAfter, 0}};
    animator.SetController(&controller);
    for (const double seconds : {0.1, 0.25, 1.0}) {
        SCOPED_TRACE(seconds);
        animator.SetNumber(Animator::blowAfter, static_cast<float>(seconds) * 1000);
        animator.SetTrigger("attack");
        After(seconds * 0.6);
        EXPECT_GT(animator.CurrentPose()[Joint::Weapon], 40) << "raised";
        After(seconds * 0.4);
        EXPECT_LT(std::abs(animator.CurrentPose()[Joint::Weapon]), 35) << "level";
        EXPECT_EQ(After(0.5), "idle");
    }
    animator.SetTrigger("attack"); // at its own speed again
    After(0.35);
    EXPECT_EQ(After(0.1), "idle");
}

TEST_F(AnimatorTest, LegsStepWhereTheBodyGoes) {
    controller.numbers = {{"aside", 0}, {"ahead", 0}};
    controller.states[1].aside = "aside";
    controller.states[1].ahead = "ahead";
    animator.SetController(&controller);
    animator.SetFlag("running", true);
    struct Way {
        float aside, ahead, hips, sense;
    };
    for (auto [aside, ahead, hips, sense] : {Way{0, 0, 0, 1},
                                             {0, 1, 0, 1},
                                             {1, 0, 90, 1},
                                             {0, -1, 0, -1},
                                             {-0.6f, 0.6f, -45, 1},
                                             {-0.6f, -0.6f, 45, -1}}) {
        SCOPED_TRACE(testing::Message() << aside << " " << ahead);
        animator.SetNumber("aside", aside);
        animator.SetNumber("ahead", ahead);
        After(1);
        EXPECT_NEAR(animator.CurrentPose()[Joint::Hips], hips, 1);
        const float before = animator.CurrentPose()[Joint::Stride];
        After(0.02);
        EXPECT_GT(std::remainder(animator.CurrentPose()[Joint::Stride] - before, 360.0f) * sense, 5);
    }
}

TEST_F(AnimatorTest, TheDeadLieUntilTheyRunAgain) {
    animator.SetTrigger("die");
    EXPECT_EQ(After(3), "die");
    EXPECT_GT(animator.CurrentPose()[Joint::Fall], 0.9f);
    animator.SetFlag("running", true);
    EXPECT_EQ(After(0.1), "running");
}

TEST_F(AnimatorTest, LayersMoveTheArmsByTheirWeight) {
    After(0.5);
    float hanging = animator.CurrentPose()[Joint::RightArm];
    animator.SetLayerWeight(1, 1);
    After(0.5);
    EXPECT_GT(animator.CurrentPose()[Joint::RightArm], hanging + 50);
}

TEST_F(AnimatorTest, AnotherControllerKeepsWhatItKnows) {
    AnimatorController other;
    other.flags = {"running"};
    other.states = {{.name = "idle"}, {.name = "running", .clip = Clip("Dash")}};
    animator.SetFlag("running", true);
    animator.SetController(&other);
    EXPECT_TRUE(animator.Flag("running"));
    EXPECT_FALSE(animator.HasParameter("attack"));
    animator.SetTrigger("attack"); // unknown, ignored
    EXPECT_EQ(After(0.1), "running");

    AnimationClip slow;
    EXPECT_TRUE(animator.ReplaceClip("running", slow));
    EXPECT_FALSE(animator.ReplaceClip("attack", slow));
}

TEST_F(AnimatorTest, AControllerExtendsItsBase) {
    AnimatorController boss;
    boss.base = &controller;
    boss.triggers = {"slam"};
    boss.states = {{.name = "slam", .clip = Clip("Slam")}, {.name = "attack", .clip = Clip("Spit"), .length = 2}};
    animator.SetController(&boss);
    EXPECT_EQ(After(0.1), "idle");
    animator.SetTrigger("attack");
    EXPECT_EQ(After(1.5), "attack");
    animator.SetTrigger("slam");
    EXPECT_EQ(After(0.1), "slam");
    EXPECT_TRUE(boss.Plays("die"));
    EXPECT_FALSE(boss.Plays("aiming")); // nothing starts it
    EXPECT_FALSE(controller.Plays("slam"));
}

TEST(AnimationClip, EasesBetweenItsKeysAndTurnsEvenly) {
    AnimationClip clip;
    ReadJson(R"({"held": {"Nod": 4}, "turns": {"Tumble": 360},
                 "keys": [{"at": 0.2, "pose": {"Lean": 10}}, {"at": 0.6, "pose": {"Lean": 30}}]})",
             clip);
    for (auto [moment, lean] : {std::pair(0.0f, 10.0f), {0.3f, 13.125f}, {0.4f, 20.0f}, {1.0f, 30.0f}}) {
        EXPECT_NEAR(clip.PoseAt(moment)[Joint::Lean], lean, 1e-3f);
    }
    EXPECT_FLOAT_EQ(clip.PoseAt(0.25f, 0.5f)[Joint::Nod], 2);
    EXPECT_FLOAT_EQ(clip.PoseAt(0.25f, 0.5f)[Joint::Tumble], 90);
    EXPECT_THROW(ReadJson(R"({"held": {"Elbow": 4}})", clip), JsonError);
}

} // namespace
