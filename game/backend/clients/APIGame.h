#pragma once
#include "game/backend/clients/GameServerClient.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

// AccountModels.h
struct CheaterData;
struct DataLoginToken;
struct DataMyInfo;
struct GameSettingModel;
struct GiftCodeData;
struct ModelApiReferralQuest;

// RunModels.h
struct DungeonGameModel;
struct SearchedUserData;

// HeroModels.h
struct EquipmentDataModel;
struct HeroDataModel;
struct ItemDetailData;
struct ListEquipmentDataModel;
struct ListExtractEquipDataModel;
struct ListHeroDataModel;
struct OpenBoxReward;

// GuildModels.h
struct ActivityData;
struct DonateResultData;
struct GameServerGuildInfo;
struct GuildBossData;
struct GuildBossLeaderboardData;
struct GuildGameConfigData;
struct GuildJoinRequestData;
struct GuildMemberInfo;
struct GuildMemberModelData;
struct GuildQuestData;
struct GuildSeasonDataModel;
struct UserGuildJoinRequestStatus;

// ShopModels.h
struct KovexShopData;
struct LunarEventData;
struct MysticalShopData;
struct ShopBundleDataModel;
struct ShopListDataModel;
struct ShopPurchaseDataModel;

// MailModels.h
struct ListMailBoxModel;
struct MailDataModel;
struct MailDetailModel;

// EventModels.h
struct BaseEventModel;
struct ModelApiEventLeaderboard;
struct ModelApiMonsterDefeat;

// LeaderboardModels.h
struct CampaignLeaderboardData;
struct HeroLeaderboardData;

// WorldBossModels.h
struct WorldBossGameModel;
struct WorldBossGuildLeaderboardModel;
struct WorldBossGuildRewardModel;
struct WorldBossListModel;
struct WorldBossPersonalLeaderboardModel;
struct WorldBossPersonalRewardModel;
struct WorldBossSeasonModel;

// DailyModels.h
struct ClaimDailyRewardData;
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

    // Heroes. They are named by `HeroDataModel::id`.
    engine::Task<std::shared_ptr<ListHeroDataModel>> GetUserListHeroes(std::int32_t offset, std::int32_t limit,
                                                                       engine::CancelToken cancel = {}) const;
    engine::Task<> GetListHero() const;
    engine::Task<std::shared_ptr<HeroDataModel>> GetHero(std::int32_t heroId) const;
    engine::Task<std::shared_ptr<HeroDataModel>> PostLevelUpHero(std::int32_t heroId,
                                                                 engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<HeroDataModel>> PostRarityUpHero(std::int32_t heroId,
                                                                  engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<HeroDataModel>> PostSelectHero(std::int32_t idHero, bool isChoose,
                                                                engine::CancelToken cancel = {}) const;
    engine::Task<> PostDoneSeeRewardNftHero(std::int32_t heroId) const;

    // Equipment, named by `EquipmentDataModel::id`, and boxes
    engine::Task<std::shared_ptr<ListEquipmentDataModel>> GetUserListEquipment(std::int32_t offset, std::int32_t limit,
                                                                               engine::CancelToken cancel = {}) const;
    engine::Task<> PostEquipItem(std::int32_t heroId, std::int32_t equipmentId, engine::CancelToken cancel = {}) const;
    engine::Task<> PostUnequipItem(std::int32_t heroId, std::int32_t equipmentId,
                                   engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<EquipmentDataModel>> PostLevelUpEquipment(std::int32_t equipmentId,
                                                                           engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<EquipmentDataModel>> PostRarityUpEquipment(std::int32_t equipmentId,
                                                                            std::vector<std::int32_t> burnItemId,
                                                                            engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<ListExtractEquipDataModel>> PostExtractItem(std::vector<std::int32_t> equipmentIds,
                                                                             engine::CancelToken cancel = {}) const;
    engine::Task<> PostUpdateEquipIsNew(std::int32_t idEquip, bool isNew, engine::CancelToken cancel = {}) const;
    engine::Task<std::vector<OpenBoxReward>> PostOpenPost(std::string boxId, std::int32_t amount,
                                                          engine::CancelToken cancel = {}) const;

    // Guild. Only `GetGuildInfo` needs the share platform's id; the others take what the screens know.
    engine::Task<std::shared_ptr<GameServerGuildInfo>> GetGuildInfo(std::string guildId,
                                                                    engine::CancelToken cancel = {}) const;
    engine::Task<std::vector<GuildMemberModelData>> GetGuildMember(std::string guildId, bool isOfficePage,
                                                                   engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<GameServerGuildInfo>> PostUpdateGuild(std::string guildId,
                                                                       std::string guildDescription,
                                                                       std::string guildSymbol,
                                                                       engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<DonateResultData>> PostDonateGuild(std::string guildId, std::string itemId,
                                                                    std::int32_t amount,
                                                                    engine::CancelToken cancel = {}) const;
    engine::Task<> PostUpgradeGuildLevel(std::string guildId, engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<GuildGameConfigData>> GetGuildGameConfig(std::string guildId,
                                                                          engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<GuildMemberInfo>> GetGuildMemberInfo(std::string guildId, std::int32_t userId,
                                                                      engine::CancelToken cancel = {}) const;
    engine::Task<> PostKickGuildMember(std::string guildId, std::int32_t userId, std::string reason,
                                       engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<GuildJoinRequestData>> GetGuildJoinRequests(std::string guildId, std::int32_t page = 1,
                                                                             std::int32_t limit = 100,
                                                                             engine::CancelToken cancel = {}) const;
    engine::Task<> PostApproveJoinRequest(std::string guildId, std::int32_t memberId,
                                          engine::CancelToken cancel = {}) const;
    engine::Task<> PostRejectJoinRequest(std::string guildId, std::int32_t memberId,
                                         engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<UserGuildJoinRequestStatus>>
    GetUserGuildJoinRequestStatus(std::string guildId, engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<GuildBossData>> GetGuildBosses(std::string guildId,
                                                                engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<GuildBossLeaderboardData>>
    GetGuildBossLeaderboard(std::string guildId, std::int32_t dungeonId, engine::CancelToken cancel = {}) const;
    engine::Task<std::vector<GuildQuestData>> GetGuildQuestData(std::string guildId,
                                                                engine::CancelToken cancel = {}) const;
    engine::Task<> PostClaimGuildQuest(std::string guildId, std::string questId, engine::CancelToken cancel = {}) const;
    engine::Task<std::vector<GuildSeasonDataModel>> GetListGuildSeason(std::string guildId = "abc") const;
    engine::Task<std::shared_ptr<ActivityData>> GetGuildLeaderboard(std::int32_t season_id,
                                                                    std::string leaderboard_name, std::int32_t offset,
                                                                    std::int32_t limit,
                                                                    engine::CancelToken cancel = {}) const;

    // Shop
    engine::Task<std::shared_ptr<ShopListDataModel>> GetShopList(engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<ShopBundleDataModel>> GetShopInfo(std::string id,
                                                                   engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<ShopPurchaseDataModel>> PurchaseNonIap(std::string bundleId,
                                                                        engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<ShopPurchaseDataModel>> BuyTest(std::string bundleId,
                                                                 engine::CancelToken cancel = {}) const;
    engine::Task<std::shared_ptr<ShopPurchaseDataModel>> VerifyIAP(std::string receipt, std::string source,
                                                                   engine::CancelToken cancel = {}) const;
    engine::Task<std::vector<MysticalShopData>> GetMysticalShop() const;
    engine::Task<std::vector<LunarEventData>> GetLunarEventData() const;
    engine::Task<bool> BuyMysticalItem(std::string eventId, std::string mysticalItemID) const;
    engine::Task<bool> BuyLunarEventItem(std::string eventId, std::string itemID) const;
    /// What a purchase on the marketplace gives. The address comes from there, and may lead anywhere.
    engine::Task<std::shared_ptr<KovexShopData>> RequestKovexShopTokenUri(std::string uri) const;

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
