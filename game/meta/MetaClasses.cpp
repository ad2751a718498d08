#include "game/meta/MetaClasses.h"

#include "game/meta/events/airdrop/ApiAirdrop.h"
#include "game/meta/heroes/renting/ApiRenting.h"

namespace game {

// Each list is defined in the folder whose classes it names.
void AddEventClasses(engine::Classes& classes);
void AddEventOverviewClasses(engine::Classes& classes);
void AddHeroClasses(engine::Classes& classes);
void AddMenuClasses(engine::Classes& classes);
void AddRentingClasses(engine::Classes& classes);
void AddShopClasses(engine::Classes& classes);

void AddMetaClasses(engine::Classes& classes) {
    AddEventClasses(classes);
    AddEventOverviewClasses(classes);
    AddHeroClasses(classes);
    AddMenuClasses(classes);
    AddRentingClasses(classes);
    AddShopClasses(classes);
}

void AddMetaProducts() {
    FactoryApi::Add<ApiAirdrop>(ApiType::Airdrop);
    FactoryApi::Add<ApiRenting>(ApiType::Renting);
}

} // namespace game
