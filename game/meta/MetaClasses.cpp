#include "game/meta/MetaClasses.h"

#include "game/meta/events/airdrop/ApiAirdrop.h"

namespace game {

// Each list is defined in the folder whose classes it names.
void AddEventClasses(engine::Classes& classes);
void AddHeroClasses(engine::Classes& classes);
void AddMenuClasses(engine::Classes& classes);
void AddShopClasses(engine::Classes& classes);

void AddMetaClasses(engine::Classes& classes) {
    AddEventClasses(classes);
    AddHeroClasses(classes);
    AddMenuClasses(classes);
    AddShopClasses(classes);
}

void AddMetaProducts() {
    FactoryApi::Add<ApiAirdrop>(ApiType::Airdrop);
}

} // namespace game
