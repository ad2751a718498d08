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
struct DungeonEventData;
struct DungeonGameModel;
struct GuildEndGameBossData;
struct GuildNewBossGameData;
struct MonsterDefeatExtraData;
struct SearchedUserData;

// DungeonModels.h
struct AdventureV2Model;
struct AdventureV2UserData;
struct DungeonPlayDataModel;
struct DungeonUserDataModel;
struct RerollConfigModel;

// AdventureV2Models.h
struct AdventureV2EndgameModel;
struct AdventureV2LeaderboardModel;
struct AdventureV2Rank;
struct AdventureV2Reward;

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
    using CancelToken = engine::CancelToken;
    template <class T = void>
    using Task = engine::Task<T>;

    // The events that runs are started for; none while empty.
    static std::string& RaceEvent();
    static std::string& SurvivalEvent();

    /// Whether the service that watches the servers says that all is well.
    Task<bool> CheckHealthy() const;

    // Login
    Task<bool> CheckLinkedKovexID(std::string kovexIdToken) const; // whether it has a game account
    Task<std::shared_ptr<DataLoginToken>> RegisterByKovexId(std::string kovexIdToken) const;
    Task<std::shared_ptr<DataLoginToken>> LoginAsGuest(std::string guest_id) const;
    Task<std::shared_ptr<DataLoginToken>> LoginByKovexID(std::string kovexIdToken) const;
    Task<std::shared_ptr<DataLoginToken>> RefreshToken(std::string refresh_token) const;
    Task<bool> LinkGuestByKovexID(std::string token, std::string guest_id) const;
    Task<bool> DeleteAccount(std::string user_id, std::string key) const;

    // Profile
    Task<std::shared_ptr<DataMyInfo>> GetMyInfo(CancelToken cancel) const;
    Task<std::shared_ptr<DataMyInfo>> PostUpdateAvatar(std::string avatarCode, CancelToken cancel = {}) const;
    Task<std::shared_ptr<DataMyInfo>> PostUpdateNickName(std::string nickname, CancelToken cancel = {}) const;
    Task<std::shared_ptr<DataMyInfo>> PostUpdateAttributionId(std::string id, CancelToken cancel = {}) const;
    Task<std::shared_ptr<DataMyInfo>> PostUpdateAttributionChannel(std::string channel, CancelToken cancel = {}) const;
    Task<std::shared_ptr<DataMyInfo>> PostUpdateGameData(GameSettingModel data, CancelToken cancel = {}) const;
    Task<> PostCheat(CheaterData cheaterData, CancelToken cancel = {}) const;
    Task<> PostOpenGame() const;
    Task<std::int32_t> GetUtcTime() const; // Unix seconds
    Task<std::shared_ptr<ItemDetailData>> GetItemDetailData(std::string itemID) const;

    // Other players. The single ones fail when there is nobody.
    Task<std::vector<SearchedUserData>> SearchUserInfo(std::vector<std::string> kovexUserIds,
                                                       CancelToken cancel = {}) const;
    Task<SearchedUserData> GetUserInfo(std::int32_t userID, std::string kovexID) const; // by either; -1: none
    Task<SearchedUserData> GetUserInfoBasedId(std::string userId) const;
    Task<SearchedUserData> GetUserInfoBasedKovexId(std::string kovexId) const;
    Task<std::shared_ptr<ListHeroDataModel>> GetUserDetailInfo(std::int32_t userId) const; // the heroes

    // Referral and gift codes
    Task<> InitMyReferralCode(std::string code) const;
    Task<bool> InputReferralCode(std::string code) const;
    Task<std::vector<ModelApiReferralQuest>> GetReferralQuestList() const;
    Task<std::vector<GiftCodeData>> ClaimReferralQuest(std::string quest_id) const;
    Task<std::vector<GiftCodeData>> ClaimGiftCode(std::string code) const;
    std::string GetUriReferralLink(const std::string& code) const;

    // Dungeons and towers
    Task<std::shared_ptr<DungeonPlayDataModel>> FetchDungeons(CancelToken cancel = {}) const;
    Task<std::shared_ptr<DungeonUserDataModel>> FetchDungeonUserData(CancelToken cancel = {}) const;
    Task<std::shared_ptr<DungeonGameModel>> PostStartGame(std::int32_t dungeonId, std::int32_t floor,
                                                          CancelToken cancel = {}) const;
    Task<std::shared_ptr<DungeonGameModel>> PostStartGameEvent(std::string eventId, std::int32_t dungeonId,
                                                               CancelToken cancel = {}) const;
    Task<std::shared_ptr<DungeonGameModel>> PostEndGame(std::int32_t gameId, std::int32_t highestFloor, bool isWin,
                                                        std::vector<MonsterDefeatExtraData> monsterDefeatedList,
                                                        std::vector<std::int32_t> dealerFloors = {},
                                                        CancelToken cancel = {}) const;
    Task<std::shared_ptr<DungeonGameModel>> PostEndGameEvent(std::int32_t gameId, std::int32_t highestFloor,
                                                             DungeonEventData eventData, bool isWin,
                                                             CancelToken cancel = {}) const;
    /// With the id of a run that has won it, the claim waits until that run is reported.
    Task<> PostClaimDungeonFirstReward(std::int32_t dungeonId, std::int32_t wonGameId = 0,
                                       CancelToken cancel = {}) const;
    Task<> PostSweepDungeon(std::int32_t dungeonId, std::int32_t level, std::int32_t sweepCount,
                            CancelToken cancel = {}) const;
    Task<> PostRevive(CancelToken cancel = {}) const;
    Task<std::vector<RerollConfigModel>> FetchRerollConfigs(CancelToken cancel = {}) const;
    Task<bool> PostReroll(std::string configId, CancelToken cancel = {}) const;
    Task<std::shared_ptr<GuildNewBossGameData>> PostNewGuildBoss(std::int32_t dungeonId, CancelToken cancel = {}) const;
    Task<std::shared_ptr<GuildEndGameBossData>> PostEndGameGuildBoss(std::int32_t gameId, std::int32_t damage,
                                                                     CancelToken cancel = {}) const;

    // Challenges
    Task<std::shared_ptr<AdventureV2Model>> FetctAdventureV2Challenge(CancelToken cancel = {}) const;
    Task<std::shared_ptr<AdventureV2UserData>> FetchAdventureV2UserData(CancelToken cancel = {}) const;
    Task<std::shared_ptr<DungeonGameModel>> PostStartGameAdventureV2(std::string challengeId, std::int32_t heroid,
                                                                     CancelToken cancel = {}) const;
    Task<std::shared_ptr<AdventureV2EndgameModel>>
    PostEndGameAdventureV2(std::int32_t gameId, std::int32_t heroId, std::int32_t time, bool isWin,
                           std::vector<MonsterDefeatExtraData> monsterDefeatedList, CancelToken cancel = {}) const;
    Task<std::shared_ptr<AdventureV2LeaderboardModel>> GetAdventureV2RanksById(std::string challengeId,
                                                                               CancelToken cancel = {}) const;
    Task<std::shared_ptr<AdventureV2Rank>> GetAdventureV2UserRank(std::string challengeId,
                                                                  CancelToken cancel = {}) const;
    Task<std::shared_ptr<AdventureV2Reward>> PostAdventureV2ClaimReward(CancelToken cancel = {}) const;

    // Heroes. They are named by `HeroDataModel::id`.
    Task<std::shared_ptr<ListHeroDataModel>> GetUserListHeroes(std::int32_t offset, std::int32_t limit,
                                                               CancelToken cancel = {}) const;
    Task<> GetListHero() const;
    Task<std::shared_ptr<HeroDataModel>> GetHero(std::int32_t heroId) const;
    Task<std::shared_ptr<HeroDataModel>> PostLevelUpHero(std::int32_t heroId, CancelToken cancel = {}) const;
    Task<std::shared_ptr<HeroDataModel>> PostRarityUpHero(std::int32_t heroId, CancelToken cancel = {}) const;
    Task<std::shared_ptr<HeroDataModel>> PostSelectHero(std::int32_t idHero, bool isChoose,
                                                        CancelToken cancel = {}) const;
    Task<> PostDoneSeeRewardNftHero(std::int32_t heroId) const;

    // Equipment, named by `EquipmentDataModel::id`, and boxes
    Task<std::shared_ptr<ListEquipmentDataModel>> GetUserListEquipment(std::int32_t offset, std::int32_t limit,
                                                                       CancelToken cancel = {}) const;
    Task<> PostEquipItem(std::int32_t heroId, std::int32_t equipmentId, CancelToken cancel = {}) const;
    Task<> PostUnequipItem(std::int32_t heroId, std::int32_t equipmentId, CancelToken cancel = {}) const;
    Task<std::shared_ptr<EquipmentDataModel>> PostLevelUpEquipment(std::int32_t equipmentId,
                                                                   CancelToken cancel = {}) const;
    Task<std::shared_ptr<EquipmentDataModel>> PostRarityUpEquipment(std::int32_t equipmentId,
                                                                    std::vector<std::int32_t> burnItemId,
                                                                    CancelToken cancel = {}) const;
    Task<std::shared_ptr<ListExtractEquipDataModel>> PostExtractItem(std::vector<std::int32_t> equipmentIds,
                                                                     CancelToken cancel = {}) const;
    Task<> PostUpdateEquipIsNew(std::int32_t idEquip, bool isNew, CancelToken cancel = {}) const;
    Task<std::vector<OpenBoxReward>> PostOpenPost(std::string boxId, std::int32_t amount,
                                                  CancelToken cancel = {}) const;

    // Guild. Only `GetGuildInfo` needs the share platform's id; the others take what the screens know.
    Task<std::shared_ptr<GameServerGuildInfo>> GetGuildInfo(std::string guildId, CancelToken cancel = {}) const;
    Task<std::vector<GuildMemberModelData>> GetGuildMember(std::string guildId, bool isOfficePage,
                                                           CancelToken cancel = {}) const;
    Task<std::shared_ptr<GameServerGuildInfo>> PostUpdateGuild(std::string guildId, std::string guildDescription,
                                                               std::string guildSymbol, CancelToken cancel = {}) const;
    Task<std::shared_ptr<DonateResultData>> PostDonateGuild(std::string guildId, std::string itemId,
                                                            std::int32_t amount, CancelToken cancel = {}) const;
    Task<> PostUpgradeGuildLevel(std::string guildId, CancelToken cancel = {}) const;
    Task<std::shared_ptr<GuildGameConfigData>> GetGuildGameConfig(std::string guildId, CancelToken cancel = {}) const;
    Task<std::shared_ptr<GuildMemberInfo>> GetGuildMemberInfo(std::string guildId, std::int32_t userId,
                                                              CancelToken cancel = {}) const;
    Task<> PostKickGuildMember(std::string guildId, std::int32_t userId, std::string reason,
                               CancelToken cancel = {}) const;
    Task<std::shared_ptr<GuildJoinRequestData>> GetGuildJoinRequests(std::string guildId, std::int32_t page = 1,
                                                                     std::int32_t limit = 100,
                                                                     CancelToken cancel = {}) const;
    Task<> PostApproveJoinRequest(std::string guildId, std::int32_t memberId, CancelToken cancel = {}) const;
    Task<> PostRejectJoinRequest(std::string guildId, std::int32_t memberId, CancelToken cancel = {}) const;
    Task<std::shared_ptr<UserGuildJoinRequestStatus>> GetUserGuildJoinRequestStatus(std::string guildId,
                                                                                    CancelToken cancel = {}) const;
    Task<std::shared_ptr<GuildBossData>> GetGuildBosses(std::string guildId, CancelToken cancel = {}) const;
    Task<std::shared_ptr<GuildBossLeaderboardData>> GetGuildBossLeaderboard(std::string guildId, std::int32_t dungeonId,
                                                                            CancelToken cancel = {}) const;
    Task<std::vector<GuildQuestData>> GetGuildQuestData(std::string guildId, CancelToken cancel = {}) const;
    Task<> PostClaimGuildQuest(std::string guildId, std::string questId, CancelToken cancel = {}) const;
    Task<std::vector<GuildSeasonDataModel>> GetListGuildSeason(std::string guildId = "abc") const;
    Task<std::shared_ptr<ActivityData>> GetGuildLeaderboard(std::int32_t season_id, std::string leaderboard_name,
                                                            std::int32_t offset, std::int32_t limit,
                                                            CancelToken cancel = {}) const;

    // Shop
    Task<std::shared_ptr<ShopListDataModel>> GetShopList(CancelToken cancel = {}) const;
    Task<std::shared_ptr<ShopBundleDataModel>> GetShopInfo(std::string id, CancelToken cancel = {}) const;
    Task<std::shared_ptr<ShopPurchaseDataModel>> PurchaseNonIap(std::string bundleId, CancelToken cancel = {}) const;
    Task<std::shared_ptr<ShopPurchaseDataModel>> BuyTest(std::string bundleId, CancelToken cancel = {}) const;
    Task<std::shared_ptr<ShopPurchaseDataModel>> VerifyIAP(std::string receipt, std::string source,
                                                           CancelToken cancel = {}) const;
    Task<std::vector<MysticalShopData>> GetMysticalShop() const;
    Task<std::vector<LunarEventData>> GetLunarEventData() const;
    Task<bool> BuyMysticalItem(std::string eventId, std::string mysticalItemID) const;
    Task<bool> BuyLunarEventItem(std::string eventId, std::string itemID) const;
    /// What a purchase on the marketplace gives. The address comes from there, and may lead anywhere.
    Task<std::shared_ptr<KovexShopData>> RequestKovexShopTokenUri(std::string uri) const;

    // Mailbox. The flags choose mails that were read or not; without one both are listed.
    Task<ListMailBoxModel> GetListMailBox(std::int32_t offset, std::int32_t limit, std::optional<bool> seen,
                                          std::optional<bool> newMail, CancelToken cancel = {}) const;
    Task<MailDetailModel> GetMailDetail(std::int32_t mailId, CancelToken cancel = {}) const;
    Task<> PostClaimMailReward(std::int32_t mailId, CancelToken cancel = {}) const;
    Task<std::vector<MailDataModel>> ClaimAllMail(CancelToken cancel = {}) const; // the claimed ones
    Task<> DeleteMail(std::int32_t mailId, CancelToken cancel = {}) const;
    Task<> DeleteAllClaimedMail(CancelToken cancel = {}) const;

    // Play events
    Task<std::vector<std::shared_ptr<BaseEventModel>>> GetAllEvent(CancelToken cancel = {}) const;
    Task<std::shared_ptr<ModelApiEventLeaderboard>> GetEventLeaderboard(std::string eventId,
                                                                        CancelToken cancel = {}) const;
    Task<std::shared_ptr<DungeonGameModel>> PostClaimEventRaceReward(std::string eventId,
                                                                     CancelToken cancel = {}) const;

    // Monster-defeat events
    Task<std::vector<std::shared_ptr<ModelApiMonsterDefeat>>> ListEventMonsterDefeat() const; // shown now
    Task<std::vector<std::shared_ptr<ModelApiMonsterDefeat>>> AllMonsterDefeatEvents() const;
    Task<bool> RegisterMonsterDefeatEvent(std::string eventId) const;
    Task<std::shared_ptr<ModelApiEventLeaderboard>> ListLeaderboardBasedEvent(std::string eventId) const;
    Task<std::shared_ptr<DungeonGameModel>> PostClaimEventReward(std::string eventId, CancelToken cancel = {}) const;

    // Personal rankings
    Task<std::shared_ptr<CampaignLeaderboardData>> GetPersonalCampaignLeaderboardData(CancelToken cancel = {}) const;
    Task<std::shared_ptr<HeroLeaderboardData>> GetPersonalHeroLeaderboard(CancelToken cancel = {}) const;
    Task<> PostUpdateIntroduction(std::string content, CancelToken cancel = {}) const;

    // World bosses. A boss id is that of a `WorldBossModel`.
    Task<WorldBossSeasonModel> GetWorldBossSeason(CancelToken cancel = {}) const;
    Task<std::shared_ptr<WorldBossListModel>> GetListWorldBosses(std::string seasonCode, CancelToken cancel = {}) const;
    Task<WorldBossGameModel> PostNewWorldBossGame(std::string seasonCode, std::int32_t bossId,
                                                  CancelToken cancel = {}) const;
    Task<WorldBossGameModel> PostEndWorldBossGame(std::int32_t gameId, std::int32_t damage, std::int32_t heroId,
                                                  CancelToken cancel = {}) const;
    Task<WorldBossPersonalLeaderboardModel> GetWorldbossPersonalLeaderboard(std::int32_t bossId,
                                                                            CancelToken cancel = {}) const;
    Task<WorldBossGuildLeaderboardModel> GetWorldbossGuildLeaderboard(std::int32_t bossId,
                                                                      CancelToken cancel = {}) const;
    Task<WorldBossPersonalRewardModel> GetWorldbossPersonalReward(std::int32_t bossId, CancelToken cancel = {}) const;
    Task<WorldBossGuildRewardModel> GetWorldBossGuildReward(std::int32_t bossId, CancelToken cancel = {}) const;
    Task<> ClaimPersonalWorldBossReward(std::int32_t bossId, CancelToken cancel = {}) const;
    Task<> ClaimGuildWorldBossReward(std::int32_t bossId, CancelToken cancel = {}) const;

    // Daily rewards, the holiday check-in, the online gift wheel and ads
    Task<std::shared_ptr<DailyRewardData>> GetDailyRewardData(CancelToken cancel = {}) const;
    Task<ClaimDailyRewardData> PostClaimDailyReward(std::int32_t day, CancelToken cancel = {}) const;
    Task<std::vector<LunarCheckInData>> GetCheckInLunarVentData() const;
    Task<bool> CheckInLunarEvent(std::string event_id, std::int32_t day) const;
    Task<std::shared_ptr<OnlineGiftData>> GetOnlineGiftData(CancelToken cancel = {}) const;
    Task<OnlineGiftRollResultData> PostOnlineGiftRoll(CancelToken cancel = {}) const;
    static constexpr const char* enableRollPath = "v1/online-gift/force-enable-roll";
    Task<bool> PostEnableRoll(CancelToken cancel = {}) const; // allows one more after an ad
    Task<> UserSeenAd(std::string adId, CancelToken cancel = {}) const;

private:
    /// Proves to the server that what is reported of a run comes from the game.
    static std::string SignReport(const std::string& report);
};

} // namespace game
