#include "game/meta/menu/hub/MainMenuWindow.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/GuildModels.h"
#include "game/backend/models/ShopModels.h"
#include "game/core/storage/FactoryStorage.h"
#include "game/core/storage/Storages.h"
#include "game/meta/events/airdrop/ApiAirdrop.h"
#include "game/meta/menu/hub/MenuTutorials.h"
#include "game/meta/shop/rewards/RewardHeroPanel.h"
#include "game/session/APIData.h"
#include "game/session/DailyRewardViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/QuestViewModel.h"
#include "game/session/ShopViewModel.h"
#include "game/session/WorldBossViewModel.h"
#include "game/ui/panels/PanelM.h"
#include "game/ui/popups/ControllerPopup.h"
#include "game/ui/widgets/RestWhenCovered.h"

#include <algorithm>

using namespace engine;

// What the lobby shows to whom, and its red dots.

namespace game {
namespace {

template <class C>
void SetShown(const Ref<C>& entry, bool isShown) {
    entry->GetObject().SetActive(isShown);
}

/// Whether a row's reward waits for the player.
constexpr auto isClaimable = [](const auto& row) { return row.can_claim && !row.claimed; };

/// Whether a bundle is a gift that waits, such as the one for the first purchase.
constexpr auto isGift = [](const auto& offer) {
    const ShopBundleDataModel& bundle = *offer.second;
    return bundle.UseGameItem && bundle.Price == 0 && !bundle.IsSoldOut;
};

bool IsMember() {
    const auto player = APIManager::Data().VmMyInfo->MyInfo();
    const bool isTest = APIManager::Config().Environment == VersionEnvironment::Env::AlphaTest;
    return player && !player->kovex_id.empty() && !isTest;
}

} // namespace

void MainMenuWindow::OnProfileChanged() {
    if (!APIManager::Data().VmMyInfo->MyInfo()) return;
    features ? ShowFeatures() : ShowCoreFeatures(IsMember());
    RefreshProfile();
}

void MainMenuWindow::ShowFeatures() {
    const bool isMember = features && IsMember();
    ShowCoreFeatures(isMember);
    SetShown(buttonReferral, isMember && features->referralStatus);
    if (features) adSurface->SetActive(features->reneverseAd);
    ShowGuildSeason();
}

void MainMenuWindow::ShowCoreFeatures(bool isOn) {
    SetShown(buttonLeaderboard, isOn);
    SetShown(buttonEventOverview, isOn);
    SetShown(buttonOpenGuild, isOn && (!features || features->guildStatus));
    SetShown(buttonRenting, isOn && (!features || features->rental));
    panelUserInfo->ApplyRemoteConfig(isOn && (!features || features->showUserKovexInfo),
                                     isOn && (!features || features->showUserCodeRedeem));
}

void MainMenuWindow::ShowOfferPacks() {
    const ShopViewModel& shop = *APIManager::Data().ShopViewModel;
    SetShown(buttonGrowthPack, shop.IsHavePackage(EnumShopPackage::growth_package));
    SetShown(buttonGoldPack, shop.IsHavePackage(EnumShopPackage::gold_package));
    SetShown(buttonEquipPack, shop.IsHavePackage(EnumShopPackage::equipment_pack));
    SetShown(buttonDay7Pack, shop.IsHavePackage(EnumShopPackage::special_pack_day_7));
    notifyOffers->SetActive(std::ranges::any_of(shop.DicShopItemById, isGift));
}

static void Switch(APanel& panel, bool isOn) {
    isOn ? panel.Open() : panel.Close();
}

void MainMenuWindow::ShowEventShops() {
    if (!features) return;
    Switch(*panelMysticalShop, features->mysticalShop);
    Switch(*panelLunarEventShop, features->lunarEventShop);
    ActiveLunarCheckIn();
}

void MainMenuWindow::ActiveLunarCheckIn() {
    if (features) Switch(*panelLunarCheckIn, features->lunarDailyCheckIn);
}

void MainMenuWindow::ShowGuildSeason() {
    const auto& seasons = APIManager::Data().VmListGuildSeason->Value();
    // Guests see it too: it tells them what they need.
    const bool isShown = (!features || features->guildSeasonStatus) && !seasons.empty();
    SetShown(panelGuildSeason, isShown);
    isShown ? panelGuildSeason->CheckSeason(seasons[0]) : panelGuildSeason->ClearSeason();
}

Task<> MainMenuWindow::ShowWorldBoss() {
    using Season = WorldBossViewModel;
    auto fetched = co_await Logged(APIManager::Data().WorldBossViewModel->FetchWorldBossSeason());
    const WorldBossSeasonModel season = fetched.value_or(WorldBossSeasonModel()); // no answer, no boss
    SetShown(buttonWorldBoss, features && features->worldBossStatus && Season::IsSeasonOpening(season));
    if (!Season::IsSeasonOpening(season)) {
        buttonWorldBoss->SetStatus(false);
    } else if (Season::IsEventStarted(season)) {
        buttonWorldBoss->SetStatus(false, Season::GetEventDuration(season));
    } else if (Season::IsEventAboutToStart(season)) {
        buttonWorldBoss->SetStatus(true, Season::GetOpenTime(season));
    } else {
        buttonWorldBoss->SetResults(Season::GetCloseTime(season));
    }
}

Task<> MainMenuWindow::ShowAirdrop() {
    if (MenuTutorials::IsPending()) co_return;
    ApiAirdrop& airdrop = *FactoryApi::Get<ApiAirdrop>();
    auto config = co_await Logged(airdrop.GetConfig());
    if (!config) co_return;
    airdrop.Data().Config = *config;
    const ModelApiAirdropConfig& event = *airdrop.Data().Config;
    SetShown(buttonAirdrop, event.IsShown());
    SetShown(buttonBattlePass, event.is_join);
    if (event.IsShown()) buttonAirdrop->SetData(event);
    if (event.is_join) buttonBattlePass->SetData(event);
    if (event.IsShown() && !event.is_join) co_await TellOfAirdrop(event.event_id);
}

static bool IsPresentingHeroes() {
    const auto isOpen = [](const BasePanel* panel) { return panel && panel->IsVisible(); };
    return isOpen(PanelM::GetPanel<RewardHeroPanel>()) || isOpen(PanelM::GetPanel<RewardHeroCollectionPanel>());
}

/// Once for each event, after the heroes that come with an account. A late answer doesn't disturb another screen; the
/// next return asks again.
Task<> MainMenuWindow::TellOfAirdrop(std::string eventId) {
    co_await Until([] { return !IsPresentingHeroes(); });
    if (GetComponent<RestWhenCovered>()->IsCovered()) co_return;
    std::string& seen = FactoryStorage::Get<StorageUserInfo>()->Get().SeenAirdrop;
    if (std::exchange(seen, eventId) != eventId) ControllerPopup::ShowAirDropPopup();
}

// Red dots

void MainMenuWindow::CheckDailyLogin() {
    const auto& rewards = APIManager::Data().DailyRewardViewModel->dailyRewardData;
    notifyDailyLogin->SetActive(rewards && std::ranges::any_of(rewards->beginner_rewards, isClaimable));
}

/// After the beginner's week the daily gifts are a tab of the quests.
static bool IsDailyGiftClaimable() {
    const auto& rewards = APIManager::Data().DailyRewardViewModel->dailyRewardData;
    return rewards && rewards->beginner_rewards.empty() && std::ranges::any_of(rewards->daily_rewards, isClaimable);
}

static Task<bool> IsQuestClaimable(std::shared_ptr<QuestViewModel> quests) {
    auto isFinished = [&](const DailyQuestUserDataModel& progress) {
        auto quest = quests->DicDailyQuestDatas.find(progress.id);
        return !progress.claimed && quest != quests->DicDailyQuestDatas.end() &&
               progress.processed >= quest->second.quantity;
    };
    if (std::ranges::any_of(co_await quests->GetDailyQuestUserData(), isFinished)) co_return true;
    auto isWon = [](const auto& achievement) { return isClaimable(*achievement); };
    co_return std::ranges::any_of(co_await quests->GetAchievement(), isWon);
}

Task<> MainMenuWindow::CheckQuests(CancelToken cancel) {
    auto isClaimable = co_await Logged(IsQuestClaimable(APIManager::Data().QuestViewModel)).Within(cancel);
    if (isClaimable.has_value()) notifyQuest->SetActive(*isClaimable || IsDailyGiftClaimable());
}

} // namespace game
