#include "engine/assets/Classes.h"
#include "game/guild/office/GuildDonateWindow.h"
#include "game/guild/office/GuildOffice.h"
#include "game/guild/office/LevelUpGuildWindow.h"

namespace game {

void AddGuildOfficeClasses(engine::Classes& classes) {
    classes.Add<GuildDonateWindow>();
    classes.Add<GuildOffice>();
    classes.Add<LevelUpGuildWindow>();
}

} // namespace game
