#include "game/presentation/effects/BaseVfxAttachingController.h"

#include "game/presentation/effects/VfxHandler.h"

namespace game {

void BaseVfxAttachingController::AddAttachingVfx(VfxHandler& effect, const VfxData& data) {
    std::erase(vfxHandlers, nullptr);
    vfxHandlers.emplace_back(&effect);
}

void BaseVfxAttachingController::ClearAttachingVfx() {
    for (const engine::Ref<VfxHandler>& effect : std::exchange(vfxHandlers, {})) {
        if (effect) effect->LeaveAttachedObject();
    }
}

} // namespace game
