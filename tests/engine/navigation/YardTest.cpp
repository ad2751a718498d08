#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/navigation/NavigationSurface.h"
#include "engine/physics/CharacterMover.h"
#include "engine/physics/CollisionListener.h"
#include "engine/physics/PhysicsBody.h"
#include "engine/physics/PhysicsScene.h"
#include "engine/physics/Separation.h"

#include <random>

using namespace engine;

namespace {

/// Flies on and bounces off every wall.
class BouncingShot : public Component, public CollisionListener {
public:
    void OnPhysicsStep() override { GetTransform().SetPosition(GetTransform().Position() + velocity * Time::Delta()); }
    void OnCollisionEnter(const Contact& contact) override {
        velocity = glm::reflect(velocity, contact.normal);
        ++bounces;
    }
    glm::vec3 velocity{0};
    int bounces = 0;
};

/// A walled yard with blocks, a hero who runs about at random, 20 chasers and 10 bouncing shots.
class Yard {
public:
    explicit Yard(unsigned seed) : random(seed) {
        AddSolid({0, -0.5f, 0}, {24, 1, 24}, 0);
        for (int side = 0; side < 4; ++side) {
            glm::vec3 middle = glm::angleAxis(glm::radians(90.0f * side), glm::vec3(0, 1, 0)) * glm::vec3(0, 1, 11.5f);
            AddSolid(middle, {24, 2, 1}, 90 * side);
        }
        for (int i = 0; i < 12; ++i) {
            glm::vec3 place{Between(4, 9) * (i % 2 ? 1 : -1), 1, Between(-9, 9)};
            AddSolid(place, {Between(0.5f, 2), 2, Between(0.5f, 2)}, Between(0, 90));
        }
        hero = &Add("hero", {0, 0, 0}).AddComponent<CharacterMover>();
        hero->SetCenter({0, 1, 0});
        for (int i = 0; i < 20; ++i) {
            chasers.push_back(&Add("chaser", {Between(-2, 2), 0, Between(-9, 9)}).AddComponent<NavigationAgent>());
            chasers.back()->stoppingDistance = 1;
        }
        for (int i = 0; i < 10; ++i) {
            SceneObject& shot = Add("shot", {0, 1, Between(-9, 9)});
            shot.AddComponent<PhysicsBody>().SetContinuous(true);
            shot.AddComponent<SphereCollider>().SetRadius(0.1f);
            shots.push_back(&shot.AddComponent<BouncingShot>());
            float heading = Between(0, 6.28f);
            shots.back()->velocity = {20 * std::sin(heading), 0, 20 * std::cos(heading)};
            shot.SetLayer(shotLayer);
        }
        LayerMatrix& layers = physicsScene->World().layers;
        layers.Set(shotLayer, shotLayer, false);
        layers.Set(shotLayer, heroLayer, false);
        hero->GetObject().SetLayer(heroLayer);
        SceneObject::Create("surface").AddComponent<NavigationSurface>().Build();
    }

    void Frame() {
        if (Between(0, 1) < 0.02f) direction = {Between(-1, 1), 0, Between(-1, 1)};
        hero->Move(direction * 0.15f);
        for (NavigationAgent* chaser : chasers) chaser->SetDestination(hero->GetTransform().Position());
        app.GetLoop().RunFrame(1.0 / 60);
    }

    /// How deep anything stands in a wall or block.
    float Deepest() const {
        float nearest = 1;
        auto look = [&](const PlacedShape& shape) {
            for (const PlacedShape& solid : solids) nearest = std::min(nearest, FindSeparation(shape, solid).distance);
        };
        look(hero->Placed());
        for (NavigationAgent* chaser : chasers) {
            glm::vec3 middle = chaser->GetTransform().Position() + glm::vec3(0, 1, 0);
            look({CollisionShape::Sphere(chaser->radius), middle, {1, 0, 0, 0}});
        }
        for (BouncingShot* shot : shots) look(shot->GetComponent<Collider>()->Placed());
        return -nearest;
    }

    std::vector<glm::vec3> Places() const {
        std::vector<glm::vec3> places{hero->GetTransform().Position()};
        for (NavigationAgent* chaser : chasers) places.push_back(chaser->GetTransform().Position());
        for (BouncingShot* shot : shots) places.push_back(shot->GetTransform().Position());
        return places;
    }

    int Bounces() const {
        int bounces = 0;
        for (BouncingShot* shot : shots) bounces += shot->bounces;
        return bounces;
    }

private:
    static constexpr int heroLayer = 1;
    static constexpr int shotLayer = 2;

    SceneObject& Add(const char* name, glm::vec3 position) {
        SceneObject& object = SceneObject::Create(name);
        object.GetTransform().SetPosition(position);
        return object;
    }

    void AddSolid(glm::vec3 position, glm::vec3 size, float yaw) {
        SceneObject& object = Add("solid", position);
        object.GetTransform().SetRotation(glm::angleAxis(glm::radians(yaw), glm::vec3(0, 1, 0)));
        auto& collider = object.AddComponent<BoxCollider>();
        collider.SetSize(size);
        solids.push_back(collider.Placed());
    }

    float Between(float low, float high) { return std::uniform_real_distribution<float>(low, high)(random); }

    App app{{.virtualTime = true}};
    std::mt19937 random;
    glm::vec3 direction{0};
    CharacterMover* hero;
    std::vector<NavigationAgent*> chasers;
    std::vector<BouncingShot*> shots;
    std::vector<PlacedShape> solids;
};

} // namespace

TEST(Yard, RunsTheSameEachTimeWithNobodyInAWall) {
    std::vector<glm::vec3> lastPlaces;
    for (int run = 0; run < 2; ++run) {
        Yard yard(11);
        for (int frame = 0; frame < 3000; ++frame) {
            yard.Frame();
            ASSERT_LT(yard.Deepest(), 0.03f) << "frame " << frame;
        }
        EXPECT_GT(yard.Bounces(), 100);
        if (run > 0) EXPECT_EQ(yard.Places(), lastPlaces);
        lastPlaces = yard.Places();
    }
}
