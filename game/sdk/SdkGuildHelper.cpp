/*
 * Gives the screens one static face for the account, the platform session and the player's own
 * guild. The account's state lives in kovexID and the guild's in quorrentTech, and these functions
 * ask them anew on each call. Signing in to the account and LoginToQuorrentTech are separate
 * steps, the second of which takes an access token; Logout ends both, the platform first. Answers
 * about the guild depend on HasGuild, and a user's role on comparing an account id with that of
 * the guild's owner.
 */
#include "game/sdk/SdkGuildHelper.h"

#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/sdk/KovexSDK.h"
#include "game/sdk/KovexSdkSettings.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"

#include <stdexcept>

namespace game {

using engine::Task;

static constexpr std::string_view quorrentMark = "QuorrentV2"; // only its presence counts

Task<> SdkGuildHelper::Initialize() {
    return KovexSDK::InitAsync();
}

// The account

Task<std::shared_ptr<const TokenData>> SdkGuildHelper::LoginWithEmailPassword(std::string email, std::string password) {
    return kovexID->LoginEmailPassword(std::move(email), std::move(password));
}

Task<std::shared_ptr<const TokenData>> SdkGuildHelper::LoginSocial(std::string provider, engine::CancelToken cancel) {
    auto type = engine::EnumFromName<LoginSocialType>(provider);
    // This is no coroutine, so an unknown name throws at the call itself and not when the task is
    // awaited.
    if (!type) throw std::invalid_argument("There is no sign-in with " + provider);
    return kovexID->LoginSocial(*type, std::move(cancel));
}

Task<> SdkGuildHelper::RegisterAccount(engine::CancelToken cancel) {
    return kovexID->Register(std::move(cancel));
}

Task<> SdkGuildHelper::ForgotAccount(engine::CancelToken cancel) {
    return kovexID->Forgot(std::move(cancel));
}

DataAccessTokenResponse SdkGuildHelper::ConvertFromKovexSDK(const TokenData& token) {
    // Any field not named here keeps its default.
    return {.type = token.type,
            .expires_in = token.expires_in,
            .access_token = token.access_token,
            .refresh_expires_in = token.refresh_expires_in,
            .id_token = token.id_token};
}

Task<> SdkGuildHelper::Logout() {
    // Goes first and swallows standard exceptions, so the account's logout below is still reached.
    // Both run at the call, before the caller awaits the task.
    LogoutFromQuorrentTech();
    return kovexID->Logout();
}

std::shared_ptr<const TokenData> SdkGuildHelper::GetAuthData() {
    // The token is tied to the profile: without a profile the answer is null, whatever kovexID
    // holds.
    return IsAuthenticated() ? kovexID->Token() : nullptr;
}

std::shared_ptr<QuorrentTechUser> SdkGuildHelper::GetUserTarnicProfile() {
    return IsAuthenticated() ? quorrentTech->MyUser() : nullptr;
}

bool SdkGuildHelper::IsMineUser(std::string_view userId) {
    // The check must come first, since the profile is null when nobody is signed in.
    return IsAuthenticated() && GetUserProfile()->userId == userId;
}

// The platform

Task<> SdkGuildHelper::LoginToQuorrentTech(std::string accessToken) {
    // Set before the token is checked, so an attempt that ends in "Session Expire" counts as well.
    MarkHasQuorrentV2();
    if (accessToken.empty()) throw std::runtime_error("Session Expire");
    co_await quorrentTech->Login("Bearer " + accessToken);
}

void SdkGuildHelper::LogoutFromQuorrentTech() {
    // Stands before the try, so the last reads are dropped even when the platform's logout throws.
    ForgetReads();
    try {
        quorrentTech->Logout();
    } catch (const std::exception& failure) { // of a listener; the account must still be signed out
        engine::Log::Warning("The logout from the platform failed: {}", failure.what());
    }
}

bool SdkGuildHelper::HasQuorrentV2() {
    return engine::preferences->Has(quorrentMark);
}

void SdkGuildHelper::MarkHasQuorrentV2() {
    engine::preferences->SetInteger(quorrentMark, 1);
}

// The player's guild

std::string SdkGuildHelper::GetMyGuildId() {
    // The && binds tighter than the ?:, so both conditions must hold before the guild is
    // dereferenced.
    return IsAuthenticated() && HasGuild() ? GetMyGuild()->_id : "";
}

bool SdkGuildHelper::IsInGuild(std::string_view guildAddress) {
    return HasGuild() && GetMyGuild()->address == guildAddress;
}

bool SdkGuildHelper::IsMyGuildMaster(std::string_view userId) {
    // A guild may come without an owner; then nobody is its master, and GetUserRole answers Member
    // for everyone.
    return HasGuild() && GetMyGuild()->owner && GetMyGuild()->owner->userId == userId;
}

bool SdkGuildHelper::IsMasterOfGuild(std::string_view guildId) {
    return HasGuild() && GetMyGuild()->_id == guildId && MeIsMaster();
}

SdkGuildHelper::GuildRole SdkGuildHelper::GetMyRoleInGuild() {
    auto info = APIManager::Data().VmMyInfo->MyInfo();
    // Without loaded info the answer is Member, even for a player who leads the guild. Guest is
    // returned neither here nor by GetUserRole.
    return info ? GetUserRole(info->kovex_id) : GuildRole::Member;
}

SdkGuildHelper::GuildRole SdkGuildHelper::GetUserRole(std::string_view userId) {
    return IsMyGuildMaster(userId) ? GuildRole::Leader : GuildRole::Member;
}

std::string_view SdkGuildHelper::GetRoleText(GuildRole role) {
    return role == GuildRole::Leader ? "Guild Master" : "Member";
}

engine::Task<std::optional<KovexMarketplace::BuyResult>> SdkGuildHelper::OpenKovexShop(engine::CancelToken cancel) {
    const KovexSdkSettings& settings = KovexSdkSettings::Instance();
    // Every environment but Production uses the testnet. Chain and contract address must switch
    // together, as a contract is found only on its own chain.
    const bool isMain = APIManager::Config().Environment == VersionEnvironment::Env::Production;
    return KovexMarketplace::Buy(
        {.collection_slug = std::string(CONNECTION_SLUG),
         .chain_id = isMain ? settings.KOVEX_CHAIN_ID_MAINNET : settings.KOVEX_CHAIN_ID_TESTNET,
         .nft_address = isMain ? settings.NFT_CONTRACT_ADDRESS_MAINNET : settings.NFT_CONTRACT_ADDRESS_TESTNET},
        std::move(cancel));
}

void SdkGuildHelper::OpenUrl(const std::string& url) {
    engine::device->OpenUrl(url);
}

} // namespace game
