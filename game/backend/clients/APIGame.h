#pragma once
#include "game/backend/clients/GameServerClient.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

// Models, in the order of the endpoints that use them.
struct CheaterData; // AccountModels.h
struct DataLoginToken;
struct DataMyInfo;
struct GameSettingModel;
struct GiftCodeData;
struct ModelApiReferralQuest;
struct SearchedUserData; // RunModels.h
struct ItemDetailData;   // HeroModels.h
struct ListHeroDataModel;
struct ListMailBoxModel; // MailModels.h
struct MailDataModel;
struct MailDetailModel;
struct BaseEventModel; // EventModels.h
struct ModelApiEventLeaderboard;
struct ModelApiMonsterDefeat;
struct DungeonGameModel;        // RunModels.h
struct CampaignLeaderboardData; // LeaderboardModels.h
struct HeroLeaderboardData;
struct WorldBossGameModel; // WorldBossModels.h
struct WorldBossGuildLeaderboardModel;
struct WorldBossGuildRewardModel;
struct WorldBossListModel;
struct WorldBossPersonalLeaderboardModel;
struct WorldBossPersonalRewardModel;
struct WorldBossSeasonModel;
struct ClaimDailyRewardData; // DailyModels.h
struct DailyRewardData;
struct LunarCheckInData;
struct OnlineGiftData;
struct OnlineGiftRollResultData;

/// The client of the game server: one function for each endpoint, by subject. Each subject has its own source file
/// (`APIGame.Account.cpp`) and its records in `game/backend/models/`.
class APIGame : public GameServerClient {
public:
    // The events that runs are started for; none while empty.
    static std::string& RaceEvent();
    static std::string& SurvivalEvent();

    /// Whether the service that watches the servers says that all is well.
    engine::Task<bool> CheckHealthy() const;

    // Login
    engine::Task<bool> CheckLinkedKovexID(std::string kovexIdToken) const; // whether it has a game account
    engine::Task<std::shared_ptr<DataLoginToken>> RegisterByKovexId(std::string kovexIdToken) const;
    engine::Task<std::shared_ptr<DataLoginToken>> LoginAsGuest(std::string guest_id) const;
    engine::Task<std::shared_ptr<DataLoginToken>> LoginByKovexID(std::string kovexIdToken) const;
    engine::Task<std::shared_ptr<DataLoginToken>> RefreshToken(std::string refresh_token) const;
    engine::Task<bool> LinkGuestByKovexID(std::string token, std::string guest_id) const;
    engine::Task<bool> DeleteAccount(std::string user_id, std::string key) const;

    // Profile
    engine::Task<std::shared_ptr<DataMyInfo>> GetMyInfo(engine::CancelToken cancel) const;
    engine::Task<std::shared_ptr<DataMyInfo>> PostUpdateAvatar(std::string avatarCode,
                                                               engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<DataMyInfo>> PostUpdateNickName(std::string nickname,
                                                                 engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<DataMyInfo>> PostUpdateAttributionId(std::string id,
                                                                      engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<DataMyInfo>> PostUpdateAttributionChannel(std::string channel,
                                                                           engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<DataMyInfo>> PostUpdateGameData(GameSettingModel data,
                                                                 engine::CancelToken cancel = {}) const;
    engine::Task<> PostCheat(CheaterData cheaterData, engine::CancelToken cancel = {}) const;
    engine::Task<> PostOpenGame() const;
    engine::Task<std::int32_t> GetUtcTime() const; // Unix seconds
    engine::Task<std::shared_ptr<ItemDetailData>> GetItemDetailData(std::string itemID) const;

    // Other players. The single ones fail when there is nobody.
    engine::Task<std::vector<SearchedUserData>> SearchUserInfo(std::vector<std::string> kovexUserIds,
                                                               engine::CancelToken cancel = {}) const;
    engine::Task<SearchedUserData> GetUserInfo(std::int32_t userID, std::string kovexID) const; // by either; -1: none
    engine::Task<SearchedUserData> GetUserInfoBasedId(std::string userId) const;
    engine::Task<SearchedUserData> GetUserInfoBasedKovexId(std::string kovexId) const;
    engine::Task<std::shared_ptr<ListHeroDataModel>> GetUserDetailInfo(std::int32_t userId) const; // the heroes

    // Referral and gift codes
    engine::Task<> InitMyReferralCode(std::string code) const;
    engine::Task<bool> InputReferralCode(std::string code) const;
    engine::Task<std::vector<ModelApiReferralQuest>> GetReferralQuestList() const;
    engine::Task<std::vector<GiftCodeData>> ClaimReferralQuest(std::string quest_id) const;
    engine::Task<std::vector<GiftCodeData>> ClaimGiftCode(std::string code) const;
    std::string GetUriReferralLink(const std::string& code) const;

    // Mailbox. The flags choose mails that were read or not; without one both are listed.
    engine::Task<ListMailBoxModel> GetListMailBox(std::int32_t offset, std::int32_t limit, std::optional<bool> seen,
                                                  std::optional<bool> newMail, engine::CancelToken cancel = {}) const;
    engine::Task<MailDetailModel> GetMailDetail(std::int32_t mailId, engine::CancelToken cancel = {}) const;
    engine::Task<> PostClaimMailReward(std::int32_t mailId, engine::CancelToken cancel = {}) const;
    engine::Task<std::vector<MailDataModel>> ClaimAllMail(engine::CancelToken cancel = {}) const; // the claimed ones
    engine::Task<> DeleteMail(std::int32_t mailId, engine::CancelToken cancel = {}) const;
    engine::Task<> DeleteAllClaimedMail(engine::CancelToken cancel = {}) const;

    // Play events
    engine::Task<std::vector<std::shared_ptr<BaseEventModel>>> GetAllEvent(engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<ModelApiEventLeaderboard>> GetEventLeaderboard(std::string eventId,
                                                                                engine::CancelToken cancel = {}) const;
    engine::Task<DungeonGameModel> PostClaimEventRaceReward(std::string eventId, engine::CancelToken cancel = {}) const;

    // Monster-defeat events
    engine::Task<std::vector<std::shared_ptr<ModelApiMonsterDefeat>>> ListEventMonsterDefeat() const; // shown now
    engine::Task<std::vector<std::shared_ptr<ModelApiMonsterDefeat>>> AllMonsterDefeatEvents() const;
    engine::Task<bool> RegisterMonsterDefeatEvent(std::string eventId) const;
    engine::Task<std::shared_ptr<ModelApiEventLeaderboard>> ListLeaderboardBasedEvent(std::string eventId) const;
    engine::Task<DungeonGameModel> PostClaimEventReward(std::string eventId, engine::CancelToken cancel = {}) const;

    // Personal rankings
    engine::Task<std::shared_ptr<CampaignLeaderboardData>>
    GetPersonalCampaignLeaderboardData(engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<HeroLeaderboardData>>
    GetPersonalHeroLeaderboard(engine::CancelToken cancel = {}) const;
    engine::Task<> PostUpdateIntroduction(std::string content, engine::CancelToken cancel = {}) const;

    // World bosses. A boss id is that of a `WorldBossModel`.
    engine::Task<WorldBossSeasonModel> GetWorldBossSeason(engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<WorldBossListModel>> GetListWorldBosses(std::string seasonCode,
                                                                         engine::CancelToken cancel = {}) const;
    engine::Task<WorldBossGameModel> PostNewWorldBossGame(std::string seasonCode, std::int32_t bossId,
                                                          engine::CancelToken cancel = {}) const;
    engine::Task<WorldBossGameModel> PostEndWorldBossGame(std::int32_t gameId, std::int32_t damage, std::int32_t heroId,
                                                          engine::CancelToken cancel = {}) const;
    engine::Task<WorldBossPersonalLeaderboardModel>
    GetWorldbossPersonalLeaderboard(std::int32_t bossId, engine::CancelToken cancel = {}) const;
    engine::Task<WorldBossGuildLeaderboardModel> GetWorldbossGuildLeaderboard(std::int32_t bossId,
                                                                              engine::CancelToken cancel = {}) const;
    engine::Task<WorldBossPersonalRewardModel> GetWorldbossPersonalReward(std::int32_t bossId,
                                                                          engine::CancelToken cancel = {}) const;
    engine::Task<WorldBossGuildRewardModel> GetWorldBossGuildReward(std::int32_t bossId,
                                                                    engine::CancelToken cancel = {}) const;
    engine::Task<> ClaimPersonalWorldBossReward(std::int32_t bossId, engine::CancelToken cancel = {}) const;
    engine::Task<> ClaimGuildWorldBossReward(std::int32_t bossId, engine::CancelToken cancel = {}) const;

    // Daily rewards, the holiday check-in, the online gift wheel and ads
    engine::Task<std::shared_ptr<DailyRewardData>> GetDailyRewardData(engine::CancelToken cancel = {}) const;
    engine::Task<ClaimDailyRewardData> PostClaimDailyReward(std::int32_t day, engine::CancelToken cancel = {}) const;
    engine::Task<std::vector<LunarCheckInData>> GetCheckInLunarVentData() const;
    engine::Task<bool> CheckInLunarEvent(std::string event_id, std::int32_t day) const;
    engine::Task<std::shared_ptr<OnlineGiftData>> GetOnlineGiftData(engine::CancelToken cancel = {}) const;
    engine::Task<OnlineGiftRollResultData> PostOnlineGiftRoll(engine::CancelToken cancel = {}) const;
    engine::Task<bool> PostEnableRoll(engine::CancelToken cancel = {}) const; // allows one more after an ad
    engine::Task<> UserSeenAd(std::string adId, engine::CancelToken cancel = {}) const;
};

} // namespace game
