#pragma once
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace game {

constexpr int serverFailed = 500; // and above: it is out of order, or what stands before it is

/// Whether a server has decided on what it was asked, by the status of its answer. Otherwise nothing has been done, or
/// nobody knows.
constexpr bool IsFinalStatus(int status) {
    constexpr int refused = 400, loginExpired = 401, proxyNeedsLogin = 407, timedOut = 408, tooManyRequests = 429;
    return status >= refused && status < serverFailed && status != loginExpired && status != proxyNeedsLogin &&
           status != timedOut && status != tooManyRequests;
}

/// The first letter of a text; none when it is blank.
constexpr char FirstLetterOf(std::string_view text) {
    const std::size_t start = text.find_first_not_of("\xEF\xBB\xBF \t\r\n");
    return start == text.npos ? '\0' : text[start];
}

/// Networks with a sign-in put a page of theirs before every server, under whatever status they like. The game's own
/// servers never answer a request with one.
constexpr bool IsPage(std::string_view body) {
    return FirstLetterOf(body) == '<';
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
