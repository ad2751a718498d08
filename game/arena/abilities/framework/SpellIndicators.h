#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"

namespace engine {
class Renderer;
}

namespace arena {

class AArenaSpell;
class BaseSpellIndicatorData;

/// The mark on the ground that shows the local player where an ability will go. Each spell builds its own on every
/// client, hidden; the player's controls show it and point it. Once removed it ignores everything.
class SpellIndicator : public engine::Component {
public:
    REFLECT(SpellIndicator)

    const BaseSpellIndicatorData* Data() const { return data; }
    engine::SceneObject* FollowTransform() const { return followTransform.Get(); }

    /// Whether the record is of the kind that this mark needs.
    virtual bool Reads(const BaseSpellIndicatorData& record) const { return true; }
    /// Once, with a record that it reads.
    virtual void SetData(const BaseSpellIndicatorData& newData, AArenaSpell* newSpell);
    void AssignTransform(engine::SceneObject* followed);
    /// After `Hide` it first points ahead.
    void Show();
    /// Points where the hero faces.
    void PointAhead();
    virtual void Hide();
    /// As a stick points: x is right, y ahead, and the length at most 1.
    virtual void SetDirection(const glm::vec3& aim) {}
    void Remove();

    void OnLateFrame() override;

protected:
    bool isDestroyed = false;

private:
    const BaseSpellIndicatorData* data = nullptr;
    engine::Ref<AArenaSpell> spell;
    engine::Ref<engine::SceneObject> followTransform;
    bool isStartedShow = false;
};

/// Base of the marks that turn with the stick.
class TurningSpellIndicator : public SpellIndicator {
public:
    engine::Ref<engine::SceneObject> directionHolder;
    REFLECT(TurningSpellIndicator, directionHolder)

    void SetDirection(const glm::vec3& aim) override;
};

/// An arrow as long as the reach.
class DirectionSpellIndicator : public TurningSpellIndicator {
public:
    engine::Ref<engine::SceneObject> directionTransform;
    REFLECT_DERIVED(DirectionSpellIndicator, TurningSpellIndicator, directionTransform)

    bool Reads(const BaseSpellIndicatorData& record) const override;
    void SetData(const BaseSpellIndicatorData& newData, AArenaSpell* newSpell) override;
};

/// A circle around the hero.
class ArenaRangeSpellIndicator : public SpellIndicator {
public:
    engine::Ref<engine::SceneObject> rangeTransform;
    REFLECT(ArenaRangeSpellIndicator, rangeTransform)

    bool Reads(const BaseSpellIndicatorData& record) const override;
    void SetData(const BaseSpellIndicatorData& newData, AArenaSpell* newSpell) override;
};

class ArenaConeSpellIndicator : public TurningSpellIndicator {
public:
    engine::Ref<engine::SceneObject> range;
    engine::Ref<engine::Renderer> coneRenderer;
    REFLECT_DERIVED(ArenaConeSpellIndicator, TurningSpellIndicator, range, coneRenderer)

    bool Reads(const BaseSpellIndicatorData& record) const override;
    void SetData(const BaseSpellIndicatorData& newData, AArenaSpell* newSpell) override;
};

class RectAoeIndicator : public TurningSpellIndicator {
public:
    engine::Ref<engine::SceneObject> rect;
    REFLECT_DERIVED(RectAoeIndicator, TurningSpellIndicator, rect)

    bool Reads(const BaseSpellIndicatorData& record) const override;
    void SetData(const BaseSpellIndicatorData& newData, AArenaSpell* newSpell) override;
};

/// The circle of reach, and a marker that lies as far out in it as the stick is pushed.
class SelectPositionIndicator : public SpellIndicator {
public:
    engine::Ref<engine::SceneObject> rangeTransform;
    engine::Ref<engine::SceneObject> positionTransform;
    REFLECT(SelectPositionIndicator, rangeTransform, positionTransform)

    bool Reads(const BaseSpellIndicatorData& record) const override;
    void SetData(const BaseSpellIndicatorData& newData, AArenaSpell* newSpell) override;
    void SetDirection(const glm::vec3& aim) override;
    void Hide() override;

private:
    float range = 0;
};

/// A ray for each knife of a fan.
class ArenaBuckSkill3Indicator : public TurningSpellIndicator {
public:
    engine::Ref<engine::SceneObject> raysHolder;
    engine::Ref<engine::SceneObject> directionPrefab;
    REFLECT_DERIVED(ArenaBuckSkill3Indicator, TurningSpellIndicator, raysHolder, directionPrefab)

    bool Reads(const BaseSpellIndicatorData& record) const override;
    void SetData(const BaseSpellIndicatorData& newData, AArenaSpell* newSpell) override;

private:
    void CreateDirection(float range, float angle);
};

} // namespace arena
