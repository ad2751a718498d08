#pragma once
#include "game/backend/clients/GameServerClient.h"

#include <cstdint>
#include <memory>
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
};

} // namespace game
