#include "engine/navigation/NavigationAgent.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/navigation/NavigationModifier.h"
#include "engine/navigation/NavigationObstacle.h"
#include "engine/navigation/NavigationSurface.h"
#include "engine/physics/Collider.h"

using namespace engine;

namespace {

/// A ground of 20 × 20 around the origin, divided by a wall from x = -10 to 8 at z = 0.
class NavigationAgentTest : public testing::Test {
protected:
    NavigationAgentTest() {
        MakeBox("ground", {0, -0.5f, 0}, {20, 1, 20});
        MakeBox("wall", {-1, 1, 0}, {18, 2, 1});
        surface = &SceneObject::Create("surface").AddComponent<NavigationSurface>();
    }

    SceneObject& MakeBox(const char* name, glm::vec3 position, glm::vec3 size) {
        SceneObject& object = SceneObject::Create(name);
        object.GetTransform().SetPosition(position);
        object.AddComponent<BoxCollider>().SetSize(size);
        return object;
    }

    NavigationAgent& MakeAgent(glm::vec3 position) {
        SceneObject& object = SceneObject::Create("agent");
        object.GetTransform().SetPosition(position);
        object.AddComponent<CapsuleCollider>();
        auto& agent = object.AddComponent<NavigationAgent>();
        agent.speed = 5;
        return agent;
    }

    void Run(double seconds) { app.GetLoop().Run(seconds); }

    float DistanceTo(const NavigationAgent& agent, glm::vec3 place) {
        return glm::distance(agent.GetTransform().Position(), place);
    }

    App app{{.virtualTime = true}};
    NavigationSurface* surface;
};

} // namespace

TEST_F(NavigationAgentTest, WalksRoundTheWallStopsGoesOnAndArrives) {
    surface->Build();
    NavigationAgent& agent = MakeAgent({-8, 0, -5});
    agent.turnSpeed = 360;
    agent.stoppingDistance = 1;
    const glm::vec3 goal{-8, 0, 5};
    agent.SetDestination(goal);
    EXPECT_TRUE(agent.IsPathPending());
    EXPECT_FALSE(agent.HasArrived());
    Run(1);
    EXPECT_EQ(agent.Status(), PathStatus::Complete);
    EXPECT_NEAR(glm::length(agent.Velocity()), 5, 0.01f);
    EXPECT_GT(agent.GetTransform().Forward().x, 0.9f);
    EXPECT_NEAR(agent.RemainingDistance(), 35 - 5, 1.5f);

    agent.isStopped = true;
    Run(0.2);
    glm::vec3 place = agent.GetTransform().Position();
    Run(1);
    EXPECT_LT(DistanceTo(agent, place), 0.001f);

    agent.isStopped = false;
    Run(7);
    EXPECT_TRUE(agent.HasArrived());
    EXPECT_NEAR(DistanceTo(agent, goal), 1, 0.1f);

    agent.Warp({5, 0, 5});
    Run(0.5);
    EXPECT_FALSE(agent.HasDestination());
    EXPECT_EQ(DistanceTo(agent, {5, 0, 5}), 0);
}

TEST_F(NavigationAgentTest, TheGroundFollowsWhatIsBuiltBrokenAndSwitchedOff) {
    SceneObject& crate = MakeBox("crate", {9, 1, 0}, {2, 2, 1});
    SceneObject& ghost = MakeBox("ghost", {5, 1, 5}, {2, 2, 2});
    ghost.AddComponent<NavigationModifier>().isIgnored = true;
    MakeAgent({0, 0, 5}); // not part of the level
    surface->Build();
    auto isWalkable = [&](glm::vec3 place) { return surface->FindWalkable(place, 0.5f, 0.01f).has_value(); };
    EXPECT_FALSE(isWalkable({9, 0, 0}));
    EXPECT_TRUE(isWalkable({5, 0, 5}));
    EXPECT_TRUE(isWalkable({0, 0, 5}));

    crate.SetActive(false);
    surface->Update({9, 0, 0}, glm::vec3(2.5f));
    EXPECT_TRUE(isWalkable({9, 0, 0}));
    EXPECT_FALSE(isWalkable({7, 0, 0})) << "the wall still stands";

    SceneObject& gate = SceneObject::Create("gate");
    gate.GetTransform().SetPosition({9, 1, 0});
    gate.AddComponent<NavigationObstacle>().SetBox({0, 0, 0}, {2, 2, 1});
    EXPECT_FALSE(isWalkable({9, 0, 0}));
    gate.GetTransform().SetPosition({9, 1, 5});
    Run(0.1);
    EXPECT_TRUE(isWalkable({9, 0, 0}));
    EXPECT_TRUE(isWalkable({9, 0, 5})) << "it only carves once it stands";
    Run(0.5);
    EXPECT_FALSE(isWalkable({9, 0, 5}));
    gate.SetActive(false);
    EXPECT_TRUE(isWalkable({9, 0, 5}));
}

TEST_F(NavigationAgentTest, ChasersSurroundTheirTargetWithoutMelting) {
    surface->Build();
    std::vector<NavigationAgent*> chasers;
    for (int i = 0; i < 30; ++i) {
        chasers.push_back(&MakeAgent({i % 10 - 5, 0, -9 + i / 10}));
        chasers.back()->stoppingDistance = 1.2f;
    }
    const glm::vec3 hero{0, 0, 5};
    for (int frame = 0; frame < 900; ++frame) {
        for (NavigationAgent* chaser : chasers) chaser->SetDestination(hero);
        Run(1.0 / 60);
    }
    int inReach = 0;
    float fastest = 0;
    for (NavigationAgent* a : chasers) {
        inReach += DistanceTo(*a, hero) < 1.5f;
        fastest = std::max(fastest, glm::length(a->Velocity()));
        EXPECT_LT(DistanceTo(*a, hero), 6);
        EXPECT_TRUE(surface->FindWalkable(a->GetTransform().Position(), 0.48f, 0));
        for (NavigationAgent* b : chasers) {
            if (a != b) EXPECT_GT(DistanceTo(*a, b->GetTransform().Position()), 0.85f);
        }
    }
    EXPECT_GE(inReach, 5) << "they stand around the hero, not in a row";
}

TEST_F(NavigationAgentTest, GoingHeadOnTheyPassEachOther) {
    surface->Build();
    NavigationAgent& right = MakeAgent({-6, 0, 5});
    NavigationAgent& left = MakeAgent({6, 0, 5});
    right.SetDestination({6, 0, 5});
    left.SetDestination({-6, 0, 5});
    Run(3.2);
    EXPECT_TRUE(right.HasArrived());
    EXPECT_TRUE(left.HasArrived());
}
