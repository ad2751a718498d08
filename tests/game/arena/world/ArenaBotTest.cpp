/*
 * Tests the bots' behaviour tree tasks one by one, then each hero's own bot in a small map.
 * ScriptedBot writes a tree with the test's steps into content files, gives it to a hero at the
 * first Play and reads the tree's variables back. Maps are rows of characters with one cell per
 * unit, centred on the origin. Time passes just when a rig runs, so the durations add up exactly
 * across calls.
 */
#include "engine/animation/Animator.h"
#include "engine/trees/BehaviorTree.h"
#include "game/arena/entities/components/EntityAnimator.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/world/bots/BaseBotScript.h"
#include "game/arena/world/bots/BotMapHelper.h"
#include "game/arena/world/bots/CharacterAISupporter.h"
#include "game/arena/world/props/LevelCrateProp.h"
#include "tests/game/arena/world/ArenaMapRig.h"

#include <gtest/gtest.h>

using namespace arena;
using namespace engine;

namespace {

// Dereferences the config, so the id must be one that the loaded content has.
void LetBotPlay(ArenaHero& hero, std::string_view configId) {
    CharacterAISupporter::LetBotPlay(hero, *AContentProvider::Instance()->GetBotConfig(configId));
}

/// A bot that runs the test's steps once, in a sequence; "done" tells that all have succeeded.
struct ScriptedBot {
    ScriptedBot(const std::string& rows, const std::string& steps, const ArenaRig::HeroOptions& who = {})
        : rig({.rows = rows, .files = Files(steps)}), hero(rig.Hero(who)) {}

    void Play(double seconds) {
        // The bot takes over at the first Play, so a test can place other heroes before it thinks.
        // FindFirst takes the first bot in the app, which is why a rig holds just one.
        if (!FindFirst<BaseBotScript>()) LetBotPlay(hero, "mine");
        rig.Run(seconds);
    }
    BehaviorTree& Tree() const { return *FindFirst<BaseBotScript>()->GetComponent<BehaviorTree>(); }
    template <class T>
    T Get(std::string_view variable) const {
        return *Tree().GetVariable<T>(variable);
    }
    bool IsDone() const { return Get<bool>("done"); }

    // The names have to agree: the config's behaviorPath, the tree's key and the body's asset all
    // say Mine. "done" is set after the steps because a Sequence goes on only when a child
    // succeeds, and the long Wait keeps it from finishing and running them again.
    static std::map<std::string, std::string> Files(const std::string& steps) {
        return {{"bodies/CoreGameplay/Controllers/BotScripts/Mine.json",
                 R"({"BaseBotScript": {}, "BehaviorTree": {"asset": "BehaviorTrees/Mine"}})"},
                {"content/Mine.json", R"({
            "CoreGameplay/Configs/BotConfigs": {"mine": {"agentRadius": 0.4, "agentHeight": 1, "behaviorPath": "Mine"}},
            "BehaviorTrees": {"Mine": {"root": {"task": "Sequence", "children": [)" +
                                          steps + R"(,
                {"task": "SetSharedBool", "targetVariable": "$done", "targetValue": true},
                {"task": "Wait", "seconds": 999}]}}}})"}};
    }

    // Must stay above hero, which is a reference to something the rig made.
    ArenaMapRig rig;
    ArenaHero& hero;
};

const std::string findEnemy = R"({"task": "ArenaBotFindAvailableTarget", "storeValue": "$enemy"})";
const std::string walkNorth = R"({"task": "ArenaBotGoToPosition", "position": [0, 0, 20], "stopDistance": 1})";

} // namespace

TEST(ArenaBot, SeesOthersUnlessAWallABushOrTheDistanceHidesThem) {
    const struct {
        std::string row;
        float x;
        bool isSeen;
    } cases[] = {{".....", 2, true}, {"..#..", 2, false}, {"..~..", 2, true}, {"..C..", 2, true},
                 {"..*..", 2, true}, {"....*", 2, false}, {"..*..", 0, true}, {".....", 7.5f, false}};
    for (const auto& [row, x, isSeen] : cases) {
        ScriptedBot bot("[\"" + row + "\"]", findEnemy, {.at = {-2, 0, 0}});
        ArenaHero& other = bot.rig.Hero({x, 0, 0});
        bot.rig.Run(0.1);
        bot.Play(0.1);
        EXPECT_EQ(bot.Get<Ref<SceneObject>>("enemy") == &other.GetObject(), isSeen) << row << " " << x;
        // Finding nobody is a success as well, with an empty reference stored.
        EXPECT_TRUE(bot.IsDone());
    }
}

TEST(ArenaBot, ASeekEndsWhenItsTimeIsUpAndAPauseDoesNotCount) {
    ScriptedBot bot("[]", R"({"task": "ArenaBotSeekForEnemy", "seekTime": 3})");
    bot.Play(1);
    // Played time is 1 + 1.9 = 2.9 of the 3 seconds. Had the 2 paused ones counted, the seek would
    // be over by now.
    bot.Tree().SetEnabled(false);
    bot.Play(2);
    bot.Tree().SetEnabled(true);
    bot.Play(1.9);
    EXPECT_FALSE(bot.IsDone());
    bot.Play(0.2);
    EXPECT_TRUE(bot.IsDone());
}

TEST(ArenaBot, ACooldownHoldsItsFlagForItsTime) {
    ScriptedBot bot("[]", R"({"task": "ArenaBotActionTimeCooldown", "cooldownTime": 1.5, "storeResult": "$waits"})");
    bot.Play(1.4);
    // The task succeeds at once and the flag runs on by itself: still set at 1.4 seconds, cleared
    // by 1.6.
    EXPECT_TRUE(bot.IsDone() && bot.Get<bool>("waits"));
    bot.Play(0.2);
    EXPECT_FALSE(bot.Get<bool>("waits"));
}

TEST(ArenaBot, AimsASpellByTheTargetsShareOfItsRange) {
    // With a range of 8, a target at 4 gives half a stick, and one at 8.5 is capped at 1 instead
    // of 1.06.
    for (const auto& [distance, length] : {std::pair{4.0f, 0.5f}, {8.5f, 1.0f}}) {
        ScriptedBot bot("[]", findEnemy + R"(, {"task": "ArenaBotCalculateSpellCastDirection", "target": "$enemy",
                                                "spellIndex": 7, "storeValue": "$stick"})",
                        {.weapon = "201001"});
        bot.rig.Hero({distance, 0, 0});
        bot.Play(0.1);
        EXPECT_FALSE(bot.IsDone()) << "it has no such spell";
        bot.hero.AddSpell(7, bot.hero.GetNormalAttackSpell()); // a range of 8
        // The failed sequence is tried again, so the spell added in between is found.
        bot.Play(0.1);
        EXPECT_EQ(bot.Get<glm::vec3>("stick"), glm::vec3(length, 0, 0));
    }
}

TEST(ArenaBot, AskingForASlotThatTheHeroLacksIsAnError) {
    ScriptedBot bot("[]", R"({"task": "ArenaCharacterActiveSpellReadyCheck", "skillSlot": 2})");
    bot.Play(0.02);
    EXPECT_NE(bot.rig.Mistakes().find("Character don't have spell at slot <2>"), std::string::npos);
}

TEST(ArenaBot, WalksRoundWallsAtItsHerosSpeed) {
    ScriptedBot bot(R"(["#####"])", walkNorth, {.at = {0, 0, -2}});
    // Gets the bot past the wall first, because paceOf measures the straight distance over one
    // second and equals the speed only on a straight way.
    bot.Play(2.5);
    const auto paceOf = [&] {
        const glm::vec3 before = bot.hero.Position();
        bot.Play(1);
        return glm::distance(before, bot.hero.Position());
    };
    EXPECT_NEAR(paceOf(), 4, 0.1);
    bot.hero.AddStatModifier({.stat = CharacterStatType::MoveSpeed, .percentBonus = -50});
    EXPECT_NEAR(paceOf(), 2, 0.1);
    // By now it has walked about 10 + 4 + 2 = 16 units of a way of more than 22, and at half speed
    // the 6 seconds below cover the rest.
    EXPECT_FALSE(bot.IsDone());
    bot.Play(6);
    EXPECT_TRUE(bot.IsDone());
    EXPECT_NEAR(bot.hero.Position().z, 19.6, 0.05);
}

TEST(ArenaBot, StopsItsLegsInFrontOfAPlaceThatItCannotReach) {
    // The goal lies inside the wall. The bot walks up to it and must then stop running without the
    // task counting as done.
    ScriptedBot bot(R"(["#"])", R"({"task": "ArenaBotGoToPosition", "position": [0, 0, 0]})", {.at = {0, 0, -4}});
    ArenaRig::Client& client = bot.rig.Join();
    const auto runs = [&] {
        // Reads the flag from the client's mirror of the hero, so it also shows that the animation
        // reaches other players.
        return client.On(bot.hero, [](ArenaHero& mirror) { return mirror.Animator()->Animator()->Flag("running"); });
    };
    bot.Play(0.5);
    EXPECT_TRUE(runs());
    bot.Play(1.5);
    EXPECT_FALSE(runs() || bot.IsDone());
}

TEST(ArenaBot, StandsWhileAnyStunLastsAndForGoodOnceDead) {
    ScriptedBot bot("[]", walkNorth);
    // Asking takes 0.2 seconds of play itself, so the fifteen checks below cover 3 seconds.
    const auto moves = [&] {
        const glm::vec3 before = bot.hero.Position();
        bot.Play(0.2);
        return before != bot.hero.Position();
    };
    EXPECT_TRUE(moves());
    bot.hero.AddStatusModifier(Const::STUN_STATUS);
    // Two stuns overlap. The buff runs out during the loop, yet the bot must stand until the other
    // one is removed too; that it then moves at once shows that the buff was over.
    bot.rig.Buff(bot.hero, "stun_buff");
    for (int i = 0; i < 15; ++i) ASSERT_FALSE(moves()) << i;
    bot.hero.RemoveStatusModifier(Const::STUN_STATUS);
    EXPECT_TRUE(moves());
    bot.rig.Hit(bot.hero, 9999);
    EXPECT_FALSE(moves());
    EXPECT_FALSE(bot.Tree().IsEnabled());
}

TEST(ArenaBot, TheMapHelperFindsSpotsAndBlocks) {
    ArenaMapRig rig({.rows = R"(["#"])"});
    BotMapHelper& helper = BotMapHelper::Instance();
    for (const float x : {-1.0f, 1.5f, 3.0f}) {
        helper.crateAttackPositions.emplace_back(&SceneObject::Create("Spot"))->GetTransform().SetPosition({x, 0, 0});
    }
    // Of the spots within 2 units of the first point, the one towards the second point wins: 1.5
    // for +9 and -1 for -9, while 3 is too far. With none in reach the first point itself comes
    // back.
    EXPECT_EQ(helper.GetCrateAttackPosition({0, 0, 0}, {9, 0, 0}, 2), glm::vec3(1.5f, 0, 0));
    EXPECT_EQ(helper.GetCrateAttackPosition({0, 0, 0}, {-9, 0, 0}, 2), glm::vec3(-1, 0, 0));
    EXPECT_EQ(helper.GetCrateAttackPosition({0, 0, 9}, {9, 0, 0}, 2), glm::vec3(0, 0, 9));

    EXPECT_EQ(helper.GetWalkablePosition({1, 0, 2}), glm::vec3(0));
    EXPECT_EQ(helper.GetWalkablePosition({2, 0, 2}), std::nullopt);
}

TEST(ArenaBot, EveryHerosBotBreaksACrateTakesItsPowerUpAndAttacksWhoeverComesNear) {
    std::vector<std::string> heroes;
    {
        // The ids are copied out in a scope of their own, so this rig is gone before the loop
        // builds the next one.
        ArenaRig rig;
        for (const auto& hero : Assets::LoadFolder<ScriptableBaseCharacterData>(records::character.folder)) {
            if (hero->ID() != "dummy") heroes.push_back(hero->ID());
        }
    }
    for (const std::string& id : heroes) {
        SCOPED_TRACE(id);
        ArenaMapRig rig({.rows = R"(["C"])"});
        ArenaHero& bot = rig.Hero({.id = id, .at = {3, 0, -3}});
        rig.warnings.clear();
        const float hitPoints = bot.GetMaxHp();
        LetBotPlay(bot, id);
        // Waits up to 9 seconds for the power-up, seen by the rise in maximum hit points, and
        // stops early once it is taken.
        for (int step = 0; step < 90 && bot.GetMaxHp() == hitPoints; ++step) rig.Run(0.1, 1.0 / 30);
        EXPECT_GT(bot.GetMaxHp(), hitPoints);

        // Placed after the crate is done, so that it can't draw the bot away from it.
        ArenaHero& victim = rig.Hero(bot.Position() + glm::vec3(0, 0, 2));
        rig.Run(5, 1.0 / 30);
        EXPECT_LT(victim.GetCurrentHp(), victim.GetMaxHp());
        EXPECT_EQ(rig.Mistakes(), "");
    }
}

TEST(ArenaBot, GoesWithItsHero) {
    ScriptedBot bot("[]", walkNorth);
    bot.Play(0.1);
    Destroy(&bot.hero.GetObject());
    bot.rig.Run(0.1);
    EXPECT_FALSE(FindFirst<BaseBotScript>()) << "a room may stay for a minute after its match";
}
