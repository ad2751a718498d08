#include "tests/engine/physics/CollisionRig.h"

using namespace engine;

namespace {

constexpr uint32_t everything = ~0u;
constexpr float unlimited = 1e30f;
constexpr glm::quat straight{1, 0, 0, 0};

ColliderSetup UnitAt(glm::vec3 position) {
    return {.shape = CollisionShape::Capsule(0.5f, 2), .position = position, .isTrigger = true, .isMobile = true};
}

/// What a sweep found, as "index@distance" in the order in which it came.
std::string Found(const std::vector<CastHit>& hits, const std::vector<ColliderId>& all) {
    std::string text;
    for (const CastHit& hit : hits) {
        auto index = std::find(all.begin(), all.end(), hit.collider) - all.begin();
        text += fmt::format("{}@{:.2f} ", index, hit.distance);
    }
    return text;
}

} // namespace

TEST(CollisionQueries, RaysSeeTriggersSolidsAndLayers) {
    CollisionRig rig;
    ColliderId ball = rig.Add({.shape = CollisionShape::Sphere(0.5f),
                               .position = {5, 0, 0},
                               .layer = 1,
                               .isTrigger = true,
                               .isMobile = true});
    ColliderId box =
        rig.Add({.shape = CollisionShape::Box(glm::vec3(1)), .position = {8, 0, 0}, .rotation = Yaw(45), .layer = 2});
    ColliderId unit = rig.Add(UnitAt({11, 0, 0}));
    const CollisionWorld& world = rig.world;
    const glm::vec3 right{1, 0, 0};

    auto nearest = world.CastRay(glm::vec3(0), right, 100, everything);
    ASSERT_TRUE(nearest);
    EXPECT_EQ(nearest->collider, ball);
    EXPECT_NEAR(nearest->distance, 4.5f, 1e-3f);
    EXPECT_LT(nearest->normal.x, -0.999f);

    auto corner = world.CastRay(glm::vec3(0), right, 100, 1u << 2);
    ASSERT_TRUE(corner);
    EXPECT_EQ(corner->collider, box);
    EXPECT_NEAR(corner->distance, 8 - std::sqrt(0.5f), 1e-3f);

    auto down = world.CastRay({8, 30, 0}, {0, -1, 0}, 40, 1u << 2);
    ASSERT_TRUE(down);
    EXPECT_NEAR(down->distance, 29.5f, 1e-3f);

    std::vector<CastHit> all;
    world.CastRay(glm::vec3(0), right, 100, everything, all);
    EXPECT_EQ(Found(all, {ball, box, unit}), "0@4.50 1@7.29 2@10.50 ");

    EXPECT_TRUE(world.CastRayAt(unit, glm::vec3(0), right, 100));
    EXPECT_FALSE(world.CastRayAt(unit, glm::vec3(0), right, 10));

    auto sight = world.CastRay({5, 0, 0}, right, 100, everything);
    ASSERT_TRUE(sight);
    EXPECT_EQ(sight->collider, box) << "a ray misses the collider in which it starts";
}

TEST(CollisionQueries, SpheresAndTurnedBoxesFindWhatTheyTouchToAHair) {
    struct Case {
        CollisionShape shape;
        glm::vec3 ball; // of radius 0.5, turned with the shape
        bool touches;
    };
    const CollisionShape sphere = CollisionShape::Sphere(3);
    const CollisionShape box = CollisionShape::Box({2, 2, 6});
    const Case cases[] = {
        {sphere, {3.4f, 0, 0}, true},    {sphere, {3.6f, 0, 0}, false}, {sphere, {3.49f, 0, 0}, true},
        {sphere, {3.51f, 0, 0}, false},  {box, {0, 0, 3.4f}, true},     {box, {0, 0, 3.6f}, false},
        {box, {1.3f, 0, 3.3f}, true},    {box, {1.4f, 0, 3.4f}, false}, {box, {1.34f, 0, 3.34f}, true},
        {box, {1.36f, 0, 3.36f}, false},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(fmt::format("{} {}", test.ball.x, test.ball.z));
        CollisionRig rig;
        glm::quat turn = Yaw(30);
        rig.Add({.shape = CollisionShape::Sphere(0.5f), .position = turn * test.ball});
        PlacedShape probe(test.shape, glm::vec3(0), turn);
        std::vector<ColliderId> found;
        rig.world.Overlap(probe, everything, found);
        EXPECT_EQ(found.size() == 1, test.touches);
        std::vector<CastHit> hits;
        for (float y : {-1.f, 1.f}) {
            rig.world.Sweep(probe, {0, y, 0}, 10, everything, hits);
            EXPECT_EQ(hits.size() == 1, test.touches);
        }
    }
}

TEST(CollisionQueries, SweepsReportAllFromTheStartOn) {
    CollisionRig rig;
    std::vector<ColliderId> units;
    const glm::vec3 places[] = {{0, 0, 0}, {0, 2.5f, 0}, {2, 1.5f, 0}, {0, -2, 1}, {0, -9, 0}, {0, 9, 0}};
    for (glm::vec3 place : places) units.push_back(rig.Add(UnitAt(place)));
    std::vector<CastHit> hits;
    rig.world.Sweep({CollisionShape::Sphere(3), glm::vec3(0), straight}, {0, -1, 0}, 20, everything, hits);
    EXPECT_EQ(Found(hits, units), "0@0.00 1@0.00 2@0.00 3@0.00 4@5.00 ");
    rig.world.Sweep({CollisionShape::Box({6, 2, 6}), glm::vec3(0), straight}, {0, 1, 0}, unlimited, everything, hits);
    EXPECT_EQ(Found(hits, units), "0@0.00 2@0.00 3@0.00 1@0.50 5@7.00 ");
}

TEST(CollisionQueries, BoxSweepMeetsTurnedBoxesByDistance) {
    CollisionRig rig;
    std::vector<ColliderId> boxes;
    for (int i = 7; i >= 0; --i) {
        boxes.push_back(rig.Add({.shape = CollisionShape::Box(glm::vec3(1)),
                                 .position = {2 * (i % 3) - 2, 0, 3 * i},
                                 .rotation = Yaw(20 * i)}));
    }
    std::vector<CastHit> hits;
    rig.world.Sweep({CollisionShape::Box({6, 2, 1}), {0, 0, -3}, straight}, {0, 0, 1}, unlimited, everything, hits);
    ASSERT_EQ(hits.size(), 8u);
    for (size_t i = 0; i < hits.size(); ++i) EXPECT_EQ(hits[i].collider, boxes[7 - i]);
}
