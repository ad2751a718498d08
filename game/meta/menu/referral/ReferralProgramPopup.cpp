/*
 * Fills the two tabs of the referral popup, with their rows, and handles what the player does
 * there. A fetch hides the tab, runs its Fill behind the loading screen and then shows the result
 * or, if there are no earlier rows, a failure notice. The requests of a fill carry the token of
 * that fetch, so a newer fetch drops their results. Claiming a quest posts an event that makes the
 * invite tab reload its quests, and an accepted code refreshes the player's profile, from which
 * the rows read whether they are grey.
 */
#include "game/meta/menu/referral/ReferralProgramPopup.h"

#include "engine/data/Letters.h"
#include "engine/data/TextFormat.h"
#include "engine/device/Device.h"
#include "engine/screens/Popup.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/QuestModels.h"
#include "game/backend/models/RunModels.h"
#include "game/content/DBM.h"
#include "game/core/extensions/ExtensionGameUtils.h"
#include "game/meta/menu/quests/QuestHelper.h"
#include "game/sdk/KovexReferral.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ControllerSprite.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/popups/ConfirmPopup.h"

using namespace engine;

namespace game {
namespace {

constexpr std::string_view milestoneType = "Referral";
constexpr int profitDecimals = 9;
constexpr float toastSeconds = 1.5f;

const PerApp<Event<>> onReferralQuestClaimed;

// Empty when nobody has invited the player, and also while no profile is loaded.
std::string InviterId() {
    const auto player = APIManager::Data().VmMyInfo->MyInfo();
    return player ? player->ref_from_user_id : "";
}

std::string AvatarSprite(std::string_view avatarCode) {
    return ControllerSprite::Get(SdkGuildHelper::GetUserAvatarUrl(avatarCode));
}

// The can_claim flag decides first: without it the quest is Opened; with it, a claimed quest is
// RewardClaimed and any other is Complete.
QuestRecordData RecordOf(const ModelApiReferralQuest& quest) {
    const QuestStatus done = quest.claimed ? QuestStatus::RewardClaimed : QuestStatus::Complete;
    return {.Status = quest.can_claim ? done : QuestStatus::Opened,
            .Name = quest.data.description_eng,
            .HardPoint = quest.quantity,
            .Process = quest.processed,
            .IsClaim = quest.claimed,
            .QuestID = quest.data.quest_id,
            .Type = quest.data.type,
            .ArrItemReward = quest.data.items};
}

// A failed claim throws out of the first line, so the event that reloads the quests is posted for
// successes only.
Task<> CollectQuest(std::string questId) {
    PresentPrizes(co_await ClaimReferralPrizes(questId));
    onReferralQuestClaimed->Post();
}

/// Tells the referral service and then the game server. Once both have the code, a failing refresh is only logged.
Task<> SubmitCode(std::string code) {
    bool isAccepted = co_await SdkGuildHelper::InputInviterReferralCode(code);
    // The game server is asked only if the referral service took the code. The throw below tells
    // the caller's Shown that the code was not entered.
    if (isAccepted) isAccepted = co_await API::APIGame->InputReferralCode(code);
    if (!isAccepted) throw std::runtime_error("Failed to input this code!");
    co_await kovexReferral->FetchOriginReferralUser();
    co_await Logged(APIManager::Data().VmMyInfo->FetchMyInfo());
    SpecialExtensionUI::ShowConfirm({.message = "You have entered the " + EscapeMarkup(code) + " code successfully"});
}

void ShowReferralGuide() {
    SpecialExtensionUI::ShowConfirm({.message = "Players can create their own referral codes.\n"
                                                "Entering the code earns rewards and links to the creator.\n"
                                                "1% of the profit goes to the code creator.\n"
                                                "Players can both create and enter codes for rewards."});
}

} // namespace

// Rows

Event<>& ItemUIReferralQuest::SuccessClaimReferralQuest() {
    return *onReferralQuestClaimed;
}

void ItemUIReferralQuest::OnCreated() {
    button->onClick.Add(this, &ItemUIReferralQuest::ProcessClaimQuest);
}

void ItemUIReferralQuest::SetData(const QuestRecordData& quest) {
    data = quest;
    txtTaskName->text = quest.Name;
    txtTaskProcess->text = FormatText(processFormat, quest.Process, quest.HardPoint);
    imgProcessBar->fill = ShareDone(quest.Process, quest.HardPoint);
    for (std::size_t i = 0; i < rewardSlots.size(); i++) {
        // Slots beyond the quest's rewards get a default one, so they don't keep the prizes of a
        // quest shown earlier: with two rewards and three slots, the third is reset.
        const DataItemReward reward = i < quest.ArrItemReward.size() ? quest.ArrItemReward[i] : DataItemReward();
        Prize::Of(reward.id, reward.value, reward.rarity).ShowIn(*rewardSlots[i], IsRewardClaimed());
    }
    TurnOnRow(!InviterId().empty());
}

void ItemUIReferralQuest::TurnOnRow(bool isOn) {
    const GraphicMaterial look = isOn ? GraphicMaterial() : DBM::Config().visualConfig.materialConfig.matDisableObject;
    for (const auto& slot : rewardSlots) slot->TurnOnRewardSlot(isOn);
    txtTaskName->SetValues(look);
    txtTaskProcess->SetValues(look);
    imgFrame->SetValues(look);
    imgProcessBar->SetValues(look);
    SetButtonReward(*button, isOn ? data.Status : QuestStatus::Opened);
    if (!isOn) button->SetGrey(false);
}

// A completed quest is claimed; with any other status the click goes by the quest's type through
// QuestHelper. The popup hides only after the type was recognised, so an unknown type does
// nothing.
void ItemUIReferralQuest::ProcessClaimQuest() {
    if (data.Status == QuestStatus::Complete) {
        Start(Shown(CollectQuest(data.QuestID)));
        return;
    }
    const auto type = EnumFromName<DailyQuestType>(data.Type == "Q01_002" ? std::string("Energy") : data.Type);
    if (!type) return;
    if (Popup* popup = GetInParents<Popup>()) popup->Hide();
    QuestHelper::Go(QuestHelper::DicDailyGoto, *type);
}

void ItemUIReferralUser::SetData(const ModelApiReferralUser& user) {
    shownId = user.kovexId;
    const double profit = user.userDetailInfo ? user.userDetailInfo->totalReferralPrice : 0;
    txtProfit->text = SdkGuildHelper::GetPriceString(profit, profitDecimals);
    txtUserName->text = user.name;
    // The id and avatar arrive later; until then the row must not show those of the user before.
    txtUserID->text = "";
    imgAvatar->sprite = AvatarSprite("");
    Start(LoadUserInfo(user.kovexId));
}

Task<> ItemUIReferralUser::LoadUserInfo(std::string kovexId) {
    const auto user = co_await Logged(API::APIGame->GetUserInfoBasedKovexId(kovexId));
    // The row may have been given another user during the request; the late reply is dropped.
    if (kovexId != shownId) co_return;
    // Without a reply the raw id stands in for the name, and the avatar set by SetData stays.
    txtUserID->text = user ? SdkGuildHelper::GetUserName(*user) : kovexId;
    if (user) imgAvatar->sprite = AvatarSprite(user->extra_data.avatar_code);
}

// Tabs

void ReferralPanel::OnCreated() {
    btnGuide->onClick.Add(this, [] { ShowReferralGuide(); });
    state->btnRetry->onClick.Add(this, [this] { Start(Fetch()); });
}

Task<> ReferralPanel::OnFetchData() {
    canvas->alpha = 0;
    // Read before the load, which may change the notice. A failed reload then leaves earlier rows
    // in view, while a failed first load shows the notice.
    const bool hasRows = wasFilled && !state->HasNotice();
    const bool isFilled = co_await Shown(FillBehindLoadingScreen());
    wasFilled = wasFilled || isFilled;
    if (!isFilled && !hasRows) state->ShowFailed(); // it would lie across the rows of an earlier load
    canvas->alpha = 1;
}

Task<> ReferralPanel::FillBehindLoadingScreen() {
    ApiLoading screen;
    // Cancels what is left of the previous fetch, including reloads started by claims.
    co_await Fill(loading.Restart());
}

void ReferralPanelInvite::OnCreated() {
    ReferralPanel::OnCreated();
    btnEnter->onClick.Add(this, [this] {
        // A second click during a submission is ignored, so a code isn't sent twice at once.
        if (!enteringCode.IsRunning()) enteringCode = ProcessEnterCode();
    });
}

void ReferralPanelInvite::OnEnabled() {
    // The event belongs to the app and not to the panel, so OnDisabled has to take this listener
    // off again.
    onReferralQuestClaimed->Add(this, &ReferralPanelInvite::OnSuccessClaimQuest);
}

void ReferralPanelInvite::OnDisabled() {
    onReferralQuestClaimed->Remove(this, &ReferralPanelInvite::OnSuccessClaimQuest);
}

Task<> ReferralPanelInvite::Fill(CancelToken token) {
    co_await LoadParentCodeData(token);
    co_await ReloadScroller(token);
}

Task<> ReferralPanelInvite::LoadParentCodeData(CancelToken token) {
    const std::string inviterId = InviterId();
    txtInviterUserID->text = "Referrer";
    // Set before the request, so the right placeholder shows even if the inviter's details can't
    // be loaded.
    objEmptyInviter->SetActive(inviterId.empty());
    objHolderEmptyAvatar->SetActive(inviterId.empty());
    objHolderAvatar->SetActive(!inviterId.empty());
    if (inviterId.empty()) {
        txtInviterName->text = "Empty";
        co_return;
    }
    // Friends may delete their account. The quests that came with their code stay.
    const auto inviter = co_await Logged(API::APIGame->GetUserInfoBasedId(inviterId)).Within(token);
    txtInviterName->text = inviter ? SdkGuildHelper::GetUserName(*inviter) : "A friend";
    imgInviter->sprite = AvatarSprite(inviter ? inviter->extra_data.avatar_code : "");
}

Task<> ReferralPanelInvite::ReloadScroller(CancelToken token) {
    // A claim's reload shares the token of the current fetch, so cancelling can't tell the two
    // apart. If requests 1 and 2 overlap, the reply to 1 finds lastAsked at 2 and is dropped.
    const int asked = ++lastAsked;
    const auto quests = co_await APIManager::Data().VmListReferralQuest->Fetch().Within(token);
    if (asked != lastAsked) co_return;
    std::vector<QuestRecordData> rows;
    for (const ModelApiReferralQuest& quest : quests) {
        // Milestones belong to the other tab, which keeps just these.
        if (quest.type != milestoneType) rows.push_back(RecordOf(quest));
    }
    rows.empty() ? state->ShowEmpty("There are no quests") : state->Hide();
    scrollerQuest->SetData(std::move(rows));
}

Task<> ReferralPanelInvite::ProcessEnterCode() {
    const std::string code = ipfInviterCode->GetText();
    if (code.empty()) {
        ToastNew::Show("Can not empty referrer code", toastSeconds);
        co_return;
    }
    const auto own = co_await Logged(SdkGuildHelper::GetReferralCode());
    // Compared without case, so abC1 is caught when the own code is ABc1. If the own code can't be
    // loaded, the check is skipped and the services decide.
    if (own && ToLower(own->referralCode) == ToLower(code)) {
        ToastNew::Show("Can not enter your own code");
        co_return;
    }
    if (!co_await Shown(SubmitCode(code))) co_return;
    // Works only after SubmitCode has refreshed the profile, since each row reads the inviter from
    // it again.
    scrollerQuest->ReloadData(); // the rows are no longer grey
    // Only logged on failure: the code is already entered, so trouble with drawing the inviter
    // must not look like a failed entry.
    co_await Logged(LoadParentCodeData(loading.Token()));
}

void ReferralPanelInvite::OnSuccessClaimQuest() {
    Start(Logged(ReloadScroller(loading.Token())));
}

void ReferralPanelMyCode::OnCreated() {
    ReferralPanel::OnCreated();
    btnCopyCode->onClick.Add(this, &ReferralPanelMyCode::OnClickCopyCode);
    btnInvite->onClick.Add(this, &ReferralPanelMyCode::OnClickInvite);
    btnGuideProfit->onClick.Add(this, [] { ToastNew::ShowToastComingSoon(); });
}

Task<> ReferralPanelMyCode::Fill(CancelToken token) {
    const ModelApiReferralCodeInfo own = co_await SdkGuildHelper::GetReferralCode().Within(token);
    // Set before the list is asked for; the copy and invite buttons read the code from this text.
    txtReferralCode->text = own.referralCode;
    auto users = co_await SdkGuildHelper::GetReferralChildrenList().Within(token);
    users.empty() ? state->ShowEmpty("Nobody has entered your code yet") : state->Hide();
    scrollerUsers->SetData(std::move(users));
    // Not awaited, so the loading screen doesn't stay for the milestones and their failure doesn't
    // fail the tab.
    Start(Logged(LoadMilestoneQuestData(token)));
}

Task<> ReferralPanelMyCode::LoadMilestoneQuestData(CancelToken token) {
    txtProfitPoint->text = SdkGuildHelper::GetPriceString(quorrentTech->ReferralProfit(), profitDecimals);
    auto quests = co_await APIManager::Data().VmListReferralQuest->Fetch().Within(token);
    std::erase_if(quests, [](const ModelApiReferralQuest& quest) { return quest.type != milestoneType; });
    milestone->GetObject().SetActive(true);
    milestone->LoadData(quests);
}

void ReferralPanelMyCode::OnClickCopyCode() {
    // Empty until the code has loaded; there is nothing to copy yet.
    if (txtReferralCode->text.empty()) return;
    ExtensionGameUtils::CopyToClipboard(txtReferralCode->text);
    ToastNew::Show("Copy code " + EscapeMarkup(txtReferralCode->text), toastSeconds);
}

void ReferralPanelMyCode::OnClickInvite() {
    if (txtReferralCode->text.empty()) return;
    const std::string link = API::APIGame->GetUriReferralLink(txtReferralCode->text);
    device->Share("Nimbara", link, link);
    ToastNew::Show("Your invitation link was copied", toastSeconds);
}

void ReferralProgramPopup::OnCreated() {
    btnClose->onClick.Add(this, [this] { GetComponent<Popup>()->Hide(); });
}

} // namespace game
