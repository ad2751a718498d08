/*
 * Runs coroutine tasks against an App on virtual time and checks when they start, resume, fail and
 * end. A test launches tasks, moves the loop on by a known number of frames or seconds, and
 * compares what the tasks left in local variables or in the fixture's log. Several tests end a
 * task from outside instead: through a token, a lost Completion, a destroyed component or an
 * object's EndTasks.
 */
#include "engine/core/Task.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "tests/CaughtLog.h"

using namespace engine;

namespace {

class TaskTest : public testing::Test {
protected:
    void Frames(int count) {
        for (int i = 0; i < count; ++i) app.GetLoop().RunFrame(0.02);
    }
    App app{{.virtualTime = true}};
    std::vector<std::string> log;
};

struct Fault : std::runtime_error {
    using std::runtime_error::runtime_error;
};

Task<int> After(int frames, int result) {
    for (int i = 0; i < frames; ++i) co_await NextFrame();
    co_return result;
}

Task<> FailAfterAFrame() {
    co_await NextFrame();
    throw Fault("no answer");
}

TEST_F(TaskTest, RunsToItsFirstWaitBeforeTheCallerGoesOn) {
    // Captures live in the lambda object and not in the coroutine, and this one is a temporary, so
    // the code behind the wait relies on Launch to keep the callable.
    auto task = Launch([&]() -> Task<> {
        log.push_back("begun");
        co_await NextFrame();
        log.push_back("ended");
    });
    log.push_back("caller");
    Frames(1);
    EXPECT_EQ(log, (std::vector<std::string>{"begun", "caller", "ended"}));
    EXPECT_TRUE(task.IsDone());
}

TEST_F(TaskTest, GivesEveryoneWhoWaitsTheSameResultInTheSamePass) {
    Task<int> shared = After(2, 7);
    int sum = 0;
    // The right side of += is evaluated first, so sum is read after the wait and neither waiter
    // overwrites what the other added: 0 + 7 + 7 = 14.
    auto wait = [&]() -> Task<> { sum += co_await shared; };
    Start(Launch(wait));
    Start(Launch(wait));
    Frames(1);
    EXPECT_EQ(sum, 0);
    Frames(1);
    EXPECT_EQ(sum, 14);
    Start(Launch(wait));
    EXPECT_EQ(sum, 21) << "a finished task is awaited in the same call";
}

TEST_F(TaskTest, HandsItsFailureToThoseWhoWaitAndLogsItOnlyWhenNobodyDoes) {
    CaughtLog caught;
    int failures = 0;
    {
        // This handle goes at the end of the block, before the log is checked, so a report made on
        // its release would be noticed too.
        Task<> failing = FailAfterAFrame();
        auto wait = [&]() -> Task<> {
            try {
                co_await failing;
            } catch (const Fault&) {
                ++failures;
            }
        };
        Start(Launch(wait));
        Start(Launch(wait));
        Frames(1);
    }
    EXPECT_EQ(failures, 2);
    EXPECT_EQ(caught.log, "");
    Start(FailAfterAFrame());
    Frames(1);
    EXPECT_EQ(caught.log, "A task failed: no answer\n");
}

TEST_F(TaskTest, FreesWhatItsParametersHoldBeforeOthersGoOn) {
    auto lock = std::make_shared<int>();
    std::weak_ptr<int> watch = lock;
    // Called directly, so the pointer comes in as a parameter, which the coroutine keeps; a
    // capture would die with the temporary lambda.
    auto holding = [](std::shared_ptr<int>) -> Task<> { co_await NextFrame(); }(std::move(lock));
    bool wasFree = false;
    Start(Launch([&]() -> Task<> {
        co_await holding;
        wasFree = watch.expired();
    }));
    Frames(1);
    EXPECT_TRUE(wasFree);
}

TEST_F(TaskTest, DelaysFollowTheirOwnTime) {
    double scaled = 0, unscaled = 0;
    Time::SetScale(0.5f);
    // At half speed, one scaled second takes two unscaled ones, hence the expected 2.
    Start(Launch([&]() -> Task<> {
        co_await Delay(1);
        scaled = Time::UnscaledNow();
    }));
    Start(Launch([&]() -> Task<> {
        co_await DelayMs(1000, TimeKind::Unscaled);
        unscaled = Time::UnscaledNow();
    }));
    app.GetLoop().Run(3, 0.1);
    EXPECT_NEAR(scaled, 2, 1e-6);
    EXPECT_NEAR(unscaled, 1, 1e-6);
}

TEST_F(TaskTest, DelaysResumeInTheirOwnPhase) {
    Watched listener;
    app.GetLoop().onLayout.Add(&listener, [&] { log.push_back("layout"); });
    Start(Launch([&]() -> Task<> {
        co_await DelayToEndOfFrame(0.15);
        log.push_back("end of frame");
    }));
    Start(Launch([&]() -> Task<> {
        co_await Delay(0.14, TimeKind::Physics);
        log.push_back(fmt::format("step of {:.2f} at {:.2f}", Time::Delta(), Time::PhysicsNow()));
    }));
    // Two frames of 0.1. Both delays outlast the first, which logs just "layout". The second takes
    // physics steps up to 0.2 and resumes the physics delay in the one at 0.14, then lays out, and
    // then ends the delay of 0.15.
    app.GetLoop().Run(0.2, 0.1);
    EXPECT_EQ(log, (std::vector<std::string>{"layout", "step of 0.02 at 0.14", "layout", "end of frame"}));
}

TEST_F(TaskTest, EndsAsCancelledWithItsToken) {
    CancelSource source;
    auto first = [](CancelToken token) -> Task<> { co_await Delay(10, TimeKind::Scaled, token); }(source.Token());
    // Restart cancels what hangs on the earlier token and gives a fresh one, so first has ended
    // here without a frame while second still runs.
    auto second = [](CancelToken token) -> Task<> { co_await Delay(10, TimeKind::Scaled, token); }(source.Restart());
    EXPECT_TRUE(first.WasCancelled());
    EXPECT_TRUE(second.IsRunning());
    source.Cancel();
    EXPECT_TRUE(second.WasCancelled());
}

TEST_F(TaskTest, ACheckedConditionMayEndItsOwnWait) {
    CancelSource source;
    auto check = [&]() -> bool {
        // The task is cancelled from inside its own condition, before the throw. The cancellation
        // must stand and the later Fault must not turn it into a failure.
        source.Cancel();
        throw Fault("too late");
    };
    auto task = [](std::function<bool()> check, CancelToken token) -> Task<> {
        co_await Until(std::move(check), token);
    }(check, source.Token());
    Frames(2);
    EXPECT_TRUE(task.WasCancelled());
}

TEST_F(TaskTest, EndsWhenNobodyCanSetWhatItWaitsFor) {
    auto forgotten = std::make_unique<Completion<int>>();
    auto wait = [](Task<int> result) -> Task<int> { co_return co_await result; }(forgotten->Result());
    forgotten.reset();
    EXPECT_TRUE(wait.WasCancelled());
}

struct Worker : Component {
    std::string name = "worker";
    std::vector<std::string>* log = nullptr;

    Task<> Work(std::shared_ptr<int> tool) {
        try {
            co_await Until([] { return false; });
        } catch (const Cancelled&) {
            log->push_back(name + " stopped");
        }
        // Catching Cancelled leaves room to tidy up, but the task has ended by then: this further
        // wait must not come back.
        co_await NextFrame();
        log->push_back("worked after its end");
    }
    Task<> WaitFor(Task<> other) {
        co_await other;
        log->push_back("worked after its end");
    }
};

TEST_F(TaskTest, EndsWithItsOwnerWhateverItWaitsFor) {
    auto& worker = SceneObject::Create("worker").AddComponent<Worker>();
    worker.log = &log;
    auto tool = std::make_shared<int>();
    Completion<> outside;
    Task<> waiting = worker.Work(tool);
    Task<> chained = worker.WaitFor(outside.Result());
    Destroy(&worker);
    EXPECT_TRUE(waiting.IsRunning()) << "destruction takes effect at the end of the frame";
    Frames(1);
    EXPECT_TRUE(waiting.WasCancelled());
    EXPECT_TRUE(chained.WasCancelled());
    // A count of 1 leaves just the test's own pointer, so the ended coroutine has released its
    // parameter.
    EXPECT_EQ(tool.use_count(), 1);
    // Set after the worker's end: a wait still registered here would resume WaitFor and add a line
    // to the log.
    outside.Set();
    EXPECT_EQ(log, std::vector<std::string>{"worker stopped"});
}

struct Plain : Watched, std::enable_shared_from_this<Plain> {
    int value = 5;
    Task<int> Later() {
        co_await NextFrame();
        co_return value;
    }
};

TEST_F(TaskTest, KeepsAPlainSharedObjectAlive) {
    // The temporary pointer is gone after this statement, so the task itself has to hold the
    // object until value is read a frame later.
    Task<int> later = std::make_shared<Plain>()->Later();
    Frames(1);
    EXPECT_EQ(later.Result(), 5);
}

struct Model : Destroyable, std::enable_shared_from_this<Model> {
    Task<int> Later(int value) {
        co_await NextFrame();
        co_return value;
    }
};

TEST_F(TaskTest, KeepsASharedObjectAliveThatMayStillEndIt) {
    Task<int> later = std::make_shared<Model>()->Later(5);
    auto kept = std::make_shared<Model>();
    Task<int> ended = kept->Later(6);
    kept->EndTasks();
    Frames(1);
    EXPECT_EQ(later.Result(), 5);
    EXPECT_TRUE(ended.WasCancelled());
}

TEST_F(TaskTest, WaitsMayEndAndBeginOthersWhileTheyAreWalked) {
    CancelSource source;
    int waits = 0;
    auto loop = [&](bool cancels) -> Task<> {
        for (int i = 0; i < 3; ++i) {
            // The cancelling loop waits with an empty token so that it outlives its own Cancel. It
            // is launched first and cancels the other two in the first frame before they count,
            // which leaves its own three waits.
            co_await NextFrame(cancels ? CancelToken() : source.Token());
            ++waits;
            if (cancels) source.Cancel();
        }
    };
    Start(Launch([&] { return loop(true); }));
    Start(Launch([&] { return loop(false); }));
    Start(Launch([&] { return loop(false); }));
    Frames(5);
    EXPECT_EQ(waits, 3);
}

} // namespace
