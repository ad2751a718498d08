/*
 * Checks two pure geometry functions, the point-in-polygon test and the height of a thrown arc,
 * with numbers that floats hold exactly.
 */
#include "game/core/MathParabola.h"
#include "game/core/PolygonUtil.h"

#include <glm/vec3.hpp>
#include <gtest/gtest.h>

using namespace game;

TEST(Polygon, HoldsItsInsideAndItsEdges) {
    const std::vector<glm::vec2> square{{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    const std::vector<glm::vec2> diamond{{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
    EXPECT_TRUE(PolygonUtil::IsInside(square, {0.5f, 0.5f}, 1));
    EXPECT_TRUE(PolygonUtil::IsInside(square, {1, 0.5f}, 1));
    EXPECT_FALSE(PolygonUtil::IsInside(square, {1.5f, 0.5f}, 1));
    EXPECT_FALSE(PolygonUtil::IsInside(square, {-1, 1}, 1));
    // Passes only the first two corners. They enclose no area, so even a point on the line between
    // them is outside.
    EXPECT_FALSE(PolygonUtil::IsInside({square.data(), 2}, {0.5f, 0}, 1));
    // The ray runs through corners.
    EXPECT_TRUE(PolygonUtil::IsInside(diamond, {0, 0}, 1));
    EXPECT_FALSE(PolygonUtil::IsInside(diamond, {-2, 0}, 1));
}

TEST(Parabola, RisesAboveTheStraightLineAndOnlyFallsBeyondItsEnd) {
    const glm::vec3 start(0), end(10, 0, 0);
    // The arc adds 4 * height * t * (1 - t) to the straight line: 4 * 2 * 0.25 * 0.75 = 1.5. At t
    // = 1.5 this becomes -6, while x stays at the end.
    EXPECT_EQ(MathParabola::Parabola(start, end, 2, 0.25f), glm::vec3(2.5f, 1.5f, 0));
    EXPECT_EQ(MathParabola::Parabola(start, end, 2, 1.5f), glm::vec3(10, -6, 0));
}
