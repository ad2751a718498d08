#pragma once
#include <optional>
#include <stdexcept>
#include <string>

namespace game {

constexpr int serverFailed = 500; // and above: it is out of order, or what stands before it is

/// Whether a server has decided on what it was asked, by the status of its answer. Otherwise nothing has been done, or
/// nobody knows.
constexpr bool IsFinalStatus(int status) {
    constexpr int loginExpired = 401, timedOut = 408, tooManyRequests = 429;
    return status > 0 && status != loginExpired && status != timedOut && status != tooManyRequests &&
           status < serverFailed;
}

/// A request without a success answer.
class BackendRequestException : public std::runtime_error {
public:
    BackendRequestException(int statusCode, const std::string& message, std::optional<std::string> body = {})
        : std::runtime_error(message), statusCode(statusCode), body(std::move(body)) {}

    const int statusCode; // of the answer; 0 when none came
    const std::optional<std::string> body;
};

} // namespace game
