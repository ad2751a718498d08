#pragma once
#include "game/backend/clients/GameServerClient.h"

#include <cstdint>
#include <memory>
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
};

} // namespace game
