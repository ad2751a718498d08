/*
 * Hero skills, and boss variants of them, are cast in a bare battle and checked by the damage,
 * projectiles, spell states and locks they produce at chosen moments. Most tests cast a spell by
 * id, let a set time pass and compare the outcome with numbers worked out from the skill. Where a
 * test repeats a cast, it clears the cooldown or removes the units first, unless the repeated
 * press is itself the subject. Some tests change a spell's data before the cast to bring out one
 * behaviour.
 */
#include "engine/core/Rotation.h"
#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/spells/SpellCreator.h"
#include "game/content/ContentManager.h"
#include "game/content/LabelledValues.h"
#include "game/core/events/APIEventManager.h"
#include "game/presentation/indicators/ASpellVisualizer.h"
#include "game/presentation/indicators/BaseSpellIndicator.h"
#include "tests/game/combat/BattleRig.h"

#include <gtest/gtest.h>
#include <set>

using namespace engine;
using namespace game;

namespace {

struct HeroSkills : BattleRig, testing::Test {
    using BattleRig::Run;

    static constexpr int hoaMai = 101001, buNhin = 101002, anhTuyet = 101003;
    static constexpr int foxDash = 1012, circlingHead = 1021, thrownHead = 1022, volley = 1023, lance = 160,
                         blink = 1033;

    /// Without defence or critical hits, so that damage is what the skill says.
    Unit Target(glm::vec3 position) {
        Unit target = Monster(idleBoss, position, 30);
        target->Stats().GetBaseStat(BaseStatDefinitions::def)->SetBaseValue(0);
        return target;
    }
    // Damage adds up over a whole test because nobody heals the target, so a second measurement
    // has to subtract the first.
    static float Lost(const Unit& unit) { return MaxHealth(*unit) - Health(*unit); }
    std::size_t Projectiles() const { return All<SpellProjectile>().size(); }
};

} // namespace

TEST_F(HeroSkills, TheDashLeavesATrailThatBurnsWhoStandsInIt) {
    Unit hero = Hero(hoaMai), late = Target({4, 0, 2.5f});
    Cast(*hero, foxDash);
    Run(0.4);
    // The tolerance admits exactly four or five projectiles, depending on which frame the latest
    // one falls in.
    EXPECT_NEAR(static_cast<double>(Projectiles()), 4.5, 0.5);
    // The target waited four units to the side during the dash and steps in afterwards, so its
    // loss can only come from what was left on the ground.
    late->SetPosition({0, 0, 2.5f});
    Run(0.2);
    EXPECT_GT(Lost(late), 0);
}

TEST_F(HeroSkills, TheLanceGrowsWithItsChargeWeakensWithEachHitAndHastensTheBlink) {
    Unit hero = Hero(anhTuyet);
    const Unit targets[]{Target({0, 0, 2.5f}), Target({0, 0, 5}), Target({0, 0, 7.5f})};
    const float speed = hero->Stats().Total(BaseStatDefinitions::move_spd);
    const auto shot = SpellOf(*hero, lance);
    const float damage = shot->GetSpellTotalDamage();

    Cast(*hero, lance);
    // The lance is still held just before its full charge, so nothing has flown yet and the hero
    // walks at 40% of the usual speed.
    Run(4.9);
    EXPECT_EQ(Projectiles(), 0u);
    EXPECT_NEAR(hero->Stats().Total(BaseStatDefinitions::move_spd), 0.4f * speed, 0.05f);
    // Interrupting the blink starts its cooldown of 18 s without moving the hero, which gives the
    // lance something to shorten.
    SpellOf(*hero, blink)->Interrupt();
    Run(1);
    // At full charge the hits deal 2.6, 2.4 and 2.2 times the base damage, a loss of 0.2 with each
    // target pierced.
    EXPECT_NEAR(Lost(targets[0]) / Lost(targets[1]), 2.6 / 2.4, 0.01);
    EXPECT_NEAR(Lost(targets[0]) / Lost(targets[2]), 2.6 / 2.2, 0.01);
    EXPECT_NEAR(Lost(targets[0]) / damage, 2.6, 0.05);
    // One second has passed and three hits took 5 s each, which leaves 18 - 1 - 15 = 2 s.
    EXPECT_NEAR(SpellOf(*hero, blink)->CurrentCooldown, 18 - 1 - 3 * 5, 0.1);
    EXPECT_EQ(hero->Stats().Total(BaseStatDefinitions::move_spd), speed);

    shot->SetCurrentCooldown(0);
    Run(0.1);
    const float before = Lost(targets[0]);
    Cast(*hero, lance);
    Run(3.5);
    // Up is the release of the button. Here it comes after 3.5 s, while in the first half the shot
    // left by itself.
    hero->Cast(*shot, nullptr, {}, CastType::Up);
    Run(1);
    EXPECT_NEAR((Lost(targets[0]) - before) / damage, 1.55, 0.05);
}

TEST_F(HeroSkills, TheLanceShowsWhereItWillFlyUntilItLeavesOrIsBrokenOff) {
    Unit hero = Hero(anhTuyet);
    hero->SpellVisualizer()->ActiveVisualizer(1);
    Run(0.1);
    const auto mark = hero->SpellVisualizer()->GetInChildren<BaseSpellIndicator>(true);
    for (bool isBrokenOff : {false, true}) {
        const auto shot = Cast(*hero, lance);
        Run(0.5);
        // Aiming along +x must turn the mark to a yaw of 90 degrees while the lance is still held.
        hero->HoldCastingSpell(*shot, nullptr, {1, 0, 0});
        Run(0.1);
        EXPECT_TRUE(mark->GetObject().IsActive());
        EXPECT_NEAR(Rotation::YawOf(mark->GetTransform().Forward()), 90, 1);
        isBrokenOff ? shot->Interrupt() : hero->Cast(*shot, nullptr, {}, CastType::Up);
        Run(0.1);
        EXPECT_FALSE(mark->GetObject().IsActive());
        Run(0.5);
        shot->SetCurrentCooldown(0);
        Run(0.1);
    }
}

TEST_F(HeroSkills, TheBlinkStopsBeforeAWallAndProtectsUntilAMomentAfter) {
    Unit hero = Hero(anhTuyet);
    // The wall is four units deep around z = 5.5, so its near face lies at 3.5 and the hero must
    // stop between 2.5 and 3.5.
    Wall({0, 0, 5.5f}, {6, 2, 4});
    Cast(*hero, blink);
    Run(0.5);
    EXPECT_NEAR(hero->Position().z, 3, 0.5);
    // Half a second after the cast the hero is still protected and can't attack; 0.3 s later both
    // must be over.
    EXPECT_FALSE(hero->CanTarget);
    EXPECT_FALSE(hero->CanCast(hero->NormalAttackSpell.get()));
    Run(0.3);
    EXPECT_TRUE(hero->CanTarget);
    EXPECT_TRUE(hero->CanCast(hero->NormalAttackSpell.get()));
}

TEST_F(HeroSkills, TheBlinkLeavesAnImmunityThatIsNotItsOwn) {
    Unit hero = Hero(anhTuyet);
    // This modifier stands for an immunity from elsewhere. The blink may take back only its own,
    // so exactly one has to remain.
    hero->Status().IgnoreDamage.AddModifier(true);
    Cast(*hero, blink);
    Run(1);
    EXPECT_EQ(hero->Status().IgnoreDamage.Modifiers().size(), 1u);
}

TEST_F(HeroSkills, TheLancesKillHastensTheBlinkUnlessAnotherDeathCameFirst) {
    Unit hero = Hero(anhTuyet);
    const auto shot = SpellOf(*hero, lance), hastened = SpellOf(*hero, blink);
    for (bool diesFirst : {false, true}) {
        Monster(501001, {0, 0, 3})->Stats().CurrentHealthPoint = 1;
        Cast(*hero, lance);
        // This death happens off to the side while the lance is still charging, and it uses up the
        // bonus that the lance's own kill would earn.
        if (diesFirst) Monster(501001, {6, 0, 0})->KillSelf();
        hastened->Interrupt();
        hero->Cast(*shot, nullptr, {}, CastType::Up);
        Run(1.5);
        // After 1.5 s the blink has 18 - 1.5 - 15 = 1.5 s left when the lance's kill counts, and
        // 11.5 s when only the 5 s for the hit do.
        EXPECT_NEAR(hastened->CurrentCooldown, 18 - 1.5 - (diesFirst ? 5 : 15), 0.1);
        shot->SetCurrentCooldown(0);
        Run(0.1);
    }
}

TEST_F(HeroSkills, AClearedFloorRecallsTheCirclingHead) {
    Unit hero = Hero(buNhin);
    const auto spell = Cast(*hero, circlingHead);
    Run(0.7);
    APIEventManager::Dispatcher().PostEvent(EventID::GameLevelCleared);
    // No frame has run since the event, so the spell must react to the event itself; the head gets
    // another second to disappear.
    EXPECT_EQ(spell->State, SpellState::Cooldown);
    Run(1);
    EXPECT_EQ(Projectiles(), 0u);
}

TEST_F(HeroSkills, APauseAndAClearedFloorLeaveEveryLockToWhoeverHoldsIt) {
    using enum GameStates;
    // Sets the state and also announces it, so both code that asks for the state and code that
    // listens for the change see it.
    auto enter = [this](GameStates state) {
        Controller().gameControllerStates->SetCurrentState(state);
        APIEventManager::Dispatcher().PostEvent(EventID::GameStateChanged, state);
    };
    for (const CharacterData* row : ContentManager::Instance()->Storage.CharacterDatas.Rows()) {
        if (row->CharacterType != CharacterType::Champion) continue;
        for (const int skill : row->ActiveSpellsID) {
            SCOPED_TRACE(fmt::format("{}, skill {}", row->CharacterName, skill));
            Unit hero = Hero(row->CharID, {10, 0, 10});
            // Collects the ids of the spells that are locked right now, so that a failure shows
            // which lock went missing or stayed.
            auto locked = [&] {
                std::set<int> ids;
                for (const auto& [slot, spell] : hero->Spells()) {
                    if (spell->Status == SpellStatus::Locked) ids.insert(spell->SpellData.SpellID);
                }
                return ids;
            };
            Cast(*hero, skill);
            // The waits add up, so the pause falls 0.1, 0.4 and 0.8 s after the cast, in different
            // stages of the skill.
            for (const double seconds : {0.1, 0.3, 0.4}) {
                Run(seconds);
                const std::set<int> before = locked();
                Controller().Pause();
                EXPECT_EQ(locked().size(), hero->Spells().size());
                Controller().UnPause();
                // Unpausing must restore exactly the earlier set: a lock the skill holds may not
                // be lifted, nor one left over from the pause.
                EXPECT_EQ(locked(), before);
            }
            enter(LevelCleared);
            // The skill may run out during these 8 s, and its end must not unlock anything while
            // the floor is cleared.
            Run(8);
            EXPECT_EQ(locked().size(), hero->Spells().size()) << "on the cleared floor";
            enter(Running);
            Run(12);
            // Once the fight runs again and the skill has had 12 s to finish, no lock may be left
            // from either side.
            EXPECT_EQ(locked(), std::set<int>());
            Objects().ClearAll();
        }
    }
}

TEST_F(HeroSkills, EachPressMovesTheCirclingHeadToTheNextOrbit) {
    Unit hero = Hero(buNhin);
    // Three orbits, then back to the first. The cooldown isn't cleared between presses, because
    // the spell accepts them while its head is out.
    for (float radius : {1.6f, 2.6f, 3.6f, 1.6f}) {
        const auto spell = Cast(*hero, circlingHead);
        Run(0.7);
        ASSERT_EQ(Projectiles(), 1u);
        const glm::vec3 head = All<SpellProjectile>()[0]->Position();
        EXPECT_NEAR(std::hypot(head.x, head.z), radius, 0.01);
        EXPECT_TRUE(spell->CanBeInteracted());
        EXPECT_EQ(SpellOf(*hero, thrownHead)->Status, SpellStatus::Locked);
    }
}

TEST_F(HeroSkills, AHeadThatVanishesWithoutAReportStillEndsItsSkill) {
    Unit hero = Hero(buNhin);
    for (int id : {circlingHead, thrownHead}) {
        const auto spell = Cast(*hero, id);
        Run(0.5);
        // Unknown is the state in which the spell waits for its head to come back.
        ASSERT_EQ(spell->State, SpellState::Unknown);
        // Removing the object directly skips the usual return, so the spell has to notice the loss
        // by itself and also free the skills it had locked.
        Objects().RemoveObject(All<SpellProjectile>().at(0), true);
        Run(0.1);
        EXPECT_EQ(spell->State, SpellState::Cooldown);
        EXPECT_EQ(SpellOf(*hero, volley)->Status, SpellStatus::Activated);
    }
}

TEST_F(HeroSkills, TheThrownHeadSticksToItsFirstVictimAndCoolsDownOnceItIsBack) {
    Unit hero = Hero(buNhin), first = Target({0, 0, 3}), second = Target({0, 0, 5.5f});
    const auto spell = Cast(*hero, thrownHead);
    Run(2);
    EXPECT_GT(Lost(first), 0);
    // The second target stands in line behind the first, so an unhurt one shows that the head went
    // no further.
    EXPECT_EQ(Lost(second), 0);
    EXPECT_EQ(All<SpellProjectile>().at(0)->Position(), first->Position());
    EXPECT_EQ(spell->State, SpellState::Unknown);
    Run(1.6);
    EXPECT_EQ(spell->State, SpellState::Cooldown);
    EXPECT_EQ(Projectiles(), 0u);
}

TEST_F(HeroSkills, TheHeadOnAVictimBitesItForAsLongAsItLives) {
    Unit hero = Hero(buNhin), victim = Target({0, 0, 3});
    Cast(*hero, thrownHead);
    Run(1);
    const Ref<SceneObject> head = All<SpellProjectile>().at(0)->CurrentModel()->Find("head");
    // Both start outside the expected range, so the first frame replaces them.
    float nearest = 100, farthest = 0;
    for (int frame = 0; frame < 25; ++frame) {
        Run(0.02);
        const glm::vec3 way = victim->Position() - head->GetTransform().Position();
        nearest = std::min(nearest, glm::length(way));
        farthest = std::max(farthest, glm::length(way));
        EXPECT_NEAR(Rotation::YawOf(head->GetTransform().Forward()), Rotation::YawOf(way), 1);
    }
    // The distance has to vary by more than 0.3 units within half a second: the head darts to and
    // fro instead of resting, facing its victim throughout.
    EXPECT_GT(farthest - nearest, 0.3f);

    victim->KillSelf();
    const glm::vec3 place = head->GetTransform().LocalPosition();
    Run(0.2);
    EXPECT_EQ(head->GetTransform().LocalPosition(), place);
}

TEST_F(HeroSkills, TheVolleyFiresOneShotMoreThanItsRowSays) {
    Unit hero = Hero(buNhin), target = Target({0, 0, 4});
    const auto spell = SpellOf(*hero, volley);
    spell->SpellData.ProjectilePerLaunch = 4;
    Cast(*hero, volley);
    Run(4);
    // Dividing the loss by the damage of one shot counts the hits: a row that says 4 must yield 5.
    EXPECT_NEAR(Lost(target) / spell->GetSpellTotalDamage(), 5, 0.2);
}

TEST_F(HeroSkills, ABossesThrownHeadHealsItOnReturnExceptTheFirstBoss) {
    constexpr int bowledHead = 5242;
    Unit hero = Hero({0, 0, 4});
    hero->IsUndying = true;
    for (const auto& [id, share] : {std::pair{505003, 0.0}, {505025, 0.05}}) {
        Unit boss = Monster(id, {});
        // With half its health gone the boss has room to heal, so a share of 0 means no healing
        // and not a full bar.
        Hit(*boss, MaxHealth(*boss) / 2);
        const float before = Health(*boss);
        Cast(*boss, bowledHead, {0, 0, 1}, hero.Get());
        Run(6);
        EXPECT_NEAR((Health(*boss) - before) / MaxHealth(*boss), share, 0.005) << id;
        Objects().RemoveObject(boss.Get(), true);
    }
}

TEST_F(HeroSkills, ABossesCirclingHeadEatsTheShotsOfOthers) {
    Unit hero = Hero(anhTuyet, {0, 0, 6}), boss = Target({});
    SpellData row = *ContentManager::Instance()->GetSpellData(circlingHead);
    row.CastRange = 2;
    for (AdditionalKeyValue& label : row.AdditionalDatas) label.value = "1"; // the head stands still, two units north
    const auto heads = SpellCreator::CreateSpell("JackBossSkill2", boss.Get(), row);
    boss->AddSpell(heads, true);
    Cast(*boss, circlingHead);
    Run(0.5);
    // The inner call starts the lance and the outer one releases it at once, towards the head that
    // stands between hero and boss.
    hero->Cast(*Cast(*hero, lance, {0, 0, -1}), nullptr, {}, CastType::Up);
    Run(0.5);
    // The head and the lance are both in the air now; 0.4 s later one has gone and the boss is
    // unhurt.
    EXPECT_EQ(Projectiles(), 2u);
    Run(0.4);
    EXPECT_EQ(Projectiles(), 1u);
    EXPECT_EQ(Lost(boss), 0);
}

TEST_F(HeroSkills, TheMarkOfABossesCirclingHeadsCoversTheirWidestOrbit) {
    constexpr int nightRound = 70;
    const SpellData& row = *ContentManager::Instance()->GetSpellData(nightRound);
    const float head = ContentManager::Instance()->GetProjectileData(row.ProjectileDataID)->SphereRadius;
    // The label holds thousandths, and the head's own radius comes on top: a max_radius of 3600
    // with a head of 0.4 would need a mark of at least 4.
    EXPECT_GE(row.RangeIndicatorConfig.at(0).Radius,
              LabelledValues(row.AdditionalDatas).Thousandths("max_radius") + head);
}

TEST_F(HeroSkills, TheOlderBurstComesAndRootsEvenAfterAnInterrupt) {
    Unit hero = Hero(), target = Target({0, 0, 2});
    SpellData row = *ContentManager::Instance()->GetSpellData(1011);
    row.ChannelDuration = 1;
    row.AdditionalDatas.push_back({"stop_delay_time", "200"});
    // Read as milliseconds, the two labels root the hero from 0.2 to 0.7 s after the cast point.
    // The checks at 0.1, 0.4 and 0.9 s fall before, within and after that span.
    row.AdditionalDatas.push_back({"stop_movement_cast_time", "500"});
    hero->AddSpell(SpellCreator::CreateSpell("FirefoxSkill2", hero.Get(), row), true);
    // The interrupt comes before any frame has run, yet the burst and the root must still follow.
    Cast(*hero, row.SpellID)->Interrupt();
    Run(row.AnimationCastPoint + 0.1);
    EXPECT_GT(Lost(target), 0);
    EXPECT_TRUE(hero->CanMove());
    Run(0.3);
    EXPECT_FALSE(hero->CanMove());
    Run(0.5);
    EXPECT_TRUE(hero->CanMove());
}
