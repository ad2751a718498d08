#pragma once
#include "game/core/UINameType.h"
#include "game/meta/events/monsters/MonsterDefeatPersonalLeaderboardPart.h"
#include "game/meta/events/windows/LeaderboardExtraData.h"

namespace game {

struct MonsterLeaderboardPopupProperties : engine::WindowProperties {
    Hunt data;
    std::int64_t endTime = 0; // Unix seconds
    bool isResult = false;
};

/// The board of one monster-defeat event, as a part of `MonsterLeaderboardPopup`.
class MonsterLeaderboardScroll : public ScrollRowBase<MonsterDefeatRankingModel, ItemUIMonsterLeaderboard> {
public:
    using Board = std::shared_ptr<ModelApiEventLeaderboard>;

    engine::Ref<engine::SceneObject> container;
    engine::Ref<ItemUIMonsterLeaderboard> myRankUI;
    engine::Ref<ListState> state;
    REFLECT_DERIVED(MonsterLeaderboardScroll, ScrollRowBase, container, myRankUI, state)

    /// Hides the part until `OnInit`.
    void SetProperties(const MonsterLeaderboardPopupProperties& record);
    void OnInit() override;
    /// The load of this opening. One that has failed is repeated.
    engine::Task<Board> LoadBoard();

    void OnCreated() override;

protected:
    virtual void OnBoardLoaded(const ModelApiEventLeaderboard& board) = 0;

    MonsterLeaderboardPopupProperties properties;

private:
    engine::Task<std::vector<MonsterDefeatRankingModel>> LoadData(engine::CancelToken cancel) override;
    void OnLoadFailed(const std::exception& error) override;

    std::optional<engine::Task<Board>> boardLoad;
};

/// While the event runs: the board and the time left.
class MonsterLeaderboardPart final : public MonsterLeaderboardScroll {
public:
    engine::Ref<engine::Text> txtTime;
    REFLECT_DERIVED(MonsterLeaderboardPart, MonsterLeaderboardScroll, txtTime)

    void OnInit() override;
    void OnClose() override { countdown.Stop(); }

private:
    void OnBoardLoaded(const ModelApiEventLeaderboard&) override {}

    Countdown countdown{*this};
};

/// After the end: the board, and the player with what the rank has earned.
class MonsterResultPart final : public MonsterLeaderboardScroll {
public:
    LeaderboardExtraData leaderboardExtraData;
    REFLECT_DERIVED(MonsterResultPart, MonsterLeaderboardScroll, leaderboardExtraData)

    void OnInit() override;

private:
    void OnBoardLoaded(const ModelApiEventLeaderboard& board) override;
};

/// The board or the result of an event of `MonsterDefeatWindow`.
class MonsterLeaderboardPopup final : public engine::WindowController<MonsterLeaderboardPopupProperties> {
public:
    engine::Ref<engine::Button> btnClaim, btnCampaign, btnAdventure, btnClose;
    engine::Ref<engine::Text> txtClaim;
    engine::Ref<MonsterResultPart> resultPart;
    engine::Ref<MonsterLeaderboardPart> leaderboardPart;
    REFLECT_DERIVED(MonsterLeaderboardPopup, WindowScreen, btnClaim, btnCampaign, btnAdventure, btnClose, txtClaim,
                    resultPart, leaderboardPart)

    /// Shows that the reward of this event is taken, if the popup still shows the event.
    void ClaimReward(const std::string& eventId);

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    MonsterLeaderboardScroll& ShownPart();
    void ShowClaimed(bool isClaimed);
    void ProcessClaim();
    void OnClickCampaignMode() { GoTo(UINameType::ChapterSelectionWindow); }
    void OnClickAdventureMode();
    void GoTo(UINameType mode);
};

} // namespace game
