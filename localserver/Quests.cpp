#include "localserver/Quests.h"

#include "game/content/rows/AchivementData.h"
#include "localserver/Belongings.h"
#include "localserver/Find.h"
#include "localserver/Guilds.h"
#include "localserver/Routes.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

constexpr std::int32_t claimed = -1; // in place of the progress

/// Refuses what is not done or was claimed before.
void Claim(std::int32_t& progress, std::int32_t quantity) {
    if (progress == claimed) throw Refusal("You have this reward already");
    if (progress < quantity) throw Refusal("This is not done yet");
    progress = claimed;
}

// Today's quests

std::int32_t& DailyProgress(World& world, Account& player, const std::string& quest) {
    return world.CountOf(player, "quest:" + quest, world.Today());
}

Answer GetDailyQuests(Call& call) {
    return Data(call.world.GetOffers().quests.daily);
}

Answer GetDailyProgress(Call& call) {
    std::vector<DailyQuestUserDataModel> quests;
    for (const DailyQuestDataModel& quest : call.world.GetOffers().quests.daily) {
        std::int32_t progress = DailyProgress(call.world, call.Player(), quest.quest_id);
        bool isClaimed = progress == claimed;
        quests.push_back({quest.quest_id, isClaimed, isClaimed ? quest.quantity : std::min(progress, quest.quantity)});
    }
    Json inner = Json::Object({{"data", Json::Object({{"quests", Json::From(quests)}})}});
    return Data(Json::Object({{"time_left", day - call.world.Now() % day}, {"data", inner}}));
}

Answer ClaimDailyQuest(Call& call) {
    const auto& quests = call.world.GetOffers().quests.daily;
    const auto* quest = Find(quests, call.Get<std::string>("quest_id"), &DailyQuestDataModel::quest_id);
    if (!quest) throw Refusal("There is no such quest", 404);
    Claim(DailyProgress(call.world, call.Player(), quest->quest_id), quest->quantity);
    Give(call.world, call.Player(), Paired(quest->item_id, quest->item_value, quest->item_rarity));
    Give(call.world, call.Player(), Paired(quest->equipment_id, quest->equipment_value, quest->equipment_rarity));
    return Status();
}

// Achievements

std::int32_t& Progress(World& world, Account& player, const Task& task) {
    return world.CountOf(player, "task:" + task.id);
}

Answer GetAchievements(Call& call) {
    std::vector<AchievementDataModel> achievements;
    for (const Task& task : call.world.GetOffers().quests.achievements) {
        std::int32_t progress = Progress(call.world, call.Player(), task);
        bool isClaimed = progress == claimed;
        achievements.push_back({.ID = task.id,
                                .QuestID = task.id,
                                .Process = task.quantity,
                                .can_claim = !isClaimed && progress >= task.quantity,
                                .claimed = isClaimed,
                                .processed = isClaimed ? task.quantity : std::min(progress, task.quantity)});
    }
    return Data(achievements);
}

Answer ClaimAchievement(Call& call) {
    const auto& tasks = call.world.GetOffers().quests.achievements;
    const Task* task = Find(tasks, call.Get<std::string>("quest_id"), &Task::id);
    if (!task) throw Refusal("There is no such achievement", 404);
    Claim(Progress(call.world, call.Player(), *task), task->quantity);
    const AchivementData* row = call.world.Rows().AchivementDatas.Find(task->id);
    Give(call.world, call.Player(), row ? Things{{.id = row->RewardId, .amount = row->RewardAmount}} : task->rewards);
    call.Player().profile.achievement.push_back(task->id);
    return Data(Json::Object());
}

// Codes and invitations

std::vector<GiftCodeData> Given(Call& call, const Things& things) {
    Give(call.world, call.Player(), things);
    std::vector<GiftCodeData> answer;
    for (const Thing& thing : things) answer.push_back({std::to_string(thing.id), thing.amount, thing.rarity});
    return answer;
}

Answer ClaimGiftCode(Call& call) {
    const GiftCode* gift = Find(call.world.GetOffers().quests.codes, call.Get<std::string>("code"), &GiftCode::code);
    if (!gift) throw Refusal("This code is not valid");
    std::int32_t& used = call.world.CountOf(call.Player(), "code:" + gift->code);
    if (used++) throw Refusal("You have used this code");
    return Data(Given(call, gift->rewards));
}

Answer SetReferralCode(Call& call) {
    auto code = call.Get<std::string>("code");
    if (!call.Player().profile.ref_code.empty()) throw Refusal("You have a code already");
    for (const auto& account : call.world.state.accounts) {
        if (code.empty() || account->profile.ref_code == code) throw Refusal("This code is taken");
    }
    call.Player().profile.ref_code = code;
    return Status();
}

Answer UseReferralCode(Call& call) {
    auto code = call.Get<std::string>("code");
    DataMyInfo& profile = call.Player().profile;
    if (code.empty() || code == profile.ref_code || !profile.ref_from_user_id.empty()) return Status(false);
    for (const auto& account : call.world.state.accounts) {
        if (account->profile.ref_code != code) continue;
        profile.ref_from_user_id = std::to_string(account->Id());
        for (const Task& task : call.world.GetOffers().quests.referrals) {
            std::int32_t& invited = Progress(call.world, *account, task);
            if (invited != claimed) invited++;
        }
        return Status();
    }
    return Status(false);
}

Answer GetReferralQuests(Call& call) {
    std::vector<ModelApiReferralQuest> quests;
    for (const Task& task : call.world.GetOffers().quests.referrals) {
        std::int32_t progress = Progress(call.world, call.Player(), task);
        ModelApiReferralQuest& quest = quests.emplace_back();
        quest.id = quest.data.quest_id = task.id;
        quest.type = quest.data.type = "Referral";
        quest.claimed = progress == claimed;
        quest.can_claim = progress >= task.quantity;
        quest.processed = quest.claimed ? task.quantity : std::min(progress, task.quantity);
        quest.quantity = quest.data.process = task.quantity;
        quest.data.description_eng = quest.data.description_vi = task.text;
        for (const Thing& thing : task.rewards) {
            quest.data.items.push_back({std::to_string(thing.id), thing.amount, thing.rarity});
        }
    }
    return Data(quests);
}

Answer ClaimReferralQuest(Call& call) {
    const auto& tasks = call.world.GetOffers().quests.referrals;
    const Task* task = Find(tasks, call.Get<std::string>("quest_id"), &Task::id);
    if (!task) throw Refusal("There is no such quest", 404);
    Claim(Progress(call.world, call.Player(), *task), task->quantity);
    return Data(Given(call, task->rewards));
}

constexpr Route routes[]{
    {"GET", "v1/quest/daily-quest-data", GetDailyQuests},
    {"GET", "v1/quest/daily-quest", GetDailyProgress},
    {"POST", "v1/quest/claim-daily-quest", ClaimDailyQuest},
    {"GET", "v1/achievement/my", GetAchievements},
    {"POST", "v1/achievement/claim-reward", ClaimAchievement},
    {"POST", "v1/my/claim-gift-code", ClaimGiftCode},
    {"POST", "v1/my/init-ref-code", SetReferralCode},
    {"POST", "v1/my/add-ref-code", UseReferralCode},
    {"GET", "v1/my/referral-quests", GetReferralQuests},
    {"POST", "v1/my/claim-referral-quest-reward", ClaimReferralQuest},
};

} // namespace

std::span<const Route> QuestRoutes() {
    return routes;
}

void CountForQuests(World& world, Account& player, DailyQuestType what, std::int32_t times) {
    auto add = [times](std::int32_t& progress) {
        if (progress != claimed) progress += times;
    };
    for (const DailyQuestDataModel& quest : world.GetOffers().quests.daily) {
        if (quest.type == what) add(DailyProgress(world, player, quest.quest_id));
    }
    for (const Task& task : world.GetOffers().quests.achievements) {
        if (task.type == what) add(Progress(world, player, task));
    }
    CountForGuild(world, player, what, times);
}

} // namespace localserver
