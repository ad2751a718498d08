#include "engine/ui/UiRect.h"
#include "game/player/UserInventoryManager.h"
#include "game/ui/SpecialExtensionUI.h"
#include "tests/game/meta/LobbyRig.h"

using namespace game;

namespace {

void PlaySteps(GameRig& game, std::initializer_list<const char*> steps) {
    for (const char* step : steps) game.play.Step(step);
}

TEST(HeroWindow, OffersTheRankUpAtTheCapAndThenLevelsAgain) {
    GameRig game;
    PlaySteps(game, {"guest", "hero 101001 9", "give 401002 5000", "give 301001 100", "tap tabHeroes", "run 1",
                     "tap tabUpgrade", "run 1", "hides btnUpgrade", "tap btnLevelUp", "wait \"Max Level 10\"", "run 1",
                     "hides btnLevelUp", "tap btnUpgrade", "wait \"Level 11\"", "run 1", "tap tabInfo", "run 1"});
    EXPECT_EQ(game.play.TextOf("txtMaxLevel"), "15");
}

TEST(HeroWindow, RefusesAStepThatThePlayerCannotPay) {
    GameRig game;
    PlaySteps(game, {"guest", "hero 101001 24", "tap tabHeroes", "run 1", "tap tabUpgrade", "run 1"});
    UserInventoryManager::Instance().UserInventory.RemoveItem(
        301001, UserInventoryManager::Instance().UserInventory.TryGetItem(301001)->count);
    PlaySteps(game, {"tap btnLevelUp", "wait \"Insufficient Item\"", "run 1"});
    EXPECT_EQ(game.play.TextOf("txtHeroLevel"), "Lv.24");
}

TEST(HeroWindow, SelectsAHeroOfTheRoster) {
    GameRig game;
    PlaySteps(game,
              {"guest", "hero 101002 1", "hero 101001 1", "tap btnChangeHero", "run 1", "tap \"Bù Nhìn\"", "run 1",
               "tap \"Change Hero\"", "wait \"Selected\"", "run 1", "key back", "run 1", "key back", "run 1"});
    EXPECT_EQ(game.play.TextOf("txtHeroName"), "Bù Nhìn");
}

TEST(ItemDetail, StaysUntilThePlayerPressesElsewhere) {
    GameRig game;
    PlaySteps(game, {"guest", "tap tabHeroes", "run 1"});
    SpecialExtensionUI::ShowItemDetail("301001", *game.play.Find("slotWeapon").GetComponent<engine::UiRect>());
    PlaySteps(game, {"wait bubble", "run 1", "tap bubble", "run 1", "shows bubble"});
    game.play.TapAt({540, 1800});
    game.play.Step("gone bubble");
}

} // namespace
