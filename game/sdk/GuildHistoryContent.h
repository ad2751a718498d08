#pragma once
#include "game/sdk/QuorrentTechModels.h"

#include <optional>
#include <string_view>

namespace game {

struct GuildHistoryOwner {
    std::string _id;
    std::string userId;
    std::string address;
    REFLECT(GuildHistoryOwner, _id, userId, address)
};

/// A guild before or after an edit.
struct UpdatedGuildData {
    std::string _id;
    std::string address;
    std::string name;
    double slotPrice = 0;
    double rewardShareForMembers = 0; // the fraction owners' part; in a `GuildData` it is everybody else's
    double txGuildOwnerShare = 0;
    double guildOwnerShare = 0;
    REFLECT(UpdatedGuildData, _id, address, name, slotPrice, rewardShareForMembers, txGuildOwnerShare, guildOwnerShare)

    game::ProfitPercentConfig ProfitPercentConfig() const {
        return {guildOwnerShare * (1 - rewardShareForMembers), rewardShareForMembers};
    }
};

/// The `metadata` of a history row. Each type of row fills a few of these.
struct GuildHistoryMetadata {
    std::string action; // the true type of a "game-event"
    std::string item_id;
    std::int32_t amount = 0;
    std::string user_name;
    std::string boss_name;
    std::int32_t damage = 0;
    std::string quest_name;
    std::string event_name;
    std::int32_t earned_trophies = 0;
    std::int32_t rank = 0;
    std::string name; // of a guild that was founded
    std::vector<std::string> users;
    double slotPrice = 0;
    double rewardShareForMembers = 0;
    double guildOwnerShare = 0;
    std::shared_ptr<GuildHistoryOwner> owner;
    std::shared_ptr<UpdatedGuildData> prevGuild;
    std::shared_ptr<UpdatedGuildData> updatedGuild;
    std::shared_ptr<GuildHistoryOwner> oldOwner;
    std::shared_ptr<GuildHistoryOwner> newOwner;
    REFLECT(GuildHistoryMetadata, action, item_id, amount, user_name, boss_name, damage, quest_name, event_name,
            earned_trophies, rank, name, users, slotPrice, rewardShareForMembers, guildOwnerShare, owner, prevGuild,
            updatedGuild, oldOwner, newOwner)
};

/// A row of either history, as the screens need it.
struct TransactionHistoryModel {
    std::string type; // a constant of `GuildHistoryContent`
    std::string guildId;
    std::string userId;
    std::int64_t amount = 0;
    double price = 0;
    std::shared_ptr<GuildHistoryMetadata> metaData; // may be none
};

/// The types of history rows, and their sentences with colour tags. Names are given as they are: they are escaped here.
class GuildHistoryContent {
public:
    using Name = std::string_view;

    static constexpr Name CREATE_GUILD = "create_guild";
    static constexpr Name EDIT_GUILD = "edit_guild";
    static constexpr Name LINK_SOCIAL = "link_social";
    static constexpr Name UPDATE_GUILD = "update_guild";
    static constexpr Name SELL_SLOT = "sell_slot";
    static constexpr Name BUY_SLOT = "buy_slot";
    static constexpr Name SELL_SHARE = "sell_share";
    static constexpr Name BUY_SHARE = "buy_share";
    static constexpr Name USER_DEAL_DAMAGE_BOSS = "user_deal_damage_boss";
    static constexpr Name USER_COMPLETE_QUEST = "user_complete_quest";
    static constexpr Name USER_EARN_TROPHIES = "trophy_event_earned";
    static constexpr Name USER_KILL_BOSS = "user_kill_boss";
    static constexpr Name DONATE = "donate";
    static constexpr Name BURN_SLOT = "burn_slot";
    static constexpr Name UPDATE_PRICE_SLOT = "update_price_slot";
    static constexpr Name CANCEL_SELL_SLOT = "cancel_sell_slot";
    static constexpr Name KICK_MEMBER = "kick";
    static constexpr Name JOIN_REQUEST_APPROVE = "approve";
    static constexpr Name CHANGE_GUILD_OWNER = "change_guild_owner";
    static constexpr Name GUILD_OWNER_CLAIM_EVENT_GUILD_TROPHY = "guild_owner_trophy_guild_earned";

    /// What an edit has changed.
    struct Edit {
        std::string newGuildName = {};
        std::optional<double> guildMasterEarning = {};
        std::optional<double> fractionOwnersEarning = {};
        std::optional<double> seatOwnersEarning = {};
        std::optional<double> seatPrice = {};

        static Edit Between(const UpdatedGuildData& before, const UpdatedGuildData& after);
    };

    static std::string GetGuildCreateContent(Name guildName, Name userName);
    static std::string GetEditGuildContent(const Edit& edit);
    static std::string GetEditSellingSlotPrice(Name userName, double seatPrice);
    static std::string GetSellSlotContent(Name userName, double seatPrice);
    static std::string GetBuySlotContent(Name userName, double seatPrice);
    static std::string GetSellShareContent(Name userName, std::int64_t amount, double price);
    static std::string GetBuyShareContent(Name userName, std::int64_t amount, double price);
    static std::string GetUserDealBossDamageContent(Name userName, std::int32_t damage, Name bossName);
    static std::string GetUserCompleteQuest(Name userName, Name questName);
    static std::string GetUserTrophiesEarned(Name userName, std::int32_t trophies, Name eventName);
    static std::string GetUserKillBossContent(Name userName, Name bossName);
    /// "5 Gems", also for an item whose name is a plural already.
    static std::string GetItemCount(std::int64_t amount, Name itemName);
    static std::string GetDonateContent(Name userName, std::int64_t amount, Name itemName);
    static std::string GetBurnSlotContent(Name userName);
    static std::string GetKickContent(Name userName);
    static std::string GetApproveContent(Name userName);
    static std::string GetCancelSellSlotContent(Name userName);
    static std::string GetChangeGuildOwnerContent(Name oldMasterName, Name newMasterName);
    static std::string GetOwnerClaimGuildTrophy(std::int32_t rank, std::int32_t trophies, Name eventName);
};

} // namespace game
