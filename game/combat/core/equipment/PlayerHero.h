#pragma once
#include <memory>

namespace game {

struct HeroDataModel;

/// The server's records that a battle reads for the player's hero. Both are none while no hero is known; a battle
/// never fetches them.
class PlayerHero {
public:
    static std::shared_ptr<HeroDataModel> Selected();
    /// Whose equipment counts: the tutorial's hero until the battle tutorial is done, then the selected one.
    static std::shared_ptr<HeroDataModel> GearWearer();
};

} // namespace game
