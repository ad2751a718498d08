#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

namespace game {

/// The music of a game: while it runs, when it is won and when it is lost.
struct GameplayMusicThemeConfig {
    int ID = 0;
    int BackgroundThemeMusicConfigID = 0;
    int VictoryMusicThemeConfigID = 0;
    int DefeatMusicThemeConfigID = 0;

    REFLECT(GameplayMusicThemeConfig, ID, BackgroundThemeMusicConfigID, VictoryMusicThemeConfigID,
            DefeatMusicThemeConfigID)
    static constexpr FieldCheck checks[]{
        {.fields = "BackgroundThemeMusicConfigID VictoryMusicThemeConfigID DefeatMusicThemeConfigID",
         .linksTo = "BackgroundMusics"},
    };
};

} // namespace game
