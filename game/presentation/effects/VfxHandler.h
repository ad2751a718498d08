#pragma once
#include "game/combat/core/units/InGameObject.h"

#include <memory>
#include <optional>

namespace game {

class IVfxHandlerPlugin;

/// One running effect, made by `VfxManager` from a row. It returns to its pool when its life is over, when it is
/// stopped, or with the object that it sticks to; a `Ref` to it is empty from then on.
class VfxHandler final : public InGameObject {
public:
    static constexpr float unlimited = -1; // as a life time

    REFLECT_DERIVED(VfxHandler, InGameObject)

    /// None while it rests in its pool.
    const game::VfxData* VfxData() const { return vfxData; }
    GraphicObject* AttachedObject() const { return attachedObject.Get(); }
    IVfxHandlerPlugin* HandlerPlugin() const { return handlerPlugin.get(); }
    /// Seconds. It counts down only when it is above 0.
    float LifeTime() const { return lifeTime; }
    float CurrentLifeTime() const { return currentLifeTime; }
    bool IsAlive() const { return lifeTime == unlimited || (currentLifeTime > 0 && lifeTime > 0); }

    /// Throws when the row's plugin is unknown or can't read the row.
    void LoadVfxData(const game::VfxData& data, std::optional<float> overrideLifeTime = {});
    /// Sticks to `target` as the row says. Without a target it stays where it is, without the row's offset and turn.
    void AttachToObject(GraphicObject* actor, GraphicObject* target);
    /// Freezes it: it no longer counts down, follows or runs its plugin, but stays until it is stopped.
    void SetDie() { isDied = true; }
    /// Removes it after the row's `DelayDeadTime`, in which its last particles fade. Calling it again does nothing.
    void StopVisualize();
    /// The object that it sticks to leaves the battle.
    void LeaveAttachedObject();

    void OnUpdate(float deltaTime) override;
    void Release(bool shouldDestroy) override;
    void OnRemoved(bool atOnce) override;

private:
    void Place(GraphicObject& target);
    void Turn(GraphicObject* actor);
    void RiseWithFigure();
    void OnObjectRemoved(InGameObject* removed);
    engine::Task<> ReleaseAfter(float seconds);

    const game::VfxData* vfxData = nullptr;
    std::shared_ptr<IVfxHandlerPlugin> handlerPlugin;
    engine::Ref<GraphicObject> attachedObject;
    engine::Ref<engine::SceneObject> attachedTransform; // what it follows: the object or one of its bones
    float lifeTime = 0;
    float currentLifeTime = 0;
    float figureHeight = 0; // metres above the ground, of whom it rides on
    bool isDied = false;
    bool isRemoved = false;
    glm::vec3 vfxPositionOffset{0};
    glm::quat vfxRotation{1, 0, 0, 0};
};

} // namespace game
