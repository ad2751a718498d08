/*
 * Plays through two paid choices in a run, a revive after the hero's death and a reroll of offered
 * buffs, with a server that refuses, answers late or agrees. The fixture brings a guest into a
 * campaign against the local server. The tests then disturb the path of a request, tap the button
 * that sends it, and compare the window, the state of the run and the account at the server.
 */
#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/ContentManager.h"
#include "game/core/UINameType.h"
#include "game/core/events/APIEventManager.h"
#include "game/hud/BattleWindowProperties.h"
#include "game/modes/run/GameController.h"
#include "game/ui/SpecialExtensionUI.h"
#include "localserver/World.h"
#include "tests/game/flow/GameRig.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

/// A campaign run against the local server.
struct PaidChoices : testing::Test, GameRig {
    static constexpr int gold = 401002, gems = 402001;

    PaidChoices() {
        play.frameLength = 0.05;
        play.Step("guest");
        play.Step("start campaign");
        play.WaitFor("btnMenu");
    }

    // The hero is named as its own killer, so the fall needs no enemy and can be repeated in the
    // same run.
    void Fall() {
        AttackableUnit& hero = *NormalGameControllerStates::Hero();
        hero.Die({.Killer = &hero, .Victim = &hero});
        play.WaitFor("btnRevive");
        play.Run(0.4);
    }

    // Reads the account inside Between and copies the amount out, so the tests compare the
    // server's own count and not what the game believes it has.
    std::int64_t AtServer(int item) {
        std::int64_t owned = 0;
        const int id = Info()->id;
        server.Between([&](localserver::World& world) { owned = Owned(world.Edit<localserver::Account>(id), item); });
        return owned;
    }
};

TEST_F(PaidChoices, AReviveCostsWhatTheWindowShowsAndASlowAnswerDoesNotLoseTheRun) {
    const localserver::Things allGold{{.id = gold, .amount = static_cast<int>(AtServer(gold))}};
    const int id = Info()->id;
    // Emptying the gold first makes the later sum exact: 600 given less one price of 500 must
    // leave 100, so neither the refused try nor a double payment can hide.
    server.Between([&](localserver::World& world) { Pay(world, world.Edit<localserver::Account>(id), allGold); });
    play.Step("give 401002 600");
    const std::int64_t gemsBefore = AtServer(gems);
    GameController::Instance()->ChangeState(GameStates::Start);
    Fall();
    EXPECT_EQ(play.TextOf("btnRevive/txtPrice"), "500");

    server.Disturb("v2/game/revive", {.status = 500});
    play.Tap("btnRevive");
    play.WaitFor("Notice");
    play.Run(11);
    play.Tap("\"Ok\"");
    play.Run(0.5);
    server.Disturb("v2/game/revive", {.delay = 11});
    play.Tap("btnRevive");
    // The limit of 13 seconds must stay above the delay of 11, or the wait would end before the
    // late answer can revive the hero.
    play.WaitUntil([] { return NormalGameControllerStates::Hero() && !NormalGameControllerStates::Hero()->IsDead(); },
                   13);

    play.WaitUntilGone("ReviveHeroWindow", 1);
    EXPECT_EQ(AtServer(gold), 100);
    EXPECT_EQ(AtServer(gems), gemsBefore);

    server.Recover();
    // The second fall belongs to the same run. With 100 gold left the window now asks for 20, and
    // the gems pay it.
    Fall();
    EXPECT_EQ(play.TextOf("btnRevive/txtPrice"), "20");
    play.Tap("btnRevive");
    play.WaitUntilGone("ReviveHeroWindow");
    EXPECT_EQ(AtServer(gems), gemsBefore - 20);
}

TEST_F(PaidChoices, AFailedRerollKeepsTheOfferAndAGrantedOneClosesIt) {
    int rerolls = 0;
    auto offer = std::make_shared<BuffSelectingWindowProperties>();
    offer->buffs = {ContentManager::Instance()->GetDungeonBuffConfig(2001)};
    offer->rerollPaymentConfig = BuffSelectingWindowPayingConfig{
        .rerollID = "1", .rerollLimit = 1, .allowGemReroll = true, .OnRerollRequested = [&] { ++rerolls; }};
    SpecialExtensionUI::ShowAfWindow(UINameType::BuffSelectingWindow, offer);
    play.Run(0.7);

    server.Disturb("v2/game/reroll", {.status = 500});
    play.Tap("btnGemReroll");
    play.WaitFor("Notice");
    play.Run(0.5);
    play.Tap("\"Ok\"");
    play.Run(0.5);
    // The callback may run only once the server has granted the reroll, so a refusal leaves the
    // count at 0 and the window open for another try.
    EXPECT_EQ(rerolls, 0);

    server.Recover();
    play.Tap("btnGemReroll");
    play.WaitUntilGone("BuffSelectingWindow");
    EXPECT_EQ(rerolls, 1);
}

} // namespace
