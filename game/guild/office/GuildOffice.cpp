#include "game/guild/office/GuildOffice.h"

#include "engine/data/TextFormat.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Droppable.h"
#include "game/backend/core/Failures.h"
#include "game/core/UINameType.h"
#include "game/guild/office/GuildChatWindow.h"
#include "game/session/APIData.h"
#include "game/session/GuildViewModel.h"
#include "game/ui/BehindLoadingScreen.h"
#include "game/ui/SpecialExtensionUI.h"

#include <set>

using namespace engine;

namespace game {

void GuildOffice::OnCreated() {
    tabBar->InitializeTabs();
    tabBar->onSelectTab.Add(this, [this](int index) { Start(Shown(OnTabSelect(index, switching.Restart()))); });
    guildOfficeDetail->onClaimTrophySuccess = [this] { Start(ReloadAfterAction()); };
    guildOfficeMemberHolder->onRefreshData = [this] { Start(ReloadAfterAction()); };
    buttonChat->onClick.Add(this, [this] { Start(Shown(OnChatClicked())); });
    state->btnRetry->onClick.Add(this, &GuildOffice::Show);
}

void GuildOffice::ShowContent(bool isShown) {
    contentHolder->alpha = isShown ? 1 : 0; // stays active, so that its lists know their size before they are filled
    contentHolder->hearsPointers = isShown;
}

// Loading

void GuildOffice::Show() {
    GuildTabPanel::Show();
    Start(OpenOffice(opening.Restart()));
}

Task<> GuildOffice::CatchUp() {
    if (!currentGuildData) co_return;
    const CancelToken latest = opening.Token();
    if (IsMaster()) co_await guildJoinRequestHolder->CatchUp();
    const auto members =
        co_await APIManager::Data().GuildViewModel->GetGuildMember(currentGuildData->gameServerGuildInfo->id);
    // The platform's guild, which the window follows, still counts who was kicked.
    const bool isNews = std::ranges::count(members, true, &GuildMemberModelData::is_banned) != kickedMembers;
    if (isNews && !latest.IsCancelled()) Reload();
}

Task<> GuildOffice::OpenOffice(CancelToken latest) {
    const std::string guildId = SdkGuildHelper::GetMyGuildId();
    if (currentGuildData && currentGuildData->guildId != guildId) currentGuildData.reset();
    ShowContent(currentGuildData.has_value());
    currentGuildData ? state->Hide() : state->ShowLoading();

    ShowTab(currentSelectedTab);
    guildOfficeDetail->ShowLoadingObject(true);
    const bool isLoaded = co_await Reported(LoadGuild(latest), [](const std::exception& failure) {
        Logger::LogError(std::string("Load current guild data | ") + failure.what());
        Logger::LogException(failure);
    });
    if (latest.IsCancelled()) co_return;
    guildOfficeDetail->ShowLoadingObject(false);
    if (!isLoaded && !currentGuildData) state->ShowFailed("Your guild could not be loaded");
    if (isLoaded && IsMaster()) co_await Logged(guildJoinRequestHolder->ReloadRequestData());
}

Task<> GuildOffice::LoadGuild(CancelToken latest) {
    const auto loadingMembers = LoadMembers();
    const auto loadingGuild = Droppable(Datasource().GetMyGuildDetailData());
    std::vector<GuildMemberViewData> members = co_await loadingMembers;
    GuildOfficeDetailData guild = co_await loadingGuild;
    if (latest.IsCancelled()) co_return;
    currentGuildData = std::move(guild);
    textMemberCount->text =
        FormatText(textMemberCountFormat, CountMembers({members.begin(), members.end()}), currentGuildData->maxMember);
    guildOfficeDetail->SetMemberData(members);
    guildOfficeDetail->SetData(*currentGuildData);
    kickedMembers = std::ranges::count(members, true, &GuildMemberViewData::is_banned);
    state->Hide();
    ShowContent(true);
    ShowTab(currentSelectedTab); // the player may have become the master, or be it no longer
    guildOfficeMemberHolder->ShowMembers(std::move(members));
}

Task<std::vector<GuildMemberViewData>> GuildOffice::LoadMembers() {
    const auto loading = Droppable(Datasource().GetGuildMembers("", true));
    std::vector<std::string> accounts;
    for (const SellSeatData& seat : co_await SdkGuildHelper::GetGuildSellSlots(SdkGuildHelper::GetMyGuildId())) {
        if (seat.user) accounts.push_back(seat.user->userId);
    }
    std::set<std::int32_t> sellers;
    for (const SearchedUserData& user : co_await SdkGuildHelper::SearchUserDatas(accounts)) sellers.insert(user.id);
    std::vector<GuildMemberViewData> members = co_await loading;
    for (GuildMemberViewData& member : members) member.isSellingSlot = sellers.contains(member.user_id);
    co_return members;
}

Task<> GuildOffice::ReloadAfterAction() {
    if (!co_await Datasource().CheckAndShowKickedUser()) Start(OpenOffice(opening.Restart()));
}

// Tabs

Task<> GuildOffice::OnTabSelect(int index, CancelToken latest) {
    const bool isKicked = co_await Datasource().CheckAndShowKickedUser();
    if (latest.IsCancelled()) co_return;
    if (isKicked) co_return tabBar->SelectTab(currentSelectedTab, false);
    if (index == currentSelectedTab) co_return;
    ShowTab(index);
    if (index == JoinRequests) co_return guildJoinRequestHolder->Show();
    Start(OpenOffice(opening.Restart()));
}

bool GuildOffice::IsMaster() {
    return SdkGuildHelper::IsMasterOfGuild(SdkGuildHelper::GetMyGuildId());
}

void GuildOffice::ShowTab(int index) {
    tabBar->GetObject().SetActive(IsMaster());
    if (!IsMaster()) index = Members;
    currentSelectedTab = index;
    tabBar->SelectTab(index, false);
    guildOfficeMemberHolder->GetObject().SetActive(index == Members);
    guildJoinRequestHolder->GetObject().SetActive(index == JoinRequests);
}

// The chat

Task<> GuildOffice::OnChatClicked() {
    if (co_await BehindLoadingScreen(Datasource().CheckAndShowKickedUser())) co_return;
    if (!currentGuildData || !SdkGuildHelper::IsAuthenticated() || !SdkGuildHelper::HasGuild()) co_return;
    auto properties = std::make_shared<GuildChatWindowProperties>();
    properties->guildAvatarPath = currentGuildData->metadata->avatar;
    properties->guildLevel = currentGuildData->gameServerGuildInfo->level;
    {
        ApiLoading loading;
        const auto guild = co_await SdkGuildHelper::FetchMyGuildData();
        if (guild) properties->guildId = guild->_id;
        co_await SdkGuildHelper::FetchOnlineMembers();
    }
    SpecialExtensionUI::ShowAfWindow(UINameType::GuildChatWindow, properties);
}

} // namespace game
