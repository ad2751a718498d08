#include "engine/assets/Classes.h"
#include "game/guild/office/GuildChatWindow.h"
#include "game/guild/office/GuildDonateWindow.h"
#include "game/guild/office/GuildKickMemberPopup.h"
#include "game/guild/office/GuildMemberWindow.h"
#include "game/guild/office/GuildOffice.h"
#include "game/guild/office/GuildOfficeMemberOptionPopup.h"
#include "game/guild/office/LevelUpGuildWindow.h"

namespace game {

void AddGuildOfficeClasses(engine::Classes& classes) {
    classes.Add<ChatScrollViewItem>();
    classes.Add<GuildChatScrollView>();
    classes.Add<GuildChatWindow>();
    classes.Add<GuildDonateWindow>();
    classes.Add<GuildKickMemberPopup>();
    classes.Add<GuildMemberBrowserScrollView>();
    classes.Add<GuildMemberItem>();
    classes.Add<GuildMemberWindow>();
    classes.Add<GuildOffice>();
    classes.Add<GuildOfficeDetail>();
    classes.Add<GuildOfficeJoinRequestBrowserScrollView>();
    classes.Add<GuildOfficeMemberHolder>();
    classes.Add<GuildOfficeMemberOptionPopup>();
    classes.Add<JoinRequestHolder>();
    classes.Add<JoinRequestMemberItem>();
    classes.Add<LevelUpGuildWindow>();
}

} // namespace game
