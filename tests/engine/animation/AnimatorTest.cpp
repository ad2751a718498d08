#include "engine/animation/Animator.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"

using namespace engine;

namespace {

class AnimatorTest : public testing::Test {
protected:
    AnimatorTest() {
        controller.triggers = {"attack", "die"};
        controller.flags = {"running", "stun"};
        controller.numbers = {{"attack_speed", 1}};
        controller.states = {{.name = "idle", .motion = Motion::Stand},
                             {.name = "running", .motion = Motion::Run, .length = 0.5f},
                             {.name = "stun", .motion = Motion::Stun},
                             {.name = "attack", .motion = Motion::Swing, .length = 0.4f},
                             {.name = "die", .motion = Motion::Die, .length = 0.5f, .stays = true},
                             {.name = "aiming", .motion = Motion::Aim, .layer = 1}};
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

TEST_F(AnimatorTest, TheDeadLieUntilTheyRunAgain) {
    animator.SetTrigger("die");
    EXPECT_EQ(After(3), "die");
    EXPECT_LT(animator.CurrentPose()[Joint::Lean], -80);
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
    other.states = {{.name = "idle"}, {.name = "running", .motion = Motion::Dash}};
    animator.SetFlag("running", true);
    animator.SetController(&other);
    EXPECT_TRUE(animator.Flag("running"));
    EXPECT_FALSE(animator.HasParameter("attack"));
    animator.SetTrigger("attack"); // unknown, ignored
    EXPECT_EQ(After(0.1), "running");

    AnimationClip slow;
    slow.motion = Motion::Run;
    EXPECT_TRUE(animator.ReplaceClip("running", slow));
    EXPECT_FALSE(animator.ReplaceClip("attack", slow));
}

} // namespace
