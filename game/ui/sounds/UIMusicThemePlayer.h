#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace game {

/// Changes the music once the window on its object has come in.
class UIMusicThemePlayer : public engine::Component {
public:
    int playMusicConfigID = 1;
    REFLECT(UIMusicThemePlayer, playMusicConfigID)

    void OnCreated() override;

protected:
    virtual int ChooseMusic() const { return playMusicConfigID; }

private:
    void Play();
};

} // namespace game
