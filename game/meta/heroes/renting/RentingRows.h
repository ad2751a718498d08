#pragma once
#include "game/backend/models/RentingModels.h"

namespace game {

/// The kind of list that a card stands in.
enum class RentingType { Market, Renting, Lease, Available };

/// How a card is presented; each has its overlay.
enum class RentingCardType {
    Rent,   // another player's listing
    Rented, // by the player
    Offer,  // to the player
    Lease,  // the player's hero, free to be leased; the rest are the player's too
    Leased,
    LeaseForInvididual,
    LeaseOnMarket,
};

/// Each has its row template.
enum class RentingCellViewType { Header, Content, ContentWithProfit };

struct ModelRentingCard {
    RentingCardType Type{};
    ModelApiRentingCard Card;

    struct EarnedPoint {
        std::string text;
        bool isReached = false; // the owner's cap
    };
    EarnedPoint GetEarnedPoint() const;
    /// The share, in percent, of the side that the player is on.
    int GetProfit() const;
};

/// A row of a list: a header, or up to three cards.
struct ModelRentingCellView {
    RentingCellViewType Type{};
    std::string Title;
    std::vector<ModelRentingCard> Cards;
};
using RentingRows = std::vector<ModelRentingCellView>;

/// Throws `std::out_of_range` for a card that can't stand in such a list.
RentingCardType GetCardType(RentingType list, const ModelApiRentingCard& card);

RentingRows RowsOf(const ModelApiRentingMarket& market);
RentingRows RowsOf(const ModelApiRentingRent& rent);
RentingRows RowsOf(const ModelApiRentingLease& lease);

} // namespace game
