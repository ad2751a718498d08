#pragma once
#include "engine/core/Destroyable.h"

#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>
#include <vector>

namespace engine {

class SceneObject;
class Transform;

/// A behaviour on a scene object, which owns it. Override the hooks that are needed; only the per-frame hooks that a
/// class overrides cost time. An inactive object gets no frame hooks, but its listeners, tasks and tweens go on.
class Component : public Destroyable {
public:
    Component();
    ~Component() override;

    /// Called when the component is added to an object, even an inactive one, before a template sets its fields.
    virtual void OnAttached() {}
    /// Once, when the object is active for the first time; all fields of a template are set by then.
    virtual void OnCreated() {}
    /// Each time the component becomes active: it is enabled, and its object and all ancestors are active.
    virtual void OnEnabled() {}
    /// Once, before the first frame hook, after `OnCreated` of all objects that were activated with it.
    virtual void OnStarted() {}
    virtual void OnFrame() {}
    virtual void OnPhysicsStep() {}
    virtual void OnLateFrame() {}
    virtual void OnDisabled() {}
    /// Once, at the end of the frame in which it was destroyed, if `OnCreated` has run.
    virtual void OnDestroyed() {}
    virtual void OnAppPaused(bool isPaused) {}
    virtual void OnAppFocused(bool hasFocus) {}
    virtual void OnAppQuit() {}

    SceneObject& GetObject() const { return *object.Get(); }
    Transform& GetTransform() const;
    const std::string& Name() const;

    bool IsEnabled() const { return isEnabled; }
    void SetEnabled(bool enabled);
    /// Whether the component is enabled and its object is active in the hierarchy.
    bool IsActive() const { return isActive; }
    /// Whether `Destroy` was called on the component or its object. It can still be used until the end of the frame.
    bool IsGoing() const;

    // Shortcuts to the object's own searches.
    template <class T>
    T* GetComponent() const;
    template <class T>
    std::vector<T*> GetComponents() const;
    template <class T>
    T* GetInChildren(bool includeInactive = false) const;
    template <class T>
    std::vector<T*> GetAllInChildren(bool includeInactive = false) const;
    template <class T>
    T* GetInParents() const;

protected:
    /// Calls `hook` with this component and logs any exception instead of passing it on.
    template <class Hook>
    void Call(const char* name, Hook&& hook) {
        try {
            std::invoke(hook, *this);
        } catch (const std::exception& error) {
            LogFailure(name, error);
        }
    }

private:
    friend class SceneObject;
    friend class HookList;
    friend class Loop;
    friend class Scenes;
    friend void Destroy(Component* component);

    /// Like `IsActive`, but true already before `OnEnabled`, while the components activated with it run `OnCreated`.
    bool IsSwitchedOn() const;
    void Create();
    void Activate();
    void Deactivate();
    void SayGoodbye();
    /// Calls a hook that a pooled object runs only in its first life; see `OnceInAllLives`.
    void CallOnce(const char* name, void (Component::*hook)());
    void LogFailure(const char* name, const std::exception& error);

    Hold<SceneObject> object;
    std::uint64_t number = 0;                           // a serial number; searches return the oldest component first
    std::array<std::int32_t, 3> hookPlaces{-1, -1, -1}; // indices in the loop's hook lists
    std::uint8_t hooks = 0;                             // which per-frame hooks the class overrides
    bool isEnabled = true;
    bool isActive = false;
    bool wasCreated = false;
    bool wasStarted = false;
    bool isGoing = false; // destroyed, and still readable until the end of the frame
};

/// Which per-frame hooks a class overrides, as bits in the order of the loop's hook lists.
template <class C>
constexpr std::uint8_t HooksOf() {
    using Inherited = void (Component::*)();
    return (std::is_same_v<decltype(&C::OnFrame), Inherited> ? 0 : 1) |
           (std::is_same_v<decltype(&C::OnLateFrame), Inherited> ? 0 : 2) |
           (std::is_same_v<decltype(&C::OnPhysicsStep), Inherited> ? 0 : 4);
}

/// Destroys a component, or an object with its components and descendants. Takes effect at the end of the frame.
void Destroy(Component* component);
void Destroy(SceneObject* object);
template <class T>
void Destroy(const Ref<T>& reference) {
    Destroy(reference.Get());
}

} // namespace engine
