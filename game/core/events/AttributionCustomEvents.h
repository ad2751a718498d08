/*
 * Spells out event names as constant text for the `eventName` of a `BaseAttributionEventData`,
 * which `PostAttributionEvent` puts on the tracking bus. The struct holds no state and counts
 * nothing, so the once-per-account rule is up to the code that posts or receives the names. The
 * text is what travels: changing it makes another event for whoever matches on it, while renaming
 * a constant does not. Compare the names as text, since `==` on two `const char*` compares
 * addresses.
 */
#pragma once

namespace game {

/// The names of what marketing counts. Those that begin with "first_" count once for each account.
struct AttributionCustomEvents {
    static constexpr const char* FIRST_OPEN = "first_open";
    static constexpr const char* ALL_REGISTRATION = "all_registration";
    static constexpr const char* ALL_COMPLETE_REGISTRATION = "all_complete_registration";
    static constexpr const char* ALL_LOGIN = "all_login";
    static constexpr const char* FIRST_LOGIN_SOCIAL = "first_login_social";

    // These two have no "all_" in front, unlike the registration and dungeon names, so a name
    // cannot be built by putting a prefix before a common stem.
    static constexpr const char* START_TUTORIAL = "start_tutorial";
    static constexpr const char* COMPLETE_TUTORIAL = "complete_tutorial";
    static constexpr const char* FIRST_START_TUTORIAL = "first_start_tutorial";
    static constexpr const char* FIRST_COMPLETE_TUTORIAL = "first_complete_tutorial";

    // A record carries one name, so a first dungeon that should count as both "all_begin_dungeon"
    // and "first_begin_dungeon" takes two posts.
    static constexpr const char* ALL_BEGIN_DUNGEON = "all_begin_dungeon";
    static constexpr const char* ALL_COMPLETE_DUNGEON = "all_complete_dungeon";
    static constexpr const char* FIRST_BEGIN_DUNGEON = "first_begin_dungeon";
    static constexpr const char* FIRST_COMPLETE_DUNGEON = "first_complete_dungeon";
    // The text of the four adventure names ends in "_mode", which the constants leave out.
    static constexpr const char* ALL_BEGIN_ADVENTURE = "all_begin_adventure_mode";
    static constexpr const char* ALL_COMPLETE_ADVENTURE = "all_complete_adventure_mode";
    static constexpr const char* FIRST_BEGIN_ADVENTURE = "first_begin_adventure_mode";
    static constexpr const char* FIRST_COMPLETE_ADVENTURE = "first_complete_adventure_mode";
    // The arena has "start" and "end" where dungeons have "begin" and "complete", and no "first_"
    // form.
    static constexpr const char* START_ARENA_MODE = "start_arena_mode";
    static constexpr const char* END_ARENA_MODE = "end_arena_mode";

    // Five areas with two numbers each give ten names. The area is part of the text, so a new one
    // needs constants of its own.
    static constexpr const char* FIRST_UNLOCKED_CAMPAIGN_JUNGLE1 = "first_unlocked_campaign_jungle1";
    static constexpr const char* FIRST_UNLOCKED_CAMPAIGN_JUNGLE2 = "first_unlocked_campaign_jungle2";
    static constexpr const char* FIRST_UNLOCKED_CAMPAIGN_DESERT1 = "first_unlocked_campaign_desert1";
    static constexpr const char* FIRST_UNLOCKED_CAMPAIGN_DESERT2 = "first_unlocked_campaign_desert2";
    static constexpr const char* FIRST_UNLOCKED_CAMPAIGN_PUMPKIN1 = "first_unlocked_campaign_pumpkin1";
    static constexpr const char* FIRST_UNLOCKED_CAMPAIGN_PUMPKIN2 = "first_unlocked_campaign_pumpkin2";
    static constexpr const char* FIRST_UNLOCKED_CAMPAIGN_ICE1 = "first_unlocked_campaign_ice1";
    static constexpr const char* FIRST_UNLOCKED_CAMPAIGN_ICE2 = "first_unlocked_campaign_ice2";
    static constexpr const char* FIRST_UNLOCKED_CAMPAIGN_VOLCANO1 = "first_unlocked_campaign_volcano1";
    static constexpr const char* FIRST_UNLOCKED_CAMPAIGN_VOLCANO2 = "first_unlocked_campaign_volcano2";

    // Steps of ten from 10 to 60; a level between them, such as 25, has no name.
    static constexpr const char* FIRST_LEVEL10_ANYHERO = "first_level10_anyhero";
    static constexpr const char* FIRST_LEVEL20_ANYHERO = "first_level20_anyhero";
    static constexpr const char* FIRST_LEVEL30_ANYHERO = "first_level30_anyhero";
    static constexpr const char* FIRST_LEVEL40_ANYHERO = "first_level40_anyhero";
    static constexpr const char* FIRST_LEVEL50_ANYHERO = "first_level50_anyhero";
    static constexpr const char* FIRST_LEVEL60_ANYHERO = "first_level60_anyhero";

    // The steps are uneven (1, 3, 5, 10), so they cannot be counted up by a fixed stride.
    static constexpr const char* FIRST_REFERRAL_1ACTIVE = "first_referral_1active";
    static constexpr const char* FIRST_REFERRAL_3ACTIVE = "first_referral_3active";
    static constexpr const char* FIRST_REFERRAL_5ACTIVE = "first_referral_5active";
    static constexpr const char* FIRST_REFERRAL_10ACTIVE = "first_referral_10active";
    static constexpr const char* FIRST_REDEEM_LOGIN_GIFTS_DAY1 = "first_redeem_login_gifts_day1";
    static constexpr const char* FIRST_REDEEM_LOGIN_GIFTS_DAY7 = "first_redeem_login_gifts_day7";
    static constexpr const char* FIRST_REDEEM_LOGIN_GIFTS_DAY14 = "first_redeem_login_gifts_day14";

    static constexpr const char* FIRST_5M_GAMEPLAY = "first_5m_gameplay"; // minutes of play
    static constexpr const char* FIRST_10M_GAMEPLAY = "first_10m_gameplay";
    static constexpr const char* FIRST_15M_GAMEPLAY = "first_15m_gameplay";

    static constexpr const char* VISIT_SHOP = "visit_shop";
    static constexpr const char* ALL_JOIN_GUILD = "all_join_guild";
    // "guildseat" is one word in the text, though the constant splits it.
    static constexpr const char* ALL_BURN_GUILD_SEAT = "all_burn_guildseat";
    static constexpr const char* FIRST_JOIN_GUILD = "first_join_guild";
};

} // namespace game
