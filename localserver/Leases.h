#pragma once
#include "game/backend/models/RentingModels.h"
#include "localserver/World.h"

namespace localserver {

/// A blockchain hero on the market, offered to one player, or rented. Only what was agreed is stored: its state and
/// the rosters of both sides follow from the time. The hero itself never leaves its owner's account.
struct Lease {
    std::int32_t id = 0;
    std::int32_t user_id = 0; // the owner
    std::int32_t hero_id = 0;
    std::int32_t receiver = 0; // of an offer; 0 on the market
    std::int32_t renter = 0;
    std::int32_t owner_percent = 0;
    std::int32_t days = 0;
    std::int64_t since = 0;
    std::int64_t expires = 0; // unless it has started
    std::int64_t start = 0;   // 0 without a renter; a rival's lies ahead at first
    bool is_chosen = false;   // as the renter's hero
    std::int64_t settled = 0; // until then both sides have got the hero's points
    std::int32_t renter_points = 0;
    std::int32_t owed_per_day = 0; // for the time before any were given
    REFLECT(Lease, id, user_id, hero_id, receiver, renter, owner_percent, days, since, expires, start, is_chosen,
            settled, renter_points, owed_per_day)

    static constexpr std::string_view table = "leases";
    std::int32_t Key() const { return id; }
    std::int64_t End() const { return start + days * day; }
};

/// Whether its rent has begun, whether or not it is over. Of several offers of one hero, the first to be taken begins.
bool HasBegun(const World& world, const Lease& lease);
/// `Cancel` when it is over.
game::RentingCardState StateOf(const World& world, const Lease& lease);
/// The hero's leases that aren't over.
Records<Lease> OpenLeasesOf(const World& world, std::int32_t hero);
Records<Lease> RentsOf(const World& world, std::int32_t renter);

game::ModelLessorRenterInfo PartyOf(const World& world, std::int32_t user);

/// The heroes that a player holds now, dressed: the own ones, leased or not, then the rented ones with their owners'
/// weapons.
std::vector<game::HeroDataModel> Roster(const World& world, const Account& account);

} // namespace localserver
