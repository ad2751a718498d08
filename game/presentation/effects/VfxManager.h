#pragma once
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/core/Singleton.h"

#include <optional>

namespace game {

class GraphicObject;
class VfxHandler;
struct VfxData;

/// Shows the effects of a battle: one row of the effect table at a place, or on one of the objects involved.
/// Lives with the battle's scene.
///
///     VfxManager::Instance().VisualizeVfx(1001, target.Position(), caster.Rotation(), &caster, nullptr, &target);
///
/// `actor` is the caster and `attachObject` the unit that is hit or aimed at; the row says which of them, or the
/// projectile, the effect sticks to. Only the yaw of `rotation` counts. An effect whose model is loaded appears within
/// the call.
class VfxManager final : public core::Singleton<VfxManager> {
public:
    REFLECT(VfxManager)

    /// Scales the model by the row and by the attach object's `VfxScale`.
    void VisualizeVfx(int vfxID, const glm::vec3& position, const glm::quat& rotation, GraphicObject* actor = nullptr,
                      GraphicObject* projectile = nullptr, GraphicObject* attachObject = nullptr,
                      std::optional<float> overrideLifeTime = {});
    /// Leaves the model's scale alone, and yields the effect; none for an id without a row.
    engine::Task<engine::Ref<VfxHandler>> VisualizeAVfx(int vfxID, const glm::vec3& position, const glm::quat& rotation,
                                                        GraphicObject* actor = nullptr,
                                                        GraphicObject* projectile = nullptr,
                                                        GraphicObject* attachObject = nullptr,
                                                        std::optional<float> overrideLifeTime = {});

    void OnCreated() override;

private:
    struct Request;
    engine::Task<engine::Ref<VfxHandler>> Show(Request request);
};

} // namespace game
