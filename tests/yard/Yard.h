#pragma once
#include "tests/yard/Actors.h"

#include "engine/animation/AnimatorController.h"
#include "engine/core/Pool.h"
#include "engine/core/Task.h"
#include "engine/draw/Color.h"
#include "engine/trees/TreeAsset.h"

#include <string>
#include <vector>

namespace yard {

/// A level to try the engine in: a hero with a gun among walls, twenty chasers, a pit and a gate. Not part of the game.
///
///     SceneObject::Create("Yard").AddComponent<Yard>();
class Yard : public engine::Component {
public:
    void OnCreated() override;

    Hero& GetHero() { return *hero; }
    Gate& GetGate() { return *gate; }
    const std::vector<Body*>& Chasers() const { return chasers; }
    int Fallen() const { return fallen; }

    /// Where everything is and how it is doing, as one text: two equal runs give the same.
    std::string State() const;
    /// Names of those who stand in a wall.
    std::string Stuck() const;

private:
    engine::SceneObject& Place(std::string name, const glm::vec3& at, float yaw = 0);
    void BuildLevel();
    void BuildWall(const glm::vec3& middle, const glm::vec3& size);
    void BuildPit(const glm::vec3& middle, const glm::vec3& size);
    void BuildGate(const glm::vec3& middle);
    void BuildHero();
    void BuildChaser(int number);
    void BuildScreen();
    engine::SceneObject& BuildFigure(std::string name, const std::string& model, const glm::vec3& at,
                                     const engine::Color& ring);
    engine::Image& BuildBar(engine::SceneObject& owner, std::string style);
    engine::SceneObject& MakeBullet(engine::SceneObject* parent);
    engine::SceneObject& MakeSparks(engine::SceneObject* parent);

    void Shoot(const glm::vec3& muzzle, const glm::vec3& direction);
    void EndBullet(Bullet& bullet, const glm::vec3& away);
    engine::Task<> Sparkle(glm::vec3 place, glm::vec3 away);
    void CountFallen(Body& body);
    engine::Task<> Replace(engine::Ref<Body> body);
    glm::vec3 FreePlace() const;

    engine::Ref<engine::AnimatorController> animations;
    engine::TreeAsset chaserTree;
    engine::Pool bullets{[this](engine::SceneObject* parent) -> engine::SceneObject& { return MakeBullet(parent); }};
    engine::Pool sparks{[this](engine::SceneObject* parent) -> engine::SceneObject& { return MakeSparks(parent); }};
    Hero* hero = nullptr; // goes with the same scene, as the others do
    Gate* gate = nullptr;
    std::vector<Body*> chasers;
    int fallen = 0;
};

} // namespace yard
