/*
 * Sizes, places and turns the ground marks that preview an ability. SetData shapes a mark from its
 * record, after which Show, SetDirection and Hide drive it, and OnLateFrame keeps it at the
 * followed object's position. Each kind accepts one record class: Reads tests for it, and SetData
 * casts by reference, which throws on another class, so Reads has to be asked first. Remove sets
 * isDestroyed, which the later calls check before they touch the scene.
 */
#include "game/arena/abilities/framework/SpellIndicators.h"

#include "engine/assets/Instantiate.h"
#include "engine/view/Renderer.h"
#include "game/arena/abilities/framework/ArenaSpell.h"
#include "game/arena/entities/content/PresentationRecords.h"
#include "game/core/MathHelper.h"

#include <utility>

using engine::SceneObject;

namespace arena {
namespace {

// Adds to the present position, so a second SetData on the same mark would shift it twice.
void ShiftMark(SceneObject& mark, const glm::vec3& offset) {
    mark.GetTransform().SetLocalPosition(mark.GetTransform().LocalPosition() + offset);
}

void SetMarkLength(SceneObject& mark, float length) {
    // Length lies along the local y axis; width and depth keep the values they had.
    const glm::vec3 scale = mark.GetTransform().LocalScale();
    mark.GetTransform().SetLocalScale({scale.x, length, scale.z});
}

void SetMarkRadius(SceneObject& mark, float radius) {
    // The scale is a diameter: a radius of 3 gives 6.
    mark.GetTransform().SetLocalScale(glm::vec3(2 * radius));
}

} // namespace

void SpellIndicator::SetData(const BaseSpellIndicatorData& newData, AArenaSpell* newSpell) {
    // Only the address is kept, so the record must outlive the mark.
    data = &newData;
    spell = newSpell;
}

void SpellIndicator::AssignTransform(SceneObject* followed) {
    if (!isDestroyed) followTransform = followed;
}

void SpellIndicator::Show() {
    if (isDestroyed) return;
    // Repeated calls while the mark is shown keep the player's aim; only the first one after
    // creation or Hide resets it.
    if (!std::exchange(isStartedShow, true)) PointAhead();
    GetObject().SetActive(true);
}

void SpellIndicator::PointAhead() {
    if (!spell || !spell->SpellOwner()) return;
    const glm::vec3 facing = spell->SpellOwner()->FaceDirection();
    // Ground x and z become stick x and y, so a hero facing (0, 0, 1) gives (0, 1, 0), straight
    // ahead.
    SetDirection({facing.x, facing.z, 0});
}

void SpellIndicator::Hide() {
    if (isDestroyed) return;
    GetObject().SetActive(false);
    isStartedShow = false;
}

void SpellIndicator::Remove() {
    isDestroyed = true;
    engine::Destroy(&GetObject());
}

void SpellIndicator::OnLateFrame() {
    // Only the position is copied, so the mark doesn't turn with what it follows.
    if (!isDestroyed && followTransform) GetTransform().SetPosition(followTransform->GetTransform().Position());
}

void TurningSpellIndicator::SetDirection(const glm::vec3& aim) {
    if (!isDestroyed) directionHolder->GetTransform().SetRotation(game::MathHelper::ConvertDirectionToQuaternion(aim));
}

// Kinds

bool DirectionSpellIndicator::Reads(const BaseSpellIndicatorData& record) const {
    return dynamic_cast<const RangeIndicatorData*>(&record) != nullptr;
}

void DirectionSpellIndicator::SetData(const BaseSpellIndicatorData& newData, AArenaSpell* newSpell) {
    SpellIndicator::SetData(newData, newSpell);
    SetMarkLength(*directionTransform, dynamic_cast<const RangeIndicatorData&>(newData).range);
    ShiftMark(*directionTransform, newData.positionOffset);
}

bool ArenaRangeSpellIndicator::Reads(const BaseSpellIndicatorData& record) const {
    return dynamic_cast<const RangeIndicatorData*>(&record) != nullptr;
}

void ArenaRangeSpellIndicator::SetData(const BaseSpellIndicatorData& newData, AArenaSpell* newSpell) {
    SpellIndicator::SetData(newData, newSpell);
    SetMarkRadius(*rangeTransform, dynamic_cast<const RangeIndicatorData&>(newData).range);
    ShiftMark(*rangeTransform, newData.positionOffset);
}

bool ArenaConeSpellIndicator::Reads(const BaseSpellIndicatorData& record) const {
    return dynamic_cast<const ConeRangeIndicatorData*>(&record) != nullptr;
}

void ArenaConeSpellIndicator::SetData(const BaseSpellIndicatorData& newData, AArenaSpell* newSpell) {
    SpellIndicator::SetData(newData, newSpell);
    const auto& cone = dynamic_cast<const ConeRangeIndicatorData&>(newData);
    SetMarkRadius(*range, cone.range);
    // Scale sets the reach of the cone, while its opening angle goes to the material.
    coneRenderer->OwnMaterial().Set("_Angle", cone.coneAngle);
    ShiftMark(*range, cone.positionOffset);
}

bool RectAoeIndicator::Reads(const BaseSpellIndicatorData& record) const {
    return dynamic_cast<const RectAoeIndicatorData*>(&record) != nullptr;
}

void RectAoeIndicator::SetData(const BaseSpellIndicatorData& newData, AArenaSpell* newSpell) {
    SpellIndicator::SetData(newData, newSpell);
    const glm::vec3& size = dynamic_cast<const RectAoeIndicatorData&>(newData).rectSize;
    // The flat mark's height is its local y, so a rectSize of (2, 0, 5) becomes a scale of (2, 5,
    // 0).
    rect->GetTransform().SetLocalScale({size.x, size.z, 0});
    ShiftMark(*rect, newData.positionOffset);
}

bool SelectPositionIndicator::Reads(const BaseSpellIndicatorData& record) const {
    return dynamic_cast<const PositionIndicatorData*>(&record) != nullptr;
}

void SelectPositionIndicator::SetData(const BaseSpellIndicatorData& newData, AArenaSpell* newSpell) {
    SpellIndicator::SetData(newData, newSpell);
    const auto& position = dynamic_cast<const PositionIndicatorData&>(newData);
    // Kept for SetDirection, which turns the stick's push into a distance.
    range = position.range;
    SetMarkRadius(*rangeTransform, range);
    // Unlike the range, positionSize is used as the scale directly, without doubling.
    positionTransform->GetTransform().SetLocalScale(glm::vec3(position.positionSize));
}

void SelectPositionIndicator::SetDirection(const glm::vec3& aim) {
    constexpr float aboveFloor = 0.01f;
    if (isDestroyed) return;
    // The aim keeps its length, so half a push to the right with a range of 6 puts the marker 3 to
    // the right. A zero aim puts it in the centre.
    const glm::vec3 way = Normalized(aim) == glm::vec3(0) ? glm::vec3(0) : aim * range;
    positionTransform->GetTransform().SetLocalPosition({way.x, aboveFloor, way.y});
}

void SelectPositionIndicator::Hide() {
    SpellIndicator::Hide();
    // Brings the marker back to the centre, so no old aim is left for the next Show.
    SetDirection(glm::vec3(0));
}

bool ArenaBuckSkill3Indicator::Reads(const BaseSpellIndicatorData& record) const {
    return dynamic_cast<const BuckSkill3IndicatorData*>(&record) != nullptr;
}

void ArenaBuckSkill3Indicator::SetData(const BaseSpellIndicatorData& newData, AArenaSpell* newSpell) {
    SpellIndicator::SetData(newData, newSpell);
    const auto& fan = dynamic_cast<const BuckSkill3IndicatorData&>(newData);
    // Rays are added and none are cleared, so a second call would leave two fans. A count of 0
    // makes no rays.
    for (int i = 0; i < fan.numberOfRay; ++i)
        CreateDirection(fan.range, FanAngle(static_cast<float>(fan.recoil), i, fan.numberOfRay));
}

void ArenaBuckSkill3Indicator::CreateDirection(float range, float angle) {
    SceneObject& ray = engine::Instantiate(*directionPrefab, raysHolder.Get());
    ShiftMark(ray, GetProjectileOffsetPosition(engine::Rotation::DirectionOf(angle), Data()->positionOffset));
    // The tilt of -90 lays the ray's y axis, which SetMarkLength stretches, along the ground; the
    // angle then spreads the fan.
    ray.GetTransform().SetLocalRotation(engine::Rotation::FromEuler({-90, angle, 0}));
    SetMarkLength(ray, range);
    // Makes the copy visible even if the prefab is inactive.
    ray.SetActive(true);
}

} // namespace arena
