#pragma once
#include "game/backend/core/Secrets.h"

#include <stdexcept>
#include <string>

namespace game {

/// A failed request of the account or share client. The message quotes the service's answer, which may repeat what it
/// was sent. Any log may print `what()`, so that is masked; screens read the intact message with `MessageOf`.
class ServiceFailure : public std::runtime_error {
public:
    explicit ServiceFailure(std::string message, int status = 0)
        : runtime_error(MaskSecrets(message)), status(status), message(std::move(message)) {}

    const int status; // of the answer; 0 when none came

    /// The service has said nothing about what was asked: it was out of reach, or has failed itself.
    bool IsOutage() const { return status == 0 || status >= 500; }

    static std::string MessageOf(const std::exception& failure) {
        auto* own = dynamic_cast<const ServiceFailure*>(&failure);
        return own ? own->message : failure.what();
    }

private:
    std::string message;
};

} // namespace game
