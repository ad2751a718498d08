#pragma once

namespace game {

/// The steps of the tutorial on upgrading that begin when a screen opens.
enum class UpgradeLesson { heroInfo = 2, equip = 5 };

/// Does nothing for a player who has finished that tutorial.
void OfferUpgradeTutorial(UpgradeLesson lesson);

} // namespace game
