#pragma once
#include "game/meta/events/rankings/UserInfoViewPanel.h"
#include "game/meta/menu/worldboss/PersonalLeaderboardPanel.h"
#include "game/widgets/cells/PaginationHolder.h"
#include "game/widgets/kit/ListState.h"

#include <optional>

namespace game {

/// The player as the profile and the roster know them, with the hero of the highest level. Without heroes the id is 0.
struct OwnLeaderboardInfo : UserInfoViewPanel::UserInfoViewData {
    int heroLevel = 0;

    static OwnLeaderboardInfo Read();
};

/// One personal leaderboard, twenty entries a page. The player's own row is pinned over the list's end while it is out
/// of sight, and the panel shows whoever was tapped.
class BaseLeaderboardView : public engine::Component, public engine::IListSource {
public:
    engine::Ref<UserInfoViewPanel> userInfoViewPanel;
    engine::Ref<engine::RecyclingList> scrollView;
    engine::Ref<PaginationHolder> pagination; // the list takes its room while it is hidden
    engine::Ref<PersonalLeaderBoardItem> cellPrefab, currentUserItem;
    engine::Ref<ListState> state;
    REFLECT(BaseLeaderboardView, userInfoViewPanel, scrollView, pagination, cellPrefab, currentUserItem, state)

    /// Shows the board as it was last fetched, on the page that it was left on.
    void Open();
    void Close();
    /// The player has saved a new one since the board was fetched.
    void SetOwnIntroduction(const std::string& text);

    void OnCreated() override;
    void OnLateFrame() override;

    int GetNumberOfCells(engine::RecyclingList&) override;
    float GetCellViewSize(engine::RecyclingList&, int index) override;
    engine::ListCell& GetCellView(engine::RecyclingList& list, int index, int) override;

protected:
    struct Entry : BaseLeaderboardItemModel {
        int highestValue = 0, heroLevel = 0;
        std::string heroId; // of its content row; empty for none
        UserInfoViewPanel::Equipments equipments;
    };
    static Entry EntryOf(const BaseLeaderboardData& record);

    /// Takes the fetched board from the session and tells how many entries it has.
    virtual int TakeBoard() = 0;
    virtual Entry EntryAt(int position) const = 0;
    virtual std::optional<Entry> RankedUser() const = 0;
    virtual void Draw(PersonalLeaderBoardItem& row, int index, const LeaderboardItemData<Entry>& data) const = 0;

private:
    static constexpr int pageSize = 20;
    static constexpr int noRank = -1;

    void LoadData(int page);
    void ShowOwnEntry();
    void ShowUnrankedUser();
    engine::Task<> RefreshUnrankedUser(engine::CancelToken cancel);
    void ShowUserData(const Entry& entry, bool isMineUser);
    void DrawRow(PersonalLeaderBoardItem& row, int index) const;
    void DrawPinnedRow(const Entry& own);
    void OnItemSelect(int index);
    void OnPinnedRowSelect();
    void ShowSelection();

    int entryCount = 0;
    int currentPageIndex = 1;
    std::vector<Entry> dataShouldShow; // of that page
    std::optional<Entry> ownEntry;
    int currentUserRank = noRank, selectedRank = noRank;
    bool willShowMyPosition = false; // the own entry is not on this page
    bool isShowMyPosition = false;
    engine::CancelSource profileLoads; // a later choice wins over the profile's answer
};

/// Who has come furthest in the campaign.
class CampaignLeaderboard final : public BaseLeaderboardView {
public:
    REFLECT_DERIVED(CampaignLeaderboard, BaseLeaderboardView)

private:
    static Entry ScoredEntryOf(const CampaignLeaderboardRecordData& record);
    int TakeBoard() override;
    Entry EntryAt(int position) const override { return ScoredEntryOf(board->listRanks[position]); }
    std::optional<Entry> RankedUser() const override;
    void Draw(PersonalLeaderBoardItem& row, int index, const LeaderboardItemData<Entry>& data) const override;

    std::shared_ptr<const CampaignLeaderboardData> board;
};

/// Whose hero has the highest level.
class HeroLeaderboard final : public BaseLeaderboardView {
public:
    REFLECT_DERIVED(HeroLeaderboard, BaseLeaderboardView)

private:
    static Entry ScoredEntryOf(const HeroLeaderboardRecordData& record);
    int TakeBoard() override;
    Entry EntryAt(int position) const override { return ScoredEntryOf(board->listRanks[position]); }
    std::optional<Entry> RankedUser() const override;
    void Draw(PersonalLeaderBoardItem& row, int index, const LeaderboardItemData<Entry>& data) const override;

    std::shared_ptr<const HeroLeaderboardData> board;
};

} // namespace game
