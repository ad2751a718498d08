/*
 * Measures collision steps, ray casts and slides among random boxes, both on a bare collision
 * world and through scene objects. A Room owns the world, moves its colliders by itself and counts
 * the collision events. The benchmarks fill it before the timed loop, then step it through Run or
 * query its world directly. Fixed seeds give each run the same sequence of random numbers.
 */
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionListener.h"
#include "engine/physics/PhysicsBody.h"

#include <benchmark/benchmark.h>
#include <random>

using namespace engine;

namespace {

// Room's constructor loops from Obstacle to Area, so these two have to stay first and last. The
// values also serve as bit positions in the mask of a ray cast.
enum Layer : uint8_t { Obstacle, Body, Detector, Bullet, Area };

/// A room of 60 × 60 in which everything but the obstacles walks or flies to and fro.
class Room {
public:
    // Switches all pairs of layers off before it turns on the few that should meet. Bodies
    // therefore don't meet each other, and an Area reacts to a Detector but not to a Bullet.
    Room() {
        for (int a = Obstacle; a <= Area; ++a) {
            for (int b = Obstacle; b <= Area; ++b) world.layers.Set(a, b, false);
        }
        world.layers.Set(Obstacle, Body, true);
        world.layers.Set(Obstacle, Bullet, true);
        world.layers.Set(Detector, Bullet, true);
        world.layers.Set(Detector, Area, true);
    }

    void AddObstacles(int count) {
        for (int i = 0; i < count; ++i) {
            world.Add({.shape = CollisionShape::Box({Between(0.5f, 3), 2, Between(0.5f, 3)}),
                       .position = {Between(-30, 30), 1, Between(-30, 30)},
                       .rotation = glm::angleAxis(Between(0, 3), glm::vec3(0, 1, 0)),
                       .layer = Obstacle});
        }
    }

    // Takes the setup by value because it overwrites the position and the mobile flag for each
    // collider. The copy kept in `moving` is the one that Step later changes and hands back to the
    // world.
    void AddMoving(int count, ColliderSetup setup, float speed) {
        for (int i = 0; i < count; ++i) {
            float heading = Between(0, 6.28f);
            setup.position = {Between(-30, 30), 1, Between(-30, 30)};
            setup.isMobile = true;
            glm::vec3 velocity{speed * std::sin(heading), 0, speed * std::cos(heading)};
            moving.push_back({world.Add(setup), setup, velocity});
        }
    }

    // Moves each collider by hand, tells the world its new setup, and only then steps the world,
    // so that the events belong to the new positions. A collider that passes 30 turns round: at
    // speed 4 it goes 0.08 a step, so from 29.95 it reaches 30.03 and is back at 29.95 a step
    // later. With speed 0 it stays in place but still goes through Change.
    void Step() {
        constexpr float stepTime = 0.02f;
        for (Moving& one : moving) {
            glm::vec3& position = one.setup.position;
            position += one.velocity * stepTime;
            if (std::abs(position.x) > 30) one.velocity.x = -one.velocity.x;
            if (std::abs(position.z) > 30) one.velocity.z = -one.velocity.z;
            world.Change(one.collider, one.setup);
        }
        world.Step([this](const CollisionEvent&) { ++reports; });
    }

    CollisionWorld world;
    int64_t reports = 0;

private:
    struct Moving {
        ColliderId collider;
        ColliderSetup setup;
        glm::vec3 velocity;
    };

    float Between(float low, float high) { return std::uniform_real_distribution<float>(low, high)(random); }

    std::mt19937 random{1};
    std::vector<Moving> moving;
};

// The counter divides the sum of events by the number of iterations, so it shows events per step
// and doesn't depend on how long the benchmark ran.
void Run(benchmark::State& state, Room& room) {
    for (auto _ : state) room.Step();
    state.counters["reports"] = benchmark::Counter(room.reports, benchmark::Counter::kAvgIterations);
}

const ColliderSetup detector{.shape = CollisionShape::Capsule(0.5f, 2), .layer = Detector, .isTrigger = true};

// Adds 400 moving colliders to 200 boxes. A bullet at speed 20 covers 0.4 in a step of 0.02, as
// much as its own diameter, and is marked continuous.
void BattleStep(benchmark::State& state) {
    Room room;
    room.AddObstacles(200);
    room.AddMoving(50, {.shape = CollisionShape::Capsule(0.4f, 2), .layer = Body}, 4);
    room.AddMoving(50, detector, 4);
    room.AddMoving(
        200, {.shape = CollisionShape::Sphere(0.2f), .layer = Bullet, .isTrigger = true, .isContinuous = true}, 20);
    room.AddMoving(100, {.shape = CollisionShape::Sphere(2), .layer = Area, .isTrigger = true}, 0);
    Run(state, room);
}

// Has no Body colliders at all. Its bullets go at half the speed of those in BattleStep, 0.2 a
// step, and aren't continuous.
void ServerStep(benchmark::State& state) {
    Room room;
    room.AddObstacles(200);
    room.AddMoving(20, detector, 4);
    room.AddMoving(50, {.shape = CollisionShape::Sphere(0.2f), .layer = Bullet, .isTrigger = true}, 10);
    room.AddMoving(50, {.shape = CollisionShape::Sphere(1), .layer = Area, .isTrigger = true}, 0);
    Run(state, room);
}

void RayAcrossTheRoom(benchmark::State& state) {
    Room room;
    room.AddObstacles(200);
    float heading = 0;
    for (auto _ : state) {
        // Each cast turns by 0.1 radians, so about 63 casts go once round the room and the time
        // averages over near and far hits as well as misses.
        heading += 0.1f;
        glm::vec3 direction{std::sin(heading), 0, std::cos(heading)};
        benchmark::DoNotOptimize(room.world.CastRay({0, 1, 0}, direction, 20, 1u << Obstacle));
    }
}

void HeroSlides(benchmark::State& state) {
    Room room;
    room.AddObstacles(200);
    ColliderId hero = room.world.Add(
        {.shape = CollisionShape::Capsule(0.5f, 2), .position = {0, 1, 0}, .layer = Body, .isMobile = true});
    float heading = 0;
    for (auto _ : state) {
        // The wanted steps are 0.1 long and turn by 0.01 radians each, so about 628 of them add up
        // to a circle with a radius of 10.
        heading += 0.01f;
        benchmark::DoNotOptimize(room.world.Slide(hero, {0.1f * std::sin(heading), 0, 0.1f * std::cos(heading)}));
    }
}

class Witness : public Component, public CollisionListener {
public:
    void OnTriggerStay(Collider&) override { ++reports; }
    static inline int64_t reports = 0;
};

/// The same battle as scene objects: a root that moves, with body, collider and listener on a child.
void BattleFrameOfObjects(benchmark::State& state) {
    App app{{.virtualTime = true}};
    std::mt19937 random{1};
    auto between = [&](float low, float high) { return std::uniform_real_distribution<float>(low, high)(random); };
    std::vector<SceneObject*> moving;
    auto add = [&](int count, float radius, bool isContinuous) {
        for (int i = 0; i < count; ++i) {
            SceneObject& root = SceneObject::Create("root");
            root.GetTransform().SetPosition({between(-30, 30), 1, between(-30, 30)});
            SceneObject& holder = SceneObject::Create("holder", {.parent = &root});
            holder.AddComponent<PhysicsBody>().SetContinuous(isContinuous);
            auto& collider = holder.AddComponent<SphereCollider>();
            collider.SetRadius(radius);
            collider.SetTrigger(true);
            holder.AddComponent<Witness>();
            moving.push_back(&root);
        }
    };
    add(100, 0.5f, false);
    add(200, 0.2f, true);
    for (int i = 0; i < 200; ++i) {
        SceneObject& wall = SceneObject::Create("wall");
        wall.GetTransform().SetPosition({between(-30, 30), 1, between(-30, 30)});
        wall.AddComponent<BoxCollider>().SetSize({between(0.5f, 3), 2, between(0.5f, 3)});
    }
    glm::vec3 step{0.1f, 0, 0};
    for (auto _ : state) {
        // The sign flips before each frame, so the roots go 0.1 one way and then 0.1 back, and the
        // scene keeps its density however many iterations run.
        step = -step;
        for (SceneObject* object : moving) object->GetTransform().SetPosition(object->GetTransform().Position() + step);
        app.GetLoop().RunFrame(Time::physicsStep);
    }
    state.counters["reports"] = benchmark::Counter(Witness::reports, benchmark::Counter::kAvgIterations);
}

} // namespace

BENCHMARK(BattleFrameOfObjects)->Unit(benchmark::kMicrosecond);
BENCHMARK(BattleStep)->Unit(benchmark::kMicrosecond);
BENCHMARK(ServerStep)->Unit(benchmark::kMicrosecond);
BENCHMARK(RayAcrossTheRoom)->Unit(benchmark::kMicrosecond);
BENCHMARK(HeroSlides)->Unit(benchmark::kMicrosecond);
