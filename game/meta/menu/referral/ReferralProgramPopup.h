/*
 * Declares the referral popup, its two tabs and the rows of their lists. A tab derives from
 * ReferralPanel, which owns the fetch, the loading screen and the failure notice, and supplies
 * Fill for its contents. Each list pairs a record type with a row whose SetData may be called
 * again with other data, so a row has to overwrite what it showed before. Late replies are sorted
 * out by the token of the fetch, by a request number or by the id a row shows.
 */
#pragma once
#include "engine/ui/InputField.h"
#include "engine/ui/UiGroup.h"
#include "game/meta/menu/quests/QuestRecordItem.h"
#include "game/meta/menu/referral/ItemUIReferralMilestone.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/ui/lists/Recycler.h"
#include "game/ui/popups/BaseTabPopup.h"
#include "game/widgets/kit/ListState.h"

namespace game {

/// A quest for invited players. It is grey while nobody has invited the player.
class ItemUIReferralQuest final : public engine::Component {
public:
    engine::Ref<engine::Text> txtTaskName, txtTaskProcess;
    engine::Ref<UltimateButton> button;
    engine::Ref<engine::Image> imgFrame, imgProcessBar;
    std::vector<engine::Ref<RewardItem>> rewardSlots;
    // Argument 0 is the progress and 1 the goal: 3 of 10 reads 3/10.
    std::string processFormat = "{0}/{1}";
    REFLECT(ItemUIReferralQuest, txtTaskName, txtTaskProcess, button, imgFrame, imgProcessBar, rewardSlots,
            processFormat)

    static engine::Event<>& SuccessClaimReferralQuest();

    void SetData(const QuestRecordData& quest);
    bool IsRewardClaimed() const { return data.Status == QuestStatus::RewardClaimed; }

    void OnCreated() override;

private:
    // When off, the row is greyed and its button looks as for an open quest, whatever the real
    // status.
    void TurnOnRow(bool isOn);
    void ProcessClaimQuest();

    // A copy, because a click needs the status, id and type after SetData has returned.
    QuestRecordData data;
};

// Adds no behaviour; it binds the record and row types to the recycler's template and gives them a
// reflected class.
class ReferralCellViewQuest final : public RecyclerCellView<QuestRecordData, ItemUIReferralQuest> {
public:
    REFLECT_DERIVED(ReferralCellViewQuest, RecyclerCellView)
};

class ReferralScrollerQuest final : public RecyclerSingle<QuestRecordData, ReferralCellViewQuest> {
public:
    REFLECT_DERIVED(ReferralScrollerQuest, RecyclerSingle)
};

/// Somebody whom the player has invited.
class ItemUIReferralUser final : public engine::Component {
public:
    engine::Ref<engine::Image> imgAvatar;
    engine::Ref<engine::Text> txtUserName, txtUserID, txtProfit;
    REFLECT(ItemUIReferralUser, imgAvatar, txtUserName, txtUserID, txtProfit)

    void SetData(const ModelApiReferralUser& user);

private:
    // Takes the id by value, as the coroutine may outlive the caller's string.
    engine::Task<> LoadUserInfo(std::string kovexId);

    // The user set last; a reply for another id is dropped.
    std::string shownId;
};

class ReferralCellViewMyCode final : public RecyclerCellView<ModelApiReferralUser, ItemUIReferralUser> {
public:
    REFLECT_DERIVED(ReferralCellViewMyCode, RecyclerCellView)
};

class ReferralScrollerMyCode final : public RecyclerSingle<ModelApiReferralUser, ReferralCellViewMyCode> {
public:
    REFLECT_DERIVED(ReferralScrollerMyCode, RecyclerSingle)
};

/// A tab of the referral popup. It is out of sight behind the loading screen until it is filled.
class ReferralPanel : public BaseFetchPanel {
public:
    engine::Ref<engine::UiGroup> canvas;
    engine::Ref<ListState> state; // over its list
    engine::Ref<engine::Button> btnGuide;
    REFLECT_DERIVED(ReferralPanel, BaseFetchPanel, canvas, state, btnGuide)

    void OnCreated() override;

protected:
    // Called with the tab hidden. It has to throw when it can't fill the tab, and to show or hide
    // the notice itself when it can.
    virtual engine::Task<> Fill(engine::CancelToken token) = 0;

    engine::CancelSource loading; // each fetch cancels all loads before it

private:
    engine::Task<> OnFetchData() final;
    engine::Task<> FillBehindLoadingScreen();

    // Stays true after the first success, so that a later failure can spare the rows.
    bool wasFilled = false;
};

/// Who invited the player, the field for their code, and the quests of invited players.
class ReferralPanelInvite final : public ReferralPanel {
public:
    engine::Ref<engine::Image> imgInviter;
    engine::Ref<engine::Text> txtInviterName, txtInviterUserID;
    engine::Ref<engine::InputField> ipfInviterCode;
    // The first two show while there is no inviter, the third when there is one.
    engine::Ref<engine::SceneObject> objEmptyInviter, objHolderEmptyAvatar, objHolderAvatar;
    engine::Ref<engine::Button> btnEnter;
    engine::Ref<ReferralScrollerQuest> scrollerQuest;
    REFLECT_DERIVED(ReferralPanelInvite, ReferralPanel, imgInviter, txtInviterName, txtInviterUserID, ipfInviterCode,
                    objEmptyInviter, objHolderEmptyAvatar, objHolderAvatar, btnEnter, scrollerQuest)

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Task<> Fill(engine::CancelToken token) override;
    engine::Task<> LoadParentCodeData(engine::CancelToken token);
    engine::Task<> ReloadScroller(engine::CancelToken token);
    engine::Task<> ProcessEnterCode();
    void OnSuccessClaimQuest();

    int lastAsked = 0; // claims reload the quests too; only the newest request is shown
    // Kept so that a click can see whether the last submission still runs.
    engine::Task<> enteringCode;
};

/// The player's own code, whom it has brought, and the rewards for that.
class ReferralPanelMyCode final : public ReferralPanel {
public:
    engine::Ref<engine::Text> txtReferralCode, txtProfitPoint;
    engine::Ref<engine::Button> btnCopyCode, btnInvite, btnGuideProfit;
    engine::Ref<ItemUIReferralMilestone> milestone;
    engine::Ref<ReferralScrollerMyCode> scrollerUsers;
    REFLECT_DERIVED(ReferralPanelMyCode, ReferralPanel, txtReferralCode, txtProfitPoint, btnCopyCode, btnInvite,
                    btnGuideProfit, milestone, scrollerUsers)

    void OnCreated() override;

private:
    engine::Task<> Fill(engine::CancelToken token) override;
    // Goes on after Fill has returned; its errors are only logged.
    engine::Task<> LoadMilestoneQuestData(engine::CancelToken token);
    void OnClickCopyCode();
    void OnClickInvite();
};

// Adds just the close button to what BaseTabPopup does with the tabs.
class ReferralProgramPopup final : public BaseTabPopup {
public:
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(ReferralProgramPopup, BaseTabPopup, btnClose)

    void OnCreated() override;
};

} // namespace game
