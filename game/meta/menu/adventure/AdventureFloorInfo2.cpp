/*
 * Shows one challenge and passes the player's wishes on as events. InitConfig stores the challenge
 * and works out its rules, rewards and cost from the hero and inventory of that moment. The
 * verdict on the rules is kept in IsMatchCondition for a later click, whereas the cost is checked
 * again on the click itself. The countdown runs independently of the challenge shown.
 */
#include "game/meta/menu/adventure/AdventureFloorInfo2.h"

#include "engine/core/Log.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AdventureV2Models.h"
#include "game/backend/models/HeroModels.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/CanAfford.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"

#include <algorithm>

using namespace engine;

namespace game {

void ConditionItem::UpdateContent(const ChallengeDemand& demand) {
    constexpr auto colorActive = "#F3901A", colorUnActive = "#CDC6B7";
    // {0} is used twice, so the icon and the text share one colour. The tag stays open, which lets
    // the colour run on through the text.
    txtCondition->text =
        fmt::format("<color={0}><sprite=7 color={0}> {1}", demand.isMet ? colorActive : colorUnActive, demand.text);
}

void AdventureFloorInfo2::OnCreated() {
    btnChallenge->onClick.Add(this, &AdventureFloorInfo2::OnChallengeClick);
    btnLeaderboard->onClick.Add(this, [this] { Start(Shown(OnLeaderboardClick())); });
}

void AdventureFloorInfo2::InitConfig(std::shared_ptr<const ChallengeAdventureConfig> challenge, bool isClaim) {
    config = std::move(challenge);
    content->SetActive(config != nullptr);
    // The calls below read config without a check of their own, so they must stay behind this
    // return.
    if (!config) return;
    txtTitle->text = config->name;
    InitCondition();
    scrollerReward->UpdateItem(config->challenge_reward, isClaim);
    SetCost();
}

void AdventureFloorInfo2::InitCondition() {
    const auto hero = APIManager::Data().VmListHero->SelectedHero();
    std::vector<ChallengeDemand> demands;
    for (const ChallengeCondition& condition : config->challenge_join_conditions) {
        // Without a selected hero the conditions are judged against a default HeroDataModel, so
        // they are still listed.
        std::ranges::copy(condition.GetConditions(hero ? *hero->HeroData : HeroDataModel{}),
                          std::back_inserter(demands));
    }
    // Judged before the debuffs and goals join the list: those are only shown, and a goal that
    // isn't met yet must not bar the player from starting. With no join conditions all_of gives
    // true.
    IsMatchCondition = std::ranges::all_of(demands, &ChallengeDemand::isMet);
    for (const ChallengeDebuff& debuff : config->challenge_debuff) {
        // A debuff asks nothing of the player, so it is entered as met and appears lit.
        for (const std::string& text : debuff.GetBuffs()) demands.push_back({true, text});
    }
    for (const ChallengeConfig& goal : config->challenge_win_condition) demands.push_back(goal.GetWinCondition());
    scrollerCondition->UpdateContents(std::move(demands));
    scrollerCondition->JumpTo(0);
}

void AdventureFloorInfo2::SetCost() {
    const auto dungeon = APIManager::Data().GameViewModel->GetDungeonConfigById(config->dungeon_id);
    if (!dungeon) return Log::Error("Dungeon {} config finds not found.", config->dungeon_id);
    const SavedInventoryItem* owned = UserInventoryManager::Instance().UserInventory.TryGetItem(dungeon->PlayCostItem);
    // std::cmp_greater_equal compares by value even if one type is signed and the other isn't. An
    // item that isn't found counts as too few. Owning 3 at a price of 5 gives a red 5.
    const bool isEnough = owned && std::cmp_greater_equal(owned->count, dungeon->PlayCostItemAmount);
    txtCost->text = fmt::format("{}{}", isEnough ? "" : "<color=red>", dungeon->PlayCostItemAmount);
}

void AdventureFloorInfo2::CountDownTo(std::int64_t deadline) {
    txtTime->GetObject().Parent()->SetActive(deadline != 0);
    // A countdown left running would still post OnTimeEnd, on which the window goes back.
    if (deadline == 0) return timeLeft.Stop();
    timeLeft.Start(deadline, [this](std::int64_t left) { SetTime(left); }, [this] { OnTimeEnd.Post(); });
}

void AdventureFloorInfo2::SetTime(std::int64_t seconds) {
    txtTime->text = Countdown::Clock(seconds);
}

void AdventureFloorInfo2::OnChallengeClick() {
    if (!config) return;
    const auto dungeon = APIManager::Data().GameViewModel->GetDungeonConfigById(config->dungeon_id);
    // The cost comes before the conditions, so a player who lacks both doesn't get the toast about
    // the conditions.
    if (dungeon && !CanAfford(dungeon->PlayCostItem, dungeon->PlayCostItemAmount)) return;
    if (!IsMatchCondition) return ToastNew::Show("You must meet all conditions to participate in this challenge.");
    OnPlay.Post(*config);
}

Task<> AdventureFloorInfo2::OnLeaderboardClick() {
    std::shared_ptr<const AdventureV2LeaderboardModel> ranking;
    {
        ApiLoading loading;
        ranking = co_await APIManager::Data().GameViewModel->GetAdventureV2RankByChallengeID(config->challenge_id);
    }
    // Posted after the block, when `loading` has already ended.
    onLeaderboardClick.Post(ranking);
}

} // namespace game
