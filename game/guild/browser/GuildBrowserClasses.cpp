/*
 * Registers the guild browser's classes with the engine in one call, among them the tab, its rows
 * and its detail panel.
 */
#include "engine/assets/Classes.h"
#include "game/guild/browser/GuildBrowser.h"

namespace game {

void AddGuildBrowserClasses(engine::Classes& classes) {
    classes.Add<ExtendedGuildDetailBasicInfo>();
    classes.Add<GuildBrowser>();
    classes.Add<GuildBrowserDetail>();
    classes.Add<GuildBrowserItem>();
    classes.Add<GuildDetailBasicInfo>();
    classes.Add<GuildFounderBar>();
}

} // namespace game
