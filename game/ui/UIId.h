/*
 * Pairs each enumeration of UI names with a REFLECT_ENUM list, so that a value can be turned into
 * the text used for a lookup, as SpecialExtensionUI::ShowPopup does with EnumName. An enumerator
 * and its entry in the list have to be changed together. No value is written out, so each number
 * follows from the position, counted from 0.
 */
#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

/// Names of the views, buttons, toggles and popups that are found by name. A popup's name is that of its template.
/// The numbers are fixed.
namespace game::UIId {

enum class UIViewCategory : std::int32_t { None, Window };
REFLECT_ENUM(UIViewCategory, None, Window)

enum class UIViewName : std::int32_t {
    // WindowSignal has similar names with other numbers, so the two can't be cast into each other:
    // MainMenu is 9 here and 8 there.
    None,
    Airdrop,
    AirdropBattlePass,
    ArenaActionPhase,
    ArenaEndGame,
    ArenaReconnectGame,
    ArenaStartGame,
    ArenaWindow,
    LoadingWindow,
    MainMenu,
    MatchMakingWindow,
    Renting
};
REFLECT_ENUM(UIViewName, None, Airdrop, AirdropBattlePass, ArenaActionPhase, ArenaEndGame, ArenaReconnectGame,
             ArenaStartGame, ArenaWindow, LoadingWindow, MainMenu, MatchMakingWindow, Renting)

enum class UIButtonCategory : std::int32_t { MainMenu, Navigation, None };
// None comes last in this category, so a value-initialised one is MainMenu.
REFLECT_ENUM(UIButtonCategory, MainMenu, Navigation, None)

enum class UIButtonName : std::int32_t {
    Adventure,
    Arena,
    Campaign,
    DailyCheckin,
    EventMonsterDefeat,
    // Stands ahead of EventSurvival although its neighbours are sorted by name. Sorting it in
    // would change the numbers 5 to 7.
    EventZumboRacing,
    EventSurvival,
    EventWorldBoss,
    Guild,
    Heroes,
    Inventory,
    Leaderboard,
    LuckySpin,
    MysticalShop,
    Pack7Days,
    PackGold,
    PackMaterial,
    PackSpecial,
    Pet,
    Quest,
    Referral,
    Renting,
    Shop,
    Back,
    // None is 24 here, not 0 as in UIViewName and UIPopupName, and a value-initialised
    // UIButtonName is Adventure. A new name goes after it, or None would move.
    None
};
REFLECT_ENUM(UIButtonName, Adventure, Arena, Campaign, DailyCheckin, EventMonsterDefeat, EventZumboRacing,
             EventSurvival, EventWorldBoss, Guild, Heroes, Inventory, Leaderboard, LuckySpin, MysticalShop, Pack7Days,
             PackGold, PackMaterial, PackSpecial, Pet, Quest, Referral, Renting, Shop, Back, None)

enum class UIToggleCategory : std::int32_t { None };
REFLECT_ENUM(UIToggleCategory, None)

enum class UIToggleName : std::int32_t { None };
REFLECT_ENUM(UIToggleName, None)

enum class UIPopupName : std::int32_t {
    // ShowPopup searches by the text of these names, so renaming one changes which popup it finds,
    // even if its number stays.
    None,
    AirdropBattlePassPopup,
    AirdropPopup,
    AirdropPopupInformation,
    ApiLoadingPopup,
    ConfirmPopup,
    EventOverviewPopup,
    GuildSeasonPopupGuideOverview,
    IAPConfirmPopup,
    LoadingProcessBar,
    MonsterDefeatLeaderboardPopup,
    PurchaseEnergyPopup,
    ReconnectGamePopup,
    ReferralProgramPopup,
    RentingPopupFilter,
    RentingPopupHeroes,
    RentingPopupLease,
    SpecialOfferPopup,
    TriggerPackEquipPopup,
    TriggerPackGoldPopup,
    TriggerPackGrowthPopup,
    TriggerPackSevenDayPopup,
    WorldBossInfoPopup
};
REFLECT_ENUM(UIPopupName, None, AirdropBattlePassPopup, AirdropPopup, AirdropPopupInformation, ApiLoadingPopup,
             ConfirmPopup, EventOverviewPopup, GuildSeasonPopupGuideOverview, IAPConfirmPopup, LoadingProcessBar,
             MonsterDefeatLeaderboardPopup, PurchaseEnergyPopup, ReconnectGamePopup, ReferralProgramPopup,
             RentingPopupFilter, RentingPopupHeroes, RentingPopupLease, SpecialOfferPopup, TriggerPackEquipPopup,
             TriggerPackGoldPopup, TriggerPackGrowthPopup, TriggerPackSevenDayPopup, WorldBossInfoPopup)

} // namespace game::UIId
