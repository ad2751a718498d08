#pragma once
#include "engine/data/Json.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace game {

// Players, guilds and heroes in the rows of the personal rankings and of those of world bosses

struct BaseLeaderboardEquipppedDetailData {
    std::string ingame_id; // of the item's content row
    std::int32_t rarity = 0;
    REFLECT(BaseLeaderboardEquipppedDetailData, ingame_id, rarity)
};

struct BaseLeaderboardEquippedData {
    std::int32_t id = 0;
    std::int32_t user_id = 0;
    std::int32_t equipment_id = 0;
    std::string equipment_type;
    std::int32_t hero_id = 0;
    BaseLeaderboardEquipppedDetailData equipment;
    REFLECT(BaseLeaderboardEquippedData, id, user_id, equipment_id, equipment_type, hero_id, equipment)
};

struct BaseLeaderboardHeroData {
    std::int32_t id = 0;
    std::string ingame_id; // of the hero's content row
    std::vector<BaseLeaderboardEquippedData> equipped;
    REFLECT(BaseLeaderboardHeroData, id, ingame_id, equipped)
};

struct BaseLeaderboardGuildData {
    std::string id;
    std::string name;
    std::int32_t level = 0;
    std::int32_t rank = 0;
    REFLECT(BaseLeaderboardGuildData, id, name, level, rank)
};

struct BaseLeaderboardUserExtraData {
    std::string nickname;
    std::string avatar_code;
    std::string leaderboard_intro; // written by the player
    REFLECT(BaseLeaderboardUserExtraData, nickname, avatar_code, leaderboard_intro)
};

struct BaseLeaderboardUserData {
    std::string name;
    std::int32_t id = 0;
    BaseLeaderboardUserExtraData extra_data;
    std::vector<BaseLeaderboardEquippedData> equipped;
    REFLECT(BaseLeaderboardUserData, name, id, extra_data, equipped)

    std::string GetUserName() const;
    const std::string& GetUserAvatarUrl() const { return extra_data.avatar_code; }
    const std::string& GetUserDescription() const { return extra_data.leaderboard_intro; }
};

// The personal rankings

struct BaseLeaderboardData {
    std::int32_t id = 0;
    engine::Json guild_id;
    std::int32_t user_id = 0;
    BaseLeaderboardUserExtraData extra_data;
    std::int32_t hero_id = 0;
    BaseLeaderboardUserData user;
    BaseLeaderboardGuildData guild;
    BaseLeaderboardHeroData hero;
    std::int32_t rank = 0;
    REFLECT(BaseLeaderboardData, id, guild_id, user_id, extra_data, hero_id, user, guild, hero, rank)

    std::string GetGuildName() const { return guild.id.empty() ? "Not Participate" : guild.name; }
};

struct CampaignLeaderboardRecordData : BaseLeaderboardData {
    std::int32_t max_campaign_dungeon_id = 0;
    std::int32_t max_floor_highest = 0; // in that dungeon
    REFLECT_DERIVED(CampaignLeaderboardRecordData, BaseLeaderboardData, max_campaign_dungeon_id, max_floor_highest)
};

/// Who has come how far in the campaign.
struct CampaignLeaderboardData {
    std::vector<CampaignLeaderboardRecordData> listRanks;
    std::optional<CampaignLeaderboardRecordData> userRank; // none while the player has no rank
    REFLECT(CampaignLeaderboardData, listRanks, userRank)
};

struct HeroLeaderboardRecordData : BaseLeaderboardData {
    std::int32_t owner_id = 0;
    std::int32_t level = 0;
    REFLECT_DERIVED(HeroLeaderboardRecordData, BaseLeaderboardData, owner_id, level)
};

/// Whose heroes have the highest levels.
struct HeroLeaderboardData : BaseLeaderboardData {
    std::vector<HeroLeaderboardRecordData> listRanks;
    std::optional<HeroLeaderboardRecordData> userRank; // none while the player has no rank
    REFLECT_DERIVED(HeroLeaderboardData, BaseLeaderboardData, listRanks, userRank)
};

} // namespace game
