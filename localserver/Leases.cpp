#include "localserver/Leases.h"

#include "localserver/Heroes.h"
#include "localserver/TokenHeroes.h"

using namespace game;

namespace localserver {

static bool IsDue(const Lease& lease) {
    return lease.start != 0 && lease.start <= World::Now();
}

/// Whether another offer of the hero was taken while this one was open.
static bool IsForestalled(const World& world, const Lease& lease) {
    return std::ranges::any_of(world.Where<&Lease::hero_id>(lease.hero_id), [&](const Lease& other) {
        const bool isFirst = !IsDue(lease) || std::tie(other.start, other.id) < std::tie(lease.start, lease.id);
        return IsDue(other) && other.start >= lease.since && isFirst;
    });
}

bool HasBegun(const World& world, const Lease& lease) {
    return IsDue(lease) && !IsForestalled(world, lease);
}

RentingCardState StateOf(const World& world, const Lease& lease) {
    using enum RentingCardState;
    if (IsForestalled(world, lease)) return Cancel;
    if (IsDue(lease)) return World::Now() < lease.End() ? Rented : Cancel;
    if (World::Now() >= lease.expires) return Cancel;
    return lease.receiver ? Offer : Listing;
}

Records<Lease> OpenLeasesOf(const World& world, std::int32_t hero) {
    Records<Lease> leases = world.Where<&Lease::hero_id>(hero);
    std::erase_if(leases, [&](const Lease& lease) { return StateOf(world, lease) == RentingCardState::Cancel; });
    return leases;
}

Records<Lease> RentsOf(const World& world, std::int32_t renter) {
    Records<Lease> leases = world.Where<&Lease::renter>(renter);
    std::erase_if(leases, [&](const Lease& lease) { return StateOf(world, lease) != RentingCardState::Rented; });
    return leases;
}

ModelLessorRenterInfo PartyOf(const World& world, std::int32_t user) {
    const Account* account = world.FindAccount(user);
    if (!account) return {};
    const DataMyInfo& profile = account->profile;
    return {.name = profile.name.empty() ? profile.extra_data->nickname : profile.name,
            .nickName = profile.extra_data->nickname,
            .avatar_code = ContentId(profile.extra_data->avatar_code)};
}

static void ShowLease(const World& world, const Lease& lease, TypeHeroStatus state, HeroDataModel& hero) {
    hero.state = state;
    hero.lessor = PartyOf(world, lease.user_id);
    if (HasBegun(world, lease)) hero.renter = PartyOf(world, lease.renter);
}

std::vector<HeroDataModel> Roster(const World& world, const Account& account) {
    std::vector<HeroDataModel> heroes;
    for (const HeroDataModel& own : account.heroes) {
        HeroDataModel& hero = heroes.emplace_back(Dressed(account, own));
        for (const Lease& lease : OpenLeasesOf(world, own.id)) ShowLease(world, lease, TypeHeroStatus::leased, hero);
    }
    for (const Lease& lease : RentsOf(world, account.Id())) {
        HeroDataModel& hero = heroes.emplace_back(Dressed(account, FindToken(world, lease.hero_id).value()));
        ShowLease(world, lease, TypeHeroStatus::rented, hero);
        hero.is_nft_display_reward = false;
        hero.shown = false;
        // The own hero that was chosen before comes back by itself when the rent ends.
        if (!lease.is_chosen) continue;
        for (HeroDataModel& held : heroes) held.shown = &held == &hero;
    }
    return heroes;
}

} // namespace localserver
