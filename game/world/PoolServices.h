#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <string_view>

namespace engine {
class SceneObject;
}

namespace game {

enum class PoolName { EnemyPool, ProjectilePool, EffectPool, ObjectHolderPool, PropsPool };

/// The scene's pools, one for each kind of object. Each comes with its first object and goes with the scene.
///
///     SceneObject& rock = PoolServices::Spawn(PoolName::PropsPool, model, {.position = {3, 0, 5}});
///     PoolServices::DeSpawn(PoolName::PropsPool, rock);
class PoolServices {
public:
    struct Place {
        glm::vec3 position{0};
        glm::quat rotation{1, 0, 0, 0};
        engine::SceneObject* parent = nullptr; // none: the pool's own object
    };
    /// A copy of the template, in use until it is given back. An effect of particles gives itself back when the last is
    /// gone.
    static engine::SceneObject& Spawn(PoolName pool, const engine::SceneObject& original, const Place& place);
    /// The same for an effect by the name of its template.
    static engine::SceneObject& SpawnEffect(std::string_view name, const Place& place);

    enum class Stranger { IsSwitchedOff, IsDestroyed };
    /// What the pool never lent is a stranger to it.
    static void DeSpawn(PoolName pool, engine::SceneObject& object, Stranger stranger = Stranger::IsSwitchedOff);
    /// Takes an effect off a projectile that goes back to its pool. It stays with the pool, which takes it back if the
    /// effect is its own.
    static void DespawnEffectManual(engine::SceneObject& effect);

    /// Holds what the pool has to lend.
    static engine::SceneObject& PoolObject(PoolName pool);
};

} // namespace game
