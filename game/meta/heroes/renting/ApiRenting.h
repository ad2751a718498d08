#pragma once
#include "game/backend/clients/Api.h"
#include "game/backend/models/RentingModels.h"

namespace game {

struct ModelRentingFilterMinMax {
    int Min = 0;
    int Max = 0;
};

/// What narrows the three lists. An empty list of heroes or rarities lets all through.
struct ModelRentingFilter {
    std::vector<int> Heroes;             // characters
    std::vector<int> Rarities;           // of `TypeRarityNFT`
    ModelRentingFilterMinMax Profit;     // the owner's share, in percent
    ModelRentingFilterMinMax Level;      // of the hero
    ModelRentingFilterMinMax PeriodTime; // for `Utils::GetPeriodTimeByIndex`

    /// The query; without paging where `page` and `limit` are 0.
    engine::Json ToParams(int page = 0, int limit = 0) const;
};

/// The lists as they were last fetched and changed since; each is missing until its tab was opened.
struct ModelApiRenting {
    std::optional<ModelApiRentingMarket> Market;
    std::optional<ModelApiRentingRent> Rent;
    std::optional<ModelApiRentingLease> Lease;
};

/// The market on which players lease blockchain heroes to each other. No call changes `Data`: the screens do.
class ApiRenting : public Api<ModelApiRenting> {
public:
    using Card = ModelApiRentingCard;

    static ApiRenting& Instance() { return *FactoryApi::Get<ApiRenting>(); }

    engine::Task<std::optional<ModelApiRentingMarket>> GetMarket(const ModelRentingFilter& filter, int page,
                                                                 int limit) const;
    engine::Task<std::optional<ModelApiRentingRent>> GetRent(const ModelRentingFilter& filter) const;
    engine::Task<std::optional<ModelApiRentingLease>> GetLease(const ModelRentingFilter& filter) const;

    engine::Task<Card> LeaseMarket(int heroId, int ownerPercent, int days) const;
    engine::Task<RentingCards> LeaseIndividual(int heroId, int ownerPercent, int days,
                                               const std::string& makerId) const;

    // By the card's id.
    engine::Task<Card> Rent(int id) const { return Act("rent-nft", id); } // also accepts an offer
    engine::Task<Card> Recall(int id) const { return Act("recall-nft", id); }
    engine::Task<Card> CancelListing(int id) const { return Act("cancel-listing", id); } // also an own offer
    engine::Task<Card> CancelRenting(int id) const { return Act("cancel-renting", id); }
    engine::Task<Card> CancelOffer(int id) const { return Act("cancel-offer", id); } // declines it

private:
    engine::Task<Card> Act(std::string_view action, int id) const;
    /// Fails for an answer without a card.
    engine::Task<Card> PostForCard(std::string path, engine::Json body) const;
};

} // namespace game
