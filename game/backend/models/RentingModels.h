#pragma once
#include "engine/core/App.h"
#include "engine/core/Event.h"
#include "game/core/ModelApiGuildInfo.h"
#include "game/core/ModelApiUserInfo.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace game {

enum class RentingCardState : std::int32_t { Available, Listing, Offer, Rented, Cancel };
REFLECT_ENUM(RentingCardState, Available, Listing, Offer, Rented, Cancel)

struct ModelApiRentingHeroStatBonus {
    std::int32_t id = 0; // of `BaseStatDefinitions`
    std::string value;
    REFLECT(ModelApiRentingHeroStatBonus, id, value)
};

struct ModelApiRentingHeroNftData {
    std::int32_t nft_rarity = 0;
    std::vector<std::int32_t> passive_skill_ids; // cards show the first
    std::vector<ModelApiRentingHeroStatBonus> stats;
    REFLECT(ModelApiRentingHeroNftData, nft_rarity, passive_skill_ids, stats)
};

struct ModelApiRentingHero {
    std::int32_t id = 0;
    std::int32_t ingame_id = 0; // of its content row
    std::int32_t owner_id = 0;
    std::int32_t level = 0;
    std::int32_t rarity = 0;
    std::int32_t nft_id = 0; // the token's number
    ModelApiRentingHeroNftData nft_data;
    REFLECT(ModelApiRentingHero, id, ingame_id, owner_id, level, rarity, nft_id, nft_data)
};

struct ModelApiRentingCardExtraData {
    std::int32_t max_owner_earn = 0;
    REFLECT(ModelApiRentingCardExtraData, max_owner_earn)
};

/// A listing, an offer, a rent, or a hero that is free to be leased. The lessor is the hero's owner.
struct ModelApiRentingCard {
    std::int32_t id = 0;
    std::optional<std::int32_t> renter_id, lessor_id, offer_receiver_id;
    std::optional<std::int32_t> lessor_earn, renter_earn;              // points so far
    std::optional<std::int32_t> profit_hero_owner, profit_hero_renter; // percent
    std::optional<std::int32_t> period_time;                           // days
    std::optional<std::int64_t> lease_start_time, time_expire;         // Unix seconds
    ModelApiRentingCardExtraData extra_data;
    RentingCardState state{};
    ModelApiRentingHero hero;
    std::optional<ModelApiGuildInfo> lessor_guild;
    ModelApiUserInfo lessor, renter, offer_receiver;
    REFLECT(ModelApiRentingCard, id, renter_id, lessor_id, offer_receiver_id, lessor_earn, renter_earn,
            profit_hero_owner, profit_hero_renter, period_time, lease_start_time, time_expire, extra_data, state, hero,
            lessor_guild, lessor, renter, offer_receiver)

    std::string LessorName() const;
    std::string RenterName() const;
    std::string OfferReceiverName() const;
    // Seconds until the listing or offer expires, and until the rent ends: negative afterwards, 0 when unknown.
    std::int64_t GetExpireTime() const;
    std::int64_t GetLeaseTime() const;
};
using RentingCards = std::vector<ModelApiRentingCard>;

// The three lists follow an action by themselves, with the card that the server has answered it with.

struct ModelApiRentingMarket {
    RentingCards market_list;
    RentingCards lessor_list; // the player's own listings
    REFLECT(ModelApiRentingMarket, market_list, lessor_list)
    inline static const engine::PerApp<engine::Event<const ModelApiRentingMarket&>> OnChanged;

    void RemoveFromMarket(const ModelApiRentingCard& card);
    void RemoveFromLease(const ModelApiRentingCard& card);
};

/// What the player rents or is offered.
struct ModelApiRentingRent {
    RentingCards data;
    REFLECT(ModelApiRentingRent, data)
    inline static const engine::PerApp<engine::Event<const ModelApiRentingRent&>> OnChanged;

    void AddToRenting(const ModelApiRentingCard& card);
    void RemoveFromRent(const ModelApiRentingCard& card, bool isNotification);
    void RemoveFromOffer(const ModelApiRentingCard& card) { RemoveFromRent(card, true); }
};

/// The player's own heroes.
struct ModelApiRentingLease {
    RentingCards rented_or_listing_nfts;
    RentingCards lease_nfts; // one for each hero that is free, or only offered to single players
    REFLECT(ModelApiRentingLease, rented_or_listing_nfts, lease_nfts)
    inline static const engine::PerApp<engine::Event<const ModelApiRentingLease&>> OnChanged;

    void AddToListing(const ModelApiRentingCard& card, bool isLeaseOnMarket);
    void AddToLease(const ModelApiRentingCard& card);
    // These two tell nobody.
    void RemoveFromListing(const ModelApiRentingCard& card);
    void RemoveFromLease(const ModelApiRentingCard& card);
};

/// A page of cards; no request answers with one.
struct ModelApiRentingMarketList {
    std::int32_t count = 0;
    RentingCards rows;
    REFLECT(ModelApiRentingMarketList, count, rows)
};

} // namespace game
