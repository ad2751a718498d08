#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>

namespace engine {

class SceneObject;

/// Observes an object's world transform and layer. `OnMoved` is called when the cached world transform becomes dirty,
/// so further moves are reported only after the transform was read again.
class TransformWatcher {
public:
    virtual void OnMoved() = 0;
    /// The object or one of its ancestors has a new parent.
    virtual void OnNewParents() {}

protected:
    ~TransformWatcher() = default;

private:
    friend class Transform;
    TransformWatcher* next = nullptr;
};

/// Where an object is: position, rotation and scale relative to its parent. x right, y up, z forward.
class Transform {
public:
    explicit Transform(SceneObject& object) : object(object) {}
    Transform(const Transform&) = delete;

    const glm::vec3& LocalPosition() const { return localPosition; }
    const glm::quat& LocalRotation() const { return localRotation; }
    const glm::vec3& LocalScale() const { return localScale; }
    void SetLocalPosition(const glm::vec3& position);
    void SetLocalRotation(const glm::quat& rotation);
    void SetLocalScale(const glm::vec3& scale);

    const glm::vec3& Position() const { return World().position; }
    const glm::quat& Rotation() const { return World().rotation; }
    /// The world scale; only approximate when a rotated object has a non-uniformly scaled ancestor.
    const glm::vec3& Scale() const { return World().scale; }
    void SetPosition(const glm::vec3& position);
    void SetRotation(const glm::quat& rotation);
    void SetPose(const glm::vec3& position, const glm::quat& rotation);

    glm::vec3 Forward() const { return Rotation() * glm::vec3(0, 0, 1); }
    glm::vec3 Right() const { return Rotation() * glm::vec3(1, 0, 0); }
    glm::vec3 Up() const { return Rotation() * glm::vec3(0, 1, 0); }
    void LookAt(const glm::vec3& point);

    glm::vec3 ToWorld(const glm::vec3& localPoint) const;
    glm::vec3 ToLocal(const glm::vec3& worldPoint) const;
    glm::mat4 Matrix() const;

    void AddWatcher(TransformWatcher& watcher);
    void RemoveWatcher(TransformWatcher& watcher);

private:
    friend class SceneObject;
    struct Pose {
        glm::vec3 position{0};
        glm::quat rotation{1, 0, 0, 0};
        glm::vec3 scale{1};
    };
    const Pose& World() const;
    const Transform* Parent() const;
    void Changed();
    void TellWatchers();
    void TellOfNewParents();

    SceneObject& object;
    TransformWatcher* watchers = nullptr;
    glm::vec3 localPosition{0};
    glm::quat localRotation{1, 0, 0, 0};
    glm::vec3 localScale{1};
    mutable Pose world;
    mutable bool isWorldKnown = false;
};

} // namespace engine
