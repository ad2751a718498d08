#include "game/guild/office/GuildOfficeMemberHolder.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/draw/TextLayout.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/UINameType.h"
#include "game/core/events/UpdateGuildEventData.h"
#include "game/guild/hub/WalletAction.h"
#include "game/guild/office/GuildKickMemberPopup.h"
#include "game/session/APIData.h"
#include "game/session/GuildViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/popups/ConfirmPopup.h"

using namespace engine;

namespace game {
namespace {

// What the master decides is carried out even if the office is closed meanwhile.

Task<> RequestKickMember(std::string guildId, std::int32_t userId, std::string name, std::string reason,
                         Ref<GuildOfficeMemberHolder> office) {
    constexpr double pause = 0.2; // seconds, until the member list knows
    {
        ApiLoading loading;
        co_await APIManager::Data().GuildViewModel->PostKickMember(guildId, userId, reason);
        co_await Delay(pause);
    }
    ToastNew::Show(EscapeMarkup(name) + " has been kicked");
    if (office) office->RefreshMembers();
}

Task<> RequestPromoteMaster(std::string platformUserId, std::string name) {
    Log::Info("promote to user: {}", platformUserId);
    const bool isDone = co_await SignedByWallet(
        [=](CancelToken cancel) { return SdkGuildHelper::ChangeGuildOwner(platformUserId, cancel); });
    if (!isDone) co_return;
    PostGuildUpdate(UpdateGuildEventData::CHANGE_GUILD_OWNER);
    ToastNew::Show("You have successfully promoted " + EscapeMarkup(name) + " to Guild Master");
}

} // namespace

void GuildOfficeMemberHolder::OnCreated() {
    GuildMemberContext& rows = memberBrowserScrollView->GetContext();
    rows.onKickUser = [self = Ref(this)](const GuildMemberViewData& member) { self->OnKickUser(member); };
    rows.onPromoteMaster = [self = Ref(this)](const GuildMemberViewData& member) { self->OnPromoteMaster(member); };
    pullToRefreshBehaviour->onRefreshWithSign.Add(this, [this](float sign) {
        if (sign >= 0) RefreshMembers();
    });
}

void GuildOfficeMemberHolder::ShowMembers(std::vector<GuildMemberViewData> members) {
    memberBrowserScrollView->GetContext().isGuildMaster =
        SdkGuildHelper::IsMasterOfGuild(SdkGuildHelper::GetMyGuildId());
    memberBrowserScrollView->RefreshView(std::move(members));
}

void GuildOfficeMemberHolder::OnKickUser(const GuildMemberViewData& member) {
    auto question = std::make_shared<GuildKickMemberPopupProperties>();
    question->userName = SdkGuildHelper::GetUserName(member);
    question->onConfirmKick = [guildId = SdkGuildHelper::GetMyGuildId(), userId = member.user_id,
                               name = question->userName, self = Ref(this)](const std::string& reason) {
        Start(Shown(RequestKickMember(guildId, userId, name, reason, self)));
    };
    SpecialExtensionUI::ShowAfPopup(UINameType::GuildKickMemberConfirmPopup, question);
}

void GuildOfficeMemberHolder::OnPromoteMaster(const GuildMemberViewData& member) {
    const std::string name = SdkGuildHelper::GetUserName(member);
    SpecialExtensionUI::ShowConfirm(
        {.message = fmt::format("Promote {0} to Guild Master?\n"
                                "This action will transfer the Guild Master role to {0} and turn your role into Member."
                                "This action cannot be reversed unless {0} transfer the role back to you.",
                                EscapeMarkup(name)),
         .title = "Notice",
         .textConfirm = "Confirm",
         .onConfirm = [userId = member.quorrent_id, name] { Start(RequestPromoteMaster(userId, name)); },
         .isShowCancel = true});
}

} // namespace game
