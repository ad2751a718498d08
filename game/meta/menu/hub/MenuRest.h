#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace game {

/// Lets all idle motion of the main menu come to rest once nobody has touched it for a while; the next input of any
/// kind wakes it. Motion takes part by going by the `IdleClock`. Hints of the tutorials keep everything awake.
class MenuRest final : public engine::Component {
public:
    float seconds = 15; // without input
    REFLECT(MenuRest, seconds)

    void OnFrame() override;
    void OnDisabled() override;
};

} // namespace game
