#pragma once
#include "engine/data/DateTime.h"
#include "engine/data/Json.h"
#include "engine/data/Reflect.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// The records of the share platform. There a guild is a contract with seats, which its members buy, and fractions,
// which anybody may trade.

namespace game {

/// What the platform knows of this game.
struct QuorrentTechConfig {
    std::string clientId;
    std::string linkDapp; // of the page where wallets sign
    double fee = 0;       // in ETH
    std::int32_t rewardShareForMembers = 0;
    std::int32_t txGuildOwnerShare = 0;
    std::int32_t guildOwnerShare = 0;
    std::int32_t deadline = 0;
    bool supportWebBrowser = false; // wallets sign in the browser
    REFLECT(QuorrentTechConfig, clientId, linkDapp, fee, rewardShareForMembers, txGuildOwnerShare, guildOwnerShare,
            deadline, supportWebBrowser)
};

/// A player's account elsewhere.
struct VerifiedSocial {
    std::string id;
    std::string provider;
    std::string socialId;
    std::string email;
    std::string username;
    std::string familyName;
    std::string givenName;
    std::string picture;
    REFLECT(VerifiedSocial, id, provider, socialId, email, username, familyName, givenName, picture)

    std::string Url() const; // of the public page, where there is one
};

struct QuorrentTechUser {
    std::string _id; // the platform's own
    std::string clientId;
    std::string userId;  // of the maker's account
    std::string address; // of the wallet, once it is linked
    engine::Json metadata;
    engine::DateTime createdAt;
    std::shared_ptr<VerifiedSocial> verifiedSocial;
    REFLECT(QuorrentTechUser, _id, clientId, userId, address, metadata, createdAt, verifiedSocial)
};

/// What an invited player has traded, and what that has earned the one who invited them.
struct ModelApiReferralUserDetailInfo {
    std::string _id;
    double totalBuyAmount = 0;
    double totalBuyPrice = 0;
    double totalSellAmount = 0;
    double totalSellPrice = 0;
    double totalReferralPrice = 0;
    std::shared_ptr<QuorrentTechUser> user;
    REFLECT(ModelApiReferralUserDetailInfo, _id, totalBuyAmount, totalBuyPrice, totalSellAmount, totalSellPrice,
            totalReferralPrice, user)
};

/// How a guild's earnings are split, in parts of 1. Who holds a seat gets the rest.
struct ProfitPercentConfig {
    /// Parts that make more than 1 together are scaled down; both are rounded to whole percents.
    ProfitPercentConfig(double guildOwner, double fractionsOwner);

    double GuildOwnerPercent;
    double FractionsOwnerPercent;
    double SeatsOwnerPercent() const { return 1 - GuildOwnerPercent - FractionsOwnerPercent; }

    // The platform splits twice: first the members' share from that of the fractions, then the owner's part of it.
    double RewardShareForMembers() const { return 1 - FractionsOwnerPercent; }
    double GuildOwnerShare() const { return GuildOwnerPercent / RewardShareForMembers(); }
};

struct GuildData {
    std::string _id;
    std::string address; // of its contract
    std::shared_ptr<QuorrentTechUser> owner;
    std::string clientId;
    std::string name;
    engine::Json metadata; // a `GuildInfoMetadata`
    double seatPrice = 0;
    float rewardShareForMembers = 0;
    float txGuildOwnerShare = 0;
    float guildOwnerShare = 0;
    std::int32_t maxMembers = 0;
    std::int32_t numberAllowUpdate = 0;
    std::string chain;
    bool isDeleted = false;
    std::int32_t userCount = 0;
    engine::DateTime createdAt;
    REFLECT(GuildData, _id, address, owner, clientId, name, metadata, seatPrice, rewardShareForMembers,
            txGuildOwnerShare, guildOwnerShare, maxMembers, numberAllowUpdate, chain, isDeleted, userCount, createdAt)

    virtual ~GuildData() = default;
    virtual std::int32_t UserCount() const { return userCount; }
    game::ProfitPercentConfig ProfitPercentConfig() const;
};

/// The player's own guild.
struct MyGuildData : GuildData {
    std::vector<QuorrentTechUser> users;
    std::int64_t endAllowUpdateTimestamp = 0;
    std::int64_t startAllowUpdateTimestamp = 0;
    REFLECT_DERIVED(MyGuildData, GuildData, users, endAllowUpdateTimestamp, startAllowUpdateTimestamp)

    std::int32_t UserCount() const override { return static_cast<std::int32_t>(users.size()); }
};

struct MyFractionsOfGuildData {
    std::shared_ptr<GuildData> guild;
    std::int64_t amount = 0;
    REFLECT(MyFractionsOfGuildData, guild, amount)
};

/// An offer of the platform. A trade names its index.
struct FractionsPriceData {
    std::int64_t index = 0;
    double price = 0;
    REFLECT(FractionsPriceData, index, price)
};

/// A seat that a member offers.
struct SellSeatData {
    std::string _id; // of the offer
    std::shared_ptr<GuildData> guild;
    std::string seller;
    std::shared_ptr<QuorrentTechUser> user;
    std::string clientId;
    double price = 0;
    REFLECT(SellSeatData, _id, guild, seller, user, clientId, price)
};

struct JoinGuildRequest {
    enum class Status : std::int32_t { pending, accepted, rejected };

    std::string _id;
    std::string userId;
    std::string guild; // its id
    Status status{};
    engine::DateTime updatedAt;
    REFLECT(JoinGuildRequest, _id, userId, guild, status, updatedAt)
};
REFLECT_ENUM(JoinGuildRequest::Status, pending, accepted, rejected)

/// Something said in a guild's chat.
struct Message {
    std::string _id;
    std::string clientId;
    std::string guild; // its id
    std::shared_ptr<QuorrentTechUser> user;
    std::string message;
    engine::DateTime createdAt;
    REFLECT(Message, _id, clientId, guild, user, message, createdAt)
};

/// Something that happened in a guild; `GuildHistoryContent` has the types.
struct BaseHistory {
    std::string _id;
    std::string txHash; // of the transaction on the chain
    std::string type;
    std::int64_t amount = 0;
    double price = 0;
    engine::DateTime createdAt;
    engine::Json metadata; // a `GuildHistoryMetadata`
    REFLECT(BaseHistory, _id, txHash, type, amount, price, createdAt, metadata)
};

struct UserHistory : BaseHistory {
    std::string user; // the id
    std::shared_ptr<GuildData> guild;
    REFLECT_DERIVED(UserHistory, BaseHistory, user, guild)
};

struct GuildHistory : BaseHistory {
    std::string guild; // its id
    std::shared_ptr<QuorrentTechUser> user;
    REFLECT_DERIVED(GuildHistory, BaseHistory, guild, user)
};

struct LeaderboardData {
    std::string _id;
    std::string name;
    REFLECT(LeaderboardData, _id, name)
};

struct GuildScoreData {
    std::string _id;
    std::shared_ptr<GuildData> guild;
    std::int32_t score = 0;
    REFLECT(GuildScoreData, _id, guild, score)
};

/// One page of a leaderboard of guilds.
struct GuildScoresDTO {
    std::vector<GuildScoreData> data;
    std::int32_t count = 0; // rows on all pages
    REFLECT(GuildScoresDTO, data, count)
};

struct UserScoreData {
    std::string _id;
    std::shared_ptr<QuorrentTechUser> user;
    std::int32_t score = 0;
    REFLECT(UserScoreData, _id, user, score)
};

/// One page of a leaderboard of players.
struct UserScoresDTO {
    std::vector<UserScoreData> data;
    std::int32_t count = 0; // rows on all pages
    REFLECT(UserScoresDTO, data, count)
};

} // namespace game
