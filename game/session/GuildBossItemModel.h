#pragma once
#include <cstdint>
#include <memory>
#include <string>

namespace game {

struct GuildBossTopUserData;

/// One boss of the guild's list, or the place of one that is still locked. The run reads its hit points.
struct GuildBossItemModel {
    int id = 0; // of this life of the boss
    std::string bossId;
    int ingameBossCharId = 505001;
    int inGameGuildBossCampaignId = 0; // its dungeon
    int playCount = 0;                 // today
    std::string bossBannerImageUrl;
    int limitPlayPerDay = 0;
    std::string bossName;
    int bossMaxHp = 0;
    int bossCurrentHp = 0;
    std::int64_t startDate = 0;
    std::int64_t periodEnd = 0; // Unix seconds of its reset or return; 0 when that was due at the fetch
    std::shared_ptr<GuildBossTopUserData> topUser;
    int ticketRequired = 0;
    bool isLock = false;
    std::string lockContent; // how it is unlocked
    int currentTicket = 0;

    bool IsDefeated() const { return bossCurrentHp < 1; }
};

} // namespace game
