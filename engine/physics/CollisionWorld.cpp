#include "engine/physics/CollisionWorld.h"

namespace engine {

CollisionWorld::Slot* CollisionWorld::Find(ColliderId id) {
    if (id.slot >= slots.size()) return nullptr;
    Slot& slot = slots[id.slot];
    return slot.isUsed && slot.life == id.life ? &slot : nullptr;
}

ColliderId CollisionWorld::Add(const ColliderSetup& setup) {
    std::uint32_t index;
    if (freeSlots.empty()) {
        index = slots.size();
        slots.emplace_back();
        areas.emplace_back();
    } else {
        index = freeSlots.back();
        freeSlots.pop_back();
    }
    Slot& slot = slots[index];
    slot.isUsed = true;
    slot.lastStep = setup.position;
    ++slot.epoch;
    Apply(index, setup);
    hasNewList = true;
    return IdOf(index);
}

void CollisionWorld::Remove(ColliderId id) {
    Slot* slot = Find(id);
    if (!slot) return;
    slot->isUsed = false;
    ++slot->life;
    ++slot->epoch;
    UpdateArea(id.slot);
    freeSlots.push_back(id.slot);
    hasNewList = true;
}

void CollisionWorld::Change(ColliderId id, const ColliderSetup& setup) {
    if (Find(id)) Apply(id.slot, setup);
}

void CollisionWorld::Apply(std::uint32_t index, const ColliderSetup& setup) {
    constexpr std::uint32_t ownedByNobody = 1u << 31;
    Slot& slot = slots[index];
    if (slot.isMobile != setup.isMobile) hasNewList = true;
    if (!slot.isMobile || !setup.isMobile) hasNewLevel = true;
    slot.shape = PlacedShape(setup.shape, setup.position, setup.rotation);
    // Each collider without an owner gets one to itself, so that one comparison does for all.
    slot.owner = setup.owner ? setup.owner : ownedByNobody | index;
    slot.layer = setup.layer;
    slot.isTrigger = setup.isTrigger;
    slot.isMobile = setup.isMobile;
    slot.isContinuous = setup.isContinuous;
    slot.isPassive = setup.isPassive;
    UpdateArea(index);
}

void CollisionWorld::ForgetWay(ColliderId id) {
    if (Slot* slot = Find(id)) slot->lastStep = slot->shape.center;
}

glm::vec3 CollisionWorld::PositionOf(ColliderId id) const {
    const Slot* slot = Find(id);
    return slot ? slot->shape.center : glm::vec3(0);
}

void CollisionWorld::UpdateArea(std::uint32_t index) {
    const Slot& slot = slots[index];
    areas[index] = {slot.shape.Bounds(), slot.isUsed ? 1u << slot.layer : 0};
}

} // namespace engine
