/*
 * Checks the life of scene objects and their components: the order of hooks, late destruction,
 * references that become empty, pools, scene loads, transforms and physics steps. Chatty writes
 * its hooks into a list shared by the whole file, which the fixture empties before each test, and
 * Frame steps the loop once so that the list can be compared. Objects are created and enabled as
 * soon as they are active, while starting and destroying wait for a frame. Several tests rest on
 * that difference.
 */
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/Pool.h"
#include "engine/core/Rotation.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "tests/CaughtLog.h"

using namespace engine;

namespace {

std::vector<std::string> calls;

struct Chatty : Component {
    std::string label = "?";
    void Say(const char* hook) { calls.push_back(Name() + " " + hook); }
    void OnCreated() override { Say("created"); }
    void OnEnabled() override { Say("enabled"); }
    void OnStarted() override { Say("started"); }
    void OnFrame() override { Say("frame"); }
    void OnDisabled() override { Say("disabled"); }
    void OnDestroyed() override { Say("destroyed"); }
};

// Not a Component itself, so references and searches by this type must find their way from the
// interface to the object behind it.
struct IDamageable {
    virtual ~IDamageable() = default;
    virtual int Hit() = 0;
};
struct Crate : Component, IDamageable {
    int Hit() override { return 1; }
};

class SceneObjectTest : public testing::Test {
protected:
    SceneObjectTest() { calls.clear(); }
    void Frame() { app.GetLoop().RunFrame(0.02); }
    using Calls = std::vector<std::string>;
    App app{{.virtualTime = true}};
};

TEST_F(SceneObjectTest, HooksComeInTheirOrder) {
    // Inactive, so the created hooks are held back until the whole tree stands.
    auto& parent = SceneObject::Create("a", {.isActive = false});
    parent.AddComponent<Chatty>();
    SceneObject::Create("b", {.parent = &parent}).AddComponent<Chatty>();
    EXPECT_TRUE(calls.empty());
    parent.SetActive(true);
    Frame();
    // Each kind of hook goes through the whole tree, parent before child, before the next kind
    // begins.
    EXPECT_EQ(calls, (Calls{"a created", "b created", "a enabled", "b enabled", "a started", "b started", "a frame",
                            "b frame"}));
    calls.clear();
    parent.SetActive(false);
    Frame();
    parent.SetActive(true);
    Frame();
    // Neither created nor started comes again when an object is switched on a second time.
    EXPECT_EQ(calls, (Calls{"a disabled", "b disabled", "a enabled", "b enabled", "a frame", "b frame"}));
    calls.clear();
    Destroy(&parent);
    Frame();
    // A destroyed object still gets the frame hook of the current frame; disabled and destroyed
    // follow after it.
    EXPECT_EQ(calls, (Calls{"a frame", "b frame", "a disabled", "b disabled", "a destroyed", "b destroyed"}));
}

TEST_F(SceneObjectTest, ComponentsThatComeTogetherFindEachOtherWhenCreated) {
    struct Seeker : Component {
        Crate* found = nullptr;
        void OnCreated() override { found = FindFirst<Crate>(); }
    };
    auto& parent = SceneObject::Create("a", {.isActive = false});
    auto& seeker = parent.AddComponent<Seeker>();
    auto& crate = SceneObject::Create("b", {.parent = &parent}).AddComponent<Crate>();
    EXPECT_EQ(FindFirst<Crate>(), nullptr);
    // Both objects must count as active before the first created hook runs, or the seeker on the
    // parent would miss the crate on the child.
    parent.SetActive(true);
    EXPECT_EQ(seeker.found, &crate);
}

TEST_F(SceneObjectTest, WhatIsDestroyedInItsCreatedHookNeverStarts) {
    struct Surplus : Chatty {
        void OnCreated() override {
            Say("created");
            Destroy(&GetObject());
        }
    };
    // The object is active, so the hook runs as the component is added. Destroying it there skips
    // enabled and started, and therefore disabled too.
    SceneObject::Create("a").AddComponent<Surplus>();
    Frame();
    EXPECT_EQ(calls, (Calls{"a created", "a destroyed"}));
}

TEST_F(SceneObjectTest, ReferencesAreEmptyAfterTheFrameOfDestruction) {
    Crate& crate = SceneObject::Create("crate").AddComponent<Crate>();
    Ref<IDamageable> target = &crate;
    Ref<SceneObject> object = &crate.GetObject();
    Destroy(object);
    // Until the frame is over, a destroyed object can still be used through its references.
    EXPECT_EQ(target->Hit(), 1);
    Frame();
    EXPECT_FALSE(target);
    EXPECT_TRUE(object.IsGone());
    EXPECT_THROW(target->Hit(), Gone);
}

TEST_F(SceneObjectTest, AFailingHookEndsOnlyItself) {
    struct Broken : Component {
        void OnFrame() override { throw std::runtime_error("no ammunition"); }
    };
    // Catches the report of the failed hook, which names the hook, the class and the object.
    CaughtLog caught;
    SceneObject::Create("gun").AddComponent<Broken>();
    SceneObject::Create("a").AddComponent<Chatty>();
    Frame();
    EXPECT_EQ(caught.log, "OnFrame of Broken on 'gun' failed: no ammunition\n");
    EXPECT_EQ(calls.back(), "a frame");
}

TEST_F(SceneObjectTest, FrameHooksSurviveEveryChangeWhileTheyRun) {
    struct Meddler : Chatty {
        Ref<SceneObject> victim;
        void OnFrame() override {
            Say("frame");
            // In the first frame this switches next off before its turn, so "next frame" must be
            // missing. In the second it switches next on again, too late for a hook in the same
            // frame.
            victim->SetActive(!victim->IsActive());
            SceneObject::Create("new").AddComponent<Chatty>();
        }
    };
    auto& meddler = SceneObject::Create("m").AddComponent<Meddler>();
    auto& next = SceneObject::Create("next");
    next.AddComponent<Chatty>();
    meddler.victim = &next;
    Frame();
    EXPECT_EQ(std::count(calls.begin(), calls.end(), "next frame"), 0);
    calls.clear();
    Frame();
    // "new started" and "new frame" come from the object made one frame earlier. The one made in
    // this frame is created and enabled at once but has to wait for its start.
    EXPECT_EQ(calls, (Calls{"new started", "m frame", "next enabled", "new created", "new enabled", "new frame"}));
}

TEST_F(SceneObjectTest, AreFoundByTypeAndInterfaceTheOldestFirst) {
    auto& first = SceneObject::Create("first").AddComponent<Crate>();
    EXPECT_EQ(FindFirst<IDamageable>(), &first);
    auto& second = SceneObject::Create("second").AddComponent<Crate>();
    // Inactive objects are left out unless the search asks for them with true, as FindAll<Crate>
    // does below. That is also why nothing is found once second is destroyed.
    first.GetObject().SetActive(false);
    EXPECT_EQ(FindAll<IDamageable>(), std::vector<IDamageable*>{&second});
    EXPECT_EQ(FindAll<Crate>(true), (std::vector<Crate*>{&first, &second}));
    Destroy(&second);
    Frame();
    EXPECT_EQ(FindFirst<IDamageable>(), nullptr);
}

TEST_F(SceneObjectTest, AreFoundByTagWhileTheyAreActive) {
    auto& rig = SceneObject::Create("rig");
    auto& camera = SceneObject::Create("camera", {.parent = &rig});
    camera.tag = "GameCamera";
    EXPECT_EQ(FindWithTag("GameCamera"), &camera);
    // The camera's own switch stays on; an inactive parent is enough to hide it from the search.
    rig.SetActive(false);
    EXPECT_EQ(FindWithTag("GameCamera"), nullptr);
}

TEST_F(SceneObjectTest, APooledObjectIsGoneForItsFormerUsers) {
    struct Arrow : Component {
        Ref<Crate> tip;
        void OnCreated() override { tip = GetComponent<Crate>(); }
        Task<> Fly() { co_await Delay(10); }
    };
    Pool pool([](SceneObject* parent) -> SceneObject& {
        auto& arrow = SceneObject::Create("arrow", {.parent = parent});
        // Added before the Arrow, whose created hook looks for it and may run as soon as the Arrow
        // is added.
        arrow.AddComponent<Crate>();
        arrow.AddComponent<Arrow>();
        return arrow;
    });
    SceneObject& object = pool.Take(nullptr);
    Ref<Arrow> arrow = object.GetComponent<Arrow>();
    Task<> flight = arrow->Fly();
    pool.GiveBack(object);
    // Giving back empties outside references and cancels tasks at once, without a frame, although
    // the object stays in memory.
    EXPECT_FALSE(arrow);
    EXPECT_TRUE(flight.WasCancelled());
    EXPECT_THROW(pool.GiveBack(object), std::logic_error);
    // The pool lends the same object again. The old reference must stay empty even so, because it
    // belongs to the life before.
    EXPECT_EQ(&pool.Take(nullptr), &object);
    EXPECT_FALSE(arrow);
    EXPECT_TRUE(object.GetComponent<Arrow>()->tip) << "its own parts know each other in every life";
}

TEST_F(SceneObjectTest, WhatIsDestroyedAndGivenBackInOneFrameIsNotLentAgain) {
    Pool pool([](SceneObject* parent) -> SceneObject& { return SceneObject::Create("arrow", {.parent = parent}); });
    SceneObject& object = pool.Take(nullptr);
    Destroy(&object);
    // The object is still in memory here but already marked for destruction, so the pool must not
    // keep it for the next Take.
    pool.GiveBack(object);
    EXPECT_NE(&pool.Take(nullptr), &object);
    Frame();
    // The one root left is the arrow from the second Take.
    EXPECT_EQ(app.GetScenes().Active().Roots().size(), 1);
}

TEST_F(SceneObjectTest, AnObjectMaySwitchItselfOnAgainWhileItIsSwitchedOff) {
    struct Stubborn : Component {
        // Switches the object on while the same SetActive(false) is still going through its
        // components. The Chatty that comes after must end up active too.
        void OnDisabled() override { GetObject().SetActive(true); }
    };
    auto& object = SceneObject::Create("a");
    object.AddComponent<Stubborn>();
    auto& other = object.AddComponent<Chatty>();
    object.SetActive(false);
    EXPECT_TRUE(object.IsActive());
    EXPECT_TRUE(other.IsActive());
}

TEST_F(SceneObjectTest, WhatAPooledObjectLearnsInHooksThatRunOnceServesAllItsLives) {
    struct Flame : Component {
        Ref<Crate> carrier;
        void OnCreated() override { carrier = GetInParents<Crate>(); }
    };
    struct Arrow : Component {
        Ref<Crate> tip, feather;
        Ref<Flame> flame;
        Event<> onHit;
        int hits = 0;
        Task<> flight;
        void OnCreated() override {
            tip = GetComponent<Crate>();
            // Runs once for the object, so the listener must neither be lost nor doubled: hits
            // equals the number of the life.
            onHit.Add(this, [this] { ++hits; });
            flight = Fly();
        }
        void OnStarted() override {
            feather = GetInChildren<Crate>();
            // Made in the first life only. The flame finds its carrier among its parents in its
            // created hook, and that reference must hold in later lives too.
            flame = &SceneObject::Create("flame", {.parent = &GetObject()}).AddComponent<Flame>();
        }
        // Catches the first cancellation and waits again. The second wait must end as well, or the
        // task would reach into the next life.
        Task<> Fly() {
            try {
                co_await Delay(10);
            } catch (const Cancelled&) {
                // It does not give up, but its time is over.
            }
            co_await Delay(10);
        }
    };
    Pool pool([](SceneObject* parent) -> SceneObject& {
        auto& arrow = SceneObject::Create("arrow", {.parent = parent, .isActive = false});
        // Here the Arrow may come before the Crate it looks for, because the object is inactive
        // and its created hook waits until both are there.
        arrow.AddComponent<Arrow>();
        arrow.AddComponent<Crate>();
        return arrow;
    });
    for (int life = 1; life <= 3; ++life) {
        SceneObject& object = pool.Take(nullptr);
        object.SetActive(true);
        Frame();
        Arrow& arrow = *object.GetComponent<Arrow>();
        EXPECT_TRUE(arrow.tip) << "in life " << life;
        EXPECT_TRUE(arrow.feather) << "in life " << life;
        EXPECT_TRUE(arrow.flame->carrier) << "in life " << life;
        arrow.onHit.Post();
        EXPECT_EQ(arrow.hits, life);
        // Taken from outside the object, so unlike tip and feather it must be empty after the
        // GiveBack.
        Ref<Arrow> seen = &arrow;
        pool.GiveBack(object);
        EXPECT_FALSE(seen);
        EXPECT_TRUE(arrow.flight.WasCancelled()) << "tasks belong to one life all the same";
    }
}

TEST_F(SceneObjectTest, AnObjectThatGivesItselfBackWhileItGoesIsNotLentTwice) {
    struct Timid : Component {
        Pool* home = nullptr;
        // Runs while GiveBack is switching the object off, so this second call falls inside the
        // first. The inner one puts the object to rest and the outer one throws, which leaves a
        // single entry in the pool.
        void OnDisabled() override { home->GiveBack(GetObject()); }
    };
    Pool pool([](SceneObject* parent) -> SceneObject& {
        return SceneObject::Create("timid", {.parent = parent, .isActive = false});
    });
    SceneObject& object = pool.Take(nullptr);
    object.AddComponent<Timid>().home = &pool;
    object.SetActive(true);
    EXPECT_THROW(pool.GiveBack(object), std::logic_error);
    EXPECT_EQ(pool.Resting(), 1);
}

TEST_F(SceneObjectTest, TransformsFollowTheirParents) {
    auto& parent = SceneObject::Create("parent");
    auto& child = SceneObject::Create("child", {.parent = &parent});
    child.GetTransform().SetLocalPosition({0, 0, 2});
    // A yaw of 90 degrees turns the child's offset of 2 from z to x, so it lies at 1 + 2 = 3. A
    // scale of 2 doubles the offset: 1 + 4 = 5.
    parent.GetTransform().SetPose({1, 0, 0}, Rotation::FromYaw(90));
    EXPECT_NEAR(glm::distance(child.GetTransform().Position(), glm::vec3(3, 0, 0)), 0, 1e-5);
    parent.GetTransform().SetLocalScale({2, 2, 2});
    EXPECT_NEAR(glm::distance(child.GetTransform().Position(), glm::vec3(5, 0, 0)), 0, 1e-5);
    // The child keeps its place in the world, so its local position becomes the former world
    // position.
    child.SetParent(nullptr);
    EXPECT_NEAR(glm::distance(child.GetTransform().LocalPosition(), glm::vec3(5, 0, 0)), 0, 1e-5);
    // The same rotation can be written with different angles: yaw 180 equals pitch 180 with roll
    // 180. The round trip must return the form that went in.
    for (glm::vec3 angles : {glm::vec3(10, 135, 20), glm::vec3(300, 350, 5), glm::vec3(0, 180, 0)}) {
        EXPECT_NEAR(glm::distance(Rotation::ToEuler(Rotation::FromEuler(angles)), angles), 0, 1e-2);
    }
}

struct TwoScenes : SceneSource {
    // Reports half, waits one frame and returns a function that builds the scene, so nothing of
    // the new scene exists before activation. "Lost" fails after the wait, inside the running
    // load.
    Task<std::function<void()>> Prepare(std::string name, std::function<void(float)> report) override {
        report(0.5f);
        co_await NextFrame();
        if (name == "Lost") throw std::runtime_error("no scene 'Lost'");
        co_return [name] { SceneObject::Create(name + " root").AddComponent<Chatty>(); };
    }
};

TEST_F(SceneObjectTest, ASceneLoadReplacesWhatIsNotKept) {
    app.GetScenes().SetSource(std::make_unique<TwoScenes>());
    Ref<SceneObject> old = &SceneObject::Create("old");
    old->AddComponent<Chatty>();
    Ref<SceneObject> kept = &SceneObject::Create("kept");
    kept->KeepAcrossScenes();
    auto load = app.GetScenes().Load("Town");
    // Holds the load once it is prepared. Preparation fills the first 0.9 of the progress, so the
    // reported half shows as 0.45, and the rest waits for activation.
    load->allowActivation = false;
    EXPECT_FLOAT_EQ(load->Progress(), 0.45f);
    app.GetLoop().Run(0.2);
    EXPECT_FLOAT_EQ(load->Progress(), 0.9f);
    EXPECT_TRUE(old);
    calls.clear();
    load->allowActivation = true;
    Frame();
    // The old object gets its last frame and is destroyed before the new root is created. The new
    // root does not start in this frame.
    EXPECT_EQ(calls, (Calls{"old frame", "old disabled", "old destroyed", "Town root created", "Town root enabled"}));
    EXPECT_TRUE(load->IsDone());
    EXPECT_TRUE(kept);
    EXPECT_FALSE(old);

    auto lost = app.GetScenes().Load("Lost");
    // The source throws after its one wait, so a single frame brings the failure to the result,
    // and Town must stay the active scene.
    Frame();
    EXPECT_THROW(lost->Finished().Result(), std::runtime_error);
    EXPECT_EQ(app.GetScenes().Active().Name(), "Town");
}

// Under the sanitizers this also finds what is left behind.
TEST_F(SceneObjectTest, AHundredScenesComeAndGoWithTheirRunningTasks) {
    struct Busy : Component {
        int& running;
        explicit Busy(int& running) : running(running) {}
        Task<> Work() {
            // Lives in the coroutine's own frame, so running goes down only when that frame is
            // really destroyed, not merely left waiting.
            struct Count {
                int& running;
                explicit Count(int& running) : running(++running) {}
                ~Count() { --running; }
            } count(running);
            while (true) co_await Delay(0.5);
        }
    };
    int running = 0;
    for (int scene = 0; scene < 100; ++scene) {
        SceneObject& root = SceneObject::Create("scene");
        for (int i = 0; i < 1000; ++i) {
            auto* busy = new Busy(running);
            SceneObject::Create("object", {.parent = &root}).Attach(*busy, HooksOf<Busy>());
            // The test keeps no handle to the task, so destroying the component must be enough to
            // end it.
            Start(busy->Work());
        }
        Frame();
        EXPECT_EQ(running, 1000);
        Destroy(&root);
        Frame();
        EXPECT_EQ(running, 0);
    }
}

TEST_F(SceneObjectTest, PhysicsStepsFollowScaledTime) {
    struct Stepper : Component {
        int steps = 0;
        void OnPhysicsStep() override { ++steps; }
    };
    auto& stepper = SceneObject::Create("s").AddComponent<Stepper>();
    app.GetLoop().RunFrame(1);
    // One long frame is split into fixed steps: 50 in a second, 0.02 seconds each.
    EXPECT_EQ(stepper.steps, 50);
    // At a scale of 0 the loop goes on, but no scaled time passes and so no step falls due.
    Time::SetScale(0);
    app.GetLoop().Run(1);
    EXPECT_EQ(stepper.steps, 50);
}

} // namespace
