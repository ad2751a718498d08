#include "game/guild/office/GuildMemberWindow.h"

namespace game {

void GuildMemberWindow::OnPropertiesSet() {
    std::vector<GuildMemberViewData> members = Properties().initGuildMember;
    for (GuildMemberViewData& member : members) member.is_banned = member.isSellingSlot = false;
    members.empty() ? state->ShowEmpty("This guild has no members") : state->Hide();
    guildMemberBrowserScrollView->SetOffset({});
    guildMemberBrowserScrollView->RefreshView(std::move(members));
}

} // namespace game
