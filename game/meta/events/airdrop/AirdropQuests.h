#pragma once
#include "game/meta/events/airdrop/AirdropModels.h"
#include "game/meta/events/airdrop/AirdropPanel.h"
#include "game/ui/lists/Recycler.h"
#include "game/ui/widgets/ItemNotificationGeneric.h"
#include "game/ui/widgets/ItemProgress.h"
#include "game/ui/widgets/ItemResource.h"
#include "game/ui/widgets/ItemTimer.h"

namespace game {

using SharedAirdropQuest = std::shared_ptr<ModelApiAirdropQuestData>;

// Red dots. They look only at `can_claim`, so locked quests count too.

class ItemNotificationAirdropQuest final : public ItemNotificationGeneric<SharedAirdropQuest> {
public:
    REFLECT_DERIVED(ItemNotificationAirdropQuest, ItemNotificationGeneric)
    bool IsValid() const override { return _data && _data->can_claim; }
};

class ItemNotificationAirdropQuestAll : public ItemNotificationGeneric<std::shared_ptr<ModelApiAirdropQuest>> {
public:
    REFLECT_DERIVED(ItemNotificationAirdropQuestAll, ItemNotificationGeneric)
    bool IsValid() const override { return _data && _data->CanClaim(); }

    void OnEnabled() override;
    void OnDisabled() override;
};

/// For one of the four lists.
class ItemNotificationAirdropQuestGroup final : public ItemNotificationAirdropQuestAll {
public:
    AirdropQuestType type{};
    REFLECT_DERIVED(ItemNotificationAirdropQuestGroup, ItemNotificationAirdropQuestAll, type)
    bool IsValid() const override;
};

/// The points that a quest gives.
class AirdropItemReward final : public engine::Component {
public:
    engine::Ref<ItemResource> itemResource;
    engine::Ref<engine::SceneObject> objectClaimed;
    REFLECT(AirdropItemReward, itemResource, objectClaimed)

    void SetData(const ModelApiAirdropQuestData& quest);
};

class AirdropQuestProgress final : public ItemProgress {
public:
    engine::Ref<engine::Text> _textProgress;
    REFLECT_DERIVED(AirdropQuestProgress, ItemProgress, _textProgress)

    void SetData(const ModelApiAirdropQuestData& quest);
};

/// One row of the quest list.
class AirdropQuest final : public engine::Component {
public:
    engine::Ref<AirdropItemReward> itemReward;
    engine::Ref<AirdropQuestProgress> itemProgress;
    engine::Ref<ItemNotificationAirdropQuest> itemNotification;
    engine::Ref<engine::Text> textDescription;
    engine::Ref<engine::Button> buttonGoto, buttonClaim;
    engine::Ref<engine::SceneObject> objectClaimed, objectLocked;
    REFLECT(AirdropQuest, itemReward, itemProgress, itemNotification, textDescription, buttonGoto, buttonClaim,
            objectClaimed, objectLocked)

    /// Quests were claimed: one of any row, or all together.
    static engine::Event<>& OnClaimed();

    void SetData(const SharedAirdropQuest& quest);

    void OnCreated() override;

private:
    void OnClaimClick();
    void OnGotoClick();

    SharedAirdropQuest _data;
};

class AirdropCellViewQuest final : public RecyclerCellView<SharedAirdropQuest, AirdropQuest> {
public:
    REFLECT_DERIVED(AirdropCellViewQuest, RecyclerCellView)
};

/// Shows claimable quests first and claimed ones last.
class AirdropScrollerQuest final : public RecyclerSingle<SharedAirdropQuest, AirdropCellViewQuest> {
public:
    REFLECT_DERIVED(AirdropScrollerQuest, RecyclerSingle)

private:
    void OnSetData() override;
};

/// The four quest lists: a tab of the airdrop's window and of the battle pass.
class AirdropPanelQuest final : public AirdropPanel {
public:
    engine::Ref<AirdropScrollerQuest> scrollerQuest;
    engine::Ref<ItemTimer> itemTimer; // shown and hidden with its parent, like `buttonClaimAll`
    engine::Ref<engine::ToggleGroup> questType;
    engine::Ref<engine::Text> textHint;
    engine::Ref<engine::Button> buttonClaimAll;
    std::vector<engine::Ref<engine::SceneObject>> objectsDividers; // each follows the tab of its index
    REFLECT_DERIVED(AirdropPanelQuest, AirdropPanel, scrollerQuest, itemTimer, questType, textHint, buttonClaimAll,
                    objectsDividers)

    engine::Task<> Fetch() override;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnQuestTypeChanged(int index);
    void UpdateDividers(int index);
    void OnQuestClaimed();
    void ShowClaimAll(bool isShown);

    std::vector<AirdropQuestList> _quests; // by `AirdropQuestType`
    engine::Task<bool> claimingAll;        // a second tap meanwhile would be told that there is nothing to claim
};

} // namespace game
