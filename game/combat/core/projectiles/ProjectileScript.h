#pragma once
#include "engine/core/Destroyable.h"
#include "game/content/Scripts.h"

#include <glm/vec3.hpp>
#include <memory>
#include <string_view>

namespace game {

class SpellProjectile;
enum class SpellProjectileFlyType;

/// Steers one projectile for one flight. The projectile owns it; a spell that needs it looks it up each time:
///
///     if (auto* orbit = dynamic_cast<OrbitProjectile*>(projectile.ProjectileScript())) orbit->SetOrbitRadius(2);
class ProjectileScript {
public:
    explicit ProjectileScript(SpellProjectile& projectile);
    virtual ~ProjectileScript() = default;

    engine::Ref<SpellProjectile> Projectile;
    bool Enabled = true; // false freezes the flight

    virtual void OnUpdate(float deltaTime) {
        if (Enabled && Projectile) Fly(*Projectile, deltaTime);
    }
    virtual void OnFixedUpdate(float stepTime) {}
    virtual void OnProjectileSetDie() {}

protected:
    /// One frame of an enabled script.
    virtual void Fly(SpellProjectile& projectile, float deltaTime) {}

    bool HasReached(const glm::vec3& point) const;
    /// One frame's step towards the goal; a step that would pass the goal ends on it. Returns the direction.
    glm::vec3 StepTowards(const glm::vec3& goal, float deltaTime);
    /// Turns the projectile to that yaw, if its row asks for that.
    void FaceYaw(float degrees);
    /// Tells the spell that the flight is over. The spell may send the projectile back to its pool.
    void ReportArrival(bool isInterrupted);
    /// Reports the arrival and lets the projectile die.
    void Arrive(bool isInterrupted);
};

/// Makes flight scripts. Those that rows name are added in `ProjectileScriptClasses.cpp`.
class ProjectileCreator {
public:
    template <class Script>
    static void Add() {
        Scripts::Add<Script>();
    }

    /// Throws `std::invalid_argument` for a name that wasn't added.
    static std::shared_ptr<ProjectileScript> CreateProjectileScript(std::string_view className,
                                                                    SpellProjectile& projectile);
    /// None for combined flags and for fly types that have no script.
    static std::shared_ptr<ProjectileScript> CreateDefaultScript(SpellProjectileFlyType flyType,
                                                                 SpellProjectile& projectile);

private:
    using Scripts = ScriptRegistry<ScriptKind::Projectile, ProjectileScript, SpellProjectile&>;
};

} // namespace game
