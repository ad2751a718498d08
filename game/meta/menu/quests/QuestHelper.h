#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>
#include <functional>
#include <map>
#include <string>

namespace game {

enum class AchivementType;
enum class DailyQuestType : std::int32_t;

/// Where a hero can be unlocked.
enum class GotoWindowType : std::int32_t { Shop, Login7day, Campaign, Event };
REFLECT_ENUM(GotoWindowType, Shop, Login7day, Campaign, Event)

/// Where a quest of an event or a referral is done.
enum class QuestGotoType : std::int32_t {
    Campaign,
    Adventure,
    Guild,
    Hero,
    HeroNFT,
    Quorrent,
    Event,
    Monetization,
    Referral,
    Login
};
REFLECT_ENUM(QuestGotoType, Campaign, Adventure, Guild, Hero, HeroNFT, Quorrent, Event, Monetization, Referral, Login)

/// What the "Go" button of a task does: it leads to the screen where the task can be done. No action throws.
///
///     QuestHelper::Go(QuestHelper::DicDailyGoto, quest.type);
class QuestHelper {
public:
    template <class Kind>
    using Table = std::map<Kind, void (*)(), std::less<>>;

    static const Table<std::string> DicGuildQuestGoTo;
    static const Table<DailyQuestType> DicDailyGoto;
    static const Table<GotoWindowType> DicUnlockHeroGoto;
    static const Table<AchivementType> DicAchieGoTo;
    static const Table<QuestGotoType> DicQuestGoto;

    /// False for a kind of task that the table doesn't know.
    template <class Kind>
    static bool Go(const Table<Kind>& table, const auto& kind) {
        const auto entry = table.find(kind);
        if (entry == table.end()) return false;
        entry->second();
        return true;
    }

    static void GoToShop();
    static void GoToHeroInfo();
    static void GoToInventory();
    // The bag, with a piece selected for which it can be done now.
    static void GoToLevelUpWeapon();
    static void GoToLevelUpGear();
    static void GoToFusion();
    static void GoToDungeon();
    static void GoToQuest();
    static void GoToEnergy();
    static void GoToLevelUpHero();
    static void GoToLevelUpEquipment();
    static void GoToGuild();
    static void GoToSpin();
    static void GoToAdventure();
    /// Tells the player when adventures are still locked.
    static bool CheckAdventureUnlocked();

    // Entries of the lobby. Outside the main menu they do nothing.
    static void GoToProfiler();
    static void GoToDailyLoginWindow();
    static void GoToReferral();

    // These ask the server first.
    static void GoToGuildBossWindow();
    static void GoToDonateGem() { GoToDonate(0); }
    static void GoToDonateCoin() { GoToDonate(1); }
    static void GoToDonate(int selectedTab);

    static void Empty() {}
    static void DoNothing() {}
};

} // namespace game
