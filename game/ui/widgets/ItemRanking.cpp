/*
 * Shows either a trophy or the rank as a number: with three sprites, rank 3 takes index 2, while 4
 * and 0 appear as numbers.
 */
#include "game/ui/widgets/ItemRanking.h"

#include "engine/core/SceneObject.h"

namespace game {

void ItemRanking::SetData(int rank) {
    bool hasTrophy = rank >= 1 && rank <= static_cast<int>(imageTrophies.size());
    imageTrophy->GetObject().SetActive(hasTrophy);
    textRank->GetObject().Parent()->SetActive(!hasTrophy);
    if (hasTrophy) {
        imageTrophy->sprite = imageTrophies[rank - 1];
    } else {
        textRank->SetNumber(rank);
    }
}

} // namespace game
