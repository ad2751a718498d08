#pragma once
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/entities/ArenaEntity.h"

#include <functional>

namespace arena {

class DefaultSfxHandler;
class IArenaVfxHandler;

/// Asks for an effect; the server passes it on to the clients, without the callback.
struct ShowVfxData {
    std::string vfxId;
    glm::vec3 position{0};
    glm::quat rotation{1, 0, 0, 0};
    engine::Ref<ArenaEntity> attachTarget;                    // what attached and following effects stick to
    std::function<void(IArenaVfxHandler&)> createdVfxHandler; // called where the handler is created; may be empty
    REFLECT(ShowVfxData, vfxId, position, rotation, attachTarget)
};

/// The same for a sound.
struct PlaySfxData {
    std::string sfxId;
    glm::vec3 position{0};
    engine::Ref<ArenaEntity> attachTarget;
    std::function<void(DefaultSfxHandler&)> createdSfxHandler;
    REFLECT(PlaySfxData, sfxId, position, attachTarget)
};

} // namespace arena
