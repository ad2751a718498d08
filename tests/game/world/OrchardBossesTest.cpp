/*
 * Puts single monsters against a hero and checks what they cast, where they end up and when they
 * can be targeted. The boss tests let a monster think for itself or cast a spell by hand, while
 * the task tests hand a small behavior tree, written as JSON, to a TreeFight. Casts gathers the
 * spells begun during a fight and so has to exist before the fight runs. The moments checked are
 * sums of the Run calls before them, so changing one Run shifts the later checks of that test.
 */
#include "engine/core/Scenes.h"
#include "engine/view/Material.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/SpellChangesParameter.h"
#include "game/combat/core/spells/Spell.h"
#include "game/content/rows/MonsterData.h"
#include "game/presentation/indicators/SpellIndicatorVisualizer.h"
#include "tests/Heard.h"
#include "tests/game/world/TreeFight.h"

#include <gtest/gtest.h>
#include <set>

using namespace engine;
using namespace game;

namespace {

constexpr int jack = 505003, paleJack = 505025, copter = 505021, potato = 505024, durhog = 505026, cook = 505028;

struct Casts : Heard<SpellStateChangesParameter> {
    Casts() : Heard(EventID::SpellStateChanged) {}
    // A multiset keeps repeats, so a spell cast twice counts twice. The other states of a spell
    // arrive through the same event and are passed over.
    std::multiset<int> Ids() const {
        std::multiset<int> ids;
        for (const auto& [spell, last, state] : all) {
            if (state == SpellState::Casting) ids.insert(spell->SpellData.SpellID);
        }
        return ids;
    }
};

} // namespace

TEST(OrchardBosses, EachUsesAllItsSpellsInAFightAndHurtsAHeroWhoStandsStill) {
    for (int id : {505020, copter, 505022, 505023, potato, jack, cook, 505027, 43}) {
        BattleRig battle;
        auto hero = battle.Hero({10, 0, 10});
        // The hero has to last three rounds of 14 seconds, yet still lose health, which the final
        // check relies on.
        hero->IsUndying = true;
        auto monster = battle.ThinkingMonster(id, {10, 0, 15});
        const Casts casts;
        for (float health : {1.0f, 0.6f, 0.3f}) {
            monster->Stats().SetCurrentPercentHP(health);
            battle.Run(14, 0.04);
        }
        // The expected spells come from the monster's own row, so a spell added there is expected
        // here too.
        for (int spell : monster->MonsterData->OverrideActiveSkillIDs) {
            EXPECT_TRUE(casts.Ids().contains(spell)) << spell;
        }
        EXPECT_LT(Health(*hero), MaxHealth(*hero)) << id;
    }
}

TEST(OrchardBosses, JacksLanternsFallOnTheHeroWhereTheGroundIsMarked) {
    BattleRig battle;
    auto hero = battle.Hero();
    battle.Cast(*battle.Monster(jack, {0, 0, 6}), 5243);
    battle.Run(0.5);
    EXPECT_TRUE(FindAll<SpellIndicatorVisualizer>().empty());
    battle.Run(0.3);
    const auto marks = FindAll<SpellIndicatorVisualizer>();
    // The mark has to appear between 0.5 and 0.8 seconds after the cast. The assertion ends the
    // test if it is missing, because marks[0] is read next.
    ASSERT_EQ(marks.size(), 1u);
    EXPECT_LT(glm::distance(marks[0]->GetTransform().Position(), hero->Position()), 0.01f);
    battle.Run(1);
    EXPECT_LT(Health(*hero), MaxHealth(*hero));
}

TEST(OrchardBosses, JacksHeadsDontOutliveHim) {
    constexpr int nightRound = 70, candleEnds = 5241;
    BattleRig battle;
    const auto boss = battle.Monster(jack, {});
    battle.Cast(*boss, nightRound);
    battle.Run(2.5);
    battle.Cast(*boss, candleEnds);
    boss->KillSelf();
    // Counting two right after the death proves that there was something to clear away; the heads
    // then have a second to go.
    EXPECT_EQ(battle.All<SpellProjectile>().size(), 2u);
    battle.Run(1);
    EXPECT_TRUE(battle.All<SpellProjectile>().empty());
}

TEST(JackTasks, TheFirstBurstHasItsShotsAndIsNotRepeated) {
    TreeFight fight(R"({"task": "JackFirstShootAction", "spellId": 5241, "numberOfShot": 3, "intervalShot": 0.5})",
                    jack);
    const Casts casts;
    fight.Run(2);
    // Two of the three shots have begun after 2 seconds. The 6 seconds that follow leave ample
    // room for another burst, yet the count stops at three.
    EXPECT_EQ(casts.Ids().size(), 2u);
    fight.Run(6);
    EXPECT_EQ(casts.Ids().size(), 3u);
}

TEST(JackTasks, AnInterruptedWalkToTheMiddleGivesOneShieldAndNoLastingImmunity) {
    // The second number is the expected shield as a share of full health.
    for (const auto& [id, shield] : {std::pair{jack, 0.0f}, {paleJack, 0.4f}}) {
        TreeFight fight(R"({"task": "JackPhase3FirstAction", "idSpell": 70})", id);
        CharacterStatus& status = fight.monster->Status();
        fight.Run(0.5);
        // The lock holds from 0.5 to 0.7 seconds and so breaks into the walk. It must come off
        // again, or the monster could not reach the middle.
        status.LockMovement.AddModifier(true);
        fight.Run(0.2);
        status.LockMovement.RemoveModifier(true);
        fight.Run(0.2);
        EXPECT_TRUE(status.IgnoreStun.GetValue());

        fight.Run(5);
        EXPECT_LT(glm::distance(fight.monster->Position(), glm::vec3(10, 0, 10)), 1.05);
        EXPECT_FALSE(status.IgnoreStun.GetValue() || status.IgnoreKnockBack.GetValue());
        EXPECT_NEAR(fight.monster->Stats().CurrentHpVirtual, shield * MaxHealth(*fight.monster), 1);
    }
}

TEST(HidingTasks, TheCopterIsUntouchableFromItsTakeOffToItsLandingElsewhere) {
    // The second task puts its random spot into the goal variable and the third one reads it, so
    // their order matters.
    TreeFight fight(R"({"task": "Sequence", "children": [
        {"task": "BotCococopterTakeOff", "animDelay": 200, "moveDelay": 300},
        {"task": "BotCococopterRandomPos", "randomPos": "$goal", "radius": 4},
        {"task": "BotGoToPosition", "position": "$goal", "stopDistance": 0.2},
        {"task": "BotCococopterFlyToGround", "flyInterval": 9}]})",
                    copter);
    const Transform& model = fight.monster->GraphicHolder().GetTransform();
    fight.Run(1);
    EXPECT_FALSE(fight.monster->CanTarget);
    EXPECT_NEAR(model.Position().y, 3, 0.1);
    while (model.LocalPosition().y > 0) fight.Run(0.02);
    fight.Run(0.4);
    EXPECT_FALSE(fight.monster->CanTarget) << "it has only just landed";
    fight.Run(0.1);
    EXPECT_TRUE(fight.monster->CanTarget);
    // TreeFight places its monster at (0, 0, 8), so the radius of 4 is measured from there. The
    // tolerance of 0.3 leaves room for the stop distance of 0.2.
    EXPECT_NEAR(glm::distance(fight.monster->Position(), glm::vec3(0, 0, 8)), 4, 0.3);
}

TEST(HidingTasks, ThePotatoRisesBesideTheHero) {
    // The last Wait outlasts the 2.6 seconds of the test, so the sequence does not reach its end
    // while the checks run.
    TreeFight fight(R"({"task": "Sequence", "children": [{"task": "BotPotatoDive"}, {"task": "Wait", "seconds": 1.5},
        {"task": "BotPotatoRise", "radius": 2}, {"task": "Wait", "seconds": 9}]})",
                    potato);
    fight.hero->SetPosition({10, 0, 10}); // in the level's corner there is no room beside the hero
    fight.Run(1);
    EXPECT_TRUE(fight.monster->CanTarget);
    fight.Run(1);
    EXPECT_FALSE(fight.monster->CanTarget);
    fight.Run(0.6);
    EXPECT_TRUE(fight.monster->CanTarget);
    EXPECT_NEAR(glm::distance(fight.monster->Position(), fight.hero->Position()), 2, 0.1);
}

TEST(EliteTasks, TheDurhogStrikesWhomItCatchesAndElseLeapsUnlessItDies) {
    // With an interval of 5 the durhog reaches the hero in time and casts 5251; with 0.2 the time
    // runs out first and it casts 5252.
    const struct {
        float interval;
        bool diesInTheAir;
        std::multiset<int> casts;
    } cases[]{{5, false, {5251}}, {0.2f, false, {5252}}, {0.2f, true, {}}};
    for (const auto& [interval, diesInTheAir, expected] : cases) {
        TreeFight fight(fmt::format(R"({{"task": "Sequence", "children": [{{"task": "BotDurhogEliteSkill3",
            "interval": {}, "distance": 2, "spell1": 5251, "spell2": 5252}}, {{"task": "Wait", "seconds": 9}}]}})",
                                    interval),
                        durhog);
        const Casts casts;
        fight.Run(0.3);
        // At 0.3 seconds the interval of 0.2 is over but 5252 has not been cast yet, so a death
        // now must leave the list empty.
        if (diesInTheAir) fight.monster->KillSelf();
        fight.Run(2);
        EXPECT_EQ(casts.Ids(), expected);
        EXPECT_EQ(glm::distance(fight.monster->Position(), fight.hero->Position()) > 3, diesInTheAir);
    }
}

TEST(EliteTasks, TheBananaRipensOnItsWayToTheHero) {
    TreeFight fight(R"({"task": "BotBananaElite", "timeCharge": 2})", 44);
    fight.Run(1);
    // One second of a two-second charge is half, 1 / 2 = 0.5.
    EXPECT_NEAR(Assets::Load<MaterialAsset>("Materials/Ripening")->material.Number("_OpacitySaturation"), 0.5, 0.05);
    EXPECT_LT(fight.monster->Position().z, 6);
}
