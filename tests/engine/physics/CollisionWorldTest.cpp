#include "tests/CaughtLog.h"
#include "tests/engine/physics/CollisionRig.h"

using namespace engine;

namespace {

ColliderSetup TriggerSphere(glm::vec3 position, float radius = 0.5f) {
    return {.shape = CollisionShape::Sphere(radius), .position = position, .isTrigger = true, .isMobile = true};
}

ColliderSetup TriggerUnit(glm::vec3 position, float radius = 0.5f) {
    return {.shape = CollisionShape::Capsule(radius, 2), .position = position, .isTrigger = true, .isMobile = true};
}

ColliderSetup StaticBox(glm::vec3 size, glm::vec3 position, bool isTrigger = false) {
    return {.shape = CollisionShape::Box(size), .position = position, .isTrigger = isTrigger};
}

} // namespace

TEST(CollisionWorld, MovedTriggersEnterStayEachStepAndExit) {
    CollisionRig rig;
    ColliderId mover = rig.Add(TriggerSphere({0, 0, 0}));
    rig.Add(TriggerSphere({3, 0, 0}));
    std::string heard;
    for (float x : {0.f, 1.f, 2.01f, 2.5f, 3.f, 3.99f, 4.01f, 5.f}) {
        rig.Place(mover, {x, 0, 0});
        heard += rig.Step();
    }
    EXPECT_EQ(heard, "--ESSSX-");
}

TEST(CollisionWorld, CapsuleMeetsTheCornerOfATurnedBox) {
    CollisionRig rig;
    ColliderId unit = rig.Add(TriggerUnit({0, 1, 0}));
    ColliderSetup gate = StaticBox({2, 2, 2}, {0, 1, 3}, true);
    gate.rotation = Yaw(45);
    rig.Add(gate);
    std::string heard;
    for (float z : {0.f, 1.f, 1.07f, 1.1f, 2.f, 5.f}) { // the corner is reached at 1.0858
        rig.Place(unit, {0, 1, z});
        heard += rig.Step();
    }
    EXPECT_EQ(heard, "---ESX");
}

TEST(CollisionWorld, AddingAroundAStandingUnitEntersAndRemovingIsSilent) {
    CollisionRig rig;
    rig.Add(TriggerUnit({0, 1, 0}));
    const ColliderSetup gate = StaticBox({2, 2, 2}, {0, 1, 0}, true);
    std::string heard = rig.Step() + rig.Step();
    ColliderId open = rig.Add(gate);
    heard += rig.Step() + rig.Step();
    rig.world.Remove(open);
    heard += rig.Step();
    open = rig.Add(gate);
    heard += rig.Step();
    rig.world.Remove(open);
    open = rig.Add(gate);
    heard += rig.Step();
    rig.world.Remove(open);
    heard += rig.Step();
    EXPECT_EQ(heard, "--ES-EE-");
}

TEST(CollisionWorld, ShrinkingPastAStandingUnitRaisesExit) {
    CollisionRig rig;
    ColliderId zone = rig.Add(StaticBox({1, 1, 1}, {0, 0, 0}, true));
    rig.Add(TriggerSphere({3, 0, 0}));
    std::string heard = rig.Step();
    rig.Change(zone, [](ColliderSetup& setup) { setup.shape = CollisionShape::Sphere(2.6f); });
    heard += rig.Step();
    rig.Change(zone, [](ColliderSetup& setup) { setup.shape = CollisionShape::Sphere(2.4f); });
    heard += rig.Step();
    EXPECT_EQ(heard, "-EX");
}

TEST(CollisionWorld, LayersTellWhoMeetsWhomAndUnmovedCollidersNeverReport) {
    CollisionRig rig;
    rig.world.layers.Set(1, 2, false);
    ColliderSetup first = TriggerSphere({0, 0, 0});
    ColliderSetup second = TriggerSphere({0.1f, 0, 0});
    first.layer = 1;
    second.layer = 2;
    rig.Add(first);
    ColliderId gone = rig.Add(second);
    EXPECT_EQ(rig.Step(), "-");
    rig.world.layers.Set(1, 2, true);
    EXPECT_EQ(rig.Step(), "E");
    rig.Add(StaticBox({1, 1, 1}, {0, 0, 0}));
    rig.Add(StaticBox({1, 1, 1}, {0, 0, 0}, true));
    rig.world.Remove(gone);
    EXPECT_EQ(rig.Step(), "EE");
}

TEST(CollisionWorld, TriggerFlagAndLayerMayChangeWhileTouching) {
    CollisionRig rig;
    rig.world.layers.Set(0, 3, false);
    ColliderId ball = rig.Add({.shape = CollisionShape::Sphere(0.5f), .isMobile = true});
    rig.Add(StaticBox({1, 1, 1}, {0.5f, 0, 0}));
    std::string heard = rig.Step();
    rig.Change(ball, [](ColliderSetup& setup) { setup.isTrigger = true; });
    heard += rig.Step() + rig.Step();
    rig.Change(ball, [](ColliderSetup& setup) { setup.layer = 3; });
    heard += rig.Step();
    rig.Change(ball, [](ColliderSetup& setup) { setup.layer = 0; });
    heard += rig.Step();
    rig.Change(ball, [](ColliderSetup& setup) { setup.isTrigger = false; });
    heard += rig.Step();
    EXPECT_EQ(heard, "BESXEB");
}

TEST(CollisionWorld, CollidersOfOneOwnerIgnoreEachOther) {
    CollisionRig rig;
    for (uint32_t owner : {7u, 7u, 8u, 0u, 0u}) {
        ColliderSetup setup = TriggerSphere({0, 0, 0});
        setup.owner = owner;
        rig.Add(setup);
    }
    EXPECT_EQ(rig.Step(), "EEEEEEEEE"); // ten pairs less one
}

TEST(CollisionWorld, PassiveCollidersMeetOnlyTheOthers) {
    CollisionRig rig;
    for (bool isPassive : {true, true, true, false}) {
        ColliderSetup setup = TriggerSphere({0, 0, 0});
        setup.isPassive = isPassive;
        rig.Add(setup);
    }
    EXPECT_EQ(rig.Step(), "EEE");
}

TEST(CollisionWorld, CallbacksMayEndEitherSide) {
    struct Case {
        const char* name;
        std::function<void(CollisionRig&, const CollisionEvent&, std::vector<ColliderId>& gone)> act;
    };
    auto remove = [](CollisionRig& rig, ColliderId id, std::vector<ColliderId>& gone) {
        rig.world.Remove(id);
        gone.push_back(id);
    };
    const Case cases[] = {
        {"removes the first", [&](auto& rig, auto& event, auto& gone) { remove(rig, event.first, gone); }},
        {"removes both",
         [&](auto& rig, auto& event, auto& gone) {
             remove(rig, event.first, gone);
             remove(rig, event.second, gone);
         }},
        {"removes the second", [&](auto& rig, auto& event, auto& gone) { remove(rig, event.second, gone); }},
        {"removes one and reuses its place",
         [&](auto& rig, auto& event, auto& gone) {
             remove(rig, event.first, gone);
             rig.Add(TriggerSphere({0, 0, 0}, 1));
         }},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        CollisionRig rig;
        for (int i = 0; i < 20; ++i) rig.Add(TriggerSphere({i * 0.01f, 0, 0}, 1));
        std::vector<ColliderId> gone;
        rig.react = [&](const CollisionEvent& event) {
            EXPECT_EQ(std::count(gone.begin(), gone.end(), event.first), 0);
            EXPECT_EQ(std::count(gone.begin(), gone.end(), event.second), 0);
            test.act(rig, event, gone);
        };
        for (int i = 0; i < 3; ++i) rig.Step();
        EXPECT_GE(gone.size(), 19u);
    }
}

TEST(CollisionWorld, NoReportNamesASecondSideThatWasRemovedInTheSameStep) {
    CollisionRig rig;
    rig.Add(TriggerSphere({-1.5f, 0, 0}, 1));
    rig.Add(TriggerSphere({1.5f, 0, 0}, 1));
    ColliderId middle = rig.Add(TriggerSphere({0, 0, 0}, 1));
    rig.react = [&](const CollisionEvent&) { rig.world.Remove(middle); };
    EXPECT_EQ(rig.Step(), "E");
}

TEST(CollisionWorld, AFailingCallbackEndsOnlyItself) {
    CollisionRig rig;
    for (int i = 0; i < 3; ++i) rig.Add(TriggerSphere({0, 0, 0}));
    CaughtLog caught;
    rig.react = [](const CollisionEvent&) { throw std::runtime_error("broken rule"); };
    EXPECT_EQ(rig.Step(), "EEE");
    EXPECT_EQ(rig.Step(), "SSS");
    EXPECT_EQ(caught.warnings.size(), 6u);
}

TEST(CollisionWorld, SolidsReportContactsWithTheNormalTowardsTheFirst) {
    CollisionRig rig;
    ColliderId ball = rig.Add({.shape = CollisionShape::Sphere(0.5f), .position = {-3, 0.5f, 0}, .isMobile = true});
    ColliderSetup rock = StaticBox({2, 2, 2}, {0, 1, 0});
    rock.rotation = Yaw(90);
    rig.Add(rock);
    std::string heard;
    for (float x : {-3.f, -1.6f, -1.45f, -1.4f, -1.6f}) {
        rig.Place(ball, {x, 0.5f, 0});
        heard += rig.Step();
    }
    EXPECT_EQ(heard, "--BCD");
    EXPECT_EQ(rig.events[0].first, ball);
    EXPECT_LT(rig.events[0].normal.x, -0.999f);
}

// Bullets of radius 0.1 fly 0.8 a step at a wall 0.2 thick, which stands at 77 different places within a step.
TEST(CollisionWorld, NoFastBulletMissesAThinWall) {
    constexpr float speed = 0.8f;
    struct Flight {
        bool isTrigger;
        float drift;
    };
    for (Flight flight : {Flight{true, 0}, Flight{true, 0.4f}, Flight{false, 0}, Flight{false, 0.4f}}) {
        for (float wall = 2; wall < 3; wall += 0.013f) {
            SCOPED_TRACE(fmt::format("trigger {}, drift {}, wall at {}", flight.isTrigger, flight.drift, wall));
            CollisionRig rig;
            rig.Add(StaticBox({0.2f, 2, 10}, {wall, 1, 0}));
            ColliderId bullet = rig.Add({.shape = CollisionShape::Sphere(0.1f),
                                         .position = {0, 0.5f, 0},
                                         .isTrigger = flight.isTrigger,
                                         .isMobile = true,
                                         .isContinuous = true});
            glm::vec3 velocity{speed, 0, flight.drift};
            int hits = 0;
            rig.react = [&](const CollisionEvent& event) {
                if (event.kind == CollisionEvent::Kind::TriggerEnter) ++hits;
                if (event.kind != CollisionEvent::Kind::ContactEnter) return;
                ++hits;
                velocity.x = -velocity.x;
                EXPECT_NEAR(rig.world.PositionOf(bullet).x, wall - 0.2f, 1e-3f);
                EXPECT_LT(event.normal.x * (event.first == bullet ? 1 : -1), -0.99f);
            };
            for (int i = 0; i < 10; ++i) {
                rig.Place(bullet, rig.world.PositionOf(bullet) + velocity);
                rig.Step();
            }
            EXPECT_EQ(hits, 1);
            EXPECT_EQ(rig.world.PositionOf(bullet).x < wall, !flight.isTrigger);
        }
    }
}

TEST(CollisionWorld, ABulletReportsWhatItPassedNearestFirst) {
    CollisionRig rig;
    ColliderId far = rig.Add(TriggerUnit({2.6f, 1, 0}, 0.1f));
    ColliderId near = rig.Add(TriggerUnit({2.2f, 1, 0}, 0.1f));
    ColliderSetup shot = TriggerSphere({1.5f, 1, 0}, 0.1f);
    shot.isContinuous = true;
    ColliderId bullet = rig.Add(shot);
    rig.Place(bullet, {3.5f, 1, 0});
    EXPECT_EQ(rig.Step(), "EE");
    EXPECT_EQ(rig.events[0].first, near);
    EXPECT_EQ(rig.events[1].first, far);

    rig.Place(bullet, {1.5f, 5, 0});
    rig.Step();
    rig.Teleport(bullet, {1.5f, 1, 0});
    EXPECT_EQ(rig.Step(), "-");
    rig.Teleport(bullet, {3.5f, 1, 0});
    EXPECT_EQ(rig.Step(), "-") << "a teleport touches nothing on the way";
}
