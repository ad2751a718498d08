#pragma once
#include "localserver/Account.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace localserver {

class World;

/// So many of a currency, material or chest, or an equipment or a hero, by content id.
struct Thing {
    std::int32_t id = 0;
    std::int32_t amount = 1;
    std::int32_t rarity = 0; // of equipment; 0: the one it has by nature
    REFLECT(Thing, id, amount, rarity)
};
using Things = std::vector<Thing>;

constexpr int energyItem = 401001;
constexpr int goldItem = 401002;
constexpr int gemItem = 402001;

std::int32_t Owned(const Account& account, int item);

/// Adds the energy that has grown since the last time. `Owned`, `Pay` and `Give` see to it themselves.
void GrowEnergy(game::DataMyInfo& profile);

/// Takes all of it, or refuses and takes nothing. Spent energy counts for quests, whatever it was spent on.
void Pay(World& world, Account& account, const Things& price);

/// A token hero is always another one; of the others, nobody has one twice.
bool HasHero(const World& world, const Account& account, int hero);
/// What comes in place of a hero whom the player has already.
Thing GemsFor(const World& world, int hero);

// These return what the player has got.
Thing Give(World& world, Account& account, const Thing& thing);
Things Give(World& world, Account& account, const Things& things);

struct HeroIds {
    std::int32_t hero = 0;
    std::int32_t weapon = 0;
    std::int32_t token = 0; // the number of a blockchain hero; 0: its id
};
/// Adds a hero and its first weapon under ids that the caller chooses. Players get theirs by `Give`.
game::HeroDataModel& AddHero(const World& world, Account& account, int hero, HeroIds ids);

/// Raises a hero to the level, and changes the account's gear to what a player of that level would have it wear. The
/// ids of new pieces come from `newId`. Without a `gearLevel` the gear is a little behind the hero.
void RaiseHero(const World& world, Account& account, game::HeroDataModel& hero, int level,
               const std::function<std::int32_t()>& newId, std::optional<int> gearLevel = {});

/// A content id as the wire has it; 0 for what is none.
int ContentId(std::string_view text);
inline int ContentId(int id) {
    return id;
}

/// Makes things of lists that pair by position. What a list is too short for is one of the usual rarity.
template <class Id>
Things Paired(const std::vector<Id>& ids, const std::vector<int>& amounts, const std::vector<int>& rarities = {}) {
    Things things;
    for (std::size_t i = 0; i < ids.size(); i++) {
        Thing thing{.id = ContentId(ids[i])};
        if (i < amounts.size()) thing.amount = amounts[i];
        if (i < rarities.size()) thing.rarity = rarities[i];
        things.push_back(thing);
    }
    return things;
}

} // namespace localserver
