#include "game/sdk/QuorrentTechModels.h"
#include "localserver/Guilds.h"
#include "localserver/MakerAccounts.h"
#include "localserver/Routes.h"

// The guild-share platform, as far as a login asks for it. Nothing is traded here yet.

using namespace engine;
using namespace game;

namespace localserver {
namespace {

Answer GetPlatformConfig(Call&) {
    return Whole(QuorrentTechConfig{.clientId = "nimbara", .fee = 0.001, .supportWebBrowser = true});
}

std::shared_ptr<QuorrentTechUser> PlatformUserOf(const DataMyInfo& profile) {
    return std::make_shared<QuorrentTechUser>(
        QuorrentTechUser{._id = std::to_string(profile.id), .userId = profile.kovex_id, .address = profile.address});
}

Answer GetUser(Call& call) {
    const MakerAccount& account = *call.maker;
    return Whole(QuorrentTechUser{._id = account.userId, .userId = account.userId, .address = account.address});
}

Answer GetGuildOfUser(Call& call) {
    const Account* player = call.world.FindBy<&Account::MakerId>(call.maker->userId);
    const Guild* guild = player ? GuildOf(call.world, player->Id()) : nullptr;
    if (!guild) return Whole(Json(nullptr));

    MyGuildData shown;
    shown._id = guild->info.guild_kovex_id;
    shown.address = guild->info.extra_data.contract_address;
    shown.name = guild->info.name;
    for (const GuildMember& member : guild->members) {
        const Account* account = call.world.FindAccount(member.user_id);
        if (!account) continue;
        auto user = PlatformUserOf(account->profile);
        if (member.user_id == guild->info.owner_id) shown.owner = user;
        shown.users.push_back(*user);
    }
    return Whole(shown);
}

Answer GetSeatOnSale(Call& call) {
    return Whole(Json(nullptr));
}

constexpr Route sharePlatformRoutes[]{
    {"GET", "quorrent/v1/game-config", GetPlatformConfig, Caller::Anyone},
    {"GET", "quorrent/v1/users", GetUser, Caller::Maker},
    {"GET", "quorrent/v1/guilds/guild-of-user", GetGuildOfUser, Caller::Maker},
    {"GET", "quorrent/v1/user-sell-guild/my", GetSeatOnSale, Caller::Maker},
};

} // namespace

Family SharePlatformFamily() {
    return {.routes = sharePlatformRoutes};
}

} // namespace localserver
