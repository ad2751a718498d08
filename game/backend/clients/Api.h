#pragma once
#include "game/backend/clients/GameServerClient.h"
#include "game/core/FactoryApi.h"
#include "game/core/OfLogin.h"

namespace game {

/// The query text of an object: "name=value&other=True".
std::string ToParams(const engine::Json& data);

/// Base of the small clients of the game server that keep some state of their own, until the player logs out. A request
/// that is still under way then ends as cancelled. Each client is listed with an `ApiType` and found through
/// `FactoryApi`:
///
///     class ApiCommon : public Api<ModelApiCommon> {
///     public:
///         engine::Task<int> GetTime() const { return Get<int>("", "utc_time"); }
///     };
///     FactoryApi::Add<ApiCommon>(ApiType::Common);
template <class TModel>
class Api : public GameServerClient, public IApi {
public:
    TModel& Data() { return *_model; }

protected:
    template <class TResult>
    engine::Task<TResult> Get(std::string path, std::string selectToken = "", const engine::Json& data = {}) const {
        return OfThisLogin(Request<TResult>(
            {.path = path + "?" + ToParams(data), .selectToken = std::move(selectToken), .method = RequestVerb::Get}));
    }
    template <class TResult>
    engine::Task<TResult> Post(std::string path, std::string selectToken = "", engine::Json data = {},
                               std::string sets = "") const {
        return OfThisLogin(Request<TResult>({.path = std::move(path),
                                             .selectToken = std::move(selectToken),
                                             .data = std::move(data),
                                             .method = RequestVerb::Post,
                                             .sets = std::move(sets)}));
    }

    OfLogin<TModel> _model;

private:
    template <class T>
    static engine::Task<T> OfThisLogin(engine::Task<T> answering) {
        const int logoutsBefore = *logoutCount;
        T answer = co_await answering;
        if (*logoutCount != logoutsBefore) throw engine::Cancelled();
        co_return answer;
    }
};

} // namespace game
