#pragma once
#include "game/backend/models/RentingModels.h"

/// What the buttons of cards do. Those that change something ask the player first, then the server, and then change
/// the lists that have been fetched. They outlast the card's cell, which that change fills anew.
namespace game::RentingActions {

using Card = ModelApiRentingCard;

// The renter's
void Rent(const Card& card);
void AcceptOffer(const Card& card);
void DeclineOffer(const Card& card);
void CancelRenting(const Card& card);
/// Chooses the hero for runs, and leaves the market for its window.
void UseHero(const Card& card);

// The owner's
void OpenLeasePopup(const Card& card);
void Recall(const Card& card);
void CancelOffer(const Card& card);
void CancelListing(const Card& card);

} // namespace game::RentingActions
