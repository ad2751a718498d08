/*
 * Registers the guild's classes by handing one registry to a function for each folder. Those
 * functions are declared here and in no shared header, so a new folder needs both a declaration
 * and a call below.
 */
#include "game/guild/GuildClasses.h"

namespace game {

// Each list is defined in the folder whose classes it names.
void AddGuildActivityClasses(engine::Classes& classes);
void AddGuildBrowserClasses(engine::Classes& classes);
void AddGuildHistoryClasses(engine::Classes& classes);
void AddGuildHubClasses(engine::Classes& classes);
void AddGuildOfficeClasses(engine::Classes& classes);
void AddGuildSeasonClasses(engine::Classes& classes);
void AddGuildTradingClasses(engine::Classes& classes);

void AddGuildClasses(engine::Classes& classes) {
    AddGuildActivityClasses(classes);
    AddGuildBrowserClasses(classes);
    AddGuildHistoryClasses(classes);
    AddGuildHubClasses(classes);
    AddGuildOfficeClasses(classes);
    AddGuildSeasonClasses(classes);
    AddGuildTradingClasses(classes);
}

} // namespace game
