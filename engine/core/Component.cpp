/*
 * Moves a component through its life with flags, so that a repeated or untimely call does nothing.
 * `Create` has to come before `Activate`, which returns while `wasCreated` is unset. Until
 * `wasStarted` is set, activation queues the component in the loop's `toStart`; after that it puts
 * the frame hooks back directly. `Destroy` only marks its target and queues it with the scenes.
 */
#include "engine/core/Component.h"

#include "engine/core/App.h"
#include "engine/core/Faults.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/core/TypeName.h"

namespace engine {

Component::Component() = default;
Component::~Component() = default;

Transform& Component::GetTransform() const {
    return object->GetTransform();
}

const std::string& Component::Name() const {
    return object->Name();
}

void Component::CallOnce(const char* name, void (Component::*hook)()) {
    // A child that was added to a pooled object later counts as part of that object.
    const SceneObject* part = object.Get();
    while (part->parent && !part->IsPooled()) part = part->parent;
    // Named, so that it lasts until the hook has returned.
    OnceInAllLives once(*part);
    Call(name, hook);
}

void Component::LogFailure(const char* name, const std::exception& error) {
    Faults::Report("{} of {} on '{}' failed: {}", name, TypeName(typeid(*this)), Name(), error.what());
}

void Component::SetEnabled(bool enabled) {
    if (enabled == isEnabled) return;
    // Stored first, because `Activate` tests it.
    isEnabled = enabled;
    if (enabled) {
        Activate();
    } else {
        Deactivate();
    }
}

bool Component::IsGoing() const {
    return isGoing || IsDestroyed() || object->IsGoing();
}

bool Component::IsSwitchedOn() const {
    return isEnabled && object->IsActive();
}

void Component::Create() {
    // For an inactive object `wasCreated` stays unset, so a later call can still create the
    // component.
    if (wasCreated || !object->IsActive() || IsGoing()) return;
    wasCreated = true;
    CallOnce("OnCreated", &Component::OnCreated);
}

void Component::Activate() {
    if (isActive || !isEnabled || !wasCreated || !object->IsActive() || IsGoing()) return;
    // Set before the hook runs: if `OnEnabled` disables the component again, `Deactivate` must
    // find it active or it would return early.
    isActive = true;
    Loop& loop = App::Current().GetLoop();
    if (wasStarted) {
        loop.AddHooks(*this);
    } else {
        loop.toStart.push_back(Hold<Component>(this));
    }
    Call("OnEnabled", &Component::OnEnabled);
}

void Component::Deactivate() {
    if (!isActive) return;
    isActive = false;
    App::Current().GetLoop().RemoveHooks(*this);
    Call("OnDisabled", &Component::OnDisabled);
}

void Component::SayGoodbye() {
    isGoing = true;
    if (wasCreated) Call("OnDestroyed", &Component::OnDestroyed);
}

void Destroy(Component* component) {
    // The mark keeps a second call from queuing the same component twice.
    if (!component || component->isGoing || component->IsDestroyed()) return;
    component->isGoing = true;
    App::Current().GetScenes().doomedComponents.emplace_back(component);
}

void Destroy(SceneObject* object) {
    if (!object || object->isGoing || object->IsDestroyed()) return;
    object->isGoing = true;
    App::Current().GetScenes().doomedObjects.emplace_back(object);
}

} // namespace engine
