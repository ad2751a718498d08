/*
 * Computes the remaining times of renting cards and moves cards between the lists of market,
 * rented and leased heroes. A hero on lease passes between lease_nfts, the free ones, and
 * rented_or_listing_nfts through AddToListing and AddToLease. The lists change in place, and
 * OnChanged is posted after the change, so that listeners get the finished state.
 */
#include "game/backend/models/RentingModels.h"

#include "game/core/time/ServiceTime.h"

#include <algorithm>

namespace game {
namespace {

std::string NameOfParty(const ModelApiUserInfo& user, std::optional<std::int32_t> id) {
    return user.GetName("User " + (id ? std::to_string(*id) : ""));
}

// Erases at most one card. The card that the callers compare with must not be an element of the
// same list, since the erase would invalidate it while it is still read.
template <class Matches>
bool RemoveFirstCard(RentingCards& cards, Matches matches) {
    const auto found = std::ranges::find_if(cards, matches);
    if (found == cards.end()) return false;
    cards.erase(found);
    return true;
}

auto SameCardAs(const ModelApiRentingCard& card) {
    return [&card](const ModelApiRentingCard& other) { return other.id == card.id; };
}

auto SameHeroAs(const ModelApiRentingCard& card) {
    return [&card](const ModelApiRentingCard& other) { return other.hero.id == card.hero.id; };
}

} // namespace

std::string ModelApiRentingCard::LessorName() const {
    return NameOfParty(lessor, lessor_id);
}

std::string ModelApiRentingCard::RenterName() const {
    return NameOfParty(renter, renter_id);
}

std::string ModelApiRentingCard::OfferReceiverName() const {
    return NameOfParty(offer_receiver, offer_receiver_id);
}

// Seconds left, negative once the time has passed; 0 also stands for a card without an expiry.
std::int64_t ModelApiRentingCard::GetExpireTime() const {
    return time_expire ? *time_expire - ServiceTime::CurrentUnixTime() : 0;
}

std::int64_t ModelApiRentingCard::GetLeaseTime() const {
    if (!lease_start_time || !period_time) return 0;
    // Widened before the multiplication, so that a long period in days cannot overflow 32 bits.
    const std::int64_t length = std::int64_t{*period_time} * ServiceTime::TotalSecondsInDay;
    return *lease_start_time + length - ServiceTime::CurrentUnixTime();
}

void ModelApiRentingMarket::RemoveFromMarket(const ModelApiRentingCard& card) {
    if (RemoveFirstCard(market_list, SameCardAs(card))) OnChanged->Post(*this);
}

void ModelApiRentingMarket::RemoveFromLease(const ModelApiRentingCard& card) {
    if (RemoveFirstCard(lessor_list, SameCardAs(card))) OnChanged->Post(*this);
}

void ModelApiRentingRent::AddToRenting(const ModelApiRentingCard& card) {
    // Taking out a card with the same id first avoids a duplicate; false keeps listeners from
    // seeing the list without it.
    RemoveFromRent(card, false);
    data.push_back(card);
    OnChanged->Post(*this);
}

void ModelApiRentingRent::RemoveFromRent(const ModelApiRentingCard& card, bool isNotification) {
    RemoveFirstCard(data, SameCardAs(card));
    if (isNotification) OnChanged->Post(*this);
}

void ModelApiRentingLease::AddToListing(const ModelApiRentingCard& card, bool isLeaseOnMarket) {
    if (isLeaseOnMarket) {
        RemoveFromLease(card);
    } else if (const auto free = std::ranges::find_if(lease_nfts, SameHeroAs(card)); free != lease_nfts.end()) {
        // An offer to a player leaves the hero in the free list, only marked, while a market
        // listing takes it out.
        free->state = RentingCardState::Offer;
    }
    rented_or_listing_nfts.push_back(card);
    OnChanged->Post(*this);
}

void ModelApiRentingLease::AddToLease(const ModelApiRentingCard& card) {
    // Must come before the search for open offers, or the withdrawn card could count as one
    // itself. With hero 5 offered to players 1 and 2, withdrawing the first offer keeps the state
    // Offer; withdrawing the second makes it Available.
    RemoveFromListing(card);
    const auto isOpenOffer = [&](const ModelApiRentingCard& other) {
        return other.hero.id == card.hero.id && other.state == RentingCardState::Offer;
    };
    const auto free = std::ranges::find_if(lease_nfts, SameHeroAs(card));
    if (free == lease_nfts.end()) {
        lease_nfts.push_back(card);
    } else if (std::ranges::none_of(rented_or_listing_nfts, isOpenOffer)) {
        free->state = RentingCardState::Available;
    }
    OnChanged->Post(*this);
}

// The receiver is compared too, so that offers of one hero to other players stay. Nothing is
// posted here; AddToLease does that at its end.
void ModelApiRentingLease::RemoveFromListing(const ModelApiRentingCard& card) {
    RemoveFirstCard(rented_or_listing_nfts, [&](const ModelApiRentingCard& other) {
        return other.id == card.id && other.hero.id == card.hero.id &&
               other.offer_receiver_id == card.offer_receiver_id;
    });
}

void ModelApiRentingLease::RemoveFromLease(const ModelApiRentingCard& card) {
    RemoveFirstCard(lease_nfts, SameHeroAs(card));
}

} // namespace game
