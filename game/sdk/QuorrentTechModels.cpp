#include "game/sdk/QuorrentTechModels.h"

#include "engine/data/Numbers.h"
#include "engine/net/Http.h"
#include "game/sdk/KovexSdkSettings.h"

#include <algorithm>

namespace game {

std::string VerifiedSocial::Url() const {
    if (provider != "twitter") return {};
    return KovexSdkSettings::Instance().twitterUserPage + "?user_id=" + engine::PercentEncode(socialId);
}

ProfitPercentConfig::ProfitPercentConfig(double guildOwner, double fractionsOwner) {
    double whole = std::max(1.0, guildOwner + fractionsOwner);
    GuildOwnerPercent = engine::RoundToEven(guildOwner / whole, 2);
    FractionsOwnerPercent = engine::RoundToEven(fractionsOwner / whole, 2);
}

ProfitPercentConfig GuildData::ProfitPercentConfig() const {
    return {guildOwnerShare * rewardShareForMembers, 1 - rewardShareForMembers};
}

} // namespace game
