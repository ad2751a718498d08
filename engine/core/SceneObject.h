#pragma once
#include "engine/core/Component.h"
#include "engine/core/ComponentCast.h"
#include "engine/core/Destroyable.h"
#include "engine/core/Transform.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Scene;
class UiRect;

/// A node of a scene: a name, a place in the world, components that give it behaviour, and children in order.
/// Owned by its parent or, at the top, by its scene.
class SceneObject final : public Destroyable {
public:
    struct Options {
        SceneObject* parent = nullptr; // none: a root object of the active scene
        bool isActive = true;          // make it inactive to set its components up before they are created
        Scene* scene = nullptr;        // of a root object; none: the active scene
    };
    static SceneObject& Create(std::string name);
    static SceneObject& Create(std::string name, Options options);

    const std::string& Name() const { return name; }
    void SetName(std::string newName) { name = std::move(newName); }
    std::string tag;
    /// The layer selects the colliders, lights and cameras that affect the object.
    int Layer() const { return layer; }
    void SetLayer(int newLayer);
    /// The rectangle of an object on a screen; none for objects of the world.
    UiRect* rect = nullptr;

    Transform& GetTransform() { return transform; }
    const Transform& GetTransform() const { return transform; }

    // Tree
    SceneObject* Parent() const { return parent; }
    Scene* GetScene() const { return scene; }
    const std::vector<SceneObject*>& Children() const { return children; }
    /// Keeps the world position and rotation, or with `keepWorldPlace` false the local ones.
    void SetParent(SceneObject* newParent, bool keepWorldPlace = true);
    int SiblingIndex() const;
    /// Moves the object among its siblings; a negative index counts from the end (-1 is last).
    void SetSiblingIndex(int index);
    /// A child by name, or by a path of names with slashes, active or not.
    SceneObject* Find(std::string_view path) const;
    bool IsBelow(const SceneObject& other) const;
    /// Makes the tree that this object belongs to survive scene loads.
    void KeepAcrossScenes();

    // Activation
    bool IsActiveSelf() const { return isActiveSelf; }
    bool IsActive() const { return isActive; }
    void SetActive(bool active);
    /// Activates several objects together: all are active before the first `OnCreated` runs.
    static void Activate(const std::vector<SceneObject*>& objects);

    // Components, in the order in which they were added
    template <class C>
    C& AddComponent() {
        auto* component = new C;
        Attach(*component, HooksOf<C>());
        return *component;
    }
    /// For components made by name: `hooks` is `HooksOf<C>()`.
    void Attach(Component& component, std::uint8_t hooks);

    template <class T>
    T* GetComponent() const;
    template <class T>
    T& GetOrAddComponent() {
        T* found = GetComponent<T>();
        return found ? *found : AddComponent<T>();
    }
    template <class T>
    std::vector<T*> GetComponents() const;
    template <class T>
    T* GetInChildren(bool includeInactive = false) const;
    template <class T>
    std::vector<T*> GetAllInChildren(bool includeInactive = false) const;
    template <class T>
    T* GetInParents() const;
    const std::vector<Component*>& Components() const { return components; }
    /// Changes whenever a component is added or removed, so that cached searches can be invalidated.
    std::uint32_t ComponentsVersion() const { return componentsVersion; }

    /// Calls `visit` for this object and everything below it, parents first.
    template <class Visit>
    void ForEachBelow(Visit&& visit) {
        visit(*this);
        for (std::size_t i = 0; i < children.size(); ++i) children[i]->ForEachBelow(visit);
    }

    /// Whether `Destroy` was called on the object or an ancestor. It can still be used until the end of the frame.
    bool IsGoing() const;
    /// For pools: ends the references, tasks and tweens of the object, its components and its descendants.
    void BeginNewLifeBelow();

private:
    friend class Component;
    friend class Scenes;
    friend class Scene;
    friend void Destroy(SceneObject* object);

    SceneObject(std::string name, Scene& scene) : name(std::move(name)), scene(&scene) {}
    ~SceneObject() override = default;

    std::vector<SceneObject*>& Siblings() const;
    void SetScene(Scene& newScene);
    void UpdateActive();
    void SpreadActive(std::vector<Hold<Component>>& changed);
    static void CreateAndActivate(const std::vector<Hold<Component>>& components);

    std::string name;
    Transform transform{*this};
    Scene* scene;
    SceneObject* parent = nullptr;
    std::vector<SceneObject*> children;
    std::vector<Component*> components;
    std::uint32_t componentsVersion = 0;
    int layer = 0;
    bool isActiveSelf = false;
    bool isActive = false;
    bool isGoing = false; // destroyed, and still readable until the end of the frame
};

template <class T>
T* SceneObject::GetComponent() const {
    for (Component* component : components) {
        if (auto* found = ComponentCast<T>(*component)) return found;
    }
    return nullptr;
}
template <class T>
std::vector<T*> SceneObject::GetComponents() const {
    std::vector<T*> all;
    for (Component* component : components) {
        if (auto* found = ComponentCast<T>(*component)) all.push_back(found);
    }
    return all;
}
template <class T>
T* SceneObject::GetInChildren(bool includeInactive) const {
    if (!isActive && !includeInactive) return nullptr;
    if (T* found = GetComponent<T>()) return found;
    for (SceneObject* child : children) {
        if (T* found = child->GetInChildren<T>(includeInactive)) return found;
    }
    return nullptr;
}
template <class T>
std::vector<T*> SceneObject::GetAllInChildren(bool includeInactive) const {
    if (!isActive && !includeInactive) return {};
    std::vector<T*> all = GetComponents<T>();
    for (SceneObject* child : children) {
        auto below = child->GetAllInChildren<T>(includeInactive);
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}
template <class T>
T* SceneObject::GetInParents() const {
    for (const SceneObject* object = this; object; object = object->parent) {
        if (T* found = object->GetComponent<T>()) return found;
    }
    return nullptr;
}

template <class T>
T* Component::GetComponent() const {
    return GetObject().GetComponent<T>();
}
template <class T>
std::vector<T*> Component::GetComponents() const {
    return GetObject().GetComponents<T>();
}
template <class T>
T* Component::GetInChildren(bool includeInactive) const {
    return GetObject().GetInChildren<T>(includeInactive);
}
template <class T>
std::vector<T*> Component::GetAllInChildren(bool includeInactive) const {
    return GetObject().GetAllInChildren<T>(includeInactive);
}
template <class T>
T* Component::GetInParents() const {
    return GetObject().GetInParents<T>();
}

} // namespace engine
