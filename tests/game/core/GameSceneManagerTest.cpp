/*
 * Follows a scene load from the request to the finish event. GameSceneManager gets its scenes from
 * SlowScenes, which reports progress frame by frame, and announces each step through the
 * dispatcher of APIEventManager. Witness listens there and writes the steps down in order, so a
 * test can compare the whole course at once. Nothing moves on until the loop runs.
 */
#include "game/core/GameSceneManager.h"
#include "engine/core/Loop.h"
#include "game/core/events/APIEventManager.h"

using namespace game;

namespace {

/// Fetches a scene in steps of one frame each; `MainMenu` can't be had.
struct SlowScenes : engine::SceneSource {
    engine::Task<std::function<void()>> Prepare(std::string name, std::function<void(float)> reportProgress) override {
        // Thrown inside a coroutine, so the error reaches whoever waits for the task.
        if (name == "MainMenu") throw std::runtime_error("no such scene");
        // The repeated 1.0 shows up as a second 90 in the list of events.
        for (float part : {0.5f, 1.0f, 1.0f}) {
            co_await engine::NextFrame();
            reportProgress(part);
        }
        // The scene is made only when the returned function is called. It holds its own copy of
        // the name, as the coroutine's parameters are gone by then.
        co_return [name] { engine::SceneObject::Create("Made by " + name); };
    }
};

struct Witness : engine::Destroyable {
    std::vector<std::string> heard;

    Witness() {
        EventDispatcher& events = APIEventManager::Dispatcher();
        events.RegisterListener(EventID::SceneStartLoading, this, &Witness::OnStart);
        events.RegisterListener(EventID::SceneBeingLoading, this, &Witness::OnProgress);
        events.RegisterListener(EventID::SceneFinishLoading, this, &Witness::OnFinish);
    }
    void OnStart(const SceneLoadParameters& load) { Note("start", load); }
    void OnProgress(const SceneLoadParameters& load) { heard.push_back(fmt::format("{}", load.Percent)); }
    void OnFinish(const SceneLoadParameters& load) {
        // SlowScenes creates this object when the scene is made, so finding it proves that the
        // finish event comes after the scene, not before.
        bool isThere = engine::App::Current().GetScenes().FindObject("Made by InitResource");
        Note(isThere ? "finish" : "finish without a scene", load);
    }
    void Note(std::string what, const SceneLoadParameters& load) {
        heard.push_back(fmt::format("{} {}", what, engine::EnumName(load.SceneType)));
    }
};

struct GameSceneManagerTest : testing::Test {
    // Members are built in this order and destroyed in reverse, so the app is there before the
    // witness registers and outlives it.
    engine::App app{{.virtualTime = true}};
    Witness witness;
    GameSceneManager& scenes = GameSceneManager::Instance();

    GameSceneManagerTest() { app.GetScenes().SetSource(std::make_unique<SlowScenes>()); }
    static auto Request(SceneNameType scene) {
        return std::make_shared<SceneLoadParameters>(SceneLoadParameters{.SceneType = scene});
    }
};

TEST_F(GameSceneManagerTest, TellsEachStepOfALoadAndIgnoresOthersMeanwhile) {
    auto first = Request(SceneNameType::InitResource);
    scenes.LoadScene(first);
    // Comes while the first load is running and is dropped, not queued: no event for
    // DungeonSelection is heard.
    scenes.LoadScene(Request(SceneNameType::DungeonSelection));
    // The parameters are recorded only once a load is through, so they are still empty here.
    EXPECT_FALSE(scenes.lastSceneLoadParameters);
    app.GetLoop().Run(0.5);
    // Progress of the source fills the first 90 percent: 0.5 * 90 = 45 and 1.0 * 90 = 90. The 100
    // follows just before the finish event.
    EXPECT_EQ(witness.heard,
              (std::vector<std::string>{"start InitResource", "0", "45", "90", "90", "100", "finish InitResource"}));
    EXPECT_EQ(&GameSceneManager::Instance(), &scenes);
    EXPECT_EQ(scenes.CurrentActiveScene, SceneNameType::InitResource);
    EXPECT_EQ(scenes.lastSceneLoadParameters, first);
}

TEST_F(GameSceneManagerTest, AFailedLoadDoesntStandInTheWayOfTheNext) {
    // The async form is used to keep the task, whose Result rethrows the error.
    engine::Task<> failed = scenes.LoadSceneAsync(Request(SceneNameType::MainMenu));
    app.GetLoop().Run(0.5);
    EXPECT_THROW(failed.Result(), std::runtime_error);
    // If the failed load still counted as running, this request would be ignored like any other
    // that comes during a load.
    scenes.LoadScene(Request(SceneNameType::InitResource));
    app.GetLoop().Run(0.5);
    EXPECT_EQ(witness.heard.back(), "finish InitResource");
}

} // namespace
