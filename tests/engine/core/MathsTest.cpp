/*
 * Checks vector helpers, rotation blends and random points at their limits: lengths near zero,
 * steps past the target, fractions outside 0 to 1 and an even spread.
 */
#include "engine/core/Maths.h"
#include "engine/core/App.h"
#include "engine/core/Random.h"
#include "engine/core/Rotation.h"

using namespace engine;

namespace {

TEST(Maths, TinyVectorsNormaliseToZeroAndStepsDoNotOvershoot) {
    EXPECT_EQ(Normalized(glm::vec3(0, 9e-6f, 0)), glm::vec3(0));
    EXPECT_EQ(Normalized(glm::vec2(0, -4)), glm::vec2(0, -1));
    EXPECT_EQ(ClampLength(glm::vec2(6, 8), 5), glm::vec2(3, 4));
    EXPECT_EQ(MoveTowards(4.0f, 0.0f, 1), 3);
    EXPECT_EQ(MoveTowards(glm::vec3(0), glm::vec3(1), 5), glm::vec3(1));
}

TEST(Maths, RotationsBlendAlongTheShorterArcAndStopAtTheirEnds) {
    for (auto blend : {&Rotation::Lerp, &Rotation::Slerp}) {
        // From 10 to 330 degrees the shorter way is 40 degrees down through zero. Half of it gives
        // 10 - 20 = -10, and fractions beyond the ends stop at 10 and at 330, which reads as -30.
        auto yawAt = [&](float fraction) {
            return Rotation::YawOf(blend(Rotation::FromYaw(10), Rotation::FromYaw(330), fraction) * glm::vec3(0, 0, 1));
        };
        EXPECT_NEAR(yawAt(-1), 10, 1e-3);
        EXPECT_NEAR(yawAt(0.5f), -10, 1e-3);
        EXPECT_NEAR(yawAt(7), -30, 1e-3);
    }
}

TEST(Maths, RandomPointsFillTheCircleAndTheSphereEvenly) {
    App app;
    Random::Seed(1);
    int innerCircle = 0, innerSphere = 0;
    for (int i = 0; i < 4000; ++i) {
        float inCircle = glm::length(Random::InUnitCircle()), inSphere = glm::length(Random::InUnitSphere());
        ASSERT_LE(std::max(inCircle, inSphere), 1);
        innerCircle += inCircle < 0.5f;
        innerSphere += inSphere < 0.5f;
    }
    // Half the radius holds a quarter of the circle's area and an eighth of the sphere's volume:
    // 1000 and 500 of 4000 points.
    EXPECT_NEAR(innerCircle, 1000, 100);
    EXPECT_NEAR(innerSphere, 500, 80);
}

} // namespace
