/*
 * Turns a fetched ranking into pages of rows and shows one player in the panel beside them. Open
 * takes the board and the player's own entry through the virtual methods, then LoadData copies one
 * page into dataShouldShow, which the list reads back through GetNumberOfCells and GetCellView.
 * Selection is kept as a rank and not as a row index, so it survives a page change. OnLateFrame
 * decides on each frame whether the pinned row is needed. The two derived boards supply only the
 * data source, the score and the row type.
 */
#include "game/meta/events/rankings/PersonalBoards.h"

#include "engine/data/Numbers.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/PersonalLeaderboardViewModel.h"
#include "game/session/SpecialExtensionGame.h"

using namespace engine;

namespace game {
namespace {

/// What a row of one board is drawn from, without its score.
template <class Model, class Entry>
LeaderboardItemData<Model> RowDataOf(const LeaderboardItemData<Entry>& data) {
    // The model starts empty and receives just the base part of the entry, so the score fields
    // stay at their defaults until the calling Draw copies them.
    LeaderboardItemData<Model> row{{}, data.isEmptyModel, data.currentSelectedRank, data.currentUserRank};
    static_cast<BaseLeaderboardItemModel&>(row.model) = data.model;
    return row;
}

} // namespace

// Without a profile the result keeps its defaults, and a missing guild or extra record leaves just
// those texts empty.
OwnLeaderboardInfo OwnLeaderboardInfo::Read() {
    OwnLeaderboardInfo own;
    const auto me = SpecialExtensionGame::MyInfoData();
    if (!me) return own;
    own.userName = me->GetName();
    if (me->user_guild_profile) own.guildName = me->user_guild_profile->guild.name;
    if (me->extra_data) {
        own.userAvatarUrl = me->extra_data->avatar_code;
        own.userDescription = me->extra_data->leaderboard_intro;
    }
    for (const auto& [id, hero] : APIManager::Data().VmListHero->DictCachedHero()) {
        const auto& record = hero->HeroData;
        // The first hero with a record is taken whatever its level, because the id is still 0.
        // After that only a strictly higher level replaces it: with levels 12, 30 and 30 in
        // visiting order, the second hero stays.
        if (!record || (own.selectedCharacter != 0 && record->level <= own.heroLevel)) continue;
        own.selectedCharacter = record->ingame_id;
        own.heroLevel = record->level;
        own.equipments = record->equipped;
    }
    return own;
}

// What both boards share

void BaseLeaderboardView::OnCreated() {
    pagination->onSelectIndex = [this](int page) { LoadData(page); };
    currentUserItem->onSelected = [this](int, PersonalLeaderBoardItem&) { OnPinnedRowSelect(); };
}

// TakeBoard must come before RankedUser, which reads the board that it stored. Clearing
// selectedRank makes LoadData show the player's own entry again.
void BaseLeaderboardView::Open() {
    GetObject().SetActive(true);
    selectedRank = noRank;
    entryCount = TakeBoard();
    ownEntry = RankedUser();
    // A ranked entry without a hero is handled like no rank at all, so the panel is filled from
    // the local profile and roster instead.
    if (ownEntry && ownEntry->heroId.empty()) ownEntry.reset();
    currentUserRank = ownEntry ? ownEntry->rank : noRank;
    entryCount == 0 ? state->ShowEmpty("Nobody is ranked yet") : state->Hide();
    LoadData(currentPageIndex);
}

void BaseLeaderboardView::Close() {
    profileLoads.Cancel();
    GetObject().SetActive(false);
}

// Changes only the kept copy, not what is drawn. Without a ranked entry nothing is needed, as
// ShowUnrankedUser reads the profile afresh.
void BaseLeaderboardView::SetOwnIntroduction(const std::string& text) {
    if (ownEntry) ownEntry->userDescription = text;
}

// Fills what both boards have in common; highestValue and heroLevel stay 0 until ScoredEntryOf
// sets the one that its board ranks by.
BaseLeaderboardView::Entry BaseLeaderboardView::EntryOf(const BaseLeaderboardData& record) {
    Entry entry;
    entry.rank = record.rank;
    entry.userName = record.user.GetUserName();
    entry.userAvatarUrl = record.user.GetUserAvatarUrl();
    entry.userDescription = record.user.GetUserDescription();
    entry.guildName = record.GetGuildName();
    entry.heroId = record.hero.ingame_id;
    for (const BaseLeaderboardEquippedData& slot : record.hero.equipped) {
        // Equipment whose id is not a number is left out, and the rest is still shown.
        if (const auto id = ParseNumber<int>(slot.equipment.ingame_id))
            entry.equipments.emplace_back(*id, slot.equipment.rarity);
    }
    return entry;
}

void BaseLeaderboardView::LoadData(int page) {
    // Rounds up and gives at least one page: 45 entries make (45 + 19) / 20 = 3 pages, and an
    // empty board makes 1. The clamp below then brings a remembered page 5 back to 3 if the board
    // has shrunk.
    const int pageCount = std::max(1, (entryCount + pageSize - 1) / pageSize);
    currentPageIndex = std::clamp(page, 1, pageCount);
    pagination->GetObject().SetActive(pageCount > 1);
    if (pageCount > 1) pagination->SetData(currentPageIndex, pageCount);

    // Pages count from 1 but positions from 0, so page 3 of 45 entries starts at position 40 and
    // ends with position 44.
    const int first = pageSize * (currentPageIndex - 1);
    dataShouldShow.clear();
    for (int i = first; i < std::min(first + pageSize, entryCount); i++) dataShouldShow.push_back(EntryAt(i));
    // Ranks count from 1, so page 2 with first = 20 holds the ranks 21 to 40. A missing rank is -1
    // and therefore counts as being off every page.
    willShowMyPosition = currentUserRank <= first || currentUserRank > first + pageSize;
    // Once another player was tapped, turning the page leaves that player in the panel.
    if (selectedRank == noRank) ShowOwnEntry();
    scrollView->SetSource(*this);
    scrollView->ReloadData();
}

// An unranked player is drawn at once from local data and again after the profile fetch. A ranked
// one needs no fetch, and a running one is cancelled so that its answer can't replace this entry.
void BaseLeaderboardView::ShowOwnEntry() {
    if (!ownEntry) {
        ShowUnrankedUser();
        return Start(RefreshUnrankedUser(profileLoads.Restart()));
    }
    profileLoads.Cancel();
    ShowUserData(*ownEntry, true);
    DrawPinnedRow(*ownEntry);
}

void BaseLeaderboardView::ShowUnrankedUser() {
    const OwnLeaderboardInfo own = OwnLeaderboardInfo::Read();
    Entry entry;
    static_cast<BaseLeaderboardItemModel&>(entry) = {noRank, own.userName, own.userAvatarUrl, own.guildName,
                                                     own.userDescription};
    if (own.selectedCharacter != 0) entry.heroId = std::to_string(own.selectedCharacter);
    entry.heroLevel = own.heroLevel;
    entry.equipments = UserInfoViewPanel::PairsOf(own.equipments);
    ShowUserData(entry, true);
    DrawPinnedRow(entry);
}

// Draws again only when the awaited result is true; otherwise the first drawing stays.
Task<> BaseLeaderboardView::RefreshUnrankedUser(CancelToken cancel) {
    if (co_await Logged(APIManager::Data().VmMyInfo->FetchMyInfo()).Within(cancel)) ShowUnrankedUser();
}

// Another player without an introduction gets a greeting made from the name, while the player's
// own empty text stays empty for editing. An empty or unreadable hero id becomes 0, which hides
// the character.
void BaseLeaderboardView::ShowUserData(const Entry& entry, bool isMineUser) {
    const bool needsGreeting = entry.userDescription.empty() && !isMineUser;
    const std::string introduction = needsGreeting ? "Hi! I'm " + entry.userName + "." : entry.userDescription;
    userInfoViewPanel->SetAbleToChangeDescription(isMineUser);
    userInfoViewPanel->ShowBasicInfo(entry.userName, entry.guildName, entry.userAvatarUrl, introduction, entry.rank);
    userInfoViewPanel->ShowCharacter(ParseNumber<int>(entry.heroId).value_or(0), entry.equipments);
}

int BaseLeaderboardView::GetNumberOfCells(RecyclingList&) {
    // A blank row lets the last entry scroll clear of the pinned one.
    return static_cast<int>(dataShouldShow.size()) + (willShowMyPosition || isShowMyPosition ? 1 : 0);
}

float BaseLeaderboardView::GetCellViewSize(RecyclingList&, int) {
    return cellPrefab->GetObject().rect->Size().y;
}

ListCell& BaseLeaderboardView::GetCellView(RecyclingList& list, int index, int) {
    PersonalLeaderBoardItem& row = list.TakeCell(*cellPrefab);
    // Rows are recycled, so the handler is set each time a cell is taken. It receives the tapped
    // index instead of capturing one that would go stale.
    row.onSelected = [this](int tapped, PersonalLeaderBoardItem&) { OnItemSelect(tapped); };
    DrawRow(row, index);
    return row;
}

void BaseLeaderboardView::DrawRow(PersonalLeaderBoardItem& row, int index) const {
    // The index just past the page's entries is the extra blank row, which gets a default entry
    // since there is nothing to read at that position.
    const bool isBlank = index >= std::ssize(dataShouldShow);
    Draw(row, index, {isBlank ? Entry{} : dataShouldShow[index], isBlank, selectedRank, currentUserRank});
}

void BaseLeaderboardView::DrawPinnedRow(const Entry& own) {
    // The entry's own rank is passed as the user's rank, so this row counts as the player's own
    // even when unranked.
    Draw(*currentUserItem, 0, {own, false, selectedRank, own.rank});
}

void BaseLeaderboardView::OnLateFrame() {
    // Rank 25 lies on page 2 at (25 - 1) % 20 = 4, the fifth row. The left side is tested first
    // because a missing rank would give a negative index here, and LoadData has already set
    // willShowMyPosition for it.
    const bool isPinned = willShowMyPosition || !scrollView->CellAt((currentUserRank - 1) % pageSize);
    currentUserItem->GetObject().SetActive(isPinned);
    // The new state is stored before the reload because GetNumberOfCells reads it. If the own
    // entry is on another page the blank row is there either way, so a reload would change
    // nothing.
    if (std::exchange(isShowMyPosition, isPinned) != isPinned && !willShowMyPosition) scrollView->ReloadInPlace();
}

void BaseLeaderboardView::OnItemSelect(int index) {
    if (index >= std::ssize(dataShouldShow)) return;
    const Entry& entry = dataShouldShow[index];
    // Keeps a running profile fetch from putting the player back in the panel after somebody else
    // was chosen.
    profileLoads.Cancel();
    selectedRank = entry.rank;
    ShowSelection();
    const bool isMineUser = entry.rank == currentUserRank;
    // The page holds copies from the board as fetched, while ownEntry also has an introduction
    // saved since then.
    ShowUserData(isMineUser ? *ownEntry : entry, isMineUser);
}

void BaseLeaderboardView::OnPinnedRowSelect() {
    // Must be set before ShowOwnEntry, which draws the pinned row with it. For an unranked player
    // this is noRank, so later page changes show the own entry again.
    selectedRank = currentUserRank;
    ShowOwnEntry();
    ShowSelection();
}

// Redraws only the cells in sight; the others pick up the selection when GetCellView draws them.
void BaseLeaderboardView::ShowSelection() {
    for (ListCell* cell : scrollView->CellsInSight())
        DrawRow(dynamic_cast<PersonalLeaderBoardItem&>(*cell), cell->Index());
    currentUserItem->SetSelected(selectedRank == currentUserRank);
}

// The campaign

CampaignLeaderboard::Entry CampaignLeaderboard::ScoredEntryOf(const CampaignLeaderboardRecordData& record) {
    Entry entry = EntryOf(record);
    entry.highestValue = record.max_campaign_dungeon_id;
    return entry;
}

int CampaignLeaderboard::TakeBoard() {
    // Shares ownership of the board, so paging goes on reading the same one until the next Open. A
    // missing board counts as empty, and EntryAt is then not called.
    board = APIManager::Data().PersonalLeaderboardViewModel->CampaignLeaderboard;
    return board ? static_cast<int>(board->listRanks.size()) : 0;
}

auto CampaignLeaderboard::RankedUser() const -> std::optional<Entry> {
    if (!board || !board->userRank) return std::nullopt;
    return ScoredEntryOf(*board->userRank);
}

void CampaignLeaderboard::Draw(PersonalLeaderBoardItem& row, int index, const LeaderboardItemData<Entry>& data) const {
    LeaderboardCampaignItemData shown = RowDataOf<LeaderboardCampaignViewData>(data);
    shown.model.highestValue = data.model.highestValue;
    // The cast is to a reference and throws on a mismatch, so both the cell prefab and the pinned
    // row must be campaign items.
    dynamic_cast<PersonalLeaderBoardCampaignItem&>(row).ApplyData(index, shown);
}

// The heroes

HeroLeaderboard::Entry HeroLeaderboard::ScoredEntryOf(const HeroLeaderboardRecordData& record) {
    Entry entry = EntryOf(record);
    entry.heroLevel = record.level;
    return entry;
}

int HeroLeaderboard::TakeBoard() {
    // Works as in the campaign board: the pointer is kept for EntryAt and RankedUser, and null
    // gives 0 entries.
    board = APIManager::Data().PersonalLeaderboardViewModel->HeroLeaderboard;
    return board ? static_cast<int>(board->listRanks.size()) : 0;
}

auto HeroLeaderboard::RankedUser() const -> std::optional<Entry> {
    if (!board || !board->userRank) return std::nullopt;
    return ScoredEntryOf(*board->userRank);
}

void HeroLeaderboard::Draw(PersonalLeaderBoardItem& row, int index, const LeaderboardItemData<Entry>& data) const {
    LeaderboardHeroItemData shown = RowDataOf<LeaderboardHeroViewData>(data);
    // This row needs the hero's id besides the level, and RowDataOf copies neither. The prefab and
    // the pinned row must be hero items here.
    shown.model.heroId = data.model.heroId;
    shown.model.heroLevel = data.model.heroLevel;
    dynamic_cast<PersonalLeaderboardHeroItem&>(row).ApplyData(index, shown);
}

} // namespace game
