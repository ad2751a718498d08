/*
 * Keeps an app's objects in three scenes, of which a load replaces only the active one, and finds
 * them by path, tag or component type. A load fetches first and swaps the scenes later, after the
 * end of a frame. What is to be destroyed waits in the doomed lists until `EndDoomed` runs its
 * hooks, ends its tasks and releases it. An index of components is built at the first search for a
 * type, then kept current as components are added and freed.
 */
#include "engine/core/Scenes.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <algorithm>
#include <fstream>
#include <stdexcept>
#include <unordered_map>
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace engine {

/// What a scene leaves lies between what stays, so it isn't given back by itself. Using it again is quicker: only a
/// process that has grown large gives it back.
static void GiveBackFreedMemory() {
#ifdef __GLIBC__
    // The kernel counts in pages, so the limit is a page count too: 150,000,000 / 4096 gives
    // 36,621. If the file can't be read, `residentPages` stays 0 and nothing is trimmed.
    constexpr std::size_t largePages = 150'000'000 / 4096;
    std::size_t allPages = 0, residentPages = 0;
    std::ifstream("/proc/self/statm") >> allPages >> residentPages;
    if (residentPages > largePages) malloc_trim(0);
#endif
}

struct Scenes::Indices {
    struct Index {
        bool (*matches)(Component&);
        std::vector<Component*> components; // the oldest first
    };
    std::unordered_map<std::type_index, Index> byType;
    /// The indices that each concrete class belongs to, cached when its first component is added.
    std::unordered_map<std::type_index, std::vector<Index*>> ofClass;

    // Whether an index matches depends on the class alone, so one component answers for all of its
    // class. The stored pointers stay valid because an unordered map doesn't move its elements
    // when it grows.
    const std::vector<Index*>& Of(Component& component) {
        auto [entry, isNew] = ofClass.try_emplace(typeid(component));
        if (isNew) {
            for (auto& [type, index] : byType) {
                if (index.matches(component)) entry->second.push_back(&index);
            }
        }
        return entry->second;
    }
};

Scenes::Scenes()
    : active(std::make_unique<Scene>("")), kept(std::make_unique<Scene>("Kept")),
      templates(std::make_unique<Scene>("Templates", true)), indices(std::make_unique<Indices>()) {}
// Clearing here, in the body, lets destroy hooks run while all members still exist.
Scenes::~Scenes() {
    Clear();
}

bool Scenes::SetActive(const std::string& name) {
    return active->Name() == name;
}

std::shared_ptr<SceneLoad> Scenes::Load(std::string name) {
    auto load = std::make_shared<SceneLoad>();
    // The task can be dropped because `Run` holds its own share of `load` and reports success and
    // failure through it.
    Start(Run(std::move(name), load));
    return load;
}

Task<> Scenes::Run(std::string name, std::shared_ptr<SceneLoad> load) {
    constexpr float fetched = 0.9f; // progress of a scene that only waits for its activation
    try {
        if (!source) throw std::runtime_error("no scenes to load from");
        // The reported part is squeezed into the range below 0.9: a part of 0.5 shows as 0.45. Up
        // to the swap, a failure leaves the old scene as it is.
        auto createObjects = co_await source->Prepare(
            name, [load](float part) { load->progress = fetched * std::clamp(part, 0.0f, 1.0f); });
        load->progress = fetched;
        co_await EndOfFrame();
        while (!load->allowActivation) co_await EndOfFrame();
        // The old scene is emptied while it is still the active one, so objects that its hooks
        // create there are destroyed with it. The new scene must be in place before
        // `createObjects` fills it.
        Empty(*active);
        active = std::make_unique<Scene>(name);
        createObjects();
        GiveBackFreedMemory();
        // Set before `finished`, because the tasks that await the load resume inside `Set` and may
        // read the progress.
        load->progress = 1;
        load->finished.Set();
    } catch (...) {
        // This also catches the unwinding after `Scenes` itself was freed, which `TaskState::Fail`
        // turns into a cancellation.
        load->finished.Fail(std::current_exception());
    }
}

void Scenes::Empty(Scene& scene) {
    // `OnDestroyed` may create new objects, so repeat until none is left.
    while (!scene.roots.empty()) {
        for (SceneObject* root : std::vector(scene.roots)) Destroy(root);
        // The roots leave the scene only here; without this call the loop would not end.
        EndDoomed();
    }
}

void Scenes::Clear() {
    Empty(*active);
    Empty(*kept);
    // Hooks of kept objects may have created objects in the active scene, so it is emptied again.
    // Templates go last, as hooks may still copy them.
    Empty(*active);
    Empty(*templates);
}

// For "Menu/Buttons/Play", a root named "Menu" is asked for "Buttons/Play"; without a slash the
// root itself is the result. An inactive match doesn't end the search, so a later root of the same
// name can still be found.
SceneObject* Scenes::FindObject(std::string_view path) const {
    std::size_t slash = path.find('/');
    std::string_view first = path.substr(0, slash);
    for (Scene* scene : {active.get(), kept.get()}) {
        for (SceneObject* root : scene->roots) {
            SceneObject* found = root->Name() == first ? root : nullptr;
            if (found && slash != std::string_view::npos) found = root->Find(path.substr(slash + 1));
            if (found && found->IsActive()) return found;
        }
    }
    return nullptr;
}

std::vector<SceneObject*> Scenes::FindAllWithTag(std::string_view tag) const {
    std::vector<SceneObject*> found;
    for (Scene* scene : {active.get(), kept.get()}) {
        for (SceneObject* root : scene->roots) {
            root->ForEachBelow([&](SceneObject& object) {
                if (object.IsActive() && object.tag == tag) found.push_back(&object);
            });
        }
    }
    return found;
}

void Scenes::NotifyAll(const std::function<void(Component&)>& notify) {
    // Notified components may destroy or add others, so the list is fixed and held beforehand.
    // Each one is asked again before its turn, since an earlier call may have switched it off.
    std::vector<Hold<Component>> components;
    for (Component* component : IndexOf<Component>()) {
        if (component->IsActive()) components.emplace_back(component);
    }
    for (auto& component : components) {
        if (component->IsActive()) component->Call("A notification", notify);
    }
}

const std::vector<Component*>& Scenes::IndexOf(std::type_index type, bool (*matches)(Component&)) {
    auto [known, isNew] = indices->byType.try_emplace(type, Indices::Index{matches, {}});
    Indices::Index& index = known->second;
    if (!isNew) return index.components;
    // The cached lists don't know the new index, so they are dropped and built again when next
    // needed.
    indices->ofClass.clear();
    for (Scene* scene : {active.get(), kept.get()}) {
        for (SceneObject* root : scene->roots) {
            root->ForEachBelow([&](SceneObject& object) {
                for (Component* component : object.components) {
                    if (matches(*component)) index.components.push_back(component);
                }
            });
        }
    }
    // The walk follows the object tree, not age: numbers met as 7, 3, 5 become 3, 5, 7.
    // `RemoveFromIndices` relies on this order for its binary search.
    std::sort(index.components.begin(), index.components.end(),
              [](Component* a, Component* b) { return a->number < b->number; });
    return index.components;
}

void Scenes::AddToIndices(Component& component) {
    // Numbers only grow, so appending keeps each list sorted.
    component.number = ++lastNumber;
    for (Indices::Index* index : indices->Of(component)) index->components.push_back(&component);
}

void Scenes::RemoveFromIndices(Component& component) {
    for (Indices::Index* index : indices->Of(component)) {
        auto& all = index->components;
        auto place = std::lower_bound(all.begin(), all.end(), component.number,
                                      [](Component* other, std::uint64_t number) { return other->number < number; });
        if (place != all.end() && *place == &component) all.erase(place);
    }
}

void Scenes::EndDoomed() {
    while (!doomedObjects.empty() || !doomedComponents.empty()) {
        // The list is taken out first because hooks may doom more objects meanwhile; the outer
        // loop picks those up.
        for (auto& object : std::exchange(doomedObjects, {})) {
            // Ending a parent also marks its children and their components as destroyed, so those
            // that were doomed separately are skipped.
            if (!object->IsDestroyed()) End(*object.Get());
        }
        for (auto& component : std::exchange(doomedComponents, {})) {
            if (!component->IsDestroyed()) End(*component.Get());
        }
    }
}

void Scenes::End(SceneObject& object) {
    std::vector<Hold<Component>> components;
    object.ForEachBelow([&](SceneObject& below) {
        for (Component* component : below.components) components.emplace_back(component);
    });
    // All components are switched off before the first goodbye, while the object is still in its
    // place.
    for (auto& component : components) component->Deactivate();
    for (auto& component : components) component->SayGoodbye();

    std::erase(object.Siblings(), &object);
    // Everything is marked before any task ends, because ending a task runs its coroutine, which
    // may look at other objects below.
    object.ForEachBelow([](SceneObject& below) {
        below.isActive = false;
        below.MarkDestroyed();
        for (Component* component : below.components) component->MarkDestroyed();
    });
    object.ForEachBelow([](SceneObject& below) {
        below.EndTasks();
        // Counts by index because a resumed task may change the list, which would invalidate
        // iterators.
        for (std::size_t i = 0; i < below.components.size(); ++i) below.components[i]->EndTasks();
    });
    Free(object);
}

void Scenes::Free(SceneObject& object) {
    while (!object.children.empty()) {
        SceneObject* child = object.children.back();
        object.children.pop_back();
        Free(*child);
    }
    for (Component* component : std::exchange(object.components, {})) Free(*component);
    object.Release();
}

void Scenes::End(Component& component) {
    component.Deactivate();
    component.SayGoodbye();
    std::erase(component.GetObject().components, &component);
    ++component.GetObject().componentsVersion;
    component.MarkDestroyed();
    component.EndTasks();
    Free(component);
}

void Scenes::Free(Component& component) {
    // Components added while their object was ending were not in the list that `End` made, so they
    // are switched off here.
    component.Deactivate();
    RemoveFromIndices(component);
    component.Release();
}

} // namespace engine
