/*
 * Lends copies of scene objects and takes them back for reuse. A `PoolName` leads to a
 * `SpawnPool`, made at first need, which keeps one `Pool` for each template. A loan remembers the
 * pool an object came from, so the object alone is enough to return it. Objects from the effect
 * pool that carry a particle system are also returned by a task once their particles have died.
 */
#include "game/world/PoolServices.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/Pool.h"
#include "engine/core/Task.h"
#include "engine/effects/ParticleSystem.h"

using namespace engine;

namespace game {
namespace {

// Indexed by the value of `PoolName`, so the order has to follow that enum.
constexpr const char* names[]{"EnemyPool", "ProjectilePool", "EffectPool", "ObjectHolderPool", "PropsPool"};

/// Lends copies of any number of templates.
class SpawnPool : public Component {
public:
    void OnCreated() override {
        nursery = &SceneObject::Create("Nursery", {.parent = &GetObject(), .isActive = false});
    }

    SceneObject& Spawn(const SceneObject& original, const PoolServices::Place& place) {
        Pool& pool = PoolOf(original);
        SceneObject& object = pool.Take(place.parent ? place.parent : &GetObject());
        // Placed before it is activated, so that it begins at its new pose and not at the last
        // borrower's.
        object.GetTransform().SetPose(place.position, place.rotation);
        object.SetActive(true);
        // Assignment also replaces a stale loan left at the same address by a destroyed object.
        lent[&object] = {&object, &pool};
        return object;
    }

    bool Despawn(SceneObject& object) {
        auto found = lent.find(&object);
        if (found == lent.end()) return false;
        // Copied, because erasing the entry would leave `found` dangling.
        Loan loan = found->second;
        lent.erase(found);
        if (loan.object != &object) return false; // another one that lies where a destroyed one lay
        // Taken from the borrower's parent, so that it doesn't perish with it while it waits for
        // reuse.
        object.SetParent(&GetObject());
        loan.pool->GiveBack(object);
        return true;
    }

    Task<> DespawnAfter(Ref<ParticleSystem> effect) {
        // The reference is tested first: an effect destroyed during the wait ends it and is not
        // returned.
        co_await Until([effect] { return !effect || !effect->IsAlive(); });
        if (effect) Despawn(effect->GetObject());
    }

private:
    struct Loan {
        Ref<SceneObject> object;
        Pool* pool = nullptr;
    };

    Pool& PoolOf(const SceneObject& original) {
        // The pool makes copies later through this captured reference, so the template has to
        // outlive it.
        auto make = [this, &original](SceneObject* parent) -> SceneObject& {
            SceneObject& copy = Instantiate(original, nursery.Get()); // where it can't begin before it is placed
            copy.SetActive(false);
            copy.SetParent(parent, false);
            return copy;
        };
        // Builds a pool just for a new template. Elements of an `unordered_map` stay in place as
        // it grows, so the pointers in `Loan` remain valid.
        return pools.try_emplace(&original, make).first->second;
    }

    Ref<SceneObject> nursery;
    std::unordered_map<const SceneObject*, Pool> pools; // by template
    std::unordered_map<const SceneObject*, Loan> lent;
};

PerApp<std::array<Ref<SpawnPool>, std::size(names)>> pools;

SpawnPool& PoolOf(PoolName name) {
    auto index = static_cast<std::size_t>(name);
    Ref<SpawnPool>& pool = pools->at(index);
    // A reference that has gone empty, as when the pool's object was destroyed, leads to a new
    // pool.
    if (!pool) pool = &SceneObject::Create(names[index]).AddComponent<SpawnPool>();
    return *pool;
}

} // namespace

SceneObject& PoolServices::Spawn(PoolName pool, const SceneObject& original, const Place& place) {
    SceneObject& object = PoolOf(pool).Spawn(original, place);
    auto* particles = pool == PoolName::EffectPool ? object.GetComponent<ParticleSystem>() : nullptr;
    if (particles) Start(PoolOf(pool).DespawnAfter(particles));
    return object;
}

SceneObject& PoolServices::SpawnEffect(std::string_view name, const Place& place) {
    return Spawn(PoolName::EffectPool, *Assets::Load<SceneObject>(name), place);
}

// An object without a valid loan here can't be reused, so `stranger` decides whether it is
// destroyed or merely hidden.
void PoolServices::DeSpawn(PoolName pool, SceneObject& object, Stranger stranger) {
    if (PoolOf(pool).Despawn(object)) return;
    if (stranger == Stranger::IsDestroyed) return Destroy(&object);
    object.SetActive(false);
}

void PoolServices::DespawnEffectManual(SceneObject& effect) {
    SpawnPool& pool = PoolOf(PoolName::ProjectilePool);
    effect.SetParent(&pool.GetObject());
    pool.Despawn(effect);
}

SceneObject& PoolServices::PoolObject(PoolName pool) {
    return PoolOf(pool).GetObject();
}

} // namespace game
