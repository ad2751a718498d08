#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

#include <vector>

namespace game {

class VfxHandler;
struct VfxData;

/// Remembers the effects that stick to a unit or projectile, so that none of them goes into the pool with it.
class BaseVfxAttachingController : public engine::Component {
public:
    REFLECT(BaseVfxAttachingController)

    void AddAttachingVfx(VfxHandler& effect, const VfxData& data);
    /// Ends the effects that stop with their object; the others are taken off and play on where they are.
    /// Call it before the object's model is destroyed and before its next life begins.
    void ClearAttachingVfx();

private:
    std::vector<engine::Ref<VfxHandler>> vfxHandlers;
};

} // namespace game
