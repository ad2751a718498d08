/*
 * Holds a player's names and optional avatar, and picks the name to show: nickname first, then
 * name, then the caller's substitute.
 */
#pragma once
#include "engine/data/Reflect.h"

#include <optional>
#include <string>

namespace game {

/// How a player appears to others.
struct ModelApiUserInfo {
    std::string name;
    std::string nickname;
    std::optional<int> avatar_code;
    REFLECT(ModelApiUserInfo, name, nickname, avatar_code)

    std::string GetName(const std::string& otherwise = "Anonymous") const {
        if (!nickname.empty()) return nickname;
        return name.empty() ? otherwise : name;
    }
};

} // namespace game
