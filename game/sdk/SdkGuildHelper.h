#pragma once
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/sdk/KovexID.h"
#include "game/sdk/KovexMarketplace.h"
#include "game/sdk/QuorrentTech.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine {
class Picture;
}

namespace game {

class GuildHistoryContent;
struct DataAccessTokenResponse;
struct DataMyInfo;
struct GameServerGuildInfo;
struct GuildFounderSocialViewData;
struct GuildGameConfigData;
struct GuildInfoMetadata;
struct GuildMemberModelData;
struct SearchedUserData;

/// The player's own code for inviting others.
struct ModelApiReferralCodeInfo {
    bool status = false;
    std::string referralCode;
    std::string kovexId;
    std::int32_t commission = 0;
};

/// Somebody whom the player has invited.
struct ModelApiReferralUser {
    std::string kovexId;
    std::string name;
    std::string address;
    std::string country;
    std::optional<ModelApiReferralUserDetailInfo> userDetailInfo = {}; // none without trades
};

/// What the screens want of the maker's account and of the guild-share platform, in the game's own terms.
class SdkGuildHelper {
public:
    /// As seen from one guild. Who is no leader counts as a member.
    enum class GuildRole : std::int32_t { Guest, Leader, Member };

    using GuildHistoryContent = game::GuildHistoryContent;

    static constexpr std::string_view CONNECTION_SLUG = "nimbara"; // of the game's collection on the marketplace
    static constexpr std::int32_t tbdRank = 9999;                  // shown as "--"
    static constexpr std::string_view DEFAULT_GUILD_ICON = "guild_icon_carrot";
    static constexpr std::string_view DEFAULT_USER_ICON = "Icon_Hero_icn_fire_fox";

    static engine::Task<> Initialize();

    // The account. Its failures come as they are, with a text for the player.
    static engine::Task<std::shared_ptr<const TokenData>> LoginWithEmailPassword(std::string email,
                                                                                 std::string password);
    /// `provider` is a name of `LoginSocialType`.
    static engine::Task<std::shared_ptr<const TokenData>> LoginSocial(std::string provider,
                                                                      engine::CancelToken cancel = {});
    static engine::Task<> RegisterAccount(engine::CancelToken cancel = {});
    static engine::Task<> ForgotAccount(engine::CancelToken cancel = {});
    static DataAccessTokenResponse ConvertFromKovexSDK(const TokenData& token);
    /// Signs out of the platform and of the account. The player is signed out when this returns; the task waits until
    /// the service has heard of it.
    static engine::Task<> Logout();

    static bool IsAuthenticated() { return GetUserProfile() != nullptr; }
    // None when nobody is signed in.
    static std::shared_ptr<const UserProfile> GetUserProfile() { return kovexID->UserProfile(); }
    static std::shared_ptr<const TokenData> GetAuthData();
    static std::shared_ptr<QuorrentTechUser> GetUserTarnicProfile();
    static bool IsMineUser(std::string_view userId);

    /// Takes what `Event::Add` takes: an object and its member function.
    template <class... Listener>
    static void RegisterAuthChanged(Listener... listener) {
        kovexID->OnAuthStateChanged.Add(listener...);
    }
    template <class... Listener>
    static void RemoveAuthChanged(Listener... listener) {
        kovexID->OnAuthStateChanged.Remove(listener...);
    }

    // The platform
    /// Fails with a text for the player, "Session Expire" without a token.
    static engine::Task<> LoginToQuorrentTech(std::string accessToken);
    static void LogoutFromQuorrentTech();
    static engine::Task<> LinkAddress(engine::CancelToken cancel = {}) { return quorrentTech->LinkAddress(cancel); }
    /// Whether this installation has ever tried to log in to the platform.
    static bool HasQuorrentV2();
    static void MarkHasQuorrentV2();

    // The player's guild and roles in it. Users are told apart by the ids of their accounts.
    static std::shared_ptr<MyGuildData> GetMyGuild() { return quorrentTech->MyGuild(); } // may be none
    static bool HasGuild() { return GetMyGuild() != nullptr; }
    static std::string GetMyGuildId(); // empty without a guild or a sign-in
    static bool IsInGuild(std::string_view guildAddress);
    static bool IsMyGuildMaster(std::string_view userId);
    static bool MeIsMaster() { return quorrentTech->MeIsOwner(); }
    static bool IsMasterOfGuild(std::string_view guildId);
    static GuildRole GetMyRoleInGuild();
    static GuildRole GetUserRole(std::string_view userId);
    static std::string_view GetRoleText(GuildRole role);

    // What was read last. A logout empties these, and the caches.
    static const std::vector<std::string>& onlineMembers();
    static const std::vector<MyFractionsOfGuildData>& boughtGuildShares();
    static const std::map<std::string, SearchedUserData>& cachedUserInfo();

    // Unless forced, these ask once a minute for each guild; a failure counts for as long.
    /// None after a failure.
    static engine::Task<std::shared_ptr<GameServerGuildInfo>> GetGameServerGuildInfo(std::string guildId,
                                                                                     bool forcedFetch = false);
    static engine::Task<std::shared_ptr<GuildGameConfigData>> GetGuildGameConfigData(std::string guildId,
                                                                                     bool forcedNew = false);
    static engine::Task<std::vector<QuorrentTechUser>> GetUsersOfGuild(std::string guildId, bool forceNew = false);
    /// Those who were read within the last minute come first, out of `cachedUserInfo`. Unknown ids give no row.
    static engine::Task<std::vector<SearchedUserData>> SearchUserDatas(std::vector<std::string> userIds,
                                                                       bool forcedFetch = false);

    // Seats and members
    static engine::Task<std::shared_ptr<MyGuildData>> FetchMyGuildData(); // never fails
    static engine::Task<std::shared_ptr<SellSeatData>> GetSellSlotData(); // the player's own, or none
    static engine::Task<std::vector<SellSeatData>> GetGuildSellSlots(std::string guildId);
    static engine::Task<std::shared_ptr<SellSeatData>> GetGuildBuySlotPrice(std::string guildId, bool throwException);
    static engine::Task<> FetchOnlineMembers(); // never fails
    /// None without a sign-in or a guild.
    static engine::Task<std::optional<std::vector<std::string>>> GetOnlineUsers();
    static engine::Task<std::optional<std::vector<std::string>>> FetchGuildOnlineUser() { return GetOnlineUsers(); }

    // Fractions
    static engine::Task<> FetchBoughtGuildShares();
    static double GetTotalShares(); // in `boughtGuildShares`
    static std::int32_t GetUniqueGuildShares();
    static engine::Task<double> GetTotalSharesOfGuild(std::string guildId);
    static engine::Task<double> GetMyBoughtShareOfGuild(std::string guildId);
    static engine::Task<FractionsPriceData> GetGuildSharePrice(std::string guildId, std::int64_t amount, bool isBuy);

    // Any guild
    static engine::Task<std::vector<LeaderboardData>> GetGuildListLeaderboard();
    static engine::Task<GuildScoresDTO> GetLeaderboard(std::string leaderboardId, std::int32_t page, std::int32_t limit,
                                                       std::string name = {});
    static std::string GetGuildLeader(const GuildData& guild);
    static std::shared_ptr<GuildInfoMetadata> GetGuildMetadata(const GuildData* guild);                // may be none
    static std::shared_ptr<GuildFounderSocialViewData> GetGuildVerifiedSocial(const GuildData& guild); // may be none
    static engine::Task<std::shared_ptr<engine::Picture>> GetTexture(std::string url);

    // Trades. Earnings are percents, prices ETH. Nothing is checked here, and nothing stops a second trade meanwhile.
    // The wallet's refusal is an `SDKGuildHelperException`, but a `DappException` when disbanding or handing over.
    static engine::Task<> CreateGuild(std::string name, double seatPrice, engine::Json metadata,
                                      float guildMasterEarning, float fractionOwnersEarning,
                                      engine::CancelToken cancel = {});
    static engine::Task<> UpdateGuildInfo(std::string name, double seatPrice, float guildMasterEarning,
                                          float fractionOwnersEarning, std::string avatar, std::string description,
                                          engine::CancelToken cancel = {});
    static engine::Task<> DisbandGuild(engine::CancelToken cancel = {});
    /// Takes the platform's `_id` of the member.
    static engine::Task<> ChangeGuildOwner(std::string newOwnerQuorrentId, engine::CancelToken cancel = {});
    static engine::Task<> RequestJoinGuild(std::string guildId);
    static engine::Task<> BuySlot(std::string guildAddress, std::string seller, double price,
                                  engine::CancelToken cancel = {});
    static engine::Task<> SellSLot(double price);
    static engine::Task<> UpdatePriceSellSlot(std::string sellSeatId, double price);
    static engine::Task<> CancelSellSlot(std::string sellSeatId);
    static engine::Task<> BurnSlot();
    /// `priceIndex` is that of a quote; 0 takes any price.
    static engine::Task<> BuyShares(std::string guildAddress, std::int32_t amount, std::int64_t priceIndex,
                                    engine::CancelToken cancel = {});
    static engine::Task<> SellShare(std::string guildAddress, std::int32_t amount, engine::CancelToken cancel = {});

    static std::string FormatSeatPrice(double value);
    static std::string GetGuildCreatePriceText();
    static constexpr double GetGuildMinimumSlotPrice() { return 0.0005; }
    static std::string GetGuildMinimumSlotPriceText() { return "Minimum: 0.0005 ETH"; }
    static std::string FormatPercentInput(float value);

    // Chat and histories
    static engine::Task<std::vector<Message>> GetUserChatHistory(std::int32_t page, std::int32_t limit);
    /// Does nothing without a sign-in or a guild. The message comes back as an event, like those of others.
    static engine::Task<> SendChat(std::string message);
    template <class... Listener>
    static void RegisterChatMessageEvent(Listener... listener) {
        quorrentTech->OnChatMessage.Add(listener...);
    }
    template <class... Listener>
    static void RemoveChatMessageEvent(Listener... listener) {
        quorrentTech->OnChatMessage.Remove(listener...);
    }
    static engine::Task<std::vector<GuildHistory>> GetMyGuildHistory(std::int32_t page, std::int32_t limit);
    /// None without a sign-in.
    static engine::Task<std::optional<std::vector<UserHistory>>> GetUserHistory(std::int32_t page, std::int32_t limit);
    static std::string GetActionTypeName(std::string_view actionType);

    // The wallet app counts as installed: the platform itself finds another way where it isn't.
    static bool IsKovexAppInstalled() { return true; }
    static bool CheckAndShowNotInstallKovexApp() { return !IsKovexAppInstalled(); }
    static void OpenUrl(const std::string& url);

    /// Lets the player buy from the game's collection on the marketplace. None when they bought nothing.
    static engine::Task<std::optional<KovexMarketplace::BuyResult>> OpenKovexShop(engine::CancelToken cancel = {});

    // Referrals
    static engine::Task<ModelApiReferralCodeInfo> GetReferralCode();
    static engine::Task<bool> InputInviterReferralCode(std::string code);
    static engine::Task<std::vector<ModelApiReferralUser>> GetReferralChildrenList();

    /// Rounded to so many decimals, without trailing zeros.
    static std::string GetPriceString(double value, std::int32_t decimals);

    // Names and pictures
    static std::string GetUserName(const GuildMemberModelData& member);
    static std::string GetUserName(const SearchedUserData& user);
    static std::string GetUserName(const DataMyInfo& info);
    static std::string GetUserName(const UserProfile& profile);
    static std::string GetUserAvatarUrl(const GuildMemberModelData& member); // the code itself, no icon
    static std::string GetUserAvatarUrl(std::string_view avatarCode);
    static std::string GetUserAvatarUrl(const DataMyInfo& info);
    static std::string ConvertHeroAvatarCode(std::string_view avatarCode);
    static std::string GetGuildIconPath(std::string_view avatar);
    static std::string TruncateAddressString(std::string_view address);

private:
    static void ForgetReads();
};
REFLECT_ENUM(SdkGuildHelper::GuildRole, Guest, Leader, Member)

} // namespace game
