/*
 * Stores a place relative to the parent and works out the place in the world when it is asked for.
 * A setter that changes something forgets the known world places of the object and those below it
 * and tells their watchers. Setters for world values convert them to the parent's space and go
 * through the local setters.
 */
#include "engine/core/Transform.h"

#include "engine/core/Rotation.h"
#include "engine/core/SceneObject.h"

namespace engine {
namespace {

// An axis scaled to 0 has lost its coordinate, so 0 stands in for a division that would give
// infinity or NaN.
glm::vec3 DivideOrZero(const glm::vec3& value, const glm::vec3& scale) {
    return {scale.x == 0 ? 0 : value.x / scale.x, scale.y == 0 ? 0 : value.y / scale.y,
            scale.z == 0 ? 0 : value.z / scale.z};
}

} // namespace

void Transform::SetLocalPosition(const glm::vec3& position) {
    if (position == localPosition) return;
    localPosition = position;
    Changed();
}

void Transform::SetLocalRotation(const glm::quat& rotation) {
    if (rotation == localRotation) return;
    localRotation = glm::normalize(rotation);
    Changed();
}

void Transform::SetLocalScale(const glm::vec3& scale) {
    if (scale == localScale) return;
    localScale = scale;
    Changed();
}

void Transform::SetPosition(const glm::vec3& position) {
    const Transform* parent = Parent();
    SetLocalPosition(parent ? parent->ToLocal(position) : position);
}

void Transform::SetRotation(const glm::quat& rotation) {
    const Transform* parent = Parent();
    SetLocalRotation(parent ? glm::inverse(parent->Rotation()) * rotation : rotation);
}

void Transform::SetPose(const glm::vec3& position, const glm::quat& rotation) {
    SetPosition(position);
    SetRotation(rotation);
}

void Transform::LookAt(const glm::vec3& point) {
    SetRotation(Rotation::Towards(point - Position()));
}

glm::vec3 Transform::ToWorld(const glm::vec3& localPoint) const {
    const Pose& pose = World();
    return pose.position + pose.rotation * (pose.scale * localPoint);
}

// Undoes the steps of `ToWorld` in reverse order. Unrotated at x = 10 with scale 2, local 3
// becomes 10 + 2 * 3 = 16, and 16 becomes (16 - 10) / 2 = 3.
glm::vec3 Transform::ToLocal(const glm::vec3& worldPoint) const {
    const Pose& pose = World();
    return DivideOrZero(glm::inverse(pose.rotation) * (worldPoint - pose.position), pose.scale);
}

glm::mat4 Transform::Matrix() const {
    const Pose& pose = World();
    glm::mat4 matrix = glm::mat4_cast(pose.rotation);
    // Scaling the columns applies the scale before the rotation, as `ToWorld` does.
    for (int axis = 0; axis < 3; ++axis) matrix[axis] *= pose.scale[axis];
    matrix[3] = glm::vec4(pose.position, 1);
    return matrix;
}

void Transform::AddWatcher(TransformWatcher& watcher) {
    // The list runs through the watchers themselves, so a watcher can be in only one list and must
    // be removed before it is freed.
    watcher.next = watchers;
    watchers = &watcher;
}

void Transform::RemoveWatcher(TransformWatcher& watcher) {
    // `place` is the link that leads to the watcher, so the first one needs no special case. An
    // unlisted watcher changes nothing.
    for (TransformWatcher** place = &watchers; *place; place = &(*place)->next) {
        if (*place != &watcher) continue;
        *place = watcher.next;
        return;
    }
}

const Transform* Transform::Parent() const {
    return object.Parent() ? &object.Parent()->GetTransform() : nullptr;
}

const Transform::Pose& Transform::World() const {
    if (isWorldKnown) return world;
    isWorldKnown = true;
    const Transform* parent = Parent();
    if (!parent) {
        world = {localPosition, localRotation, localScale};
        return world;
    }
    // Asking the parent makes every place above known as well, which `Changed` relies on.
    const Pose& above = parent->World();
    world.position = above.position + above.rotation * (above.scale * localPosition);
    world.rotation = above.rotation * localRotation;
    world.scale = above.scale * localScale;
    return world;
}

void Transform::TellWatchers() {
    for (TransformWatcher* watcher = watchers; watcher; watcher = watcher->next) watcher->OnMoved();
}

void Transform::TellOfNewParents() {
    for (TransformWatcher* watcher = watchers; watcher; watcher = watcher->next) watcher->OnNewParents();
}

void Transform::Changed() {
    // A known place implies known places above it, so nothing below depends on an unknown one.
    if (!isWorldKnown) return;
    // Cleared before the watchers are told, so that one asking for the place in `OnMoved` gets the
    // new one. Further moves go untold until the place is asked for again.
    isWorldKnown = false;
    TellWatchers();
    for (SceneObject* child : object.Children()) child->GetTransform().Changed();
}

} // namespace engine
