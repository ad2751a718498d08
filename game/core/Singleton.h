#pragma once
#include "engine/core/App.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/core/TypeName.h"

namespace game {

/// What happens when a second component of a class that has one instance is created.
enum class SecondInstance {
    IsIgnored,    // stays, without being the instance
    TakesOver,    // and the first one stays
    IsDestroyed,  // with its object
    DestroysOlder // takes over once they are gone
};

/// Base of components of which one is found by `Instance`. The classes below say how they treat a second one.
template <class T, SecondInstance rule>
class SingleInstance : public engine::Component {
public:
    /// The registered one, else the first active one in the loaded scenes, else a new one on an object named after it.
    static T& Instance() {
        if (!TryInstance()) *instance = &engine::SceneObject::Create(engine::TypeName<T>()).template AddComponent<T>();
        return **instance;
    }
    /// Like `Instance`, but null instead of a new one. Use it wherever a scene may be in its teardown: in `OnDisabled`,
    /// `OnDestroyed`, destructors and the clean-up of a cancelled task.
    static T* TryInstance() {
        engine::Ref<T>& found = *instance;
        if (!found) found = engine::FindFirst<T>();
        return found.Get();
    }

    /// A class that overrides this calls it first.
    void OnCreated() override {
        constexpr bool survivesScenes = rule == SecondInstance::IsDestroyed || rule == SecondInstance::DestroysOlder;
        T* self = static_cast<T*>(this);
        if (rule == SecondInstance::IsDestroyed && *instance && *instance != self) return Destroy(&GetObject());
        if (survivesScenes) GetObject().KeepAcrossScenes();
        if (rule == SecondInstance::DestroysOlder) {
            for (T* other : engine::FindAll<T>(true)) {
                if (other->InitializationTime < InitializationTime) Destroy(&other->GetObject());
            }
        }
        if (rule == SecondInstance::TakesOver || !*instance) *instance = self;
    }

private:
    double InitializationTime = engine::Time::Now();
    inline static const engine::PerApp<engine::Ref<T>> instance;
};

namespace core {
template <class T>
using Singleton = SingleInstance<T, SecondInstance::IsIgnored>;
} // namespace core

namespace helper {
template <class T>
using Singleton = SingleInstance<T, SecondInstance::TakesOver>;
/// Survives scene loads.
template <class T>
using PersistentSingleton = SingleInstance<T, SecondInstance::IsDestroyed>;
/// Survives scene loads until a newer one comes.
template <class T>
using PersistentHumbleSingleton = SingleInstance<T, SecondInstance::DestroysOlder>;
} // namespace helper

} // namespace game
