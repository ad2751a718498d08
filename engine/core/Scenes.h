#pragma once
#include "engine/core/App.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"

#include <functional>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

namespace engine {

/// Owns root objects; its name is that of its template.
class Scene {
public:
    explicit Scene(std::string name, bool isDormant = false) : name(std::move(name)), isDormant(isDormant) {}
    Scene(const Scene&) = delete;

    const std::string& Name() const { return name; }
    const std::vector<SceneObject*>& Roots() const { return roots; }
    /// Objects of a dormant scene are never active and never found by a search.
    bool IsDormant() const { return isDormant; }

private:
    friend class SceneObject;
    friend class Scenes;
    std::string name;
    bool isDormant;
    std::vector<SceneObject*> roots;
};

/// A scene load under way. Progress runs to 0.9 while the scene is fetched and reaches 1 when its objects exist.
class SceneLoad {
public:
    float Progress() const { return progress; }
    bool IsDone() const { return finished.IsSet(); }
    /// While false, the load stops at 0.9 and the old scene stays.
    bool allowActivation = true;
    /// Completes when the load is done; fails when the scene can't be loaded.
    Task<> Finished() const { return finished.Result(); }

private:
    friend class Scenes;
    float progress = 0;
    Completion<> finished;
};

/// Creates the objects of a scene, given its name.
class SceneSource : public Watched {
public:
    virtual ~SceneSource() = default;
    /// Fetches what the scene needs and returns the step that creates its objects in the active scene.
    /// Fails when there is no such scene.
    virtual Task<std::function<void()>> Prepare(std::string name, std::function<void(float)> reportProgress) = 0;
};

/// The loaded scenes of one app, and an index of their components by type.
class Scenes : public Watched {
public:
    Scenes();
    ~Scenes();

    Scene& Active() { return *active; }
    /// Holds the objects that survive scene loads.
    Scene& Kept() { return *kept; }
    /// Holds the templates that objects are copied from. They survive scene loads, too.
    Scene& Templates() { return *templates; }
    /// Makes the loaded scene of this name the home of new root objects; false when there is no such scene.
    bool SetActive(const std::string& name);

    void SetSource(std::unique_ptr<SceneSource> newSource) { source = std::move(newSource); }
    /// Replaces all objects but those that survive scene loads. The old objects are destroyed first.
    std::shared_ptr<SceneLoad> Load(std::string name);
    /// Destroys all objects at once, as at the end of the program.
    void Clear();

    /// All active components of a class or interface in the loaded scenes, the oldest first. Components that are
    /// activated together can find each other in `OnCreated`.
    template <class T>
    std::vector<T*> FindAll(bool includeInactive = false) {
        std::vector<T*> found;
        found.reserve(IndexOf<T>().size());
        ForEach<T>([&](T& component) { found.push_back(&component); }, includeInactive);
        return found;
    }
    /// Like `FindAll` without allocating. `visit` must not add components of this type.
    template <class T, class Visit>
    void ForEach(Visit&& visit, bool includeInactive = false) {
        for (Component* component : IndexOf<T>()) {
            if (includeInactive || component->IsSwitchedOn()) visit(dynamic_cast<T&>(*component));
        }
    }
    template <class T>
    T* FindFirst(bool includeInactive = false) {
        for (Component* component : IndexOf<T>()) {
            if (includeInactive || component->IsSwitchedOn()) return dynamic_cast<T*>(component);
        }
        return nullptr;
    }
    /// An active object by name, or by a path whose first name is that of a root object.
    SceneObject* FindObject(std::string_view path) const;
    /// The active objects with this tag, parents before their children. Searches all objects, so keep the result.
    std::vector<SceneObject*> FindAllWithTag(std::string_view tag) const;

    /// Calls `notify` for every active component, e.g. when the app is paused or quits.
    void NotifyAll(const std::function<void(Component&)>& notify);

private:
    friend class SceneObject;
    friend class Component;
    friend class Loop;
    friend void Destroy(Component* component);
    friend void Destroy(SceneObject* object);

    /// A list of components for each type that has been searched for.
    struct Indices;
    template <class T>
    const std::vector<Component*>& IndexOf() {
        return IndexOf(typeid(T), [](Component& component) { return dynamic_cast<T*>(&component) != nullptr; });
    }
    const std::vector<Component*>& IndexOf(std::type_index type, bool (*matches)(Component&));
    void AddToIndices(Component& component);
    void RemoveFromIndices(Component& component);

    Task<> Run(std::string name, std::shared_ptr<SceneLoad> load);
    void Empty(Scene& scene);
    /// Removes what was passed to `Destroy` during the frame, including what its hooks destroy in turn.
    void EndDoomed();
    void End(SceneObject& object);
    void End(Component& component);
    void Free(SceneObject& object);
    void Free(Component& component);

    std::unique_ptr<Scene> active, kept, templates;
    std::unique_ptr<SceneSource> source;
    std::unique_ptr<Indices> indices;
    std::uint64_t lastNumber = 0;
    std::vector<Hold<SceneObject>> doomedObjects;
    std::vector<Hold<Component>> doomedComponents;
};

template <class T>
T* FindFirst(bool includeInactive = false) {
    return App::Current().GetScenes().FindFirst<T>(includeInactive);
}
template <class T>
std::vector<T*> FindAll(bool includeInactive = false) {
    return App::Current().GetScenes().FindAll<T>(includeInactive);
}
template <class T, class Visit>
void ForEach(Visit&& visit) {
    App::Current().GetScenes().ForEach<T>(visit);
}
inline std::vector<SceneObject*> FindAllWithTag(std::string_view tag) {
    return App::Current().GetScenes().FindAllWithTag(tag);
}
/// The first active object with this tag, or null.
inline SceneObject* FindWithTag(std::string_view tag) {
    std::vector<SceneObject*> found = FindAllWithTag(tag);
    return found.empty() ? nullptr : found.front();
}

} // namespace engine
