#include "engine/navigation/PathFinder.h"

#include <random>

using namespace engine;

namespace {

GroundShape Box(glm::vec2 center, glm::vec2 size) {
    return {.center = center, .halfSize = size / 2.0f};
}

/// A room of 20 × 20 with a wall across that leaves a gap of 2 at the right end.
NavigationGrid DividedRoom() {
    NavigationGrid grid({.high = {20, 20}});
    grid.Add(Box({9, 10}, {18, 1}));
    return grid;
}

/// Walks the path in small steps and returns how near it comes to an obstacle.
float Narrowest(const NavigationGrid& grid, glm::vec2 from, const GroundPath& path) {
    float narrowest = NavigationGrid::farthest;
    for (glm::vec2 corner : path.corners) {
        for (float t = 0; t <= 1; t += 0.01f)
            narrowest = std::min(narrowest, grid.DistanceAt(glm::mix(from, corner, t)));
        from = corner;
    }
    return narrowest;
}

} // namespace

TEST(PathFinder, GoesStraightWhereTheWayIsFreeAndElseRoundTheCorner) {
    NavigationGrid grid = DividedRoom();
    PathFinder finder;
    GroundPath straight = finder.Find(grid, {2, 2}, {17, 8}, 0.5f);
    EXPECT_EQ(straight.status, PathStatus::Complete);
    EXPECT_EQ(straight.corners, std::vector<glm::vec2>({{17, 8}}));

    GroundPath round = finder.Find(grid, {2, 2}, {2, 18}, 0.5f);
    EXPECT_EQ(round.status, PathStatus::Complete);
    EXPECT_EQ(round.corners.back(), glm::vec2(2, 18));
    EXPECT_LE(round.corners.size(), 4u);
    EXPECT_NEAR(round.LengthFrom({2, 2}), 37.5f, 0.6f);
    EXPECT_GT(Narrowest(grid, {2, 2}, round), 0.48f);
}

TEST(PathFinder, ObstaclesComeAndGoAndWideOnesNeedWiderGaps) {
    NavigationGrid grid = DividedRoom();
    PathFinder finder;
    auto reaches = [&](float radius) {
        return finder.Find(grid, {2, 2}, {2, 18}, radius).status == PathStatus::Complete;
    };
    EXPECT_TRUE(reaches(0.9f));
    EXPECT_FALSE(reaches(1.1f));
    auto crate = grid.Add(Box({19, 10}, {1, 1}));
    EXPECT_FALSE(reaches(0.5f));
    GroundPath path = finder.Find(grid, {2, 2}, {18, 18}, 0.5f);
    EXPECT_EQ(path.status, PathStatus::Partial);
    EXPECT_LT(glm::distance(path.corners.back(), {18, 9}), 1) << "waits as near as it gets";
    grid.Remove(crate);
    EXPECT_TRUE(reaches(0.9f));
    EXPECT_FALSE(reaches(1.1f));
}

TEST(PathFinder, PlacesInsideObstaclesGiveWayToTheNextWalkableOnes) {
    NavigationGrid grid = DividedRoom();
    auto beside = grid.FindWalkable({5, 10.2f}, 0.5f, 3);
    ASSERT_TRUE(beside);
    EXPECT_NEAR(beside->y, 11, 0.02f);
    EXPECT_FALSE(grid.FindWalkable({5, 10}, 0.5f, 0.3f));
    EXPECT_FALSE(grid.FindWalkable({50, 50}, 0.5f, 3)) << "far outside";
    EXPECT_EQ(PathFinder().Find(grid, {5, 9.8f}, {5, 2}, 0.5f).status, PathStatus::Complete);
    EXPECT_EQ(PathFinder().Find(grid, {50, 50}, {5, 2}, 0.5f).status, PathStatus::None);
}

TEST(PathFinder, NoPathCutsThroughAnObstacle) {
    std::mt19937 random(7);
    auto between = [&](float low, float high) { return std::uniform_real_distribution<float>(low, high)(random); };
    int complete = 0;
    for (int room = 0; room < 40; ++room) {
        NavigationGrid grid({.high = {30, 30}, .cellSize = room % 2 ? 0.5f : 1});
        for (int i = 0; i < 50; ++i) {
            float turn = between(0, 3);
            grid.Add({.center = {between(0, 30), between(0, 30)},
                      .side = {std::cos(turn), std::sin(turn)},
                      .halfSize = {between(0, 2), between(0, 0.5f)},
                      .radius = between(0, 0.5f)});
        }
        PathFinder finder;
        for (int i = 0; i < 20; ++i) {
            glm::vec2 from{between(1, 29), between(1, 29)};
            glm::vec2 to{between(1, 29), between(1, 29)};
            float radius = between(0.2f, 0.8f);
            if (!grid.IsWalkable(from, radius) || !grid.IsWalkable(to, radius)) continue;
            GroundPath path = finder.Find(grid, from, to, radius);
            complete += path.status == PathStatus::Complete;
            if (path.status == PathStatus::None) continue;
            EXPECT_GT(Narrowest(grid, from, path), radius - 0.03f) << "room " << room << ", path " << i;
        }
    }
    EXPECT_GT(complete, 200);
}

TEST(PathFinder, FollowsChangesOfTheGroundAsIfItLookedAnew) {
    std::mt19937 random(5);
    auto place = [&] { return glm::vec2(random() % 30, random() % 30); };
    NavigationGrid grids[]{NavigationGrid({.high = {30, 30}}), NavigationGrid({.high = {30, 30}})};
    std::vector<NavigationGrid::ObstacleId> crates[2];
    PathFinder finder;
    for (int change = 0; change < 400; ++change) {
        int ground = change / 3 % 2; // one finder serves several
        NavigationGrid& grid = grids[ground];
        auto& known = crates[ground];
        if (known.size() > 25) {
            grid.Remove(known[change % known.size()]);
            known.erase(known.begin() + change % known.size());
        }
        known.push_back(grid.Add(Box(place(), {1 + random() % 8, 1})));
        glm::vec2 from = place(), to = place();
        GroundPath path = finder.Find(grid, from, to, 0.5f);
        GroundPath anew = PathFinder().Find(grid, from, to, 0.5f);
        EXPECT_EQ(path.status, anew.status);
        EXPECT_EQ(path.corners, anew.corners) << "change " << change;
    }
}
