#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// Loads what was saved on this device. In the scene that prepares the game.
class UserDataLoadManager : public engine::Component {
public:
    REFLECT(UserDataLoadManager)

    /// Once the content is there.
    void LoadSavedData() const;

    /// After each login, before anything is shown: goes on with what the device keeps of this player, and forgets what
    /// the last one has left for the next scene.
    static void ChangePlayer(std::int32_t id);
};

} // namespace game
