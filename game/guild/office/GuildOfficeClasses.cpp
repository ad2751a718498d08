#include "engine/assets/Classes.h"
#include "game/guild/office/GuildOffice.h"

namespace game {

void AddGuildOfficeClasses(engine::Classes& classes) {
    classes.Add<GuildOffice>();
}

} // namespace game
