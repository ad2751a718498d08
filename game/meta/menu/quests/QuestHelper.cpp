#include "game/meta/menu/quests/QuestHelper.h"

#include "engine/core/Scenes.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/GuildModels.h"
#include "game/backend/models/QuestModels.h"
#include "game/content/rows/AchivementData.h"
#include "game/guild/activities/GuildBossWindowProperties.h"
#include "game/guild/office/GuildDonateWindowProperties.h"
#include "game/meta/heroes/screens/HeroSelectionWindowProperties.h"
#include "game/meta/menu/hub/MainMenuUiManager.h"
#include "game/meta/menu/hub/MainMenuWindow.h"
#include "game/meta/shop/catalogue/ShopWindowProperties.h"
#include "game/meta/shop/rewards/TrophyRewardPopup.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/GuildViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/Localization.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/popups/ControllerPopup.h"

#include <algorithm>
#include <stdexcept>

using namespace engine;

namespace game {

const QuestHelper::Table<std::string> QuestHelper::DicGuildQuestGoTo = {
    {"FIGHT_BOSS", GoToGuildBossWindow},
    {"DONATE_GEM", GoToDonateGem},
    {"DONATE_COIN", GoToDonateCoin},
    {"NEW_CAMPAIGN", GoToDungeon},
    {"NEW_ADVENTURE", GoToAdventure},
    {"LEVEL_UP_HERO", GoToLevelUpHero},
    {"LEVEL_UP_EQUIPMENT", GoToLevelUpEquipment},
    {"END_DUNGEON", GoToDungeon},
};

const QuestHelper::Table<DailyQuestType> QuestHelper::DicDailyGoto = {
    {DailyQuestType::Shop, GoToShop},
    {DailyQuestType::Hero, GoToHeroInfo},
    {DailyQuestType::Weapon, GoToInventory},
    {DailyQuestType::Equipment, GoToInventory},
    {DailyQuestType::Dungeon, GoToDungeon},
    {DailyQuestType::Activity, GoToDailyLoginWindow},
    {DailyQuestType::Energy, GoToEnergy},
    {DailyQuestType::Adventure, GoToAdventure},
    {DailyQuestType::DonateGem, GoToDonateGem},
    {DailyQuestType::DonateGold, GoToDonateCoin},
    {DailyQuestType::GuildBoss, GoToGuildBossWindow},
};

const QuestHelper::Table<GotoWindownType> QuestHelper::DicUnlockHeroGoto = {
    {GotoWindownType::Shop, GoToShop},
    {GotoWindownType::Campaign, GoToDungeon},
    {GotoWindownType::Login7day, GoToDailyLoginWindow},
    {GotoWindownType::Event, Empty},
};

const QuestHelper::Table<AchivementType> QuestHelper::DicAchieGoTo = {
    {AchivementType::Profile, GoToProfiler}, {AchivementType::Monetization, GoToShop},
    {AchivementType::Hero, GoToHeroInfo},    {AchivementType::HeroUpgrade, GoToHeroInfo},
    {AchivementType::Campaign, GoToDungeon}, {AchivementType::Equipment, GoToInventory},
    {AchivementType::Weapon, GoToInventory}, {AchivementType::Fusion, GoToInventory},
};

const QuestHelper::Table<QuestGotoType> QuestHelper::DicQuestGoto = {
    {QuestGotoType::Campaign, GoToDungeon},      {QuestGotoType::Adventure, GoToAdventure},
    {QuestGotoType::Guild, GoToGuildBossWindow}, {QuestGotoType::Hero, GoToHeroInfo},
    {QuestGotoType::HeroNFT, GoToHeroInfo},      {QuestGotoType::Quorrent, GoToGuild},
    {QuestGotoType::Event, DoNothing},           {QuestGotoType::Monetization, GoToShop},
    {QuestGotoType::Referral, GoToReferral},     {QuestGotoType::Login, GoToDailyLoginWindow},
};

// Screens

static void OpenHeroTab(int tab) {
    auto properties = std::make_shared<HeroSelectionWindowProperties>();
    properties->initTab = tab;
    SpecialExtensionUI::ShowAfWindow(UINameType::HeroSelectionWindow, properties);
}

void QuestHelper::GoToShop() {
    auto properties = std::make_shared<ShopWindowProperties>();
    properties->openFromHeaderBar = true;
    SpecialExtensionUI::ShowAfWindow(UINameType::ShopWindow, properties);
}

void QuestHelper::GoToHeroInfo() {
    SpecialExtensionUI::ShowAfWindow(UINameType::HeroSelectionWindow);
}

void QuestHelper::GoToInventory() {
    SpecialExtensionUI::ShowAfWindow(UINameType::InventoryWindow);
}

void QuestHelper::GoToDungeon() {
    SpecialExtensionUI::ShowAfWindow(UINameType::ChapterSelectionWindow);
}

void QuestHelper::GoToQuest() {
    SpecialExtensionUI::ShowAfPopup(UINameType::QuestWindow);
}

void QuestHelper::GoToEnergy() {
    SpecialExtensionUI::ShowPopup(UIId::UIPopupName::PurchaseEnergyPopup);
}

void QuestHelper::GoToLevelUpHero() {
    OpenHeroTab(3);
}

void QuestHelper::GoToLevelUpEquipment() {
    OpenHeroTab(2);
}

void QuestHelper::GoToGuild() {
    SpecialExtensionUI::ShowAfWindow(UINameType::GuildWindow);
}

void QuestHelper::GoToSpin() {
    SpecialExtensionUI::ShowAfPopup(UINameType::LuckySpinsWindow);
}

void QuestHelper::GoToAdventure() {
    if (CheckAdventureUnlocked()) SpecialExtensionUI::ShowAfWindow(UINameType::AdventureWindow);
}

bool QuestHelper::CheckAdventureUnlocked() {
    constexpr int junglePassed = 1; // the condition's id
    const auto& unlocked = APIManager::Data().GameViewModel->unlockedDungeonConditions();
    if (std::ranges::find(unlocked, junglePassed) != unlocked.end()) return true;
    ToastNew::Show("Pass jungle dungeon to unlock this feature");
    return false;
}

// Entries of the lobby

static MainMenuWindow* FindLobby() {
    auto* manager = FindFirst<MainMenuUiManager>();
    return manager ? manager->GetMainmenuWindown() : nullptr;
}

void QuestHelper::GoToProfiler() {
    if (MainMenuWindow* lobby = FindLobby()) lobby->OnUserInfoClicked();
}

void QuestHelper::GoToDailyLoginWindow() {
    if (MainMenuWindow* lobby = FindLobby()) lobby->OnDailyLoginClicked();
}

void QuestHelper::GoToReferral() {
    if (MainMenuWindow* lobby = FindLobby()) lobby->OnOpenReferral();
}

// The guild

namespace {

/// What a donation in one currency earns, as things stood when its window opened.
struct DonationTerms {
    std::string itemId;
    int minimum = 0;
    int perTrophy = 0;                    // 0: the guild names no price
    int donatedToday = 0, dailyLimit = 0; // trophies

    float TrophiesPerUnit() const { return perTrophy > 0 ? 1.0f / static_cast<float>(perTrophy) : 0; }
    int TrophiesFor(int amount) const { return perTrophy > 0 ? amount / perTrophy : 0; }
};

Task<std::shared_ptr<GameServerGuildInfo>> FetchOwnGuild() {
    const std::string id = SdkGuildHelper::GetMyGuildId();
    std::shared_ptr<GameServerGuildInfo> guild;
    if (!id.empty()) guild = co_await APIManager::Data().GuildViewModel->GetGuildInfo(id);
    if (!guild) throw std::runtime_error(Localization::Get(TextId::Guild_NoGuildWarning));
    co_return guild;
}

Task<> OpenOwnGuildBosses() {
    auto properties = std::make_shared<GuildBossWindowProperties>();
    {
        ApiLoading loading;
        const auto guild = co_await FetchOwnGuild();
        properties->guildBossDatas = co_await APIManager::Data().GuildViewModel->GetGuildBosses(guild->id);
        properties->guildId = guild->id;
        properties->guildLevel = guild->level;
        properties->maxTicket = guild->boss_ticket.total;
        properties->currentTicket = guild->boss_ticket.total - guild->boss_ticket.used;
    }
    SpecialExtensionUI::ShowAfWindow(UINameType::GuildBossWindow, properties);
}

Task<> Donate(DonationTerms terms, int amount) {
    {
        ApiLoading loading;
        const auto session = APIManager::Instance().data;
        co_await session->GuildViewModel->DonateGuild(SdkGuildHelper::GetMyGuildId(), terms.itemId, amount);
        co_await Logged(session->VmMyInfo->FetchMyInfo());
    }
    if (terms.TrophiesFor(amount) == 0) co_return;
    auto properties = std::make_shared<TrophyRewardPopupProperties>();
    properties->trophy = terms.donatedToday + terms.TrophiesFor(amount);
    properties->limit = terms.dailyLimit;
    SpecialExtensionUI::ShowAfWindow(UINameType::TrophyRewardPopup, properties);
}

Task<std::shared_ptr<GuildDonateWindowProperties>> FetchDonationOffer() {
    ApiLoading loading;
    const auto session = APIManager::Instance().data;
    co_await session->VmMyInfo->FetchMyInfo();
    const auto guild = co_await FetchOwnGuild();
    const auto config = co_await session->GuildViewModel->GetGuildGameConfig(SdkGuildHelper::GetMyGuildId());

    const auto level = std::ranges::find(config->level_up_config, guild->level, &LevelUpConfig::level);
    if (level == config->level_up_config.end()) throw std::runtime_error("The guild's level takes no donations");
    const auto membership = session->VmMyInfo->MyInfo()->user_guild_profile;
    const int donatedToday = membership ? membership->extra_data.donate.trophy_amount : 0;

    auto termsOf = [&](const std::string& itemId, int minimum) {
        DonationTerms terms{itemId, minimum, 0, donatedToday, level->max_trophies_user_donate};
        for (const DonateConfig& entry : config->donate_config) {
            if (entry.item_id == itemId) terms.minimum = terms.perTrophy = entry.quantity;
        }
        return terms;
    };
    const DonationTerms gems = termsOf("402001", 10), coins = termsOf("401002", 100);

    auto offer = std::make_shared<GuildDonateWindowProperties>();
    offer->minimumGemRequired = gems.minimum;
    offer->minimumCoinRequired = coins.minimum;
    offer->donateGemRatioConvert = gems.TrophiesPerUnit();
    offer->donateCoinRatioConvert = coins.TrophiesPerUnit();
    offer->onGemDonate = [gems](int amount) { Start(Shown(Donate(gems, amount))); };
    offer->onGoldDonate = [coins](int amount) { Start(Shown(Donate(coins, amount))); };
    offer->canDonate = donatedToday < level->max_trophies_user_donate;
    co_return offer;
}

Task<> OpenDonation(int selectedTab) {
    const auto offer = co_await FetchDonationOffer();
    offer->selectedTab = selectedTab;
    SpecialExtensionUI::ShowAfPopup(UINameType::GuildDonateWindow, offer);
}

} // namespace

void QuestHelper::GoToGuildBossWindow() {
    Start(Reported(OpenOwnGuildBosses(), [](const std::exception&) {
        ControllerPopup::ShowError(Localization::Get(TextId::Guild_NoGuildWarning));
    }));
}

void QuestHelper::GoToDonate(int selectedTab) {
    Start(Shown(OpenDonation(selectedTab)));
}

} // namespace game
