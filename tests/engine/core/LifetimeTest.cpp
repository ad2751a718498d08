/*
 * Checks when work that belongs to an object ends: tasks, listeners, delayed calls and tweens must
 * stop once their owner is destroyed, ends its life or goes into a pool with the unit it is tied
 * to. Burn starts several kinds of such work at once, and the counter it shares with the fixture
 * shows which of them still ran. Run moves virtual time on past the half-second delays, and the
 * caught log shows whether an ending was reported or silent.
 */
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/Pool.h"
#include "engine/core/Watched.h"
#include "engine/tween/Tween.h"
#include "tests/Allocations.h"
#include "tests/CaughtLog.h"

using namespace engine;

namespace {

struct HeadBar : Component {
    int shown = 0;
};

/// Has a task, a listener and a delayed call from its constructor on; each of them counts into `calls`.
struct Burn : Watched {
    Burn(Event<>& event, int& calls) : calls(calls) { Begin(event); }
    // A Burn that lives through one post and a full Run adds 3 to the counter: one for the
    // listener, one for the delayed call and one for Tick.
    void Begin(Event<>& event) {
        event.Add(this, &Burn::Count);
        CallAfter(*this, 0.5f, [this] { Count(); });
        ticking = Tick();
    }
    void Count() { ++calls; }
    Task<> Tick() {
        try {
            co_await Delay(0.5);
            Count();
        } catch (const Cancelled&) {
            notes->push_back("cancelled"); // must not run once the members are destroyed
        }
    }

    int& calls;
    Task<> ticking;
    // Declared after ticking and so destroyed before it. If the task were cancelled only when
    // ticking goes, the catch in Tick would write to a vector that no longer exists.
    std::unique_ptr<std::vector<std::string>> notes = std::make_unique<std::vector<std::string>>();
};

struct SharedBurn : Burn, std::enable_shared_from_this<SharedBurn> {
    using Burn::Burn;
    // Has no end of its own, so it can only stop by being cancelled.
    Task<> Forever() {
        while (true) co_await NextFrame();
    }
};

struct LifetimeTest : testing::Test {
    // Steps of 0.1 seconds let a test stop before a delay of 0.5 is due; the default of one second
    // runs well past it.
    void Run(double seconds = 1) { app.GetLoop().Run(seconds, 0.1); }

    // Declared first and so destroyed last: the other members still have a running app while they
    // end.
    App app{{.virtualTime = true}};
    CaughtLog caught;
    Event<> event;
    Watched owner;
    int calls = 0;
    // Units are made inactive, so the created hooks of components added to them wait for the first
    // SetActive(true).
    Pool pool{[](SceneObject* parent) -> SceneObject& {
        return SceneObject::Create("unit", {.parent = parent, .isActive = false});
    }};
};

TEST_F(LifetimeTest, AReferenceThatWasNeverSetIsAnErrorWithItsType) {
    Ref<HeadBar> bar;
    // The lambda runs inside Launch up to its first wait. It fails before any, so the result is
    // there without a frame.
    Task<> hit = Launch([&]() -> Task<> {
        ++bar->shown;
        co_return;
    });
    EXPECT_TRUE(hit.HasFailed());
    EXPECT_EQ(caught.Mistakes(), "Ref<HeadBar> was never set\n");
}

TEST_F(LifetimeTest, AnEmptyReferenceEndsOnlyTheListenerThatUsedIt) {
    Ref<HeadBar> unset, gone = &SceneObject::Create("bar").AddComponent<HeadBar>();
    Destroy(gone);
    // Destruction takes effect with a frame; until then the reference would still work.
    Run();
    event.Add(&owner, [&] { ++gone->shown; });
    event.Add(&owner, [&] { ++unset->shown; });
    event.Add(&owner, [&] { ++calls; });
    // The first two listeners end on their empty references, each with its own message, and the
    // third must still count.
    event.Post();
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(caught.log, "A listener ended because its HeadBar is gone\nRef<HeadBar> was never set\n");
}

TEST_F(LifetimeTest, ATaskThatEndsOnAGoneReferenceLeavesOneLine) {
    Ref<HeadBar> bar = &SceneObject::Create("bar").AddComponent<HeadBar>();
    // The task belongs to owner, which lives on, so the loss of bar alone does not stop it. It
    // ends when it uses the reference after the delay, and that counts as cancelled, not failed.
    Task<> inner = Launch(owner, [&]() -> Task<> {
        co_await Delay(0.5);
        ++bar->shown;
    });
    Destroy(bar);
    Run();
    EXPECT_TRUE(inner.WasCancelled());
    EXPECT_EQ(caught.log, "A task ended because its HeadBar is gone\n");
}

TEST_F(LifetimeTest, TasksListenersAndTweensEndWithAPlainObjectHoweverItIsOwned) {
    struct Holder {
        Burn burn;
    };
    // Only this one lasts until the post. The four below are destroyed at once, each owned in a
    // different way, and must add nothing to its 3 calls.
    Burn living(event, calls);
    std::make_unique<Burn>(event, calls).reset();
    std::make_shared<Burn>(event, calls).reset();
    std::make_shared<SharedBurn>(event, calls).reset();
    delete new Holder{{event, calls}};
    event.Post();
    Run();
    EXPECT_EQ(calls, 3) << "those of the living one";
    EXPECT_EQ(caught.log, "");
}

TEST_F(LifetimeTest, AnObjectMayDropItselfInItsOwnTaskOrListener) {
    struct Spark : Watched, std::enable_shared_from_this<Spark> {
        std::string name = "a name too long for a string's own buffer";
        Task<std::string> Fade(std::function<void()> drop) {
            co_await NextFrame();
            // This destroys the Spark whose method is running, yet the next line reads its name.
            // The object must last until this step of the task is over. The long name lives on the
            // heap, so a read after destruction would not pass by luck.
            drop();
            co_return name;
        }
    };
    auto unique = std::make_unique<Spark>();
    auto shared = std::make_shared<Spark>(), listening = std::make_shared<Spark>();
    Task<std::string> first = unique->Fade([&] { unique.reset(); }), second = shared->Fade([&] { shared.reset(); });
    std::string heard;
    // Keeps a plain pointer, because listening is empty after the reset; the object has to outlast
    // the call of its own listener.
    event.Add(listening.get(), [&, self = listening.get()] {
        listening.reset();
        heard = self->name;
    });
    event.Post();
    Run();
    EXPECT_EQ(first.Result(), heard);
    EXPECT_EQ(second.Result(), heard);
    EXPECT_EQ(caught.log, "");
}

TEST_F(LifetimeTest, ALaunchedLambdaEndsWithItsOwner) {
    Task<> task = Launch(owner, [this]() -> Task<> {
        while (true) {
            co_await NextFrame();
            ++calls;
        }
    });
    // Two frames of 0.1 seconds, so calls stands at 2 when the owner ends.
    Run(0.2);
    // Ends what belongs to the owner while the owner itself stays in memory.
    owner.EndLife();
    Run();
    EXPECT_TRUE(task.WasCancelled());
    EXPECT_EQ(calls, 2);
}

TEST_F(LifetimeTest, ASharedObjectEndsWithTheUnitThatHoldsIt) {
    for (bool isPooled : {false, true}) {
        SceneObject& unit = isPooled ? pool.Take(nullptr) : SceneObject::Create("unit");
        auto burn = std::make_shared<SharedBurn>(event, calls);
        burn->EndWith(unit);
        Task<> forever = burn->Forever();
        // Gives up the only strong reference of the test, so the tie to the unit must keep the
        // object alive from here on.
        std::weak_ptr<SharedBurn> memory = std::exchange(burn, nullptr);
        // Stays below 0.5 seconds, so neither Tick nor the delayed call has counted when the unit
        // goes.
        Run(0.1);
        EXPECT_FALSE(memory.expired());
        isPooled ? pool.GiveBack(unit) : Destroy(&unit);
        Run();
        event.Post();
        EXPECT_TRUE(forever.WasCancelled());
        EXPECT_TRUE(memory.expired());
        EXPECT_EQ(calls, 0);
    }
}

TEST_F(LifetimeTest, AMemberTiedInOnCreatedGoesThroughThePoolWithItsUnit) {
    struct Unit : Component {
        std::optional<Burn> burn;
        void OnCreated() override { burn->EndWith(*this); }
    };
    SceneObject& made = pool.Take(nullptr);
    Unit& unit = made.AddComponent<Unit>();
    // The unit has not been active yet, so OnCreated has not tied the burn. That happens at the
    // first SetActive(true) in the loop, and the first GiveBack there ends the work begun here.
    unit.burn.emplace(event, calls);
    pool.GiveBack(made);
    for (int life = 1; life <= 3; ++life) {
        pool.Take(nullptr).SetActive(true);
        Task<> ticking = unit.burn->Tick();
        // Adds 100 so that a call which outlives its life cannot be mistaken for the listener's 1.
        CallAfter(*unit.burn, 0.5f, [this] { calls += 100; });
        EXPECT_TRUE(ticking.IsRunning());
        event.Post();
        pool.GiveBack(made);
        Run();
        EXPECT_EQ(calls, life) << "only the listener of its constructor serves all lives";
    }
}

TEST_F(LifetimeTest, AnEndedObjectStartsAgainWhenItIsTiedAgain) {
    Burn burn(event, calls);
    for (int life = 1; life <= 2; ++life) {
        SceneObject& unit = pool.Take(nullptr);
        burn.EndWith(unit);
        EXPECT_TRUE(burn.Tick().IsRunning());
        pool.GiveBack(unit);
        // The burn still exists, but its life ended with the unit: a task begun now does not run
        // until EndWith ties it again.
        EXPECT_FALSE(burn.Tick().IsRunning());
    }
}

TEST_F(LifetimeTest, ATweenBegunInAHookThatRunsOnceDoesNotFireInThePool) {
    struct Fuse : Component {
        int fired = 0;
        void OnCreated() override {
            CallAfter(*this, 0.5f, [this] { ++fired; });
        }
        void OnStarted() override {
            TweenScale(*this, 2, 0.5f).OnComplete([this] { ++fired; });
        }
    };
    SceneObject& unit = pool.Take(nullptr);
    Fuse& fuse = unit.AddComponent<Fuse>();
    unit.SetActive(true);
    // Long enough for both hooks to run and too short for their 0.5 seconds. Unlike a listener
    // added in OnCreated, a delayed call or tween from these hooks ends with the life it began in.
    Run(0.2);
    pool.GiveBack(unit);
    Run();
    EXPECT_EQ(fuse.fired, 0);
}

TEST_F(LifetimeTest, ADeadReferenceConvertsToAVirtualBase) {
    struct ITarget {
        virtual ~ITarget() = default;
    };
    struct Target : Watched, virtual ITarget {};
    struct Unwatched : ITarget {};
    auto target = std::make_unique<Target>();
    Ref<Target> reference = target.get();
    EXPECT_EQ(Ref<ITarget>(reference).Get(), target.get());
    target.reset();
    // Converting a plain pointer to a virtual base reads the object itself, which is gone here.
    // The reference must convert without touching it and stay gone.
    EXPECT_TRUE(Ref<ITarget>(reference).IsGone());
    Unwatched unwatched;
    // ITarget does not show at compile time whether the object is watched, so the refusal comes at
    // run time.
    EXPECT_THROW(Ref<ITarget>{&unwatched}, std::logic_error);
}

TEST_F(LifetimeTest, RemovingAndAddingAListenerAllocatesNothing) {
    std::vector<std::unique_ptr<Burn>> burns;
    for (int i = 0; i < 350; ++i) burns.push_back(std::make_unique<Burn>(event, calls));
    std::size_t before = CountAllocations();
    // Each round takes out one listener and adds it again, so the places must be reused; a list
    // that only grew would reach 700 entries.
    for (auto& burn : burns) {
        event.Remove(burn.get(), &Burn::Count);
        event.Add(burn.get(), &Burn::Count);
    }
    EXPECT_EQ(CountAllocations(), before);
    // No time passes before the check, so the 350 are the listeners alone, each called once.
    event.Post();
    EXPECT_EQ(calls, 350);
}

} // namespace
