/*
 * Leads the player from a task to the screen where it can be done. Each table pairs the kinds of
 * one sort of task with plain functions, and `Go` looks a kind up and calls its function. The
 * functions take one of three ways: they open a window or popup directly, press an entry of the
 * lobby on the player's behalf, or start a guild task that asks the server first. The tables'
 * functions return nothing, so a caller of `Go` learns only whether there was an entry, not
 * whether a screen opened.
 */
#include "game/meta/menu/quests/QuestHelper.h"

#include "engine/core/Scenes.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/QuestModels.h"
#include "game/content/rows/AchivementData.h"
#include "game/core/events/UpdateGuildEventData.h"
#include "game/guild/hub/WalletAction.h"
#include "game/guild/office/GuildEntries.h"
#include "game/meta/heroes/inventory/InventoryWindow.h"
#include "game/meta/heroes/screens/FuseItemPanel.h"
#include "game/meta/heroes/widgets/Badges.h"
#include "game/meta/menu/hub/MainMenuUiManager.h"
#include "game/meta/menu/hub/MainMenuWindow.h"
#include "game/meta/shop/catalogue/ShopWindowProperties.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/Localization.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/popups/ControllerPopup.h"
#include "game/widgets/heroes/HeroSelectionWindowProperties.h"

#include <algorithm>

using namespace engine;

namespace game {

// Keys are matched exactly, case included, and one that is absent makes `Go` return false. Two
// keys may share an action: NEW_CAMPAIGN and END_DUNGEON both open the chapter selection.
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

// `QuestWindow::GoToQuest` looks its quests up here, after setting the type to Energy for one
// quest and sending another to the spins without the table.
const QuestHelper::Table<DailyQuestType> QuestHelper::DicDailyGoto = {
    {DailyQuestType::Shop, GoToShop},
    {DailyQuestType::Hero, GoToHeroInfo},
    {DailyQuestType::Weapon, GoToLevelUpWeapon},
    {DailyQuestType::Equipment, GoToLevelUpGear},
    {DailyQuestType::Dungeon, GoToDungeon},
    {DailyQuestType::Activity, GoToDailyLoginWindow},
    {DailyQuestType::Energy, GoToEnergy},
    {DailyQuestType::Adventure, GoToAdventure},
    {DailyQuestType::DonateGem, GoToDonateGem},
    {DailyQuestType::DonateGold, GoToDonateCoin},
    {DailyQuestType::GuildBoss, GoToGuildBossWindow},
};

// Event has an entry that does nothing, so `Go` returns true for it; without the entry it would
// return false, as for an unknown kind.
const QuestHelper::Table<GotoWindowType> QuestHelper::DicUnlockHeroGoto = {
    {GotoWindowType::Shop, GoToShop},
    {GotoWindowType::Campaign, GoToDungeon},
    {GotoWindowType::Login7day, GoToDailyLoginWindow},
    {GotoWindowType::Event, Empty},
};

const QuestHelper::Table<AchivementType> QuestHelper::DicAchieGoTo = {
    {AchivementType::Profile, GoToProfiler},     {AchivementType::Monetization, GoToShop},
    {AchivementType::Hero, GoToHeroInfo},        {AchivementType::HeroUpgrade, GoToHeroInfo},
    {AchivementType::Campaign, GoToDungeon},     {AchivementType::Equipment, GoToLevelUpGear},
    {AchivementType::Weapon, GoToLevelUpWeapon}, {AchivementType::Fusion, GoToFusion},
};

// Guild and Quorrent differ: the first asks the server and may end in a warning, the second opens
// the guild window directly.
const QuestHelper::Table<QuestGotoType> QuestHelper::DicQuestGoto = {
    {QuestGotoType::Campaign, GoToDungeon},      {QuestGotoType::Adventure, GoToAdventure},
    {QuestGotoType::Guild, GoToGuildBossWindow}, {QuestGotoType::Hero, GoToHeroInfo},
    {QuestGotoType::HeroNFT, GoToHeroInfo},      {QuestGotoType::Quorrent, GoToGuild},
    {QuestGotoType::Event, DoNothing},           {QuestGotoType::Monetization, GoToShop},
    {QuestGotoType::Referral, GoToReferral},     {QuestGotoType::Login, GoToDailyLoginWindow},
};

// Screens

constexpr int gearTab = 1, upgradeTab = 2; // of the hero's window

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

// `isLookedFor` is a plain function pointer, so a lambda passed here can't capture anything. An
// empty `onlyType` sets no limit by type.
static void OpenBagFor(bool (*isLookedFor)(const EquipmentDataModel&), std::optional<EquipmentType> onlyType = {}) {
    auto properties = std::make_shared<InventoryWindowProperties>();
    properties->onlyType = onlyType;
    properties->isLookedFor = isLookedFor;
    SpecialExtensionUI::ShowAfWindow(UINameType::InventoryWindow, properties);
}

void QuestHelper::GoToLevelUpWeapon() {
    OpenBagFor([](const EquipmentDataModel& item) { return BadgeRules::CanLevelUp(&item); }, EquipmentType::Weapon);
}

// Gear is every type but Weapon, which a single `onlyType` can't express, so the predicate shuts
// weapons out itself.
void QuestHelper::GoToLevelUpGear() {
    OpenBagFor([](const EquipmentDataModel& item) {
        return item.equipment_type != EquipmentType::Weapon && BadgeRules::CanLevelUp(&item);
    });
}

void QuestHelper::GoToFusion() {
    OpenBagFor(FuseItemPanel::CanFuse);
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
    OpenHeroTab(upgradeTab);
}

void QuestHelper::GoToLevelUpEquipment() {
    OpenHeroTab(gearTab);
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

// More than a query: a call that returns false also shows the toast, so callers needn't tell the
// player themselves. With the conditions {1, 2} it returns true, with {2} or an empty list false.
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
    // Callers must test for null, since outside the main menu there may be no manager.
    return manager ? manager->GetMainMenuWindow() : nullptr;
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

void QuestHelper::GoToGuildBossWindow() {
    // `Start` doesn't wait for the task, so this returns before the server has answered. Whatever
    // the exception, the player reads the same warning about having no guild.
    Start(Reported(OpenGuildBosses(), [](const std::exception&) {
        ControllerPopup::ShowError(Localization::Get(TextId::Guild_NoGuildWarning));
    }));
}

// The tab is 0 for gems and 1 for coins, as `GoToDonateGem` and `GoToDonateCoin` pass it.
void QuestHelper::GoToDonate(int selectedTab) {
    // The office may lie open behind the quests.
    Start(Shown(OpenGuildDonation(selectedTab, [] { PostGuildUpdate(UpdateGuildEventData::UPDATE_GUILD_INFO); })));
}

} // namespace game
