#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace game {

/// Makes the model of an effect sound when it appears. For the effects of buffs, whose rows name no sound.
class VfxSound : public engine::Component {
public:
    int presetID = -1; // a row of `SfxPlayData`
    REFLECT(VfxSound, presetID)

    void OnStarted() override;
};

} // namespace game
