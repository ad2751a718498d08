/*
 * Keeps the tree of scene objects and turns changes of parent or active flag into calls on
 * components. An object stands in one sibling list, its parent's children or its scene's roots,
 * and moves between them with its whole subtree. Changes of activity run in two passes:
 * SpreadActive first updates the flags of the subtree and collects the affected components, and
 * only then do their hooks run, so that hooks see the final flags.
 */
#include "engine/core/SceneObject.h"

#include "engine/core/App.h"
#include "engine/core/Scenes.h"

#include <algorithm>

namespace engine {

SceneObject& SceneObject::Create(std::string name) {
    return Create(std::move(name), {});
}

SceneObject& SceneObject::Create(std::string name, Options options) {
    // The parent's scene wins over the scene option, so a child starts in the same scene as its
    // parent.
    Scene& scene = options.parent  ? *options.parent->scene
                   : options.scene ? *options.scene
                                   : App::Current().GetScenes().Active();
    auto* object = new SceneObject(std::move(name), scene);
    object->parent = options.parent;
    object->Siblings().push_back(object);
    object->SetActive(options.isActive);
    return *object;
}

std::vector<SceneObject*>& SceneObject::Siblings() const {
    return parent ? parent->children : scene->roots;
}

void SceneObject::SetParent(SceneObject* newParent, bool keepWorldPlace) {
    // Going below itself or a descendant would close a loop in the tree, so such a request is
    // ignored, as is the current parent.
    if (newParent == parent || newParent == this || (newParent && newParent->IsBelow(*this))) return;
    // Read while the old parent still applies, to be restored after the move.
    glm::vec3 position = transform.Position();
    glm::quat rotation = transform.Rotation();
    // Siblings() depends on the parent and the scene, so the object leaves the old list before
    // either changes and joins the new one after both are set.
    std::erase(Siblings(), this);
    parent = newParent;
    if (newParent) SetScene(*newParent->scene);
    Siblings().push_back(this);
    transform.Changed();
    ForEachBelow([](SceneObject& object) { object.transform.TellOfNewParents(); });
    if (keepWorldPlace) transform.SetPose(position, rotation);
    UpdateActive();
}

void SceneObject::SetScene(Scene& newScene) {
    ForEachBelow([&](SceneObject& object) { object.scene = &newScene; });
}

void SceneObject::KeepAcrossScenes() {
    // Only whole trees move to the kept scene, so a call on a child takes its root along.
    SceneObject* root = this;
    while (root->parent) root = root->parent;
    Scene& kept = App::Current().GetScenes().Kept();
    if (root->scene == &kept) return;
    std::erase(root->scene->roots, root);
    root->SetScene(kept);
    kept.roots.push_back(root);
}

void SceneObject::SetLayer(int newLayer) {
    if (newLayer == layer) return;
    layer = newLayer;
    transform.TellWatchers();
}

int SceneObject::SiblingIndex() const {
    auto& siblings = Siblings();
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    auto& siblings = Siblings();
    std::erase(siblings, this);
    int count = static_cast<int>(siblings.size());
    // The object is already out of the list, so with 3 others -1 gives 3 (last), -2 gives 2, and 9
    // is cut to 3.
    int place = std::clamp(index < 0 ? count + 1 + index : index, 0, count);
    siblings.insert(siblings.begin() + place, this);
}

SceneObject* SceneObject::Find(std::string_view path) const {
    std::size_t slash = path.find('/');
    std::string_view first = path.substr(0, slash);
    for (SceneObject* child : children) {
        if (child->name != first) continue;
        if (slash == std::string_view::npos) return child;
        // Siblings may share a name: when the rest of the path isn't found below this one, the
        // next match is tried.
        if (SceneObject* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

bool SceneObject::IsBelow(const SceneObject& other) const {
    for (const SceneObject* above = parent; above; above = above->parent) {
        if (above == &other) return true;
    }
    return false;
}

void SceneObject::SetActive(bool active) {
    if (active == isActiveSelf) return;
    isActiveSelf = active;
    UpdateActive();
}

void SceneObject::UpdateActive() {
    std::vector<Hold<Component>> changed;
    SpreadActive(changed);
    if (!isActive) {
        for (auto& component : changed) {
            // A hook may have switched the object on again.
            if (!component->IsSwitchedOn()) component->Deactivate();
        }
        return;
    }
    CreateAndActivate(changed);
}

void SceneObject::Activate(const std::vector<SceneObject*>& objects) {
    std::vector<Hold<Component>> changed;
    // The order of the list doesn't matter: a child listed before its inactive parent adds nothing
    // yet, and is collected when the parent spreads.
    for (SceneObject* object : objects) {
        object->isActiveSelf = true;
        object->SpreadActive(changed);
    }
    CreateAndActivate(changed);
}

void SceneObject::CreateAndActivate(const std::vector<Hold<Component>>& components) {
    // Every OnCreated runs before the first OnEnabled, so that components can use each other there.
    for (auto& component : components) component->Create();
    for (auto& component : components) component->Activate();
}

void SceneObject::SpreadActive(std::vector<Hold<Component>>& changed) {
    bool active = isActiveSelf && (parent ? parent->isActive : !scene->IsDormant());
    // An unchanged object ends the spread here, since nothing below it can change either. This
    // also keeps a component from being collected twice by Activate.
    if (active == isActive) return;
    isActive = active;
    for (Component* component : components) changed.emplace_back(component);
    for (SceneObject* child : children) child->SpreadActive(changed);
}

void SceneObject::Attach(Component& component, std::uint8_t hooks) {
    component.object = Hold<SceneObject>(this);
    component.hooks = hooks;
    components.push_back(&component);
    ++componentsVersion;
    // Components of a dormant scene aren't added to the indices here.
    if (!scene->IsDormant()) App::Current().GetScenes().AddToIndices(component);
    component.OnAttached();
    component.Create();
    component.Activate();
}

void SceneObject::BeginNewLifeBelow() {
    ForEachBelow([this](SceneObject& object) {
        object.BeginNewLife(*this);
        // Counts by index and reads the size each time, so the loop stays valid if the list grows
        // during a call.
        for (std::size_t i = 0; i < object.components.size(); ++i) object.components[i]->BeginNewLife(*this);
    });
}

bool SceneObject::IsGoing() const {
    // Looks at the ancestors too, so a flag on one object covers everything below it.
    for (const SceneObject* object = this; object; object = object->parent) {
        if (object->isGoing) return true;
    }
    return false;
}

} // namespace engine
