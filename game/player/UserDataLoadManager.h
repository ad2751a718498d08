#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace game {

/// Loads what was saved on this device. In the scene that prepares the game.
class UserDataLoadManager : public engine::Component {
public:
    REFLECT(UserDataLoadManager)

    /// Once the content is there.
    void LoadSavedData() const;
};

} // namespace game
