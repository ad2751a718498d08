#pragma once
#include "engine/data/Reflect.h"
#include "game/backend/models/DataLoginToken.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace game {

struct CharacterData;

/// The tokens of the maker's account service, with the Unix seconds at which they end.
struct DataAccessTokenResponse {
    std::string type;
    std::int64_t expires_in = 0;
    std::string access_token;
    std::int64_t refresh_expires_in = 0;
    std::string refresh_token;
    std::string id_token;
    REFLECT(DataAccessTokenResponse, type, expires_in, access_token, refresh_expires_in, refresh_token, id_token)

    bool AccessTokenExpired() const;
    bool RefreshTokenExpired() const;
};

/// What the game server's access token says about itself.
struct TokenExp {
    std::string address;
    std::int32_t user_id = 0;
    std::string grant_type;
    std::int32_t iat = 0; // Unix seconds
    std::int32_t exp = 0; // Unix seconds
    REFLECT(TokenExp, address, user_id, grant_type, iat, exp)
};

struct FreeRename {
    std::int32_t used = 0;
    std::int32_t total = 0;
    REFLECT(FreeRename, used, total)

    bool IsFree() const { return used < total; }
};

/// Settings of the player that the server keeps as text.
struct GameSettingModel {
    std::int32_t userAge = 0;
    std::optional<std::string> stepTutorial;
    REFLECT(GameSettingModel, userAge, stepTutorial)
};

struct UserGuildData {
    std::string id;
    std::string name;
    std::int32_t trophy = 0;
    std::string guild_symbol;
    REFLECT(UserGuildData, id, name, trophy, guild_symbol)
};

struct UserGuildDonateData {
    std::int64_t date = 0; // the day that the amount belongs to
    std::int32_t trophy_amount = 0;
    REFLECT(UserGuildDonateData, date, trophy_amount)
};

struct UserGuildExtraData {
    std::int64_t join_time = 0;
    UserGuildDonateData donate;
    REFLECT(UserGuildExtraData, join_time, donate)
};

/// The player as a member of a guild.
struct UserGuildProfile {
    std::int32_t id = 0;
    std::string guild_id;
    std::int32_t user_id = 0;
    UserGuildExtraData extra_data;
    std::int32_t trophy = 0;
    std::string role;
    UserGuildData guild;
    bool is_banned = false; // kicked from the guild
    REFLECT(UserGuildProfile, id, guild_id, user_id, extra_data, trophy, role, guild, is_banned)
};

/// The entries of the profile that are changed one by one.
struct DataMyInfoExtraData {
    std::string nickname;
    std::string avatar_code; // the content id of the hero who is the avatar
    std::string leaderboard_intro;
    std::int32_t envelope = 0; // currency of the seasonal event
    std::string air_bridge_id;
    std::string air_bridge_channel;
    REFLECT(DataMyInfoExtraData, nickname, avatar_code, leaderboard_intro, envelope, air_bridge_id, air_bridge_channel)
};

/// The player's profile.
struct DataMyInfo {
    using ExtraData = DataMyInfoExtraData;
    static constexpr std::int32_t fullEnergy = 100;
    struct UpgradeMaterial {
        std::int32_t hero = 0;
        std::int32_t weapon = 0;
        std::int32_t equipment = 0;
        REFLECT(UpgradeMaterial, hero, weapon, equipment)
    };
    struct Box {
        std::int32_t id = 0;
        std::int32_t amount = 0;
        REFLECT(Box, id, amount)
    };

    std::int32_t id = 0;
    std::string name;
    std::string email;
    std::string address;
    std::string kovex_id; // empty for a guest
    std::string guest_id;
    bool is_banned = false;
    std::optional<ExtraData> extra_data{std::in_place}; // none only when the server says null
    std::int32_t gold = 0;
    std::int32_t gem = 0;
    std::int32_t energy = 0; // grows by itself up to `fullEnergy`
    UpgradeMaterial upgrade_material;
    std::int32_t last_update_energy = 0; // Unix seconds
    std::vector<std::int32_t> game_feature_unlocked;
    std::vector<Box> boxes; // unopened
    std::int32_t kovex_point = 0;
    std::string ref_code;         // the player's own
    std::string ref_from_user_id; // who brought the player here
    std::vector<std::string> achievement;
    FreeRename free_rename;
    std::string game_data; // a GameSettingModel as text
    std::int32_t zizeveva = 0;
    std::optional<std::int32_t> drm_token;
    std::optional<UserGuildProfile> user_guild_profile; // none without a guild
    REFLECT(DataMyInfo, id, name, email, address, kovex_id, guest_id, is_banned, extra_data, gold, gem, energy,
            upgrade_material, last_update_energy, game_feature_unlocked, boxes, kovex_point, ref_code, ref_from_user_id,
            achievement, free_rename, game_data, zizeveva, drm_token, user_guild_profile)

    std::string GetName() const;
    GameSettingModel GetGameSettingData() const;
    /// Of the hero roster, see `game/session/`.
    static const CharacterData* GetCharacterByAvatarID(std::string_view avatarCode);
};

/// Items, equipment and a hero that a developer asks for.
struct CheaterData {
    std::int32_t user_id = 0;
    std::string key; // the developer code
    std::string item_id;
    std::int32_t item_value = 0;
    std::int32_t item_rarity = 0;
    std::string equipment_id;
    std::int32_t equipment_value = 0;
    std::int32_t equipment_rarity = 0;
    std::string hero_id;
    REFLECT(CheaterData, user_id, key, item_id, item_value, item_rarity, equipment_id, equipment_value,
            equipment_rarity, hero_id)
};

struct DataItemReward {
    std::string id; // of a content item
    std::int32_t value = 0;
    std::int32_t rarity = 0;
    REFLECT(DataItemReward, id, value, rarity)
};

struct ModelApiReferralQuestDetail {
    std::string quest_id; // claims the reward
    std::string type;
    std::string description_vi;
    std::string description_eng;
    std::string ingame_event;
    std::string data_event;
    std::int32_t process = 0;
    std::vector<DataItemReward> items;
    REFLECT(ModelApiReferralQuestDetail, quest_id, type, description_vi, description_eng, ingame_event, data_event,
            process, items)
};

/// A quest for inviting players, with the player's progress.
struct ModelApiReferralQuest {
    std::string id;
    bool can_claim = false;
    bool claimed = false;
    std::string ingame_event;
    std::int32_t processed = 0;
    std::int32_t quantity = 0; // to be reached
    std::string data_event;
    std::string type; // "Referral" for the milestones of the player's own code
    ModelApiReferralQuestDetail data;
    REFLECT(ModelApiReferralQuest, id, can_claim, claimed, ingame_event, processed, quantity, data_event, type, data)
};

/// One reward of a code or a referral quest.
struct GiftCodeData {
    std::string id; // of a content item
    std::int32_t amount = 0;
    std::int32_t rarity = 0;
    REFLECT(GiftCodeData, id, amount, rarity)
};

} // namespace game
