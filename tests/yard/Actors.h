#pragma once
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/physics/CollisionListener.h"
#include "engine/trees/Shared.h"
#include "engine/trees/TreeTask.h"

namespace engine {
class Image;
class Joystick;
} // namespace engine

namespace yard {

/// Somebody who can be hurt: flashes, falls and gets up elsewhere.
class Body : public engine::Component {
public:
    int health = 3;
    int fullHealth = 3;
    engine::Ref<engine::Image> bar; // above its head
    engine::Event<Body&> onFallen;

    bool IsAlive() const { return health > 0; }
    void TakeHit(int damage);
    void GetUp(const glm::vec3& place);
    void OnLateFrame() override;

private:
    void ShowHealth();
    engine::Task<> Flash();
};

/// A shot that bounces off walls once and hurts the first chaser it meets.
class Bullet : public engine::Component, public engine::CollisionListener {
public:
    engine::Event<Bullet&, const glm::vec3&> onSpent; // with the direction away from what it hit

    void Fly(const glm::vec3& muzzle, const glm::vec3& direction);
    void OnFrame() override;
    void OnCollisionEnter(const engine::Contact& contact) override;

private:
    void Turn(const glm::vec3& newDirection);
    glm::vec3 direction{0};
    int bounces = 0;
    float timeLeft = 0;
};

/// The player: walks where the stick points and shoots where the second one does, or else at the nearest chaser.
class Hero : public engine::Component {
public:
    engine::Ref<engine::Joystick> stick, aimStick;
    engine::Event<const glm::vec3&, const glm::vec3&> onShoot; // muzzle and direction

    void OnFrame() override;

private:
    void Walk();
    void Shoot();
    glm::vec3 Aim() const; // zero when there is nothing to shoot at
    float reloading = 0;
};

/// Comes for the hero, led by its behaviour tree.
class Chaser : public engine::Component {
public:
    void OnStarted() override;
    engine::Ref<Hero> prey;
    float DistanceToPrey() const;
};

/// Opens when enough chasers have fallen, and says who stands in it.
class Gate : public engine::Component, public engine::CollisionListener {
public:
    engine::Ref<engine::SceneObject> door;
    bool isHeroInside = false;

    void Open();
    bool IsOpen() const { return isOpen; }
    void OnFrame() override;
    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerExit(engine::Collider& other) override;

private:
    bool isOpen = false;
    float lowered = 0; // share of the door that is in the ground
};

/// Whether the hero is within reach.
class PreyIsNear : public engine::TreeCondition {
public:
    engine::Shared<float> distance = 1;
    REFLECT(PreyIsNear, distance)
    engine::TreeResult OnTick() override;
};

/// Walks after the hero.
class Chase : public engine::TreeAction {
public:
    REFLECT(Chase)
    engine::TreeResult OnTick() override;
    void OnEnd() override;
};

/// Strikes once; hurts if the hero is still there when the blow lands.
class Bite : public engine::TreeAction {
public:
    engine::Shared<float> windUp = 0.3f;
    REFLECT(Bite, windUp)
    void OnStart() override;
    engine::TreeResult OnTick() override;

private:
    float left = 0;
};

} // namespace yard
