#include "engine/physics/CollisionCarrier.h"

#include "engine/core/App.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"

namespace engine {
namespace {

const PerApp<std::uint32_t> lastNumber;

} // namespace

CollisionCarrier::CollisionCarrier() : number(++*lastNumber) {}

void CollisionCarrier::TellCollidersBelow(SceneObject& object) {
    for (Collider* collider : object.GetAllInChildren<Collider>(true)) collider->CarrierChanged();
}

} // namespace engine
