/*
 * Turns the market, rent and lease data into the rows that the renting lists show. Each RowsOf
 * picks cards by state and passes them on in groups; a group becomes a header row followed by rows
 * of up to three cards, while the market has no headers. GetCardType decides from the list and the
 * card's state or owner how a card is presented, and ModelRentingCard later derives its earnings
 * text and profit share from that type.
 */
#include "game/meta/heroes/renting/RentingRows.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/lookups/Localization.h"

#include <algorithm>
#include <stdexcept>

namespace game {
namespace {

// False as long as the player's own info isn't loaded, so all market cards then count as other
// players'.
bool IsMine(const ModelApiRentingCard& card) {
    const auto me = APIManager::Data().VmMyInfo->MyInfo();
    return me && card.lessor_id == me->id;
}

// Works on its own copy and keeps the cards' order.
RentingCards InStates(RentingCards cards, std::initializer_list<RentingCardState> states) {
    std::erase_if(cards, [&](const ModelApiRentingCard& card) { return std::ranges::count(states, card.state) == 0; });
    return cards;
}

void AddCardRows(RentingRows& rows, const RentingCards& cards, RentingType list) {
    constexpr std::size_t cardsInARow = 3;
    const auto kind =
        list == RentingType::Available ? RentingCellViewType::Content : RentingCellViewType::ContentWithProfit;
    for (std::size_t i = 0; i < cards.size(); i++) {
        // Starts a row at every third card: 7 cards give rows of 3, 3 and 1. Since card 0 starts
        // one too, rows.back() is never a header or a row from an earlier group.
        if (i % cardsInARow == 0) rows.push_back({.Type = kind});
        rows.back().Cards.push_back({GetCardType(list, cards[i]), cards[i]});
    }
}

void AddCardGroup(RentingRows& rows, TextId title, const RentingCards& cards, RentingType list) {
    // A group without cards leaves no lone header behind.
    if (cards.empty()) return;
    rows.push_back({.Type = RentingCellViewType::Header, .Title = Localization::Get(title)});
    AddCardRows(rows, cards, list);
}

} // namespace

ModelRentingCard::EarnedPoint ModelRentingCard::GetEarnedPoint() const {
    // The cap concerns only the owner's side; other cards show the renter's earnings as a plain
    // number, with 0 for a missing value.
    if (Type != RentingCardType::Lease && Type != RentingCardType::Leased) {
        return {.text = std::to_string(Card.renter_earn.value_or(0))};
    }
    const int earned = Card.lessor_earn.value_or(0);
    const int cap = Card.extra_data.max_owner_earn;
    // Meeting the cap exactly counts: 50 of 50 is reached, 49 of 50 isn't. The reached text
    // carries no colour tags.
    if (earned >= cap) return {.text = fmt::format("{}/{}", earned, cap), .isReached = true};
    return {.text = fmt::format("<color=#FFF72D>{}</color><color=#81FF6C>/{}</color>", earned, cap)};
}

int ModelRentingCard::GetProfit() const {
    using enum RentingCardType;
    // A hero that is still free has no agreed share.
    if (Type == Lease) return 0;
    const bool isRenter = Type == Rent || Type == Rented || Type == Offer;
    // The remaining types are all on the owner's side. A share that isn't given counts as 0.
    return (isRenter ? Card.profit_hero_renter : Card.profit_hero_owner).value_or(0);
}

RentingCardType GetCardType(RentingType list, const ModelApiRentingCard& card) {
    using enum RentingCardType;
    switch (list) {
    // Only the owner matters here; the card's state isn't looked at.
    case RentingType::Market: return IsMine(card) ? LeaseOnMarket : Rent;
    case RentingType::Renting:
        if (card.state == RentingCardState::Offer) return Offer;
        if (card.state == RentingCardState::Rented) return Rented;
        // Any other state leaves the switch and ends in the exception below.
        break;
    case RentingType::Lease:
        if (card.state == RentingCardState::Listing) return LeaseOnMarket;
        if (card.state == RentingCardState::Offer) return LeaseForInvididual;
        // States other than the three checked here fall back to Lease instead of throwing.
        return card.state == RentingCardState::Rented ? Leased : Lease;
    case RentingType::Available: return Lease;
    }
    throw std::out_of_range(fmt::format("Card {} can't be shown in this list", card.id));
}

RentingRows RowsOf(const ModelApiRentingMarket& market) {
    RentingCards cards = market.lessor_list;
    // Both lists run on as one, so a row can mix them: 2 and 4 cards give two full rows.
    cards.insert(cards.end(), market.market_list.begin(), market.market_list.end());
    RentingRows rows;
    AddCardRows(rows, cards, RentingType::Market);
    return rows;
}

RentingRows RowsOf(const ModelApiRentingRent& rent) {
    using enum RentingCardState;
    RentingRows rows;
    // Only Rented and Offer cards are passed on, the two states GetCardType accepts for this list.
    // Cards in other states are left out.
    AddCardGroup(rows, TextId::Renting_RentedHeroes, InStates(rent.data, {Rented}), RentingType::Renting);
    AddCardGroup(rows, TextId::Renting_ListingHeroes, InStates(rent.data, {Offer}), RentingType::Renting);
    return rows;
}

RentingRows RowsOf(const ModelApiRentingLease& lease) {
    using enum RentingCardState;
    const RentingCards& out = lease.rented_or_listing_nfts;
    RentingRows rows;
    AddCardGroup(rows, TextId::Renting_LeasedHeroes, InStates(out, {Rented}), RentingType::Lease);
    AddCardGroup(rows, TextId::Renting_ListingHeroes, InStates(out, {Listing, Offer}), RentingType::Lease);
    // Needs no filter by state, because the Available list presents every card as Lease.
    AddCardGroup(rows, TextId::Renting_AvailableHeroes, lease.lease_nfts, RentingType::Available);
    return rows;
}

} // namespace game
