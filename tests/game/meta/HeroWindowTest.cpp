/*
 * Plays the hero screens through scripted steps, as a player would, and compares what they show
 * with the game's own state. Each test builds its own GameRig, signs in as a guest and taps
 * through the windows, mostly after handing itself heroes or materials. Where no step fits, a test
 * reaches into the inventory, the local server's account or the view models. The short runs
 * between taps let the screens react before the next one.
 */
#include "engine/ui/UiRect.h"
#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/rows/StatDefinition.h"
#include "game/core/UINameType.h"
#include "game/meta/heroes/widgets/Badges.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/widgets/heroes/HeroSelectionWindowProperties.h"
#include "localserver/TokenHeroes.h"
#include "tests/game/meta/LobbyRig.h"

using namespace game;

namespace {

void PlaySteps(GameRig& game, std::initializer_list<const char*> steps) {
    for (const char* step : steps) game.play.Step(step);
}

// The hero starts one level below the cap of 10, so a single level-up reaches it. There the
// rank-up button takes the place of the level button, and once it is pressed the cap reads 15.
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
    // Removes the stack by its own count, so the test doesn't depend on how many a guest starts
    // with. The lookup is dereferenced at once, so the player must own some.
    UserInventoryManager::Instance().UserInventory.RemoveItem(
        301001, UserInventoryManager::Instance().UserInventory.TryGetItem(301001)->count);
    PlaySteps(game, {"tap btnLevelUp", "wait \"Insufficient Item\"", "run 1"});
    EXPECT_EQ(game.play.TextOf("txtHeroLevel"), "Lv.24");
}

// A level text in the slot is the sign that a piece is worn. Once both pieces are on, nothing is
// left to equip and the sheet's dot has to go.
TEST(HeroWindow, AnEmptySlotWithADotOpensAPieceThatFits) {
    GameRig game;
    PlaySteps(game, {"guest", "give 231001 1", "give 261001 1", "open InventoryWindow", "key back", "run 1",
                     "shows tabHeroes/badge", "tap tabHeroes", "run 1", "shows slotHat/slotDot", "tap slotHat", "run 1",
                     "shows \"Common Rain Hat\"", "tap btnEquip", "wait slotHat/txtLevel", "run 1"});
    // The card of the other piece leads to the same.
    PlaySteps(game, {"tap tabGear", "run 1", "tap HeroInventorySheet/dot", "run 1", "shows \"Common Quilted Coat\"",
                     "tap btnEquip", "wait slotArmor/txtLevel", "run 1", "hides HeroInventorySheet/dot"});
}

// The name is read after going back twice, so it proves the choice itself and not a highlight in
// the list.
TEST(HeroWindow, SelectsAHeroOfTheRoster) {
    GameRig game;
    PlaySteps(game,
              {"guest", "hero 101002 1", "hero 101001 1", "tap btnChangeHero", "run 1", "tap \"Bù Nhìn\"", "run 1",
               "tap \"Change Hero\"", "wait \"Selected\"", "run 1", "key back", "run 1", "key back", "run 1"});
    EXPECT_EQ(game.play.TextOf("txtHeroName"), "Bù Nhìn");
}

TEST(HeroWindow, EachTokenOfACharacterHasItsOwnDot) {
    GameRig game;
    PlaySteps(game, {"guest", "give 401002 5000", "give 301001 100"});
    localserver::ChangePlayer(game.play, game.server, [](localserver::World& world, localserver::Account& account) {
        for (int level : {60, 1}) {
            // The edits below rely on Give putting the new hero at the end of the list.
            localserver::Give(world, account, localserver::Thing{.id = 111001});
            account.heroes.back().level = level;
            account.heroes.back().rarity = level == 1 ? 1 : 12;
            account.heroes.back().is_nft_display_reward = false;
        }
    });
    ListHeroViewModel& roster = *APIManager::Data().VmListHero;
    const auto reload = roster.ReloadHeroList();
    game.play.Run(1);
    std::vector<ListHeroViewModel::Hero> tokens;
    for (const auto& [id, hero] : roster.DictCachedHero()) {
        if (hero->isNFt()) tokens.push_back(hero);
    }
    ASSERT_EQ(tokens.size(), 2u);
    for (const auto& token : tokens) {
        auto properties = std::make_shared<HeroSelectionWindowProperties>();
        properties->vmHeroInfo = token;
        SpecialExtensionUI::ShowAfWindow(UINameType::HeroSelectionWindow, properties);
        game.play.Run(1);
        // Both tokens share the content id 111001, so a dot worked out per character would be the
        // same for both. Only the level 1 token may show it.
        EXPECT_EQ(game.play.IsShown("upgradeDot"), token->HeroData->level == 1);
        // The status alone must turn the answer to no, even for the level 1 token whose dot was
        // just shown.
        token->HeroData->state = TypeHeroStatus::rented;
        EXPECT_FALSE(BadgeRules::CanImproveHero(*token));
        PlaySteps(game, {"key back", "run 1"});
    }
}

TEST(HeroWindow, ShowsTheStatsOfTheNextRun) {
    for (const char* hero : {"hero 101001 12", "hero 111001 28"}) {
        SCOPED_TRACE(hero);
        GameRig game;
        PlaySteps(game, {"seed 1", "guest", hero, "give 401002 50000", "give 301001 500", "tap tabHeroes", "run 1",
                         "tap tabUpgrade", "run 1", "tap btnLevelUp", "run 1", "tap slotArmor", "run 1", "tap btnRaise",
                         "run 1", "tap btnClose", "run 1"});
        // Taken after the level-up and the raised armor but before the run starts, so the loop
        // holds the sheet's promise against the run's real totals.
        const auto onSheet = APIManager::Data().VmListHero->SelectedHero()->GetFinalStatListCalculated();
        PlaySteps(game, {"key back", "run 1", "start campaign"});
        game.play.WaitUntil([] { return NormalGameControllerStates::Current() == GameStates::WaitForStart; });
        for (const Stat& stat : onSheet) {
            EXPECT_NEAR(NormalGameControllerStates::Hero()->Stats().Total(stat.StatData().ID), stat.Total(), 0.01)
                << stat.StatData().Name;
        }
    }
}

TEST(ItemDetail, StaysUntilThePlayerPressesElsewhere) {
    GameRig game;
    PlaySteps(game, {"guest", "tap tabHeroes", "run 1"});
    SpecialExtensionUI::ShowItemDetail("301001", *game.play.Find("slotWeapon").GetComponent<engine::UiRect>());
    PlaySteps(game, {"wait bubble", "run 1", "tap bubble", "run 1", "shows bubble"});
    // This point has to lie outside the bubble, since a tap on the bubble itself leaves it open.
    game.play.TapAt({540, 1800});
    game.play.Step("gone bubble");
}

} // namespace
