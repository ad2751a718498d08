#include "game/combat/core/units/CollisionDetector.h"

#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"

namespace game {

void CollisionDetector::OnTriggerEnter(engine::Collider& other) {
    if (auto* detector = DetectorOf(other)) actor->TriggerEnterWith(*detector);
}

void CollisionDetector::OnTriggerStay(engine::Collider& other) {
    if (auto* detector = DetectorOf(other)) actor->TriggerStayWith(*detector);
}

void CollisionDetector::OnTriggerExit(engine::Collider& other) {
    if (auto* detector = DetectorOf(other)) actor->TriggerExitWith(*detector);
}

void CollisionDetector::OnCollisionEnter(const engine::Contact& contact) {
    if (auto* detector = DetectorOf(contact.other)) actor->CollisionEnterWith(*detector, contact);
}

void CollisionDetector::OnCollisionStay(const engine::Contact& contact) {
    if (auto* detector = DetectorOf(contact.other)) actor->CollisionStayWith(*detector, contact);
}

CollisionDetector* CollisionDetector::DetectorOf(const engine::Collider& other) const {
    return actor ? other.GetComponent<CollisionDetector>() : nullptr;
}

} // namespace game
