#pragma once
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/sdk/KovexID.h"
#include "game/sdk/KovexMarketplace.h"
#include "game/sdk/QuorrentTech.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace game {

struct DataAccessTokenResponse;
struct DataMyInfo;
struct GuildMemberModelData;
struct SearchedUserData;

/// What the screens want of the maker's account and of the guild-share platform, in the game's own terms.
class SdkGuildHelper {
public:
    /// As seen from one guild. Who is no leader counts as a member.
    enum class GuildRole : std::int32_t { Guest, Leader, Member };

    static constexpr std::int32_t tbdRank = 9999; // shown as "--"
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

    // The wallet app counts as installed: the platform itself finds another way where it isn't.
    static bool IsKovexAppInstalled() { return true; }
    static bool CheckAndShowNotInstallKovexApp() { return !IsKovexAppInstalled(); }
    static void OpenUrl(const std::string& url);

    /// Lets the player buy from the game's collection on the marketplace. None when they bought nothing.
    static engine::Task<std::optional<KovexMarketplace::BuyResult>> OpenKovexShop(engine::CancelToken cancel = {});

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
};
REFLECT_ENUM(SdkGuildHelper::GuildRole, Guest, Leader, Member)

} // namespace game
