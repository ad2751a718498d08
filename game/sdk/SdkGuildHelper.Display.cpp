#include "game/sdk/SdkGuildHelper.h"

#include "game/backend/models/GuildModels.h"

#include <utility>

namespace game {

static std::string NameOf(const std::string& name, const std::string& nickname, std::int32_t id) {
    if (!name.empty()) return name;
    return nickname.empty() ? fmt::format("User {}", id) : nickname;
}

std::string SdkGuildHelper::GetUserName(const GuildMemberModelData& member) {
    return NameOf(member.user.name, member.user.extraData.nickname, member.user_id);
}

std::string SdkGuildHelper::GetUserName(const SearchedUserData& user) {
    return NameOf(user.name, user.extra_data.nickname, user.id);
}

std::string SdkGuildHelper::GetUserName(const DataMyInfo& info) {
    return info.GetName();
}

std::string SdkGuildHelper::GetUserName(const UserProfile& profile) {
    return profile.familyName + " " + profile.givenName;
}

std::string SdkGuildHelper::GetUserAvatarUrl(const GuildMemberModelData& member) {
    const std::string& code = member.user.extraData.avatar_code;
    return code.empty() ? std::string(DEFAULT_USER_ICON) : code;
}

std::string SdkGuildHelper::GetUserAvatarUrl(std::string_view avatarCode) {
    return ConvertHeroAvatarCode(avatarCode);
}

std::string SdkGuildHelper::GetUserAvatarUrl(const DataMyInfo& info) {
    return ConvertHeroAvatarCode(info.extra_data ? info.extra_data->avatar_code : "");
}

std::string SdkGuildHelper::ConvertHeroAvatarCode(std::string_view avatarCode) {
    constexpr std::pair<std::string_view, std::string_view> icons[] = {
        {"101002", "Icon_Hero_icn_jack"},   {"102001", "Icon_Hero_icn_luna"}, {"103001", "Icon_Hero_icn_ly"},
        {"104001", "Icon_Hero_icn_bufeno"}, {"105001", "Icon_Hero_icn_buck"}, {"101003", "Icon_Hero_icn_arthur"},
    };
    for (auto& [code, icon] : icons) {
        if (code == avatarCode) return std::string(icon);
    }
    return std::string(DEFAULT_USER_ICON);
}

std::string SdkGuildHelper::GetGuildIconPath(std::string_view avatar) {
    return std::string(avatar.empty() ? DEFAULT_GUILD_ICON : avatar);
}

std::string SdkGuildHelper::TruncateAddressString(std::string_view address) {
    constexpr std::size_t kept = 5; // characters at each end
    if (address.size() < kept) return std::string(address);
    return fmt::format("{}...{}", address.substr(0, kept), address.substr(address.size() - kept));
}

} // namespace game
