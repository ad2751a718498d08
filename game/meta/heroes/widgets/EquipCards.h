#pragma once
#include "game/meta/heroes/widgets/HeroEquipmentItem.h"

#include <vector>

namespace game {

/// A grid of the cards of what a hero could wear. The first child of its container is their pattern.
class EquipCards {
public:
    using Item = HeroEquipmentItem::Item;

    /// All the player's equipment but the weapons of other characters; first what `wearer` has on, if there is one.
    static std::vector<Item> Wearable(const CharacterData* character, const HeroDataModel* wearer);
    /// Blank cards fill a short list up.
    static std::vector<HeroEquipmentItem*> Fill(engine::SceneObject& container, std::vector<Item> items,
                                                const std::shared_ptr<HeroDataModel>& wearer);
    /// That of the first card that is no weapon, else of the last one; none without any equipment.
    static engine::Button* TutorialButton(engine::SceneObject& container);
};

} // namespace game
