#include "engine/assets/Classes.h"
#include "game/meta/menu/hub/ButtonGuildSeason.h"
#include "game/meta/menu/hub/ChapterCard.h"
#include "game/meta/menu/hub/HeroCard.h"
#include "game/meta/menu/hub/MainMenuUiManager.h"
#include "game/meta/menu/hub/MainMenuWindow.h"
#include "game/meta/menu/hub/TileColumn.h"
#include "game/meta/menu/hub/WorldBossButton.h"

namespace game {

void AddMenuClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<ButtonGuildSeason>();
    classes.Add<ChapterCard>();
    classes.Add<HeroCard>();
    classes.Add<MainMenuUiManager>();
    classes.Add<MainMenuWindow>();
    classes.Add<TileColumn>();
    classes.Add<WorldBossButton>();
}

} // namespace game
