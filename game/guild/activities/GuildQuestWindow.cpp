/*
 * Turns a guild's daily quests into list rows and acts on the row that is tapped. A record comes
 * from Fetch or from the caller, and OnSetProperties builds the rows from it, both on opening and
 * when FetchQuests has read a new day's quests. A tap starts DoQuest, whose task stays in
 * `acting`, so that further taps do nothing until it has ended. After a claim MarkAsClaimed
 * changes the rows in the list, not the record they were built from.
 */
#include "game/guild/activities/GuildQuestWindow.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/QuestModels.h"
#include "game/guild/hub/KickedMember.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/meta/menu/quests/QuestHelper.h"
#include "game/session/APIData.h"
#include "game/session/DayViewModel.h"
#include "game/session/GuildViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/BehindLoadingScreen.h"

using namespace engine;

namespace game {
namespace {

QuestStatus StatusOf(const GuildQuestData& quest) {
    // Tested first, so a quest with both `claimed` and `can_claim` set counts as claimed and can't
    // be claimed again from its row.
    if (quest.claimed) return QuestStatus::RewardClaimed;
    return quest.can_claim ? QuestStatus::Complete : QuestStatus::Opened;
}

QuestRecordData RowOfGuildQuest(const GuildQuestData& quest) {
    const auto [reward, count] = quest.data.GetReward();
    return {.Status = StatusOf(quest),
            .Name = quest.data.description_eng,
            .RewardItem = reward,
            .RewardItemCount = count,
            .HardPoint = quest.data.event_quantity,
            .Process = quest.processed,
            .IsClaim = quest.can_claim,
            .QuestID = quest.data.quest_id,
            .Type = quest.data.type};
}

Task<> ClaimQuestReward(std::string guildId, QuestRecordData quest) {
    const Prizes prizes{quest.GetPrize()};
    {
        // Lives only in this block, so it has ended by the time the prizes are presented.
        ApiLoading loading;
        co_await APIManager::Data().GuildViewModel->PostClaimGuildQuest(std::move(guildId), quest.QuestID);
        co_await ReloadAfterClaim(prizes);
    }
    PresentPrizes(prizes);
}

/// False for a kind of quest that this version of the game doesn't know.
bool GoToQuest(const std::string& type) {
    // A quest without a type has no place to go to but still counts as handled, so the window
    // closes without an error in the log.
    if (type.empty()) return true;
    const auto kind = EnumFromName<DailyQuestType>(type);
    if (kind && QuestHelper::Go(QuestHelper::DicDailyGoto, *kind)) return true;
    Logger::LogError("There is no way to guild quests of type " + type);
    return false;
}

} // namespace

GuildQuestWindowProperties::GuildQuestWindowProperties()
    : BaseMenuWindowProperties("Guild Quest", UINameType::GuildWindow) {}

Task<std::shared_ptr<GuildQuestWindowProperties>> GuildQuestWindowProperties::Fetch() {
    const auto profile = APIManager::Data().VmMyInfo->MyInfo();
    if (!profile || !profile->user_guild_profile) throw std::runtime_error("You are in no guild");
    auto record = std::make_shared<GuildQuestWindowProperties>();
    record->guildId = profile->user_guild_profile->guild_id;
    record->questDatas = co_await APIManager::Data().GuildViewModel->GetGuildQuestData(record->guildId);
    co_return record;
}

Task<> GuildQuestWindow::Open(MenuRequest request) {
    // A record given by the caller is shown as it is, without asking the server.
    if (request.properties) co_return request.Open(request.properties);
    ApiLoading loading;
    request.Open(co_await GuildQuestWindowProperties::Fetch());
}

void GuildQuestWindow::AddListeners() {
    questScrollView->GetContext().OnCellClicked.Add(this, &GuildQuestWindow::OnQuestItemAction);
    onNewDay->Add(this, [this] { refresher.Request(); });
}

Task<> GuildQuestWindow::FetchQuests() {
    Properties() = *co_await GuildQuestWindowProperties::Fetch();
    // The assignment alone leaves the old rows in place; this builds them anew.
    OnSetProperties(Properties());
}

void GuildQuestWindow::OnSetProperties(GuildQuestWindowProperties& props) {
    refresher.Withdraw();
    std::vector<QuestRecordData> quests;
    for (const GuildQuestData& quest : props.questDatas) quests.push_back(RowOfGuildQuest(quest));
    // Has to come before the rows are moved into the list, as `quests` can't be relied on
    // afterwards.
    quests.empty() ? state->ShowEmpty("There are no quests today") : state->Hide();
    questScrollView->UpdateContents(std::move(quests));
    questScrollView->JumpTo(0);
}

void GuildQuestWindow::OnQuestItemAction(int index) {
    if (acting.IsRunning() || index >= questScrollView->Count()) return;
    acting = DoQuest(questScrollView->Items()[index]);
}

// Takes the row by value, since the list may be rebuilt while this waits. The check for a kicked
// member comes first and ends everything if it applies. An open quest leads elsewhere, a claimed
// one does nothing, and a complete one is claimed.
Task<> GuildQuestWindow::DoQuest(QuestRecordData quest) {
    if (co_await BehindLoadingScreen(CheckAndShowKickedMember(Ref<ScreenController>(this)))) co_return;
    if (quest.Status == QuestStatus::Opened && GoToQuest(quest.Type)) UI_Close();
    if (quest.Status != QuestStatus::Complete) co_return;
    if (co_await Shown(ClaimQuestReward(Properties().guildId, quest))) MarkAsClaimed(quest.QuestID);
}

// Looks for the id and not the tapped index, because a refresh during the claim may have moved or
// removed the row. If no row has the id, the list keeps its content.
void GuildQuestWindow::MarkAsClaimed(const std::string& questId) {
    std::vector<QuestRecordData> quests = questScrollView->Items();
    for (QuestRecordData& quest : quests) {
        if (quest.QuestID == questId) quest.Status = QuestStatus::RewardClaimed;
    }
    questScrollView->UpdateContents(std::move(quests));
}

} // namespace game
