#include "game/sdk/SdkGuildHelper.h"

#include "engine/core/Log.h"
#include "engine/draw/Picture.h"
#include "engine/net/HttpClient.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/GuildModels.h"
#include "game/core/CachedData.h"
#include "game/sdk/GuildFounderSocialViewData.h"
#include "game/session/APIData.h"
#include "game/session/GuildViewModel.h"
#include "game/session/MyInfoViewModel.h"

#include <algorithm>

namespace game {

using engine::Task;

namespace {

constexpr std::chrono::minutes cacheLifeTime{1};
constexpr std::size_t mostUsersPerSearch = 50;

/// By guild id. An entry holds the fetch itself, so that callers share a running request, and also its failure.
template <class T>
using GuildCache = std::map<std::string, CachedData<Task<T>>>;

/// What has been read for the signed-in player.
struct PlatformReads {
    std::int32_t logouts = 0; // an answer to what was asked before a logout is not kept
    std::vector<std::string> onlineMembers;
    std::vector<MyFractionsOfGuildData> boughtGuildShares;
    std::map<std::string, SearchedUserData> cachedUserInfo;
    std::map<std::string, engine::DateTime> userInfoReadAt;
    GuildCache<std::shared_ptr<GameServerGuildInfo>> cachedGuildInfo;
    GuildCache<std::shared_ptr<GuildGameConfigData>> cachedGuildGameConfigDatas;
    GuildCache<std::vector<QuorrentTechUser>> cachedUsersOfGuild;
};

const engine::PerApp<PlatformReads> platformReads;

template <class T>
Task<T> CachedFetch(GuildCache<T>& cache, const std::string& guildId, bool isForced, auto fetch) {
    auto entry = cache.find(guildId);
    if (!isForced && entry != cache.end() && entry->second.IsValid()) return entry->second.data;
    Task<T> fetching = fetch();
    cache[guildId] = {.data = fetching, .lifeTime = cacheLifeTime};
    return fetching;
}

template <class T>
Task<T> LoggingFailure(Task<T> task) {
    try {
        co_return co_await task;
    } catch (const std::runtime_error& failure) {
        engine::Log::Error("{}", failure.what());
        throw;
    }
}

const GuildViewModel& GameServerGuilds() {
    return *APIManager::Data().GuildViewModel;
}

engine::DateTime Now() {
    return engine::App::Current().GetClock().UtcNow();
}

/// None for who was never read, or so long ago that they may have another name by now.
const SearchedUserData* KnownUser(const std::string& id) {
    const auto readAt = platformReads->userInfoReadAt.find(id);
    const bool isNew = readAt != platformReads->userInfoReadAt.end() && Now() < readAt->second + cacheLifeTime;
    return isNew ? &platformReads->cachedUserInfo.at(id) : nullptr;
}

/// The player's own name and picture are those of the profile, which knows of a change at once.
SearchedUserData WithOwnLooks(SearchedUserData user) {
    const auto me = APIManager::Data().VmMyInfo->MyInfo();
    if (!me || !me->extra_data || me->id != user.id) return user;
    user.extra_data.nickname = me->extra_data->nickname;
    user.extra_data.avatar_code = me->extra_data->avatar_code;
    return user;
}

void AddOnce(std::vector<std::string>& ids, const std::string& id) {
    if (std::ranges::find(ids, id) == ids.end()) ids.push_back(id);
}

} // namespace

void SdkGuildHelper::ForgetReads() {
    *platformReads = {.logouts = platformReads->logouts + 1};
}

const std::vector<std::string>& SdkGuildHelper::onlineMembers() {
    return platformReads->onlineMembers;
}

const std::vector<MyFractionsOfGuildData>& SdkGuildHelper::boughtGuildShares() {
    return platformReads->boughtGuildShares;
}

const std::map<std::string, SearchedUserData>& SdkGuildHelper::cachedUserInfo() {
    return platformReads->cachedUserInfo;
}

// Cached reads. The game server's view model logs its own failures.

Task<std::shared_ptr<GameServerGuildInfo>> SdkGuildHelper::GetGameServerGuildInfo(std::string guildId,
                                                                                  bool forcedFetch) {
    auto fetching = CachedFetch(platformReads->cachedGuildInfo, guildId, forcedFetch,
                                [&] { return GameServerGuilds().GetGuildInfo(guildId); });
    try {
        co_return co_await fetching;
    } catch (const std::runtime_error&) {
        co_return nullptr;
    }
}

Task<std::shared_ptr<GuildGameConfigData>> SdkGuildHelper::GetGuildGameConfigData(std::string guildId, bool forcedNew) {
    return CachedFetch(platformReads->cachedGuildGameConfigDatas, guildId, forcedNew,
                       [&] { return GameServerGuilds().GetGuildGameConfig(guildId); });
}

Task<std::vector<QuorrentTechUser>> SdkGuildHelper::GetUsersOfGuild(std::string guildId, bool forceNew) {
    return CachedFetch(platformReads->cachedUsersOfGuild, guildId, forceNew,
                       [&] { return LoggingFailure(quorrentTech->GetUsersOfGuild(guildId)); });
}

Task<std::vector<SearchedUserData>> SdkGuildHelper::SearchUserDatas(std::vector<std::string> userIds,
                                                                    bool forcedFetch) {
    std::vector<std::string> distinct, missing;
    for (const std::string& id : userIds) {
        if (!id.empty()) AddOnce(distinct, id);
    }
    std::vector<SearchedUserData> found;
    for (const std::string& id : distinct) {
        const SearchedUserData* known = forcedFetch ? nullptr : KnownUser(id);
        known ? found.push_back(WithOwnLooks(*known)) : missing.push_back(id);
    }

    const std::int32_t logouts = platformReads->logouts;
    std::vector<SearchedUserData> fetched;
    for (std::size_t from = 0; from < missing.size(); from += mostUsersPerSearch) {
        const std::size_t to = std::min(from + mostUsersPerSearch, missing.size());
        const std::vector batch(missing.begin() + from, missing.begin() + to);
        const std::vector<SearchedUserData> users = co_await GameServerGuilds().SearchUsers(batch);
        fetched.insert(fetched.end(), users.begin(), users.end());
    }
    for (const SearchedUserData& user : fetched) {
        if (logouts == platformReads->logouts) {
            platformReads->cachedUserInfo[user.kovex_id] = user;
            platformReads->userInfoReadAt[user.kovex_id] = Now();
        }
        found.push_back(WithOwnLooks(user));
    }
    co_return found;
}

// The player's guild, and seats

Task<std::shared_ptr<MyGuildData>> SdkGuildHelper::FetchMyGuildData() {
    // Also without a guild: a wallet may have signed after the player stopped waiting.
    if (!HasGuild() && !IsAuthenticated()) co_return nullptr;
    co_return co_await quorrentTech->FetchMyGuild();
}

Task<std::shared_ptr<SellSeatData>> SdkGuildHelper::GetSellSlotData() {
    return quorrentTech->FetchMySeatOnSale();
}

Task<std::vector<SellSeatData>> SdkGuildHelper::GetGuildSellSlots(std::string guildId) {
    return quorrentTech->GetSeatsOnSale(std::move(guildId));
}

Task<std::shared_ptr<SellSeatData>> SdkGuildHelper::GetGuildBuySlotPrice(std::string guildId, bool throwException) {
    try {
        co_return co_await quorrentTech->GetBuySeatPrice(guildId);
    } catch (const std::runtime_error&) {
        if (throwException) throw;
        co_return nullptr;
    }
}

Task<std::optional<std::vector<std::string>>> SdkGuildHelper::GetOnlineUsers() {
    if (!IsAuthenticated() || !HasGuild()) co_return std::nullopt;
    co_return co_await quorrentTech->OnlineUsersMyGuild();
}

Task<> SdkGuildHelper::FetchOnlineMembers() {
    const std::int32_t logouts = platformReads->logouts;
    std::optional<std::vector<std::string>> online;
    try {
        online = co_await GetOnlineUsers();
    } catch (const std::runtime_error&) {
        co_return; // the last list stays
    }
    if (!online || logouts != platformReads->logouts) co_return;
    platformReads->onlineMembers.clear();
    for (const std::string& id : *online) AddOnce(platformReads->onlineMembers, id);
}

// Fractions

Task<> SdkGuildHelper::FetchBoughtGuildShares() {
    if (!IsAuthenticated()) co_return;
    const std::int32_t logouts = platformReads->logouts;
    std::vector<MyFractionsOfGuildData> holdings = co_await quorrentTech->GetMyFractions();
    if (logouts == platformReads->logouts) platformReads->boughtGuildShares = std::move(holdings);
}

double SdkGuildHelper::GetTotalShares() {
    double total = 0;
    for (const MyFractionsOfGuildData& holding : boughtGuildShares()) total += static_cast<double>(holding.amount);
    return total;
}

std::int32_t SdkGuildHelper::GetUniqueGuildShares() {
    return static_cast<std::int32_t>(boughtGuildShares().size());
}

Task<double> SdkGuildHelper::GetTotalSharesOfGuild(std::string guildId) {
    co_return co_await quorrentTech->GetTotalFractionsOfGuild(guildId);
}

Task<double> SdkGuildHelper::GetMyBoughtShareOfGuild(std::string guildId) {
    co_return co_await quorrentTech->GetMyFractionsOfGuild(guildId);
}

Task<FractionsPriceData> SdkGuildHelper::GetGuildSharePrice(std::string guildId, std::int64_t amount, bool isBuy) {
    return isBuy ? quorrentTech->GetBuyFractionsPrice(guildId, amount)
                 : quorrentTech->GetSellFractionsPrice(guildId, amount);
}

// Other guilds

Task<std::vector<LeaderboardData>> SdkGuildHelper::GetGuildListLeaderboard() {
    return quorrentTech->GetLeaderboards();
}

Task<GuildScoresDTO> SdkGuildHelper::GetLeaderboard(std::string leaderboardId, std::int32_t page, std::int32_t limit,
                                                    std::string name) {
    return quorrentTech->GetGuildScores(std::move(leaderboardId), std::move(name), page, limit, SortType::desc);
}

std::string SdkGuildHelper::GetGuildLeader(const GuildData& guild) {
    return guild.owner ? guild.owner->userId : "";
}

std::shared_ptr<GuildInfoMetadata> SdkGuildHelper::GetGuildMetadata(const GuildData* guild) {
    if (!guild || !guild->metadata.IsObject()) return nullptr;
    try {
        return guild->metadata.To<std::shared_ptr<GuildInfoMetadata>>();
    } catch (const engine::JsonError&) {
        return nullptr; // founders write it, and one odd guild must not break a whole list
    }
}

std::shared_ptr<GuildFounderSocialViewData> SdkGuildHelper::GetGuildVerifiedSocial(const GuildData& guild) {
    if (!guild.owner || !guild.owner->verifiedSocial) return nullptr;
    const VerifiedSocial& social = *guild.owner->verifiedSocial;
    return std::make_shared<GuildFounderSocialViewData>(
        GuildFounderSocialViewData{.id = social.id,
                                   .socialId = social.socialId,
                                   .socialType = social.provider,
                                   .socialAvatarUrl = social.picture,
                                   .socialNickName = social.givenName + " " + social.familyName,
                                   .socialAccountName = social.username});
}

Task<std::shared_ptr<engine::Picture>> SdkGuildHelper::GetTexture(std::string url) {
    const engine::HttpResponse answer = co_await engine::httpClient->Send({.url = url});
    if (answer.status >= 400) throw std::runtime_error(fmt::format("HTTP/1.1 {} {}", answer.status, answer.reason));
    co_return engine::Picture::Decode({reinterpret_cast<const std::uint8_t*>(answer.body.data()), answer.body.size()});
}

// Chat and histories

Task<std::vector<Message>> SdkGuildHelper::GetUserChatHistory(std::int32_t page, std::int32_t limit) {
    return quorrentTech->GetChatHistory(page, limit);
}

Task<> SdkGuildHelper::SendChat(std::string message) {
    if (IsAuthenticated() && HasGuild()) co_await quorrentTech->SendChat(message);
}

Task<std::vector<GuildHistory>> SdkGuildHelper::GetMyGuildHistory(std::int32_t page, std::int32_t limit) {
    return quorrentTech->GetGuildHistories(page, limit);
}

Task<std::optional<std::vector<UserHistory>>> SdkGuildHelper::GetUserHistory(std::int32_t page, std::int32_t limit) {
    if (!IsAuthenticated()) co_return std::nullopt;
    co_return co_await quorrentTech->GetUserHistories(page, limit);
}

} // namespace game
