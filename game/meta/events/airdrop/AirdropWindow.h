#pragma once
#include "game/meta/events/airdrop/AirdropModels.h"
#include "game/meta/events/airdrop/AirdropPanel.h"
#include "game/ui/lists/Recycler.h"
#include "game/ui/widgets/ItemGuildIcon.h"
#include "game/ui/widgets/ItemRanking.h"
#include "game/ui/widgets/ItemTimer.h"
#include "game/widgets/profile/ItemAvatar.h"

namespace game {

/// Invites a player who has not joined the airdrop.
class AirdropPopup final : public engine::Component {
public:
    engine::Ref<ItemTimer> itemTimer;
    engine::Ref<engine::Text> textTimer;
    engine::Ref<engine::Button> buttonJoin, buttonPreview, btnClose;
    REFLECT(AirdropPopup, itemTimer, textTimer, buttonJoin, buttonPreview, btnClose)

    static void Open(const ModelApiAirdropConfig& config);
    void SetData(const ModelApiAirdropConfig& config);

    void OnCreated() override;

private:
    void OnJoinClick();
    void OnPreviewClick();
};

/// The first tab: what the event is, and how long it lasts.
class AirdropPanelAirdrop final : public AirdropPanel {
public:
    engine::Ref<ItemTimer> itemTimer;
    engine::Ref<engine::Text> textTime;
    REFLECT_DERIVED(AirdropPanelAirdrop, AirdropPanel, itemTimer, textTime)

    engine::Task<> Fetch() override;
    void UpdateTime();
};

// The ranking

class AirdropRanking final : public engine::Component {
public:
    engine::Ref<ItemRanking> itemRanking;
    engine::Ref<ItemAvatar> itemAvatar;
    engine::Ref<ItemGuildIcon> itemGuildIcon;
    engine::Ref<engine::Text> textName, textGuildName, textScore;
    REFLECT(AirdropRanking, itemRanking, itemAvatar, itemGuildIcon, textName, textGuildName, textScore)

    void SetData(const ModelApiAirdropRankingData& row);
};

class AirdropCellViewRanking final : public RecyclerCellView<ModelApiAirdropRankingData, AirdropRanking> {
public:
    REFLECT_DERIVED(AirdropCellViewRanking, RecyclerCellView)
};

class AirdropScrollerRanking final : public RecyclerSingle<ModelApiAirdropRankingData, AirdropCellViewRanking> {
public:
    REFLECT_DERIVED(AirdropScrollerRanking, RecyclerSingle)
};

class AirdropPanelRanking final : public AirdropPanel {
public:
    engine::Ref<AirdropScrollerRanking> scrollerRanking;
    REFLECT_DERIVED(AirdropPanelRanking, AirdropPanel, scrollerRanking)

    engine::Task<> Fetch() override;

private:
    int lastAsked = 0; // only the newest request is shown
};

// The reward table. What a rank wins is part of the row's layout.

class AirdropReward final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> rewardNormal, rewardNft, objectReward, objectTop10, objectTop10Plus;
    engine::Ref<engine::Text> textRank1, textRank2;
    std::vector<engine::Ref<engine::SceneObject>> backgrounds; // by rank; the last serves all further ranks
    engine::Ref<engine::Text> textAmount;                      // of the first prize
    std::vector<int> amounts;                                  // likewise by rank; the server mails as much
    REFLECT(AirdropReward, rewardNormal, rewardNft, objectReward, objectTop10, objectTop10Plus, textRank1, textRank2,
            backgrounds, textAmount, amounts)

    void SetData(const std::optional<ModelApiAirdropReward>& reward);
};

class AirdropCellViewReward final : public RecyclerCellView<std::optional<ModelApiAirdropReward>, AirdropReward> {
public:
    REFLECT_DERIVED(AirdropCellViewReward, RecyclerCellView)
};

class AirdropScrollerReward final : public RecyclerSingle<std::optional<ModelApiAirdropReward>, AirdropCellViewReward> {
public:
    REFLECT_DERIVED(AirdropScrollerReward, RecyclerSingle)
};

class AirdropPanelReward final : public AirdropPanel {
public:
    engine::Ref<AirdropScrollerReward> scrollerReward;
    REFLECT_DERIVED(AirdropPanelReward, AirdropPanel, scrollerReward)

    engine::Task<> Fetch() override;
};

/// The window's header: the player's rank, total and today's points.
class AirdropUserData final : public engine::Component {
public:
    engine::Ref<ItemAvatar> itemAvatar;
    engine::Ref<engine::Text> textUserName, textGuildName, textRanking;
    engine::Ref<engine::Text> textTotalPoint, textNftPoint, textNftBonusPoint, textNormalPoint;
    engine::Ref<engine::SceneObject> objectPoints;
    REFLECT(AirdropUserData, itemAvatar, textUserName, textGuildName, textRanking, textTotalPoint, textNftPoint,
            textNftBonusPoint, textNormalPoint, objectPoints)

    /// Cancels the fetch that is still under way.
    engine::Task<> Fetch();
    /// Repeats a fetch that has failed. Another failure is only logged.
    void RetryIfFailed();
    /// An answer that is still under way may hold the total from before the claim, so the header asks anew.
    void OnPointsClaimed();
    void SetData(const ModelApiAirdropUserData& standing);
    void SetPointsVisible(bool isVisible) { objectPoints->SetActive(isVisible); }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Task<> Load(engine::CancelToken token);
    /// Counts from `shown` to the new value, which it remembers there.
    void SetPoint(engine::Text& text, std::string suffix, int& shown, int to);

    int _currentTotalPoint = 0, _currentNftPoint = 0, _currentNftBonusPoint = 0, _currentNormalPoint = 0;
    engine::CancelSource loading;
    engine::Task<> latestLoad;
};

/// The view of the airdrop event.
class AirdropWindow final : public AirdropTabWindow {
public:
    engine::Ref<AirdropUserData> userData;
    engine::Ref<engine::SceneObject> objectStar;
    REFLECT_DERIVED(AirdropWindow, AirdropTabWindow, userData, objectStar)

    void OnCreated() override;
    void OnShown() override;

private:
    void ShowNewDay(); // today's points and quests begin anew
    void OnTabClick(int index) override;
};

} // namespace game
