/*
 * Measures what a crowded scene and many behaviour trees cost, with Google Benchmark. Battle
 * builds an app full of units, projectiles, a ground and a camera, and runs one frame of it. Three
 * benchmarks share that scene and time different parts of a frame: recording the drawing, painting
 * the picture, or running the loop with no drawing. The other two read a small tree from JSON and
 * time running or building it. Each benchmark sets up its own app before its loop, so the setup
 * isn't timed.
 */
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/Rotation.h"
#include "engine/core/Scenes.h"
#include "engine/data/Json.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/effects/Orb.h"
#include "engine/models/Figure.h"
#include "engine/models/Item.h"
#include "engine/trees/BehaviorTree.h"
#include "engine/trees/TreeAsset.h"
#include "engine/view/Camera.h"
#include "engine/view/Ground.h"

#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr int units = 50;
constexpr int projectiles = 300;

template <class C>
C& Put(const glm::vec3& place, float yaw = 0) {
    // The object stays inactive until its pose is set and the component added, so that activation
    // finds it complete and in its place.
    SceneObject& object = SceneObject::Create("Thing", {.isActive = false});
    object.GetTransform().SetPose(place, Rotation::FromYaw(yaw));
    C& component = object.AddComponent<C>();
    object.SetActive(true);
    return component;
}

/// A crowded battle, seen by a camera that draws only when told.
struct Battle {
    Battle() {
        auto controller = Assets::Load<AnimatorController>("Animators/Standard");
        for (int i = 0; i < units; ++i) {
            // Ten to a row, and i / 10 is a whole division: unit 37 stands at x = 1 + 7 = 8 and z
            // = 2 + 3 * 3 = 11.
            auto& animator = Put<Animator>({1 + i % 10, 0, 2 + i / 10 * 3}, static_cast<float>(i * 37));
            animator.SetController(controller);
            animator.SetFlag("running", true);
            Figure& figure = animator.GetObject().AddComponent<Figure>();
            figure.SetModel(Assets::Load<Model>("Models/Figures/HoaMai"));
            Item& gun = SceneObject::Create("Gun", {.parent = figure.FindPart("WeaponHolder_R")}).AddComponent<Item>();
            gun.model = Assets::Load<Model>("Models/Items/Pistol");
            gun.GetTransform().SetLocalPosition({});
        }
        for (int i = 0; i < projectiles; ++i) {
            // Twenty to a row: projectile 45 is at x = 0.3 + 5 * 0.6 = 3.3 and z = 1 + 2 * 1.2 =
            // 3.4.
            Put<Orb>({0.3f + i % 20 * 0.6f, 0.6f, 1 + i / 20 * 1.2f}, static_cast<float>(i * 53));
        }
        SceneObject& floor = SceneObject::Create("Floor");
        // The quarter turn about X lays the object's own Y along Z, so the 20 of the scale below
        // is depth, not height.
        floor.GetTransform().SetPose({6, 0, 10}, Rotation::FromEuler({90, 0, 0}));
        floor.GetTransform().SetLocalScale({12, 20, 1});
        floor.AddComponent<Ground>();
        SceneObject& eye = SceneObject::Create("Camera");
        glm::quat turn = Rotation::FromEuler({64, 0, 0});
        // Backs off 40 along the turned Z axis from a point near the middle of the floor, so
        // another pitch swings the eye around that point.
        eye.GetTransform().SetPose(glm::vec3(6, 0, 9.8f) + turn * glm::vec3(0, 0, -40), turn);
        camera = &eye.AddComponent<Camera>();
        // Whatever happens in the first frame alone is paid here, outside the timed loops.
        app.GetLoop().RunFrame(0.016);
    }
    // A member, so it exists before the constructor's body creates scene objects.
    App app{{.virtualTime = true}};
    Camera* camera;
};

// No frame runs between the rounds, so the same still battle is recorded each time, into a canvas
// that is reused.
void WorldRecord(benchmark::State& state) {
    Battle battle;
    Canvas canvas;
    Viewport viewport({1080, 1920});
    for (auto _ : state) {
        canvas.Record(viewport, [&](Canvas& frame) { battle.camera->Draw(frame, {0, 0, 1080, 1920}); });
    }
}
BENCHMARK(WorldRecord)->Unit(benchmark::kMicrosecond);

/// The whole picture of a moving battle.
void WorldPaint(benchmark::State& state) {
    Battle battle;
    Painter painter;
    Picture screen({1080, 1920});
    for (auto _ : state) {
        // The battle moves on between pictures, so each one differs from the last, but the cost of
        // moving it is left out.
        state.PauseTiming();
        battle.app.GetLoop().RunFrame(0.016);
        state.ResumeTiming();
        painter.Draw(screen, [&](Canvas& frame) { battle.camera->Draw(frame, {0, 0, 1080, 1920}); });
    }
}
// Counts the CPU time of the whole process, so work that other threads do for the painter is
// included.
BENCHMARK(WorldPaint)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

/// What 50 animated units and 300 projectiles cost a frame that nobody sees.
void WorldFrame(benchmark::State& state) {
    Battle battle;
    for (auto _ : state) battle.app.GetLoop().RunFrame(0.016);
}
BENCHMARK(WorldFrame)->Unit(benchmark::kMicrosecond);

// Nothing in the tree sets $near, so its first branch fails and the repeater runs: it sets $count
// to 3, finds it equal to 3, and waits. The wait of 0.1 s lasts about seven frames of 0.016 s, so
// most frames find the trees waiting.
void HundredTrees(benchmark::State& state) {
    App app{{.virtualTime = true}};
    TreeAsset asset;
    ReadJson(R"({"variables": {"near": false}, "root": {"task": "Selector", "children": [
        {"task": "Sequence", "watches": true, "children": [
            {"task": "CompareSharedBool", "variable": "$near", "compareTo": true}, {"task": "Wait"}]},
        {"task": "Repeater", "children": [{"task": "Sequence", "children": [
            {"task": "SetSharedInt", "targetValue": 3, "targetVariable": "$count"},
            {"task": "CompareSharedInt", "variable": "$count", "compareTo": 3}, {"task": "Wait", "seconds": 0.1}]}]}]}})",
             asset);
    for (int i = 0; i < 100; ++i) SceneObject::Create("Bot").AddComponent<BehaviorTree>().SetTree(&asset);
    for (auto _ : state) app.GetLoop().RunFrame(0.016);
}
BENCHMARK(HundredTrees)->Unit(benchmark::kMicrosecond);

void CopyTree(benchmark::State& state) {
    App app{{.virtualTime = true}};
    TreeAsset asset;
    ReadJson(R"({"root": {"task": "Selector", "children": [
        {"task": "Wait", "seconds": 1}, {"task": "Wait", "seconds": "$b"}, {"task": "Wait", "seconds": 1},
        {"task": "Wait", "seconds": 1}, {"task": "Wait", "seconds": "$b"}, {"task": "Wait", "seconds": 1}]}})",
             asset);
    SceneObject& object = SceneObject::Create("Bot");
    // The tree is local to the loop's body, so its destruction is timed together with its
    // construction. No frame runs, so no Wait gets to pass its time.
    for (auto _ : state) Tree tree(asset, object);
}
BENCHMARK(CopyTree)->Unit(benchmark::kMicrosecond);

} // namespace
