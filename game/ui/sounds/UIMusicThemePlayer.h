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

/// At the end of a battle, on an `IGameResultWindow`.
class UIGameResultWindowMusicThemePlayer final : public UIMusicThemePlayer {
public:
    int playMusicConfigID2 = 1; // of a defeat; the other one is for a victory
    REFLECT_DERIVED(UIGameResultWindowMusicThemePlayer, UIMusicThemePlayer, playMusicConfigID2)

protected:
    int ChooseMusic() const override;
};

} // namespace game
