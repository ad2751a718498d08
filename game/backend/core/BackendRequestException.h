#pragma once
#include <optional>
#include <stdexcept>
#include <string>

namespace game {

/// A request without a success answer.
class BackendRequestException : public std::runtime_error {
public:
    BackendRequestException(int statusCode, const std::string& message, std::optional<std::string> body = {})
        : std::runtime_error(message), statusCode(statusCode), body(std::move(body)) {}

    const int statusCode; // of the answer; 0 when none came
    const std::optional<std::string> body;
};

} // namespace game
