#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>
#include <memory>
#include <string>

namespace game {

/// What the game server says about a failure.
struct RestfulDataWrapper {
    bool status = false;
    std::string message;
    std::string error_code;
    std::string statusCode; // of HTTP, as text
    std::string name;
    std::string stack;
    std::shared_ptr<RestfulDataWrapper> error; // tells more when `message` is empty
    REFLECT(RestfulDataWrapper, status, message, error_code, statusCode, name, stack, error)
};

struct ModelApiExceptionError {
    std::int32_t statusCode = 0;
    std::string message;
    std::string stack;
    REFLECT(ModelApiExceptionError, statusCode, message, stack)
};

/// The same as the small clients' screens read it.
struct ModelApiException {
    std::int32_t code = 0;
    std::string message;
    ModelApiExceptionError error;
    REFLECT(ModelApiException, code, message, error)
};

/// For small clients without state of their own.
struct ModelApiCommon {};

} // namespace game
