#pragma once
#include "game/backend/core/API.h"

#include <string>

namespace game {

/// Sends the JSON requests of the maker's own services. They are described like those of the backend, but `path` is a
/// whole address, and only the headers that the call names go along.
///
/// Whatever goes wrong, cancelling included, is a `std::runtime_error` with a text for the player. Any status below 400
/// is a success.
class RestAPI {
public:
    /// The answer as it came.
    static engine::Task<std::string> Request(ApiCall call);

    /// The selected part of the answer; a fresh T when there is none.
    template <class T>
    static engine::Task<T> Request(ApiCall call) {
        std::string selectToken = call.selectToken;
        engine::Json answer = engine::Json::Parse(co_await Request(std::move(call)));
        co_return answer.Select(selectToken).template To<T>({.dropNullItems = true});
    }

    /// One service, with the headers that its requests carry. Changing them affects later requests only.
    struct Connection {
        std::string baseUrl; // ends in "/"
        engine::HttpHeaders headers;

        engine::Task<std::string> Request(ApiCall call) const { return RestAPI::Request(Complete(std::move(call))); }
        template <class T>
        engine::Task<T> Request(ApiCall call) const {
            return RestAPI::Request<T>(Complete(std::move(call)));
        }

    private:
        ApiCall Complete(ApiCall call) const {
            call.path.insert(0, baseUrl);
            call.headers = headers;
            return call;
        }
    };
};

} // namespace game
