#include "game/sdk/GuildFounderSocialViewData.h"

#include "game/sdk/QuorrentTechModels.h"

namespace game {

std::string GuildFounderSocialViewData::GetUrlToSocial() const {
    return VerifiedSocial{.provider = "twitter", .socialId = socialId}.Url();
}

} // namespace game
