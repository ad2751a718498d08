/*
 * Shows a rank either as a cup picture, when `ranksCup` holds one for it, or as text, and hides
 * the other.
 */
#include "game/widgets/cells/RankComponent.h"

#include "engine/core/SceneObject.h"

namespace game {

void RankComponent::SetRank(int rank) {
    const bool hasCup = rank >= 1 && rank <= std::ssize(ranksCup);
    imageRank->GetObject().SetActive(hasCup);
    rankTextHolder->SetActive(!hasCup);
    if (hasCup) {
        // Ranks count from 1 and sprites from 0, so rank 3 takes `ranksCup[2]`.
        imageRank->sprite = ranksCup[rank - 1];
    } else {
        textRanks->text = rank < 0 ? "--" : std::to_string(rank);
    }
}

} // namespace game
