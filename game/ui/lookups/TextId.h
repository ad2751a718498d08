/*
 * Lists once the names of all texts that code can ask for by identifier, and makes from that list
 * both the enum and its reflected names. `Localization::KeyOf` reads the name back at run time and
 * derives the key from it, so a name is data here and not just a label. Changing one, even only
 * its spelling or its capitals, changes the key that is looked up, and the text tables of every
 * language need the same change. `Mainmenu_DailyCheckin` belongs to the section MAINMENU, for
 * example, while `MainMenu_` would lead to MAIN_MENU.
 */
#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

// Each name makes the key of its text, letter for letter: `Common_StartIn` is COMMON/START_IN.
#define NIMBARA_TEXT_IDS                                                                                               \
    None, Common_Accept, Common_Adventure, Common_Airdrop, Common_Arena, Common_Campaign, Common_Cancel, Common_Claim, \
        Common_Claimed, Common_ClamAll, Common_Confirm, Common_Day, Common_Days, Common_Decline, Common_Filter,        \
        Common_Fraction, Common_GoTo, Common_Guild, Common_Heroes, Common_History, Common_InputHint, Common_Inventory, \
        Common_JoinNow, Common_Leaderboard, Common_Lease, Common_Level, Common_Market, Common_Member, Common_Offer,    \
        Common_Office, Common_OpenIn, Common_Pet, Common_Profit, Common_Quest, Common_Ranking, Common_Recall,          \
        Common_RefreshIn, Common_Rent, Common_Rental, Common_Renting, Common_Reward, Common_Select, Common_Shop,       \
        Common_Survival, Common_Trophies, Common_StartIn, Common_EndIn, Common_Preview, Common_BattlePass,             \
        Common_ComingSoon, Common_EventEnded, Common_Unlock, Common_UnlockIn, Common_Unlimited, Common_Enter,          \
        Common_Empty, Common_Notice, Common_Error, Common_Ok, Common_Announce, Common_Join, Common_CannotWatchAds,     \
        Common_TimeLeft, Common_LbRank, Common_LbUserInfo, Common_LbHero, Common_LbTime, Common_LbTrophyReward,        \
        Common_LbRankingReward, Common_Play, Mainmenu_DailyCheckin, Mainmenu_EventLuckySpin,                           \
        Mainmenu_EventMonsterDefeat, Mainmenu_EventMysticalShop, Mainmenu_EventPack7days, Mainmenu_EventPackGold,      \
        Mainmenu_EventPackMaterial, Mainmenu_EventPackSpecial, Mainmenu_EventZumboRacing, Mainmenu_EventSurvival,      \
        Mainmenu_EventWorldBoss, Mainmenu_ReferralProgram, Renting_ConfirmRent, Renting_ConfirmCancelRenting,          \
        Renting_ConfirmLeaseMarket, Renting_ConfirmLeaseIndividual, Renting_ConfirmRecall,                             \
        Renting_ConfirmCancelListing, Renting_ConfirmAcceptOffer, Renting_ConfirmDeclineOffer, Renting_NoHeroMarket,   \
        Renting_NoHeroRenting, Renting_NoHeroLease, Renting_AvailableHeroes, Renting_RentedHeroes,                     \
        Renting_ListingHeroes, Renting_LeasedHeroes, Renting_LeaseTitle, Renting_HeroOwner, Renting_HeroRenter,        \
        Renting_LeaseToMarket, Renting_LeaseToIndividual, Renting_LeaseAction, Renting_LeaseTime,                      \
        Renting_EarnedZumboPoint, Renting_EarnedZumboPointReached, Renting_CardIndividualDescription,                  \
        Renting_CardMarketDescription, Renting_CardRentedBy, Renting_CardRetnedFrom, Renting_ChangeHeroTitle,          \
        Renting_ChangeHeroAction, Renting_ChangeHeroWarning, Renting_IdHint, Renting_IdEmpty, Guild_Name,              \
        Guild_Information, Guild_Master, Guild_TwitterInformation, Guild_Ranking, Guild_Earning,                       \
        Guild_FractionsOwners, Guild_SeatOwners, Guild_GuildOffice, Guild_NotInGuild, Guild_NoGuildWarning,            \
        Airdrop_Title, Airdrop_Description, Airdrop_QuestNormal, Airdrop_QuestDailyNormal, Airdrop_QuestNft,           \
        Airdrop_QuestDailyNft, Airdrop_QuestNormalHint, Airdrop_QuestNftHint, Airdrop_NftPointMax,                     \
        Airdrop_NftBonusMax, Airdrop_NormalMax, Airdrop_EventNotStarted, Airdrop_UnlockBattlePass,                     \
        Airdrop_AirdropHintDesc1, Airdrop_AirdropHintDesc2, Airdrop_AirdropHintDesc3,                                  \
        Airdrop_BattlePassUnlockDescription, Airdrop_AirdropHintTitle1, Airdrop_AirdropHintTitle2,                     \
        Airdrop_AirdropHintTitle3, Airdrop_EarnedZumboPoint, Airdrop_NoQuestToClaim, Referral_Title,                   \
        Referral_TabReferral, Referral_TabInvite, Referral_InviterCode, Referral_ReferrerCode, Referral_InputCode,     \
        Referral_UserList, Referral_UserId, Referral_UserProfit, Referral_ProfitFrom, Referral_Invite,                 \
        Shop_TitleGrowthPack, Shop_TitleGoldPack, Shop_TitleEquipPack, Shop_TitleSevenDayPack, Shop_TitleStaminaPack,  \
        Event_TabMonsterDefeat, Event_TabTournament, Event_TabBegginner, Event_TabLuckySpin, Event_TabZumboRace,       \
        Event_TabSurvival, Event_Calendar, Event_TitleEvent, Event_HeaderEventDaily, Event_LbEventEndIn,               \
        Event_MonterDefeatEnd, Event_MonterDefeatBtnEnd, Event_MonsterDefeatJoin, Event_MonsterDefeatBtnLeaderboard,   \
        Event_MonsterDefeatLbKill, Event_MonsterDefeatLbFindMe, Event_MonsterDefeatJoinEventSuccess,                   \
        Event_LuckySpinStatusNormal, Event_LuckySpinStatusNextSpin, Event_LuckySpinRemainSpin,                         \
        Event_LuckySpinOutOfSpin, Event_LuckySpinBtnSpin, Event_LuckySpinBtnSkipWait, Event_LuckySpinBtnOutOfSpin,     \
        Event_LuckySpinCloseNotice, Event_ZumboRaceLbEventReward, Event_ZumboRaceLbEventRequirement,                   \
        Event_ZumboRaceBtnLetGo, Event_ZumboRaceBtnNotMeet_, Event_ZumboRaceEventLb, Event_SurvivalEventLb,            \
        Specialoffer_Title, Specialoffer_TabFirstPurchase, Specialoffer_TabDailyPack, Specialoffer_TabWeeklyPack,      \
        Specialoffer_TabMonthlyPack, Guildseason_Title, Guildseason_GuideOverview, Guildseason_Guide,                  \
        Quest_AirdropNftQ1, Quest_AirdropNftQ2, Quest_AirdropNftQ3, Quest_AirdropNftQ4, Quest_AirdropNftQ5,            \
        Quest_AirdropNftQ6, Quest_AirdropNftQ7, Quest_AirdropNftQ8, Quest_AirdropNftQ9, Quest_AirdropNftQ10,           \
        Quest_AirdropNftQ11, Quest_AirdropNftQ12, Quest_AirdropNftQ13, Quest_AirdropNftQ14, Quest_AirdropNftQ15,       \
        Quest_AirdropNftQ16, Quest_AirdropNftQ17, Quest_AirdropNftQ18, Quest_AirdropNftQ19, Quest_AirdropNftQ20,       \
        Quest_AirdropNftQ21, Quest_AirdropNftQ22, Quest_AirdropNftQ23, Quest_AirdropNftQ24, Quest_AirdropNftQ25,       \
        Quest_AirdropNftdQ1, Quest_AirdropNftdQ2, Quest_AirdropNftdQ3, Quest_AirdropNftdQ4, Quest_AirdropNftdQ5,       \
        Quest_AirdropNQ1, Quest_AirdropNQ2, Quest_AirdropNQ3, Quest_AirdropNQ4, Quest_AirdropNQ5, Quest_AirdropNQ6,    \
        Quest_AirdropNQ7, Quest_AirdropNQ8, Quest_AirdropNQ9, Quest_AirdropNQ10, Quest_AirdropNQ11, Quest_AirdropNQ12, \
        Quest_AirdropNQ13, Quest_AirdropNQ14, Quest_AirdropNQ15, Quest_AirdropNQ16, Quest_AirdropNQ17,                 \
        Quest_AirdropNQ18, Quest_AirdropNQ19, Quest_AirdropNQ20, Quest_AirdropNQ21, Quest_AirdropNQ22,                 \
        Quest_AirdropNQ23, Quest_AirdropNQ24, Quest_AirdropNQ25, Quest_AirdropNQ26, Quest_AirdropNQ27,                 \
        Quest_AirdropNQ28, Quest_AirdropNQ29, Quest_AirdropNQ30, Quest_AirdropNQ31, Quest_AirdropNQ32,                 \
        Quest_AirdropNQ33, Quest_AirdropNQ34, Quest_AirdropNQ35, Quest_AirdropNQ36, Quest_AirdropNQ37,                 \
        Quest_AirdropNQ38, Quest_AirdropNQ39, Quest_AirdropNQ40, Quest_AirdropNQ41, Quest_AirdropNQ42,                 \
        Quest_AirdropNQ43, Quest_AirdropNQ44, Quest_AirdropNQ45, Quest_AirdropNdQ1, Quest_AirdropNdQ2,                 \
        Quest_AirdropNdQ3, Quest_AirdropNdQ4, Quest_AirdropNdQ5

/// The texts that the game looks up in the player's language; see `Localization`. The numbers are fixed.
enum class TextId : std::int32_t { NIMBARA_TEXT_IDS };
// Takes the same list as the enum, so that a new name needs to be added in one place only; the
// macro must therefore live until after this line. The values follow from the position in the
// list: `None` is 0, `Common_Accept` 1, `Common_Adventure` 2. A name put in or taken out further
// up would shift all that come after it, so new ones go at the end. Nothing here checks that a
// text exists: a name without one compiles, and `Localization::Get` then logs a warning and
// returns the key.
REFLECT_NAMED_ENUM(TextId, NIMBARA_TEXT_IDS)
#undef NIMBARA_TEXT_IDS

} // namespace game
