/*
 * Loads the player's own guild history and shows it as a list. Opening the tab and pressing retry
 * both go through LoadHistoryData, which restarts the cancel source and starts the request with a
 * fresh token. The answer is turned into entries, and the cells format them. The loading and
 * failure states appear only while the list has no rows.
 */
#include "game/guild/history/GuildUserHistoryTab.h"

#include "game/backend/core/Failures.h"
#include "game/guild/history/GuildTransactions.h"
#include "game/guild/hub/IGuildDatasource.h"

using namespace engine;

namespace game {
namespace {

GuildUserHistoryItemModel EntryOfUser(const UserHistory& record) {
    // A record without a guild gets a blank one. MetadataOf still returns an object for it, so the
    // fields below can be read without a check.
    const GuildData guild = record.guild ? *record.guild : GuildData{};
    const auto metadata = MetadataOf(guild);
    GuildUserHistoryItemModel entry{.historyModel = TransactionOf(record),
                                    .guildAvatar = metadata->avatar,
                                    .guildName = guild.name,
                                    .guildLevel = metadata->level,
                                    .historyDate = record.createdAt};
    entry.historyModel.guildId = guild._id;
    entry.historyModel.userId = record.user;
    return entry;
}

} // namespace

void GuildUserHistoryViewItem::UpdateContent(const GuildUserHistoryItemModel& entry) {
    avatarComponent->ApplyImageIcon(SdkGuildHelper::GetGuildIconPath(entry.guildAvatar));
    avatarComponent->ShowFrameLevel(entry.guildLevel);
    textAction->text = SdkGuildHelper::GetActionTypeName(entry.historyModel.type);
    textGuildName->text = entry.guildName;
    textQuantity->text = GetQuantityText(entry.historyModel);
    const CivilTime date = ToCivil(entry.historyDate);
    // Day, month, hour and minute are padded to two digits: 5 March 2024 at 9:07 becomes
    // "05-03-2024 09:07".
    textHistoryTime->text =
        fmt::format("{:02}-{:02}-{} {:02}:{:02}", date.day, date.month, date.year, date.hour, date.minute);
    ShowStatus(entry.historyStatus);
}

void GuildUserHistoryViewItem::ShowStatus(HistoryStatus status) {
    constexpr const char* names[]{"Success", "Waiting", "Failed"};
    // The enum's value is the index into the names, colours and icons, so all three must follow
    // its order. A colour or icon list that is too short makes at() throw.
    const auto place = static_cast<std::size_t>(status);
    textStatus->text = names[place];
    textStatus->color = imageStatusIcon->color = statusColors.at(place);
    imageStatusIcon->sprite = statusIcons.at(place);
}

void GuildUserHistoryTab::OnCreated() {
    state->btnRetry->onClick.Add(this, &GuildUserHistoryTab::LoadHistoryData);
}

void GuildUserHistoryTab::Show() {
    GuildTabPanel::Show();
    LoadHistoryData();
}

void GuildUserHistoryTab::LoadHistoryData() {
    if (historyScrollView->Items().empty()) state->ShowLoading();
    Start(LoadUserHistoryData(loads.Restart()));
}

Task<> GuildUserHistoryTab::LoadUserHistoryData(CancelToken cancel) {
    constexpr int shownEntries = 100;
    const auto answer = co_await ShownInPlace(SdkGuildHelper::GetUserHistory(1, shownEntries)).Within(cancel);
    if (!answer || !*answer) { // failed, or signed out of the platform
        if (historyScrollView->Items().empty()) state->ShowFailed();
        co_return;
    }
    std::vector<GuildUserHistoryItemModel> entries;
    for (const UserHistory& record : **answer) entries.push_back(EntryOfUser(record));
    // The emptiness must be read before the entries are moved away below.
    entries.empty() ? state->ShowEmpty("You haven't done anything in a guild yet") : state->Hide();
    // An empty result is passed on too, so that old rows don't stay behind the empty message.
    historyScrollView->UpdateContents(std::move(entries));
}

} // namespace game
