/*
 * Shows an attached effect by posting an event and keeps the handler that comes back, so that the
 * effect can be hidden later.
 */
#include "game/arena/abilities/heroes/SkillParts.h"

#include "game/arena/core/PresentationEvents.h"
#include "game/arena/world/effects/IArenaVfxHandler.h"

namespace arena {

void HeldVfx::Show(const std::string& vfxId, ArenaEntity& anchor) {
    if (vfxId.empty()) return;
    // The answer may come after this object is gone, hence the Ref.
    const auto keep = [self = engine::Ref(this)](IArenaVfxHandler& created) {
        if (self) self->handler = &created;
    };
    Post(
        CoreGameplayEventID::ShowGameVfx,
        ShowVfxData{.vfxId = vfxId, .position = anchor.Position(), .attachTarget = &anchor, .createdVfxHandler = keep});
}

void HeldVfx::Hide() {
    // An effect whose time has run out is merely forgotten, and a second call finds no handler.
    if (handler && handler->CurrentLifeTime() > 0) handler->Hide();
    handler = nullptr;
}

} // namespace arena
