#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace game {

struct GameplayMusicThemeConfig;

/// Chooses the music of a battle. Silent until it has a theme.
class NormalMusicHandler : public engine::Component {
public:
    REFLECT(NormalMusicHandler)

    /// A row of the table of music themes. At each new floor.
    void LoadMusicConfig(int themeID);

    void PlayGameRunningBackgroundMusic();
    void PlayGameResultVictoryBackgroundMusic();
    void PlayGameResultDefeatBackgroundMusic();
    void StopPlayBackgroundMusic();

private:
    void Play(int GameplayMusicThemeConfig::* music);

    const GameplayMusicThemeConfig* musicThemeConfig = nullptr;
};

} // namespace game
