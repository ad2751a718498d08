/*
 * Builds the requests of the renting market: lists are read with a filter as query, changes are
 * posted. The three lists share `ToParams`, and both ways of leasing share `LeaseTerms`. Actions
 * on an existing card differ only in a path segment, which `Act` fills in. Posts that answer with
 * one card all go through `PostForCard`.
 */
#include "game/meta/heroes/renting/ApiRenting.h"

#include "game/ui/lookups/Utils.h"

#include <fmt/ranges.h>

using namespace engine;

namespace game {

static constexpr const char* setsLease = "lease"; // what all of these set or take back

static Json LeaseTerms(int heroId, int ownerPercent, int days) {
    return Json::Object({{"hero_id", heroId}, {"profit_hero_owner", ownerPercent}, {"period_time", days}});
}

// Empty lists and zero paging values are left out, and heroes 3 and 8 become "3,8". The bounds are
// sent even when 0, so a filter left at its defaults sends a `max_profit` of 0.
Json ModelRentingFilter::ToParams(int page, int limit) const {
    Json query = Json::Object({});
    if (!Heroes.empty()) query.Set("hero_ingame_ids", fmt::to_string(fmt::join(Heroes, ",")));
    if (!Rarities.empty()) query.Set("rarities", fmt::to_string(fmt::join(Rarities, ",")));
    if (page > 0) query.Set("page", page);
    if (limit > 0) query.Set("limit", limit);
    query.Set("min_profit", Profit.Min);
    query.Set("max_profit", Profit.Max);
    query.Set("min_hero_level", Level.Min);
    query.Set("max_hero_level", Level.Max);
    // The period bounds are indices into a set of choices and must be translated, unlike the
    // profit and level bounds, which go out as they are.
    query.Set("min_period_time", Utils::GetPeriodTimeByIndex(PeriodTime.Min));
    query.Set("max_period_time", Utils::GetPeriodTimeByIndex(PeriodTime.Max));
    return query;
}

Task<std::optional<ModelApiRentingMarket>> ApiRenting::GetMarket(const ModelRentingFilter& filter, int page,
                                                                 int limit) const {
    return Get<std::optional<ModelApiRentingMarket>>("v1/renting", "data", filter.ToParams(page, limit));
}

Task<std::optional<ModelApiRentingRent>> ApiRenting::GetRent(const ModelRentingFilter& filter) const {
    return Get<std::optional<ModelApiRentingRent>>("v1/renting/renter", "", filter.ToParams());
}

Task<std::optional<ModelApiRentingLease>> ApiRenting::GetLease(const ModelRentingFilter& filter) const {
    return Get<std::optional<ModelApiRentingLease>>("v1/renting/lessor", "data", filter.ToParams());
}

Task<ModelApiRentingCard> ApiRenting::LeaseMarket(int heroId, int ownerPercent, int days) const {
    return PostForCard("v1/renting/lease-nft", LeaseTerms(heroId, ownerPercent, days));
}

// Adds the one chosen player to the common terms, as an array with a single element. The answer is
// a set of cards here, so `PostForCard` doesn't fit.
Task<RentingCards> ApiRenting::LeaseIndividual(int heroId, int ownerPercent, int days,
                                               const std::string& makerId) const {
    Json terms = LeaseTerms(heroId, ownerPercent, days);
    terms.Set("offer_ids", Json::Array({makerId}));
    return Post<RentingCards>("v1/renting/make-offer-nft", "data", std::move(terms), setsLease);
}

// `Act("recall-nft", 12)` posts to "v1/renting/recall-nft/12" without any fields, as the path says
// it all.
Task<ModelApiRentingCard> ApiRenting::Act(std::string_view action, int id) const {
    return PostForCard(fmt::format("v1/renting/{}/{}", action, id), {});
}

// Path and body are taken by value and moved into the request, because this function returns
// before the task has finished and its own parameters are gone by then.
Task<ModelApiRentingCard> ApiRenting::PostForCard(std::string path, Json body) const {
    return RequestRequired<Card>({.path = std::move(path),
                                  .selectToken = "data",
                                  .data = std::move(body),
                                  .method = RequestVerb::Post,
                                  .sets = setsLease});
}

} // namespace game
