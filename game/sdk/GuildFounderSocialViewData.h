#pragma once
#include <string>

namespace game {

/// The verified social account of a guild's founder, as the guild's screens show it.
struct GuildFounderSocialViewData {
    std::string id;
    std::string socialId;
    bool isOrganizer = false;
    bool hasVerifiedTick = false;
    std::string socialType; // the provider's name
    std::string socialAvatarUrl;
    std::string socialNickName;
    std::string socialAccountName;

    /// The account's public page on Twitter, the only network that founders verify.
    std::string GetUrlToSocial() const;
};

} // namespace game
