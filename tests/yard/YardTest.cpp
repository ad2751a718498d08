/*
 * Plays the yard without a window, in virtual time, and checks that it repeats exactly, keeps its
 * figures out of walls and stops making new objects. Two shorter tests look at the gate and at the
 * bounce of a bullet. Each run makes its own App first, since the scene and the loop belong to it.
 */
#include "tests/yard/Yard.h"

#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/physics/CharacterMover.h"
#include "engine/ui/UiInput.h"

#include <random>

using namespace engine;

namespace {

constexpr int frames = 10'000;

struct Outcome {
    std::string state;
    int objects = 0; // that the scene holds
    int fallen = 0;
};

int CountObjects() {
    int count = 0;
    for (SceneObject* root : App::Current().GetScenes().Active().Roots())
        root->ForEachBelow([&](SceneObject&) { ++count; });
    return count;
}

/// A thumb that never rests.
void PlayAtRandom(std::minstd_rand& chance) {
    auto place = [&] {
        // The middle, x 230, is that of the left stick: 70 + 320 / 2. Offsets from -200 to 199
        // also reach past its ring.
        return glm::vec2(230 + static_cast<int>(chance() % 400) - 200, 1670 + static_cast<int>(chance() % 400) - 200);
    };
    // One event in twenty lifts the thumb, about a tenth press it and the rest move it.
    auto phase = chance() % 20 == 0   ? PointerEvent::Phase::Up
                 : chance() % 10 == 0 ? PointerEvent::Phase::Down
                                      : PointerEvent::Phase::Move;
    uiInput->Feed(PointerEvent{.phase = phase, .position = place()});
}

Outcome PlayYard(std::uint32_t seed) {
    App app{{.virtualTime = true}};
    Random::Seed(seed);
    std::minstd_rand chance(seed);
    auto& level = SceneObject::Create("Yard").AddComponent<yard::Yard>();
    Outcome outcome;
    for (int frame = 0; frame < frames; ++frame) {
        if (frame % 7 == 0) PlayAtRandom(chance);
        // Uneven frame lengths, drawn from the seeded generator, are part of what must repeat.
        app.GetLoop().RunFrame(chance() % 3 == 0 ? 0.033 : 0.016);
        if (frame % 50 == 0) EXPECT_EQ(level.Stuck(), "") << "in frame " << frame;
        // Halfway through, the pools should be full, so this count is the measure for the end.
        if (frame == frames / 2) outcome.objects = CountObjects();
    }
    EXPECT_LE(CountObjects(), outcome.objects + 10); // pools have grown as far as they will
    outcome.state = level.State();
    outcome.fallen = level.Fallen();
    return outcome;
}

TEST(Yard, TenThousandFramesOfRandomPlayEndTheSameTwice) {
    Outcome first = PlayYard(7);
    EXPECT_GT(first.fallen, 30);
    EXPECT_EQ(first.state, PlayYard(7).state);
}

TEST(Yard, OpenGateReportsTheHeroInIt) {
    App app{{.virtualTime = true}};
    auto& level = SceneObject::Create("Yard").AddComponent<yard::Yard>();
    auto walkToGate = [&] {
        level.GetHero().GetTransform().SetPosition({7, 0, 18});
        for (int i = 0; i < 60; ++i) {
            // Sixty steps of 0.05 make 3 metres, from z 18 to 21. A closed door, whose front is at
            // z 20, stops the hero short of the doorway.
            level.GetHero().GetComponent<CharacterMover>()->Move({0, 0, 0.05f});
            app.GetLoop().RunFrame(0.02);
        }
        return level.GetGate().isHeroInside;
    };
    EXPECT_FALSE(walkToGate());
    level.GetGate().Open();
    app.GetLoop().Run(1);
    EXPECT_TRUE(walkToGate());
    level.GetHero().GetTransform().SetPosition({7, 0, 5});
    app.GetLoop().Run(0.1);
    EXPECT_FALSE(level.GetGate().isHeroInside);
}

TEST(Yard, BulletsBounceOnce) {
    App app{{.virtualTime = true}};
    auto& level = SceneObject::Create("Yard").AddComponent<yard::Yard>();
    // Without chasers the bullet can meet nothing but walls.
    for (yard::Body* chaser : level.Chasers()) chaser->GetObject().SetActive(false);
    app.GetLoop().RunFrame(0.02);
    level.GetHero().onShoot.Post({2, 0.5f, 3}, {-1, 0, 0}); // the left wall is a metre away, the right one ten
    Ref<yard::Bullet> bullet = FindFirst<yard::Bullet>();
    ASSERT_TRUE(bullet);
    float farthest = 0;
    for (int frame = 0; bullet && frame < 1000; ++frame) {
        farthest = std::max(farthest, bullet->GetTransform().Position().x);
        app.GetLoop().RunFrame(0.016);
    }
    EXPECT_FALSE(bullet);
    // The right wall begins at x 12 and the bullet's radius is 0.12, so its centre turns back near
    // 11.88. Without a bounce it would not get beyond its start at x 2.
    EXPECT_NEAR(farthest, 11.9f, 0.4f);
}

} // namespace
