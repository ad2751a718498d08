/*
 * Starts Tutorial4 at the step numbered by the lesson's enum value, unless it is completed or has
 * no screens.
 */
#include "game/meta/heroes/UpgradeTutorial.h"

#include "game/hud/tutorials/TutorialSystem.h"

namespace game {

void OfferUpgradeTutorial(UpgradeLesson lesson) {
    TutorialSystem& tutorials = TutorialSystem::Instance();
    if (!tutorials.IsCompleteTut(E_Tutorial::Tutorial4) && tutorials.HasScreensFor(E_Tutorial::Tutorial4))
        tutorials.ActiveTut(E_Tutorial::Tutorial4, static_cast<int>(lesson));
}

} // namespace game
