#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/physics/CharacterMover.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionListener.h"
#include "engine/physics/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/physics/PhysicsBody.h"
#include "tests/Allocations.h"
#include "tests/CaughtLog.h"
#include "tests/TestFolder.h"

#include <filesystem>
#include <fstream>

using namespace engine;

namespace {

/// Writes down what touched it: E enter, S stay, X exit of triggers; B begin, C continue, D end of contacts.
class TouchLog : public Component, public CollisionListener {
public:
    void OnTriggerEnter(Collider&) override { Add('E'); }
    void OnTriggerStay(Collider&) override { Add('S'); }
    void OnTriggerExit(Collider&) override { Add('X'); }
    void OnCollisionEnter(const Contact& contact) override {
        normal = contact.normal;
        Add('B');
    }
    void OnCollisionStay(const Contact&) override { Add('C'); }
    void OnCollisionExit(const Contact&) override { Add('D'); }

    std::string heard;
    glm::vec3 normal{0};
    std::function<void()> react;

private:
    void Add(char letter) {
        heard += letter;
        if (react) react();
    }
};

/// Flies along x with its object's root.
class Flight : public Component {
public:
    void OnFrame() override {
        Transform& transform = GetTransform();
        transform.SetPosition(transform.Position() + glm::vec3(speed * Time::Delta(), 0, 0));
    }
    float speed = 0;
};

class PhysicsSceneTest : public testing::Test {
protected:
    void Step(int count = 1) {
        for (int i = 0; i < count; ++i) app.GetLoop().RunFrame(Time::physicsStep);
    }

    SceneObject& Make(std::string name, glm::vec3 position = glm::vec3(0), SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::Create(std::move(name), {.parent = parent});
        object.GetTransform().SetPosition(position);
        return object;
    }

    /// A trigger box of size 2 that remembers its visitors.
    TouchLog& MakeGate(glm::vec3 position) {
        SceneObject& gate = Make("gate", position);
        auto& collider = gate.AddComponent<BoxCollider>();
        collider.SetSize(glm::vec3(2));
        collider.SetTrigger(true);
        return gate.AddComponent<TouchLog>();
    }

    /// A bullet whose collider and body lie on a child, as game templates have them.
    TouchLog& MakeBullet(glm::vec3 position, float speed, bool isTrigger) {
        SceneObject& bullet = Make("bullet", position);
        bullet.AddComponent<Flight>().speed = speed;
        SceneObject& holder = Make("holder", position, &bullet);
        auto& body = holder.AddComponent<PhysicsBody>();
        body.SetContinuous(true);
        body.flyingObject = &bullet;
        auto& collider = holder.AddComponent<SphereCollider>();
        collider.SetRadius(0.1f);
        collider.SetTrigger(isTrigger);
        return holder.AddComponent<TouchLog>();
    }

    void MakeWall(float x) { Make("wall", {x, 0, 0}).AddComponent<BoxCollider>().SetSize({0.2f, 4, 10}); }

    App app{{.virtualTime = true}};
};

} // namespace

TEST_F(PhysicsSceneTest, BothSidesHearWhatTouchesThem) {
    SceneObject& hero = Make("hero");
    hero.AddComponent<PhysicsBody>();
    SceneObject& detector = Make("detector", {0, 0, 0}, &hero);
    detector.AddComponent<SphereCollider>().SetTrigger(true);
    TouchLog& heroLog = detector.AddComponent<TouchLog>();
    TouchLog& gateLog = MakeGate({5, 0, 0});
    SceneObject& gate = gateLog.GetObject();

    Step();
    hero.GetTransform().SetPosition({4, 0, 0});
    Step(2);
    EXPECT_EQ(heroLog.heard, "ES");
    EXPECT_EQ(gateLog.heard, "ES");

    hero.SetActive(false);
    Step();
    hero.SetActive(true);
    Step();
    EXPECT_EQ(heroLog.heard, "ESE") << "silent while inactive, then enters again";

    gate.GetTransform().SetLocalScale(glm::vec3(0.1f));
    Step();
    EXPECT_EQ(heroLog.heard, "ESEX") << "shrunk away from a standing hero";
    gate.GetTransform().SetLocalScale(glm::vec3(1));

    heroLog.react = [&] { gate.SetActive(false); };
    Step(2);
    EXPECT_EQ(heroLog.heard, "ESEXE");
    EXPECT_EQ(gateLog.heard, "ESEX") << "gone before its turn came";
}

TEST_F(PhysicsSceneTest, ListenersMayComeAndGoDuringATouch) {
    TouchLog& first = MakeGate({0, 0, 0});
    SceneObject& gate = first.GetObject();
    MakeBullet({0, 0, 0}, 0, true);
    Step();
    gate.AddComponent<Flight>();
    TouchLog& second = gate.AddComponent<TouchLog>();
    Step();
    EXPECT_EQ(first.heard, "ES");
    Destroy(&first);
    Step(2);
    EXPECT_EQ(second.heard, "SSS");
}

TEST_F(PhysicsSceneTest, ADestroyedBulletHitsNobodyElse) {
    TouchLog& first = MakeGate({0, 0, 0});
    TouchLog& second = MakeGate({0.5f, 0, 0});
    TouchLog& bullet = MakeBullet({0, 0, 0}, 0, true);
    bullet.react = [&] { Destroy(&bullet.GetInParents<Flight>()->GetObject()); };
    app.GetLoop().RunFrame(3 * Time::physicsStep);
    EXPECT_EQ(first.heard + second.heard, "E");
}

TEST_F(PhysicsSceneTest, AFailingListenerKeepsNobodyFromHearing) {
    TouchLog& gate = MakeGate({0, 0, 0});
    TouchLog& second = gate.GetObject().AddComponent<TouchLog>();
    SceneObject& hero = Make("hero");
    hero.AddComponent<PhysicsBody>();
    hero.AddComponent<SphereCollider>();
    CaughtLog caught;
    gate.react = [] { throw std::runtime_error("no key"); };
    Step();
    EXPECT_EQ(caught.log, "TouchLog on 'gate' failed when 'hero' touched it: no key\n");
    EXPECT_EQ(second.heard, "E");
}

TEST_F(PhysicsSceneTest, ASolidBulletStopsAtTheWallWithAllThatFlies) {
    MakeWall(3);
    TouchLog& bullet = MakeBullet({0, 0, 0}, 40, false);
    auto& flight = *bullet.GetInParents<Flight>();
    float farthest = 0;
    bullet.react = [&] {
        if (bullet.heard != "B") return;
        farthest = flight.GetTransform().Position().x;
        flight.speed = -flight.speed;
    };
    Step(12);
    EXPECT_EQ(bullet.heard, "BD");
    EXPECT_NEAR(farthest, 2.8f, 0.001f);
    EXPECT_LT(bullet.normal.x, -0.99f);
    EXPECT_LT(flight.GetTransform().Position().x, 0);
}

TEST_F(PhysicsSceneTest, ABulletMeetsWhatStandsRightBeforeTheMuzzle) {
    // Frames of this length bring no physics step before the first move.
    constexpr double shortFrame = 0.015;
    app.GetLoop().RunFrame(shortFrame);
    MakeWall(0.3f);
    TouchLog& bullet = MakeBullet({0, 0, 0}, 40, true);
    for (int i = 0; i < 4; ++i) app.GetLoop().RunFrame(shortFrame);
    EXPECT_EQ(bullet.heard.substr(0, 1), "E");

    bullet.heard.clear();
    bullet.GetInParents<Flight>()->speed = 0;
    bullet.GetInParents<Flight>()->GetTransform().SetPosition({-5, 0, 0});
    bullet.GetComponent<PhysicsBody>()->FlyFromHere();
    Step(2);
    EXPECT_EQ(bullet.heard, "") << "a teleport touches nothing on the way";
}

TEST_F(PhysicsSceneTest, PartsOfOneMovingObjectIgnoreEachOther) {
    SceneObject& hero = Make("hero");
    auto& mover = hero.AddComponent<CharacterMover>();
    SceneObject& detector = Make("detector", {0, 0, 0}, &hero);
    detector.AddComponent<SphereCollider>().SetTrigger(true);
    TouchLog& log = detector.AddComponent<TouchLog>();
    Make("shield", {0.6f, 0, 0}, &hero).AddComponent<BoxCollider>();
    Step();
    mover.Move({3, 0, 0});
    EXPECT_FLOAT_EQ(hero.GetTransform().Position().x, 3) << "its own shield does not block the mover";
    Step();
    EXPECT_EQ(log.heard, "");
}

TEST_F(PhysicsSceneTest, WhatIsPickedUpMovesWithItsBearerAndWhatIsPutDownDoesNot) {
    SceneObject& hero = Make("hero");
    auto& mover = hero.AddComponent<CharacterMover>();
    SceneObject& shield = Make("shield", {5, 0, 0});
    auto& collider = shield.AddComponent<BoxCollider>();
    Step();
    EXPECT_FALSE(collider.IsCarried());
    shield.SetParent(&hero);
    shield.GetTransform().SetPosition({0.6f, 0, 0});
    EXPECT_TRUE(collider.IsCarried());
    mover.Move({2, 0, 0});
    EXPECT_FLOAT_EQ(hero.GetTransform().Position().x, 2) << "its own shield does not block the mover";
    shield.SetParent(nullptr);
    EXPECT_FALSE(collider.IsCarried());
}

TEST_F(PhysicsSceneTest, LayersByNameDecideWhoMeets) {
    LayerTable table;
    table.layers = {{.name = "Default"}, {.name = "Character"}, {.name = "Dashing", .ignores = {"Default"}}};
    Layers::Use(table);
    EXPECT_EQ(Layers::Find("Dashing"), 2);
    EXPECT_EQ(Layers::Mask({"Character", "Dashing"}), 6u);

    MakeWall(2);
    TouchLog& gate = MakeGate({0, 0, 0});
    SceneObject& hero = Make("hero");
    auto& mover = hero.AddComponent<CharacterMover>();
    hero.SetLayer(Layers::Find("Character"));
    Step();
    mover.Move({1, 0, 0});
    mover.Move({9, 0, 0});
    EXPECT_NEAR(hero.GetTransform().Position().x, 1.39f, 0.001f);
    hero.SetLayer(Layers::Find("Dashing"));
    Step();
    EXPECT_EQ(gate.heard, "EX");
    mover.Move({9, 0, 0});
    EXPECT_NEAR(hero.GetTransform().Position().x, 10.39f, 0.001f);
}

TEST_F(PhysicsSceneTest, TheMoverFallsToTheGroundAndWalksAtItsSpeed) {
    Make("ground", {0, -0.5f, 0}).AddComponent<BoxCollider>().SetSize({50, 1, 50});
    SceneObject& hero = Make("hero", {0, 3, 0});
    auto& mover = hero.AddComponent<CharacterMover>();
    mover.SetCenter({0, 1, 0});
    for (int i = 0; i < 100; ++i) {
        Step();
        mover.SimpleMove({2, 50, 0});
    }
    EXPECT_NEAR(hero.GetTransform().Position().y, 0, 0.011f);
    EXPECT_NEAR(hero.GetTransform().Position().x, 4, 0.001f);
}

TEST_F(PhysicsSceneTest, ASphereCastIntoAKeptVectorAllocatesNothing) {
    SceneObject::Create("ball").AddComponent<SphereCollider>();
    std::vector<PhysicsHit> hits;
    auto cast = [&] { Physics::SphereCast({-5, 0, 0}, 0.5f, {1, 0, 0}, 10, Layers::everything, hits); };
    cast();
    std::size_t before = CountAllocations();
    cast();
    EXPECT_EQ(CountAllocations(), before);
    EXPECT_EQ(hits.size(), 1);
}

TEST_F(PhysicsSceneTest, QuestionsSeeWhatJustMovedAndAnswerWithColliders) {
    SceneObject& near = Make("near", {3, 0, 0});
    SceneObject& far = Make("far", {6, 0, 0});
    auto& nearBall = near.AddComponent<SphereCollider>();
    auto& farBall = far.AddComponent<SphereCollider>();
    far.SetLayer(4);
    const glm::vec3 right{2, 0, 0}; // needs no length of 1

    auto hit = Physics::Raycast({0, 0, 0}, right, 10);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->collider, &nearBall);
    EXPECT_NEAR(hit->point.x, 2.5f, 1e-3f);
    EXPECT_EQ(Physics::Raycast({0, 0, 0}, right, 10, 1u << 4)->collider, &farBall);
    EXPECT_FALSE(Physics::Raycast({0, 0, 0}, {0, 0, 0}, 10));
    EXPECT_FALSE(Physics::RaycastAt(farBall, {0, 0, 0}, right, 5));

    near.GetTransform().SetPosition({8, 0, 0});
    auto hits = Physics::SphereCast({0, 0, 0}, 1, right, Physics::unlimited);
    ASSERT_EQ(hits.size(), 2u);
    EXPECT_EQ(hits[0].collider, &farBall);
    EXPECT_EQ(Physics::OverlapSphere({7, 0, 0}, 1), (std::vector<Collider*>{&nearBall, &farBall}));
    near.SetActive(false);
    EXPECT_FALSE(Physics::CheckSphere({8, 0, 0}, 1));
}

TEST_F(PhysicsSceneTest, TemplatesDescribeBodiesOnNamedLayers) {
    TestFolder folder;
    std::filesystem::create_directory(folder.path / "layouts");
    std::ofstream(folder.path / "layouts" / "Bullet.json") << R"({
        "position": [3, 0, 0],
        "children": [{
            "name": "holder",
            "layer": "ColliderDetector",
            "PhysicsBody": {"isContinuous": true, "flyingObject": "Bullet"},
            "SphereCollider": {"isTrigger": true, "center": [0, 1, 0], "radius": 0.2}
        }]
    })";
    Assets::AddFolder(folder.path);
    SceneObject& bullet = Instantiate(*Assets::Load<SceneObject>("Bullet"));
    auto hit = Physics::Raycast({0, 1, 0}, {1, 0, 0}, 10, Layers::Mask({"ColliderDetector"}));
    ASSERT_TRUE(hit);
    EXPECT_NEAR(hit->distance, 2.8f, 1e-3f);
    EXPECT_TRUE(hit->collider->IsTrigger());
    EXPECT_EQ(hit->collider->GetComponent<PhysicsBody>()->flyingObject, &bullet);
}

TEST_F(PhysicsSceneTest, EachAppHasItsOwnPhysics) {
    MakeWall(2);
    App other{{.virtualTime = true}};
    EXPECT_FALSE(Physics::Raycast({0, 0, 0}, {1, 0, 0}, 10));
    App::Scope back(app);
    EXPECT_TRUE(Physics::Raycast({0, 0, 0}, {1, 0, 0}, 10));
}
