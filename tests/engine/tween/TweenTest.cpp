/*
 * Checks tweens, sequences, transition states, the idle clock and easing against a running App
 * whose time is virtual. A fixture test begins with one box and one panel on it, starts its
 * tweens, moves time on with Run or with single frames of a chosen length, and then reads
 * transforms, fields or recorded callbacks. Callbacks made by Note append to one shared list, so
 * the order of events can be compared as a whole. Values in mid-flight are compared with a
 * tolerance that leaves room for a frame or so, end values mostly exactly. The Ease tests at the
 * end need no fixture.
 */
#include "engine/core/App.h"
#include "engine/core/IdleClock.h"
#include "engine/core/Loop.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/screens/TransitionMethod.h"
#include "engine/tween/UiTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UiGroup.h"
#include "tests/Allocations.h"
#include "tests/CaughtLog.h"

using namespace engine;

namespace {

struct Panel : Component {};

class TweenTest : public testing::Test {
protected:
    // Frames are 0.01 s long; tolerances and expected step counts below rest on that length.
    void Run(double seconds) { app.GetLoop().Run(seconds, 0.01); }
    glm::vec3 Place() { return object.GetTransform().LocalPosition(); }

    // Members are built in this order: the app has to exist before the object is created, and the
    // object before the panel is added.
    App app{{.virtualTime = true}};
    SceneObject& object = SceneObject::Create("box");
    Panel& panel = object.AddComponent<Panel>();
    std::vector<std::string> calls;
    // The callback holds its own copy of the text, so it may run long after Note has returned; it
    // reaches the list through the fixture.
    std::function<void()> Note(std::string text) {
        return [this, text] { calls.push_back(text); };
    }
    using Calls = std::vector<std::string>;
};

TEST_F(TweenTest, RunsFromWhereTheObjectIsWhenItsDelayIsOver) {
    TweenLocalPosition(object, {10, 0, 0}, 0.5f).SetDelay(0.5f).SetEase(Ease::Linear);
    // Moved after the tween was made but within its delay, so the way must be 4 to 10. Half of the
    // 0.5 s later that gives 7; a start taken at creation would give 5.
    object.GetTransform().SetLocalPosition({4, 0, 0});
    Run(0.5);
    EXPECT_NEAR(Place().x, 4, 0.2);
    Run(0.25);
    EXPECT_NEAR(Place().x, 7, 0.2);
    Run(0.25);
    EXPECT_EQ(Place().x, 10);
}

TEST_F(TweenTest, EndsInTheSameFrameAsADelayOfTheSameLength) {
    // The tween takes a float and the delay a double. 0.3f is slightly more than 0.3, and frames
    // of 1/60 s add rounding of their own, yet both must end in the same frame.
    Tween tween = TweenScale(object, 2, 0.3f);
    bool waited = false;
    Start(Launch([&]() -> Task<> {
        co_await Delay(0.3);
        waited = true;
    }));
    while (!waited) app.GetLoop().RunFrame(1.0 / 60);
    EXPECT_FALSE(tween.IsRunning());
}

TEST_F(TweenTest, CallbacksComeOnceAndInOrder) {
    TweenScale(object, 2, 0.03f)
        .SetDelay(0.02f)
        .OnStart(Note("start"))
        .OnStep(Note("step"))
        .OnComplete(Note("complete"))
        .OnKill(Note("kill"));
    Run(0.2);
    // The number of steps hangs on the frame length in Run; another length there needs another
    // list here.
    EXPECT_EQ(calls, (Calls{"start", "step", "step", "step", "step", "complete", "kill"}));
}

TEST_F(TweenTest, LoopsRestartMirrorOrGoOn) {
    struct Case {
        LoopKind kind;
        // With two loops of 1 s from 0 to 10, 1.5 s is the middle of the second: Restart is at 5
        // again, Yoyo at 5 on its way back, Incremental at 10 + 5 = 15. Restart and Yoyo only
        // differ at the end.
        float afterOneAndAHalf, end;
    };
    for (auto [kind, middle, end] :
         {Case{LoopKind::Restart, 5, 10}, Case{LoopKind::Yoyo, 5, 0}, Case{LoopKind::Incremental, 15, 20}}) {
        // The tween writes here by reference. It lasts 2 s and each round runs 2.5 s, so it is
        // over before this goes out of scope.
        float shown = 0;
        TweenValue(panel, 0.0f, 10.0f, 1, [&](float value) { shown = value; }).SetEase(Ease::Linear).SetLoops(2, kind);
        Run(1.5);
        EXPECT_NEAR(shown, middle, 0.2);
        Run(1);
        EXPECT_FLOAT_EQ(shown, end);
    }
}

TEST_F(TweenTest, SpeedSetsTheLength) {
    // With SetSpeedBased the 2 is units per second and no longer a duration: 6 units take 3 s, and
    // two loops 6 s.
    Tween tween = TweenLocalPosition(object, {0, 0, 6}, 2).SetSpeedBased().SetLoops(2, LoopKind::Yoyo);
    EXPECT_FLOAT_EQ(tween.Length(), 6); // 3 s each way
    Run(5.9);
    EXPECT_TRUE(tween.IsRunning());
    Run(0.2);
    EXPECT_FALSE(tween.IsRunning());
}

TEST_F(TweenTest, UnscaledOnesRunWhileGameTimeStandsStill) {
    TweenScale(object, 3, 0.2f).SetUnscaled();
    TweenLocalPosition(object, {1, 0, 0}, 0.2f);
    Time::SetScale(0);
    Run(0.3);
    EXPECT_EQ(object.GetTransform().LocalScale().x, 3);
    EXPECT_EQ(Place().x, 0);
}

TEST_F(TweenTest, KillsByTargetTagAndHandle) {
    // A second panel on the same object shows that killing by component spares the tweens of its
    // neighbours.
    Panel& other = object.AddComponent<Panel>();
    Tween byPanel = TweenScale(panel, 2, 1).OnComplete(Note("complete")).OnKill(Note("kill"));
    Tween byOther = TweenLocalPosition(other, {1, 0, 0}, 1);
    Tween tagged = TweenAngles(object, {0, 90, 0}, 1).SetTag("spin");
    KillTweens(panel);
    EXPECT_EQ(calls, Calls{"kill"});
    EXPECT_FALSE(byPanel.IsRunning());
    EXPECT_TRUE(byOther.IsRunning());
    // Complete puts a killed tween at its end value, hence exactly 1 below, although no time has
    // passed.
    KillTweens(object, TweenEnd::Complete); // with those of its components
    EXPECT_FALSE(byOther.IsRunning());
    EXPECT_EQ(Place().x, 1);
    EXPECT_FALSE(tagged.IsRunning());
    // The first one was just killed with its object, so the tag needs a new one to act on.
    tagged = TweenAngles(object, {0, 90, 0}, 1).SetTag("spin");
    KillTweensTagged("spin");
    EXPECT_FALSE(tagged.IsRunning());
}

TEST_F(TweenTest, CallsBackAfterEachRepetitionAlsoInOneLongFrame) {
    TweenScale(panel, 2, 0.1f).SetLoops(3).OnLoop(Note("loop")).OnComplete(Note("complete"));
    Run(0.15);
    EXPECT_EQ(calls.size(), 1);
    // 0.15 s of the 0.3 s are left, so this one frame spans the ends of the second and third
    // repetition. Each must still be reported, the last one before the completion.
    app.GetLoop().RunFrame(1);
    EXPECT_EQ(calls, (std::vector<std::string>{"loop", "loop", "loop", "complete"}));
}

TEST_F(TweenTest, MayAdvanceInThePhysicsSteps) {
    std::vector<int> values;
    TweenValue(panel, 0, 100, 1, [&](int value) { values.push_back(value); }).SetEase(Ease::Linear).SetOnPhysicsStep();
    app.GetLoop().RunFrame(0.07);
    // One frame of 0.07 s holds three whole steps of 0.02 s, each worth 2 of 100, and leaves 0.01
    // s over.
    EXPECT_EQ(values, (std::vector{2, 4, 6}));
}

TEST_F(TweenTest, GoesWithItsTargetWithoutCallbacks) {
    Tween tween = TweenScale(panel, 2, 1).OnComplete(Note("complete")).OnKill(Note("kill"));
    // This owner outlives the run and the sequence is endless, so only the loss of the object
    // moved inside it can end the sequence.
    Watched owner;
    Sequence sequence = StartSequence(owner);
    sequence.Append(TweenLocalPosition(object, {1, 0, 0}, 1)).SetLoops(Tween::endless);
    Run(0.1);
    Destroy(&object);
    Run(0.1);
    EXPECT_FALSE(tween.IsRunning());
    EXPECT_FALSE(sequence.IsRunning());
    EXPECT_TRUE(calls.empty());
}

TEST_F(TweenTest, MayReplaceItselfInItsOwnCallbacks) {
    Tween next;
    Tween first = TweenScale(object, 2, 0.1f);
    first.OnComplete([&] {
        // Kills a tween that is just completing and starts another for the same object, all from
        // within its callback. Both handles are captured by reference and have to outlive the run.
        first.Kill();
        next = TweenScale(object, 5, 0.1f);
    });
    Tween killsItself = TweenLocalPosition(object, {9, 0, 0}, 1);
    killsItself.OnStep([&] {
        // Strikes from inside a step of one of the tweens it kills; the position has to stay where
        // that step left it.
        if (Place().x > 1) KillTweens(object);
    });
    Run(0.5);
    EXPECT_LT(Place().x, 3);
    EXPECT_FALSE(next.IsRunning());
    EXPECT_LT(object.GetTransform().LocalScale().x, 5); // killed with all others of the object
}

TEST_F(TweenTest, CanBeAwaited) {
    Run(0);
    auto flow = Launch([this]() -> Task<> {
        co_await TweenScale(object, 2, 0.1f).Finished();
        calls.push_back("there");
        // Finished also returns when the tween is killed. The flow is done right after KillTweens,
        // without another frame in between.
        co_await TweenScale(object, 1, 10).Finished(); // is killed
        calls.push_back("killed");
    });
    Run(0.2);
    EXPECT_EQ(calls, Calls{"there"});
    KillTweens(object);
    EXPECT_TRUE(flow.IsDone());
}

TEST_F(TweenTest, WhoeverWaitsForTheEndHearsOfItWhenSomethingFails) {
    CaughtLog silence;
    auto fail = [] { throw std::runtime_error("no such hero"); };
    Tween completed = TweenScale(object, 2, 0.1f).OnComplete(fail).OnKill(Note("completed"));
    // Fails at its first step and therefore ends before the other, which fails only on completion
    // after 0.1 s. The flow awaits them the other way round, so it also waits for a tween that has
    // already ended.
    Tween broken = TweenScale(object, 2, 0.1f).OnStep(fail).OnKill(Note("broken"));
    auto flow = Launch([completed, broken]() -> Task<> {
        co_await completed.Finished();
        co_await broken.Finished();
    });
    Run(0.2);
    EXPECT_EQ(calls, (Calls{"broken", "completed"}));
    EXPECT_TRUE(flow.IsDone());
}

TEST_F(TweenTest, SequencesKeepTheirOrder) {
    // On the time line, begin is at 0 and first at 0.1. The move runs from 0.1 to 0.3, and the
    // joined growth starts with it but ends at 0.2, so grown comes before moved. InsertCall goes
    // by its time, not by its place in the chain.
    StartSequence(panel)
        .AppendInterval(0.1f)
        .AppendCall(Note("first"))
        .Append(TweenLocalPosition(object, {1, 0, 0}, 0.2f).OnComplete(Note("moved")))
        .Join(TweenScale(object, 2, 0.1f).OnComplete(Note("grown")))
        .AppendCall(Note("last"))
        .InsertCall(0, Note("begin"))
        .OnComplete(Note("done"));
    Run(0.15);
    EXPECT_EQ(calls, (Calls{"begin", "first"}));
    Run(0.5);
    EXPECT_EQ(calls, (Calls{"begin", "first", "grown", "moved", "last", "done"}));
    EXPECT_EQ(Place().x, 1);
}

TEST_F(TweenTest, LoopedSequencesStartEachRunAsTheFirst) {
    std::vector<int> seen;
    // A run takes 0.3 s: out, back, a call at 0.2, a rest. At 0.35 s the second run is 0.05 s old,
    // which puts the object at 5; one frame is worth 1 unit there, hence the wide tolerance.
    StartSequence(panel)
        .Append(TweenLocalPosition(object, {10, 0, 0}, 0.1f).SetEase(Ease::Linear))
        .Append(TweenLocalPosition(object, {0, 0, 0}, 0.1f).SetEase(Ease::Linear))
        .AppendCall([&] { seen.push_back(static_cast<int>(Place().x)); })
        .AppendInterval(0.1f)
        .SetLoops(Tween::endless);
    Run(0.35);
    EXPECT_NEAR(Place().x, 5, 1.1);
    Run(0.55); // one frame of 0.55 s would do as well
    EXPECT_EQ(seen, (std::vector<int>{0, 0, 0}));
    app.GetLoop().RunFrame(3);
    // The calls fall at 0.2, 0.5, 0.8 and so on. Up to 3.9 s these are 13, ten of them within this
    // single frame.
    EXPECT_EQ(seen.size(), 13u);
}

TEST_F(TweenTest, SequencesRunBackwards) {
    StartSequence(panel)
        .Append(TweenLocalPosition(object, {10, 0, 0}, 1).SetEase(Ease::Linear))
        .Append(TweenScale(object, 3, 1).SetEase(Ease::Linear))
        .SetLoops(2, LoopKind::Yoyo);
    // The way there takes 2 s, so this is 0.5 s into the way back. Scaling is undone first and is
    // halfway from 3 to 1, while the position waits for its turn at 3 s.
    Run(2.5);
    EXPECT_NEAR(object.GetTransform().LocalScale().x, 2, 0.1);
    EXPECT_EQ(Place().x, 10);
    Run(2);
    EXPECT_EQ(Place().x, 0);
    EXPECT_EQ(object.GetTransform().LocalScale().x, 1);
}

TEST_F(TweenTest, AThousandRunWithoutAllocating) {
    for (int i = 0; i < 1000; ++i) {
        TweenLocalPosition(SceneObject::Create("dot"), {i, 0, 0}, 1).SetLoops(Tween::endless, LoopKind::Yoyo);
    }
    // What is allocated once at the start falls into this first stretch, before the count is
    // taken.
    Run(0.1);
    const std::size_t before = CountAllocations();
    Run(0.1);
    EXPECT_EQ(CountAllocations(), before);
}

TEST_F(TweenTest, MovesWhatIsOnAScreen) {
    SceneObject& screen = Screen::Create("screen").GetObject();
    UiRect& rect = UiRect::Create("box", screen);
    auto& image = rect.GetObject().AddComponent<Image>();
    auto& group = rect.GetObject().AddComponent<UiGroup>();
    auto& slider = UiRect::Create("slider", screen).GetObject().AddComponent<Slider>();
    auto& view = UiRect::Create("view", screen).GetObject().AddComponent<ScrollView>();
    UiRect::Create("content", view.GetObject()).Pin({0, 1}, {0, 0}, {100, 300});

    TweenAnchoredPosition(rect, {30, 40}, 0.1f);
    TweenSize(rect, {50, 60}, 0.1f);
    TweenAlpha(group, 0.5f, 0.1f);
    // Alpha and colour of the same image run at once, and neither may overwrite the other.
    TweenAlpha(image, 0.25f, 0.1f);
    TweenColor(image, Rgb(0xFFC93C), 0.1f);
    TweenFill(image, 0.75f, 0.1f);
    TweenSlider(slider, 1, 0.1f);
    TweenScroll(view, {0, 1}, 0.1f);
    Run(0.2);
    EXPECT_EQ(rect.anchoredPosition, glm::vec2(30, 40));
    EXPECT_EQ(rect.Size(), glm::vec2(50, 60));
    EXPECT_EQ(group.alpha, 0.5f);
    EXPECT_EQ(image.alpha, 0.25f);
    EXPECT_EQ(image.color, Rgb(0xFFC93C));
    EXPECT_EQ(image.fill, 0.75f);
    EXPECT_EQ(slider.Value(), 1);
    // The content is 300 high, and scrolled to its end it stands at 200.
    EXPECT_EQ(view.Offset().y, 200);
}

struct Flag : Component {
    bool isUp = false;
};

/// Raises a flag at the end of its time.
struct RaiseFlag : TransitionState {
    Flag* flag = nullptr;
    int despawned = 0;
    bool CanFill() const override { return flag && !flag->isUp; }
    void FillWithTarget() override {}
    // Compares exactly, so the flag only rises if the last update passes a full 1.
    void UpdateWithTarget(float progress) override { flag->isUp = progress == 1; }
    void Despawn() override { ++despawned; }
};

TEST_F(TweenTest, TransitionStatesReturnToTheirPoolInAnyCase) {
    for (bool isDestroyed : {false, true}) {
        Flag& flag = SceneObject::Create("flag").AddComponent<Flag>();
        // Lives on the stack, so it must be despawned before the round ends. Both branches run
        // past its 1 s, which would also show a second despawn.
        RaiseFlag state;
        state.flag = &flag;
        TransitionState::Register(state, flag, 1);
        Run(0.9);
        EXPECT_FALSE(flag.isUp);
        if (isDestroyed) {
            Destroy(&flag);
            Run(0.2);
        } else {
            Run(0.2);
            EXPECT_TRUE(flag.isUp);
        }
        EXPECT_EQ(state.despawned, 1);
    }
}

TEST_F(TweenTest, IdleOnesRestAtTheEndOfALoopAndGoOnFromThere) {
    auto move = [](Tween& tween) { tween.SetEase(Ease::Linear).SetLoops(Tween::endless, LoopKind::Yoyo); };
    SceneObject& spinner = SceneObject::Create("spinner");
    Tween pulse = TweenLocalPosition(object, {1, 0, 0}, 1), turning = TweenLocalPosition(spinner, {1, 0, 0}, 1);
    move(pulse.SetIdle());
    move(turning);
    Run(0.5);
    idleClock->Rest();
    Run(1);
    // Resting does not stop it at once: it turns at 1 s and comes back to 0 at 2 s, where the loop
    // ends and it stays.
    EXPECT_NEAR(Place().x, 0.5, 0.02); // on its way back
    for (int frame = 0; frame < 3; ++frame) {
        Run(1);
        EXPECT_NEAR(Place().x, 0, 1e-5);
    }
    // Not idle, so it ran on: 4.5 s in a cycle of 2 s is again 0.5 s into the way out.
    EXPECT_NEAR(spinner.GetTransform().LocalPosition().x, 0.5, 0.02);
    idleClock->Wake();
    Run(0.25);
    EXPECT_NEAR(Place().x, 0.25, 0.02);
}

TEST_F(TweenTest, TheIdleClockStopsAndGoesOnWithoutAJump) {
    double before = idleClock->Now();
    // Returns how far the idle clock went while game time passed, checking every frame that it
    // neither ran back nor outran the frame. The last reading is kept outside, so a jump between
    // two calls is noticed too.
    auto passes = [&](double seconds) {
        double passed = 0;
        for (double end = Time::Now() + seconds; Time::Now() < end;) {
            Run(0.01);
            const double step = idleClock->Now() - std::exchange(before, idleClock->Now());
            EXPECT_GE(step, 0);
            EXPECT_LE(step, 0.0101);
            passed += step;
        }
        return passed;
    };
    passes(1);
    for (int rest = 0; rest < 2; ++rest) {
        idleClock->Rest();
        // Gives the clock time to come to rest; only after that must it stand still completely.
        passes(2);
        EXPECT_EQ(passes(60), 0);
        idleClock->Wake();
        EXPECT_NEAR(passes(1), 1, 0.02);
    }
}

TEST(Ease, EveryKindGoesFromZeroToOne) {
    // Relies on InOutBounce being the last kind; one added behind it would not be tested.
    for (int kind = 0; kind <= static_cast<int>(Ease::InOutBounce); ++kind) {
        const auto ease = static_cast<Ease>(kind);
        SCOPED_TRACE(kind);
        EXPECT_EQ(Eased(ease, 0), 0);
        EXPECT_EQ(Eased(ease, 1), 1);
        // Catches a formula that is only right at exactly 0 and 1 and jumps next to them.
        EXPECT_NEAR(Eased(ease, 0.0005f), 0, 0.05);
        EXPECT_NEAR(Eased(ease, 0.9995f), 1, 0.05);
        float before = 0;
        for (float share = 0; share <= 1; share += 0.001f) {
            EXPECT_NEAR(Eased(ease, share), before, 0.05) << "jumps at " << share;
            before = Eased(ease, share);
        }
    }
    EXPECT_FLOAT_EQ(Eased(Ease::OutQuad, 0.5f), 0.75f);
    // Overshooting is wanted here, so results between the ends must not be clamped to 1.
    EXPECT_GT(Eased(Ease::OutBack, 0.7f), 1);
}

TEST(Ease, CurvesGoThroughTheirPoints) {
    Curve curve{{{.time = 0, .value = 0}, {.time = 1, .value = 2}, {.time = 3, .value = -1}}};
    // Before the first and after the last point the curve holds their values. Between them, 0.5 is
    // halfway from 0 to 2 and gives 1.
    EXPECT_EQ(curve.At(-1), 0);
    EXPECT_EQ(curve.At(1), 2);
    EXPECT_FLOAT_EQ(curve.At(0.5f), 1);
    EXPECT_EQ(curve.At(9), -1);
}

} // namespace
