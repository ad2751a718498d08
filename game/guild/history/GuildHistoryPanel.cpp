#include "game/guild/history/GuildHistoryPanel.h"

#include "game/backend/core/Failures.h"
#include "game/guild/history/GuildTransactions.h"
#include "game/sdk/SdkGuildHelper.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

constexpr int historyPageSize = 100;

std::string ShortDateText(DateTime moment) {
    const CivilTime date = ToCivil(moment);
    return fmt::format("{:02}/{:02}/{} {:02}:{:02}", date.day, date.month, date.year, date.hour, date.minute);
}

} // namespace

void GuildActivityItem::UpdateContent(const GuildActivityModel& deed) {
    textActivity->text = "";
    textTime->text = ShortDateText(deed.record.createdAt);
    if (!*deed.sentence) *deed.sentence = GuildHistorySentence(deed.record);
    Start(ShowSentence(**deed.sentence));
}

Task<> GuildActivityItem::ShowSentence(Task<std::string> sentence) {
    loadingObject->SetActive(sentence.IsRunning());
    const auto text = co_await Logged(sentence);
    loadingObject->SetActive(false);
    if (text) textActivity->text = *text;
}

void GuildHistoryPanel::OnCreated() {
    guildOfficeDetail->onClaimTrophySuccess = [this] { Show(); };
    pullToRefreshBehaviour->onRefreshWithSign.Add(this, &GuildHistoryPanel::OnPullRefresh);
    state->btnRetry->onClick.Add(this, [this] { OnPullRefresh(1); });
}

void GuildHistoryPanel::Show() {
    GuildTabPanel::Show();
    const std::string current = SdkGuildHelper::GetMyGuildId();
    if (std::exchange(guildId, current) != current) historyScrollView->UpdateContents({});
    Start(LoadMyGuildDetail(loadingDetail.Restart()));
    OnPullRefresh(1);
}

Task<> GuildHistoryPanel::LoadMyGuildDetail(CancelToken latest) {
    guildOfficeDetail->ShowLoadingObject(true);
    const auto members = co_await Logged(Datasource().GetGuildMembers("", true));
    const auto guild = co_await Logged(Datasource().GetMyGuildDetailData());
    if (latest.IsCancelled()) co_return;
    guildOfficeDetail->ShowLoadingObject(false);
    if (!members || !guild) co_return;
    guildOfficeDetail->SetMemberData(*members);
    guildOfficeDetail->SetData(*guild);
}

void GuildHistoryPanel::OnPullRefresh(float sign) {
    if (loading.IsRunning()) return;
    const bool isOlder = sign < 0 && currentPage > 0;
    loading = LoadPage(isOlder ? currentPage + 1 : 1);
}

Task<> GuildHistoryPanel::LoadPage(int page) {
    const std::string asked = guildId;
    if (historyScrollView->Items().empty()) state->ShowLoading();
    const auto records = co_await ShownInPlace(SdkGuildHelper::GetMyGuildHistory(page, historyPageSize));
    if (guildId != asked) co_return co_await LoadPage(1);
    std::vector<GuildActivityModel> deeds = historyScrollView->Items();
    if (!records) {
        if (deeds.empty()) state->ShowFailed();
        co_return;
    }
    if (page == 1) deeds.clear();
    for (const GuildHistory& record : *records) {
        // New deeds have moved the pages on, so the last ones may come again.
        auto isShown = [&](const GuildActivityModel& deed) { return deed.record._id == record._id; };
        if (std::ranges::any_of(deeds, isShown)) continue;
        deeds.push_back({record, std::make_shared<std::optional<Task<std::string>>>()});
    }
    if (page == 1 || !records->empty()) currentPage = page;
    deeds.empty() ? state->ShowEmpty("Nothing has happened yet") : state->Hide();
    historyScrollView->UpdateContents(std::move(deeds));
    if (page == 1) historyScrollView->JumpTo(0);
}

} // namespace game
