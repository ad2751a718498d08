#include "localserver/GuildHistory.h"

#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "localserver/GuildMarket.h"
#include "localserver/MakerAccounts.h"
#include "localserver/Routes.h"
#include "localserver/SharePlatform.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

constexpr std::int64_t playersDeedLife = 90 * day;
constexpr std::int64_t rivalsDeedLife = 7 * day;

/// What both histories tell of a row.
Json HistoryRow(const GuildDeed& deed) {
    return Json::Object({{"_id", std::to_string(deed.id)},
                         {"txHash", "0x" + ToHex(Sha256(fmt::format("deed:{}", deed.id)))},
                         {"type", deed.type},
                         {"amount", deed.amount},
                         {"price", InEth(deed.price)},
                         {"createdAt", Json::From(DateOf(deed.at))},
                         {"metadata", deed.metadata}});
}

Records<GuildDeed> NewestDeeds(const Call& call, Records<GuildDeed> deeds) {
    std::ranges::reverse(deeds);
    return PlatformPage(call, deeds);
}

Answer GetUserHistory(Call& call) {
    Json rows = Json::Array();
    for (const GuildDeed& deed : NewestDeeds(call, call.world.Where<&GuildDeed::user_id>(TraderIdOf(call)))) {
        Json row = HistoryRow(deed);
        row.Set("user", PlatformUserOf(TraderOf(call))->_id);
        row.Set("guild", Json::From(ShowGuild(call.world, *call.world.Find<Guild>(deed.guild_id))));
        rows.Add(std::move(row));
    }
    return Whole(Json::Object({{"data", rows}}));
}

Answer GetGuildHistory(Call& call) {
    Json rows = Json::Array();
    if (const Guild* guild = PlatformGuildOf(call.world, TraderIdOf(call))) {
        for (const GuildDeed& deed : NewestDeeds(call, call.world.Where<&GuildDeed::guild_id>(guild->Key()))) {
            Json row = HistoryRow(deed);
            row.Set("guild", guild->PlatformId());
            row.Set("user", Json::From(PlatformUserOf(call.world, deed.user_id)));
            rows.Add(std::move(row));
        }
    }
    return Whole(Json::Object({{"data", rows}}));
}

/// What the players whom the caller brought have traded. The platform takes no fee, so there is none to share.
Answer GetReferralTotals(Call& call) {
    struct Total {
        std::int64_t amount = 0;
        Gwei price = 0;
    };
    Json rows = Json::Array();
    for (const MakerAccount& maker : call.world.Where<&MakerAccount::referred_by>(call.maker->userId)) {
        const Account* player = call.world.FindBy<&Account::MakerId>(maker.userId);
        if (!player) continue;
        std::map<std::string, Total> totals;
        for (const GuildDeed& deed : call.world.Where<&GuildDeed::user_id>(player->Id())) {
            totals[deed.type].amount += deed.amount;
            totals[deed.type].price += deed.price;
        }
        auto user = PlatformUserOf(*player);
        rows.Add(Json::Object({{"_id", user->_id},
                               {"totalBuyAmount", totals["buy_share"].amount},
                               {"totalBuyPrice", InEth(totals["buy_share"].price)},
                               {"totalSellAmount", totals["sell_share"].amount},
                               {"totalSellPrice", InEth(totals["sell_share"].price)},
                               {"totalReferralPrice", 0},
                               {"user", Json::From(user)}}));
    }
    return Whole(rows);
}

void DropOldDeeds(World& world) {
    for (const GuildDeed& deed : world.All<GuildDeed>()) {
        const Account* actor = world.FindAccount(deed.user_id);
        const bool isPlayers = actor && !actor->is_rival;
        if (deed.at + (isPlayers ? playersDeedLife : rivalsDeedLife) <= world.Now()) world.Remove(deed);
    }
}

constexpr Route guildHistoryRoutes[]{
    {"GET", "quorrent/v1/transaction-history", GetUserHistory, Caller::Maker},
    {"GET", "quorrent/v1/transaction-history/guild", GetGuildHistory, Caller::Maker},
    {"GET", "quorrent/v1/transaction-history/amount", GetReferralTotals, Caller::Maker},
};

} // namespace

Family GuildHistoryFamily() {
    return {.routes = guildHistoryRoutes, .tidy = DropOldDeeds};
}

void Chronicle(World& world, const Guild& guild, std::int32_t user, GuildDeed deed) {
    deed.id = world.NewId();
    deed.guild_id = guild.Key();
    deed.user_id = user;
    deed.at = world.Now();
    world.Add(std::move(deed));
}

void ChronicleGameEvent(World& world, const Guild& guild, std::int32_t user, std::string_view action, Json metadata) {
    metadata.Set("action", action);
    Chronicle(world, guild, user, {.type = "game-event", .metadata = std::move(metadata)});
}

void GiveEventTrophies(World& world, const Account& player, std::int32_t trophies, std::string_view event,
                       std::optional<std::int32_t> guildRank) {
    const Guild* guild = ActiveGuildOf(world, player.Id());
    if (!guild || trophies <= 0) return;
    GiveTrophies(world, player, trophies);
    ChronicleGameEvent(
        world, *guild, player.Id(), guildRank ? "guild_owner_trophy_guild_earned" : "trophy_event_earned",
        Json::Object({{"event_name", event}, {"earned_trophies", trophies}, {"rank", guildRank.value_or(0)}}));
}

} // namespace localserver
