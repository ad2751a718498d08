#include "game/session/ArenaViewModel.h"

#include "engine/assets/Assets.h"
#include "game/backend/clients/APIArena.h"
#include "game/backend/core/APIManager.h"

#include <algorithm>
#include <stdexcept>

namespace game {

using engine::CancelToken;
using engine::Json;
using engine::Task;

Task<> ArenaViewModel::FetchCurrentTicket() {
    if (fetchingTicket.IsRunning()) co_return;
    fetchingTicket = GetTicket();
    co_await fetchingTicket;
}

Task<std::shared_ptr<ArenaTicketData>> ArenaViewModel::GetTicket(CancelToken cancel) {
    CurrentTicket = co_await API::Arena->GetTicketData(cancel);
    co_return CurrentTicket;
}

Task<ArenaCreateTicketData> ArenaViewModel::CreateTicket(std::int32_t heroId, std::int32_t weaponId,
                                                         CancelToken cancel) const {
    return API::Arena->PostCreateTicket(heroId, weaponId, cancel);
}

Task<> ArenaViewModel::DeleteTicket(std::int32_t ticketId, CancelToken cancel) {
    bool isDeleted = co_await API::Arena->DeleteTicket(ticketId, cancel);
    if (isDeleted) ClearTicket();
}

Task<ArenaConfigData> ArenaViewModel::FetchArenaConfig() {
    configData = GetArenaConfig();
    return configData;
}

Task<> ArenaViewModel::Refresh() {
    const Task<ArenaConfigData> fetching = GetArenaConfig();
    co_await fetching;
    configData = fetching;
}

Task<ArenaConfigData> ArenaViewModel::GetArenaConfig(CancelToken cancel) const {
    return API::Arena->GetArenaConfig(cancel);
}

// Matches

static bool IsTestMatch(std::string_view matchId) {
    return matchId == ArenaViewModel::TEST_MATCH_ID && APIManager::Config().forceDev;
}

template <class T>
static Task<T> LoadTestData(std::string name) {
    std::string path = "Others/FakeGameData/" + name;
    auto text = co_await engine::Assets::LoadAsync<std::string>(path);
    if (!text) throw std::runtime_error("There is no " + path);
    co_return Json::Parse(*text).template To<T>();
}

Task<std::shared_ptr<ArenaRewardData>> ArenaViewModel::GetMatchReward(std::string matchId, CancelToken cancel) const {
    if (IsTestMatch(matchId)) co_return nullptr;
    co_return std::make_shared<ArenaRewardData>(co_await API::Arena->GetMatchReward(std::move(matchId), cancel));
}

Task<ArenaMatchData> ArenaViewModel::GetMatchInfo(std::string matchId, std::string apiKey, CancelToken cancel) const {
    if (IsTestMatch(matchId)) return LoadTestData<ArenaMatchData>("TEST_MATCH_DATA");
    return API::Arena->GetMatchData(std::move(matchId), std::move(apiKey), cancel);
}

/// The token comes from outside and names a file.
static bool IsTestToken(std::string_view token) {
    auto isAllowed = [](char c) {
        bool isLetter = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
        return isLetter || (c >= '0' && c <= '9') || c == '-' || c == '_';
    };
    return !token.empty() && std::ranges::all_of(token, isAllowed);
}

Task<ArenaValidateData> ArenaViewModel::Authenticate(std::string token, std::string matchId, std::string apiKey,
                                                     CancelToken cancel) const {
    if (!IsTestMatch(matchId)) {
        co_return co_await API::Arena->ValidateUser(std::move(token), std::move(matchId), std::move(apiKey), cancel);
    }
    if (!IsTestToken(token)) co_return ArenaValidateData{.valid = false};
    co_return co_await LoadTestData<ArenaValidateData>(std::move(token));
}

Task<bool> ArenaViewModel::PutUpdateUserScore(std::string matchId, std::int32_t userId, std::int32_t rank,
                                              std::string apiKey, CancelToken cancel) const {
    if (IsTestMatch(matchId)) co_return true;
    co_return co_await API::Arena->PutUpdateUserScore(std::move(matchId), userId, rank, std::move(apiKey), cancel);
}

Task<bool> ArenaViewModel::DeleteMatch(std::string matchId, std::string apiKey, Json result, CancelToken cancel) const {
    if (IsTestMatch(matchId)) co_return true;
    co_return co_await API::Arena->DeleteMatch(std::move(matchId), std::move(apiKey), std::move(result), cancel);
}

Task<> ArenaViewModel::CloseMatch(std::string matchId, std::string apiKey, Json result) const {
    co_await DeleteMatch(std::move(matchId), std::move(apiKey), std::move(result));
}

} // namespace game
