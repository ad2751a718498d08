#pragma once
#include "engine/physics/Layers.h"

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <optional>
#include <vector>

namespace engine {

class Collider;

struct PhysicsHit {
    Collider* collider;
    float distance;
    glm::vec3 normal; // out of the collider's surface
    glm::vec3 point;  // of rays: where it was hit; of casts: the middle of the moving shape when it touched
};

/// Questions to the running app's physics. All see triggers and solids on the layers of the mask; `length` may be
/// `unlimited`. Directions need not have length 1; a direction without length hits nothing.
class Physics {
public:
    static constexpr float unlimited = 1e30f;

    /// The first collider on the way, except one in which the ray starts.
    static std::optional<PhysicsHit> Raycast(const glm::vec3& origin, const glm::vec3& direction, float length,
                                             std::uint32_t mask = Layers::everything);
    static std::vector<PhysicsHit> RaycastAll(const glm::vec3& origin, const glm::vec3& direction, float length,
                                              std::uint32_t mask = Layers::everything);
    /// Looks at one collider alone.
    static std::optional<PhysicsHit> RaycastAt(const Collider& collider, const glm::vec3& origin,
                                               const glm::vec3& direction, float length);

    // All that a moving shape touches, nearest first. What it overlaps at the start comes at distance 0.
    static std::vector<PhysicsHit> SphereCast(const glm::vec3& origin, float radius, const glm::vec3& direction,
                                              float length, std::uint32_t mask = Layers::everything);
    /// Replaces the contents of `hits`. Keep the vector between calls, and a cast allocates nothing.
    static void SphereCast(const glm::vec3& origin, float radius, const glm::vec3& direction, float length,
                           std::uint32_t mask, std::vector<PhysicsHit>& hits);
    static std::vector<PhysicsHit> BoxCast(const glm::vec3& center, const glm::vec3& halfSize,
                                           const glm::quat& rotation, const glm::vec3& direction, float length,
                                           std::uint32_t mask = Layers::everything);

    // In an order that stays the same as long as no collider comes or goes.
    static std::vector<Collider*> OverlapSphere(const glm::vec3& center, float radius,
                                                std::uint32_t mask = Layers::everything);
    static void OverlapSphere(const glm::vec3& center, float radius, std::uint32_t mask, std::vector<Collider*>& found);
    static std::vector<Collider*> OverlapBox(const glm::vec3& center, const glm::vec3& halfSize,
                                             const glm::quat& rotation, std::uint32_t mask = Layers::everything);
    static bool CheckSphere(const glm::vec3& center, float radius, std::uint32_t mask = Layers::everything);
};

} // namespace engine
