/*
 * Shows the airdrop's quests in four lists and lets the player claim their points one by one or
 * all together. The panel fetches the quest book, copies its lists and hands the chosen one to the
 * scroller, whose rows start claims or lead to the place where a quest is played. A successful
 * claim goes through TakeOverClaim, which updates the shared cache in ApiAirdrop, notifies the
 * followers of each model and then posts onQuestClaimed. The open panel answers that event by
 * sorting its list again, while red dots follow the quest book's own notification.
 */
#include "game/meta/events/airdrop/AirdropQuests.h"

#include "engine/core/Loop.h"
#include "engine/screens/BackKey.h"
#include "game/meta/events/airdrop/ApiAirdrop.h"
#include "game/meta/menu/quests/QuestRecordItem.h"
#include "game/ui/lookups/Localization.h"
#include "game/ui/popups/ControllerPopup.h"

using namespace engine;

namespace game {
namespace {

constexpr int pointRarity = 6; // the frame of blockchain things

const PerApp<Event<>> onQuestClaimed;

/// Brings what the airdrop's screens share up to date, whichever of them is in sight by then.
void TakeOverClaim(const ModelApiAirdropQuestClaim& claim) {
    // Each part of the cache may still be absent, so each is checked by itself and skipped if it
    // was not loaded.
    const ModelApiAirdrop& cache = ApiAirdrop::Instance().Data();
    if (cache.Quests) {
        cache.Quests->MarkAsClaimed(claim.has_claimed);
        cache.Quests->Notification();
    }
    if (cache.UserData) {
        cache.UserData->rank = claim.rank;
        cache.UserData->point = claim.point;
        cache.UserData->Notification();
    }
    if (cache.BattlePass) {
        // The pass level is worked out here from the new total: at 100 points per level, 250
        // points give level 2. A size of 0 gives level 0 instead of a division by zero.
        cache.BattlePass->level = cache.BattlePass->config.LevelOf(claim.point);
        cache.BattlePass->point = claim.point;
        cache.BattlePass->Notification();
    }
    // Posted last, so that listeners read a cache that already holds the claim.
    onQuestClaimed->Post();
}

// The id is taken by value because the coroutine needs its own copy across the wait, whatever
// happens to the row meanwhile.
Task<> ClaimOneQuest(std::string questId) {
    const auto claim = co_await ApiAirdrop::Instance().ClaimQuest(questId);
    if (!claim.has_claimed.empty()) TakeOverClaim(claim);
}

Task<> ClaimAllQuests() {
    const auto claim = co_await ApiAirdrop::Instance().ClaimAllQuest();
    if (!claim.has_claimed.empty()) co_return TakeOverClaim(claim);
    ControllerPopup::ShowNotice(Localization::Get(TextId::Airdrop_NoQuestToClaim));
}

Task<> LeaveFor(QuestGotoType place) {
    BackKey::Press();
    co_await DelayMs(50); // the menu's windows come back a frame after the view has gone
    QuestHelper::Go(QuestHelper::DicQuestGoto, place);
}

} // namespace

void ItemNotificationAirdropQuestAll::OnEnabled() {
    // Reads the cache anew on each change, so a book that was replaced by a later fetch is picked
    // up too.
    auto follow = [this] { SetData(ApiAirdrop::Instance().Data().Quests); };
    ModelApiAirdropQuest::OnChanged().Add(this, [follow](ModelApiAirdropQuest&) { follow(); });
    // Changes made while the dot was disabled were not heard, so it catches up at once.
    follow();
}

void ItemNotificationAirdropQuestAll::OnDisabled() {
    ModelApiAirdropQuest::OnChanged().RemoveAllOf(this);
}

bool ItemNotificationAirdropQuestGroup::IsValid() const {
    // The enum value serves as the index into Lists(), so the two orders must stay the same.
    return _data && ModelApiAirdropQuest::CanClaim(*_data->Lists().at(static_cast<std::size_t>(type)));
}

// Rows

void AirdropItemReward::SetData(const ModelApiAirdropQuestData& quest) {
    itemResource->SetData(ResourceType::ZumboPoint, pointRarity, quest.zumbopoint);
    objectClaimed->SetActive(quest.claimed);
}

void AirdropQuestProgress::SetData(const ModelApiAirdropQuestData& quest) {
    SetProgress(ShareDone(quest.processed, quest.process));
    _textProgress->text = fmt::format("{}/{}", quest.processed, quest.process);
}

Event<>& AirdropQuest::OnClaimed() {
    return *onQuestClaimed;
}

void AirdropQuest::OnCreated() {
    buttonClaim->onClick.Add(this, &AirdropQuest::OnClaimClick);
    buttonGoto->onClick.Add(this, &AirdropQuest::OnGotoClick);
}

// An open quest shows its claim button, its goto button or its claimed mark, depending on its
// flags. A locked one shows only the lock, whatever its progress.
void AirdropQuest::SetData(const SharedAirdropQuest& quest) {
    _data = quest;
    itemReward->SetData(*quest);
    itemProgress->SetData(*quest);
    itemNotification->SetData(quest);
    textDescription->text = Localization::Get("QUEST/AIRDROP_" + quest->quest_id);
    const bool isOpen = !quest->isLocked;
    buttonClaim->GetObject().SetActive(isOpen && quest->can_claim);
    buttonGoto->GetObject().SetActive(isOpen && !quest->claimed && !quest->can_claim);
    objectClaimed->SetActive(isOpen && quest->claimed);
    objectLocked->SetActive(!isOpen);
}

void AirdropQuest::OnClaimClick() {
    Start(ShownAsApiError(ClaimOneQuest(_data->quest_id)));
}

void AirdropQuest::OnGotoClick() {
    Start(LeaveFor(_data->type));
}

void AirdropScrollerQuest::OnSetData() {
    // False sorts before true, so claimable quests get (false, false), unfinished ones (true,
    // false) and claimed ones (true, true). The stable sort keeps the given order within each
    // group.
    std::ranges::stable_sort(_data, {}, [](const auto& quest) { return std::pair(!quest->can_claim, quest->claimed); });
}

// The panel

void AirdropPanelQuest::OnCreated() {
    AirdropPanel::OnCreated();
    buttonClaimAll->onClick.Add(this, [this] {
        if (!claimingAll.IsRunning()) claimingAll = ShownAsApiError(ClaimAllQuests());
    });
}

void AirdropPanelQuest::OnEnabled() {
    // The event is shared by all rows, so a claim from any of them, or from the claim-all button,
    // arrives here.
    AirdropQuest::OnClaimed().Add(this, &AirdropPanelQuest::OnQuestClaimed);
}

void AirdropPanelQuest::OnDisabled() {
    AirdropQuest::OnClaimed().Remove(this, &AirdropPanelQuest::OnQuestClaimed);
}

Task<> AirdropPanelQuest::Fetch() {
    const auto book = co_await ApiAirdrop::Instance().GetQuests();
    const auto& config = ApiAirdrop::Instance().Data().Config;
    const bool isStarted = config && config->IsStarted();
    _quests.clear();
    for (const AirdropQuestList* list : book->Lists()) {
        // Copies the list but not the quests: the pointers are shared with the cached book. That
        // is why the lock set on the next line, and later claims, show up in these copies as well.
        _quests.push_back(*list);
        for (const auto& quest : *list) quest->isLocked = !isStarted;
    }
    ShowClaimAll(isStarted && book->CanClaim());
    // Chooses the first list right away, so a reload also brings the player back to it. It must
    // come after _quests is filled, since the handler reads from it.
    OpenTabs(*questType, *this, [this](int index) { OnQuestTypeChanged(index); });
}

void AirdropPanelQuest::OnQuestTypeChanged(int index) {
    using enum AirdropQuestType;
    const auto type = static_cast<AirdropQuestType>(index);
    // Only the two daily lists have a reset time, so the timer's parent is hidden for the others.
    const bool isDaily = type == DailyNormal || type == DailyNft;
    itemTimer->GetObject().Parent()->SetActive(isDaily);
    if (isDaily) {
        const std::int64_t reset = ApiAirdrop::Instance().Data().Quests->daily_expired_time;
        // The timer takes the time left, not the moment of the reset: a reset at 5000 with the
        // clock at 4400 gives 600.
        itemTimer->SetDuration(reset - ServiceTime::CurrentUnixTime());
    }
    textHint->text = Localization::Get(type < Nft ? TextId::Airdrop_QuestNormalHint : TextId::Airdrop_QuestNftHint);
    UpdateDividers(index);
    scrollerQuest->SetData(_quests.at(index));
    ShowFilled(_quests[index].empty(), "There are no quests here");
}

void AirdropPanelQuest::UpdateDividers(int index) {
    // Hides the dividers on both sides of the chosen tab: for index 2 those are 1 and 2, for index
    // 0 only divider 0.
    for (int i = 0; i < std::ssize(objectsDividers); i++) objectsDividers[i]->SetActive(i != index && i != index - 1);
}

void AirdropPanelQuest::OnQuestClaimed() {
    const auto& book = ApiAirdrop::Instance().Data().Quests;
    // Hands the scroller its own list again, so that quests just claimed move to the end and the
    // rows show their new flags.
    scrollerQuest->SetData(scrollerQuest->GetData());
    ShowClaimAll(book && book->CanClaim());
}

void AirdropPanelQuest::ShowClaimAll(bool isShown) {
    buttonClaimAll->GetObject().Parent()->SetActive(isShown);
}

} // namespace game
