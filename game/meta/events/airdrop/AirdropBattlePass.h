#pragma once
#include "engine/ui/Glow.h"
#include "game/meta/events/airdrop/AirdropQuests.h"

namespace game {

enum class AirdropBattlePassCellViewType { Normal, Special }; // the second has more slots

/// One level of the pass, with its rows of both tracks.
struct ModelAirdropBattlePassCellView : IRecyclerModel<AirdropBattlePassCellViewType> {
    AirdropBattlePassRows Rewards;
};

/// One reward of a level.
class AirdropBattlePassItemReward final : public engine::Component {
public:
    engine::Ref<ItemResource> itemResource;
    engine::Ref<engine::Shine> shinyEffect;
    engine::Ref<engine::SceneObject> objectHighlight, objectClaimed, objectLock;
    REFLECT(AirdropBattlePassItemReward, itemResource, shinyEffect, objectHighlight, objectClaimed, objectLock)

    void SetData(const ModelApiAirdropBattlePassData& row, std::size_t slot);

    void OnDisabled() override { _sequence.Kill(); }

private:
    engine::Tween _sequence;
};

/// The row of one level.
class AirdropBattlePass final : public engine::Component {
public:
    engine::Ref<engine::Text> textLevel;
    engine::Ref<engine::Button> buttonClaim; // the preview has none
    std::vector<engine::Ref<AirdropBattlePassItemReward>> itemNormalRewards, itemAdvanceRewards;
    REFLECT(AirdropBattlePass, textLevel, buttonClaim, itemNormalRewards, itemAdvanceRewards)

    /// Rewards were claimed: one level's, or all.
    static engine::Event<>& OnClaimed();

    void SetData(const ModelAirdropBattlePassCellView& level);

    void OnCreated() override;

private:
    void OnClaimClick();

    AirdropBattlePassRows _rewards;
};

class AirdropBattlePassCellView final : public RecyclerCellView<ModelAirdropBattlePassCellView, AirdropBattlePass> {
public:
    REFLECT_DERIVED(AirdropBattlePassCellView, RecyclerCellView)
};

class AirdropBattlePassScroller final
    : public RecyclerMulti<ModelAirdropBattlePassCellView, AirdropBattlePassCellView> {
public:
    REFLECT_DERIVED(AirdropBattlePassScroller, RecyclerMulti)
};

/// The player's level, and the way to the next one.
class AirdropBattlePassProgress final : public ItemProgress {
public:
    engine::Ref<engine::Text> textLevel, textProgress;
    REFLECT_DERIVED(AirdropBattlePassProgress, ItemProgress, textLevel, textProgress)

    void SetData(const ModelApiAirdropBattlePass& pass);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    int _level = 0;
};

/// The tab with the levels.
class AirdropBattlePassPanelMain final : public AirdropPanel {
public:
    engine::Ref<AirdropBattlePassScroller> scrollerBattlePass;
    engine::Ref<AirdropBattlePass> itemPreview; // the next milestone, pinned over the list
    engine::Ref<engine::SceneObject> objectLock;
    engine::Ref<engine::Button> buttonClaimAll, buttonUnlock;
    REFLECT_DERIVED(AirdropBattlePassPanelMain, AirdropPanel, scrollerBattlePass, itemPreview, objectLock,
                    buttonClaimAll, buttonUnlock)

    static AirdropBattlePassCellViewType GetCellViewType(const AirdropBattlePassRows& level);
    /// The first milestone beyond that row, or else the last; 0 without any.
    static int GetPreviewLevel(const std::vector<std::int32_t>& milestones, int lastVisibleRow);

    engine::Task<> Fetch() override;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnScrolled();
    void OnUnlockClicked();
    void OnClaimed();
    void OnBattlePassPopupFinished(bool isBought);
};

/// The tab that holds the quests.
class AirdropBattlePassPanelQuest final : public AirdropPanel {
public:
    engine::Ref<AirdropPanelQuest> panelQuest;
    REFLECT_DERIVED(AirdropBattlePassPanelQuest, AirdropPanel, panelQuest)

    engine::Task<> Fetch() override { return panelQuest->Load(); }
};

class AirdropBattlePassWindow final : public AirdropTabWindow {
public:
    REFLECT_DERIVED(AirdropBattlePassWindow, AirdropTabWindow)
};

// The purchase of the premium track

using AirdropSummaryEntry = std::optional<ModelApiAirdropBattlePassReward>;

class AirdropBattlePassItemRewardAdvance final : public engine::Component {
public:
    engine::Ref<ItemResource> itemResource;
    engine::Ref<engine::SceneObject> objectHighlight;
    REFLECT(AirdropBattlePassItemRewardAdvance, itemResource, objectHighlight)

    void SetData(const AirdropSummaryEntry& entry);
};

class AirdropBattlePassCellViewReward final
    : public RecyclerCellView<AirdropSummaryEntry, AirdropBattlePassItemRewardAdvance> {
public:
    REFLECT_DERIVED(AirdropBattlePassCellViewReward, RecyclerCellView)
};

/// All that the premium track gives, as it is when the list is first shown.
class AirdropBattlePassScrollerReward final
    : public RecyclerSingle<AirdropSummaryEntry, AirdropBattlePassCellViewReward> {
public:
    REFLECT_DERIVED(AirdropBattlePassScrollerReward, RecyclerSingle)

    /// The bonus first, then the track's rewards, added up by id.
    static std::vector<AirdropSummaryEntry> Summarize(const ModelApiAirdropBattlePass& pass);

    void OnStarted() override;
};

class AirdropBattlePassPopup final : public engine::Component {
public:
    engine::Ref<engine::Text> textPrice;
    engine::Ref<engine::Button> buttonBuy, btnClose;
    REFLECT(AirdropBattlePassPopup, textPrice, buttonBuy, btnClose)

    /// Whether the purchase succeeded.
    static engine::Event<bool>& OnFinished();

    void OnCreated() override;

private:
    void OnBuyClicked();

    std::string _productId;
    float _productPrice = 0;
};

} // namespace game
