/*
 * Runs longer fights on built maps and checks what holds for them as a whole. One test turns a
 * fight into text and compares it between seeds, and with drawing on or off; another follows a
 * boss's buff over minutes. The last deals the monsters that have a behavior tree into packs and
 * lets IdleMonsters strike each off a shared set when an event shows it attacking, so whoever is
 * left at the end never did.
 */
#include "engine/core/Faults.h"
#include "engine/core/Random.h"
#include "engine/core/Rotation.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/view/Camera.h"
#include "game/combat/core/buffs/Buff.h"
#include "game/combat/core/buffs/CharacterBuffs.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/records/SpellChangesParameter.h"
#include "game/combat/core/spells/Spell.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/MonsterData.h"
#include "game/core/events/APIEventManager.h"
#include "tests/game/world/MapRig.h"

#include <gtest/gtest.h>
#include <set>

using namespace engine;
using namespace game;

namespace {

constexpr int wideMap = 9904;
constexpr glm::vec3 middle{8.5f, 0, 9};

/// Where everybody stands and how they are, after a hero has fought a mixed pack for a while.
std::string OutcomeOfFight(std::uint64_t seed, bool isWatched) {
    MapRig battle;
    battle.Build(1101);
    // The seed is set before the first unit is made, so that whatever the units draw at random
    // belongs to the seeded run.
    Random::Seed(seed);
    const auto hero = battle.Hero(101001, {6.5f, 0, 2});
    battle.Equip(*hero, 201001);
    for (int i = 0; i < 6; ++i) battle.ThinkingMonster(501001 + i, {3.5f + static_cast<float>(i), 0, 9}, 3);

    Painter painter;
    Picture screen({54, 96});
    for (int step = 0; step < 20 && hero && !hero->IsDead(); ++step) {
        if (hero->CanCast(hero->NormalAttackSpell.get())) hero->Cast(*hero->NormalAttackSpell, nullptr, {0, 0, 1});
        // Steps 0 and 1 go right, 2 and 3 go left, and so on, which keeps the hero near his
        // starting place.
        battle.Walk(*hero, {step % 4 < 2 ? 1 : -1, 0, 0}, 0.3);
        // Drawing must neither change the fight nor use up its random numbers; either would show
        // as a difference in the outcome.
        if (isWatched) painter.Draw(screen, [](Canvas& frame) { Camera::Main()->Draw(frame, {0, 0, 1080, 1920}); });
    }

    std::string outcome;
    for (const auto& unit : battle.Objects().Units()) {
        outcome += fmt::format("{} {} {}\n", unit->Position().x, unit->Position().z, Health(*unit));
    }
    return outcome;
}

TEST(WholeFights, OneSeedGivesOneOutcomeWhetherOrNotSomebodyWatches) {
    const std::string unwatched = OutcomeOfFight(7, false);
    EXPECT_EQ(OutcomeOfFight(7, true), unwatched);
    // Without this check a fight that ignored its seed would pass the one above.
    EXPECT_NE(OutcomeOfFight(8, false), unwatched);
}

TEST(WholeFights, AGreatBossFumesForAWhileAndCalmsDownAgain) {
    constexpr int riverDragon = 506004, fuming = 1703;
    MapRig battle;
    battle.Build(wideMap);
    // The hero has to outlast up to 240 seconds with the boss.
    battle.Hero(middle)->GodMode = true;
    const auto boss = battle.ThinkingMonster(riverDragon, middle + glm::vec3(0, 0, 4));
    std::string moods;
    for (int second = 0; second < 240 && moods.size() < 4; ++second) {
        battle.Run(1, 0.1);
        const auto buff = boss->CharacterBuff()->GetBuffWithID(fuming);
        const char mood = buff && buff->IsActive ? '!' : '.';
        // Only changes are kept: two calm seconds followed by three fuming ones give ".!", not
        // "..!!!". Four changes end the loop early.
        if (!moods.ends_with(mood)) moods += mood;
    }
    EXPECT_EQ(moods, ".!.!");
}

/// Strikes off whoever begins a cast, or hurts with a passive spell.
struct IdleMonsters : Watched {
    IdleMonsters() {
        APIEventManager::Dispatcher().RegisterListener(EventID::SpellStateChanged, this, &IdleMonsters::OnChange);
        APIEventManager::Dispatcher().RegisterListener(EventID::DamageEvent, this, &IdleMonsters::OnDamage);
    }
    void OnDamage(const DamageEventParameters& hit) {
        // A hit may come without a spell or without a monster behind it, so both are tested before
        // they are read.
        const bool isPassive = hit.SpellSource && hit.SpellSource->SpellData.SpellType == SpellType::Passive;
        if (isPassive && hit.From && hit.From->MonsterData) ids.erase(hit.From->MonsterData->ID);
    }
    void OnChange(const SpellStateChangesParameter& change) {
        const auto& caster = change.Spell->Owner;
        const bool begins = change.NewState == SpellState::Casting || change.NewState == SpellState::Channeling;
        if (begins && caster && caster->MonsterData) ids.erase(caster->MonsterData->ID);
    }
    std::set<int> ids;
};

/// The monsters are dealt into packs, which can be tested side by side.
class EveryTree : public testing::TestWithParam<int> {
public:
    static constexpr int packs = 8;
};

TEST_P(EveryTree, RunsForAMinuteAndAttacks) {
    // Made before the map, so that faults while building it and placing the monsters count too.
    FaultWatch faults;
    MapRig battle;
    battle.Build(wideMap);
    const auto hero = battle.Hero(middle);
    hero->GodMode = true;

    IdleMonsters watch;
    std::set<int>& idle = watch.ids;

    int dealt = 0;
    for (const MonsterData* row : ContentManager::Instance()->Storage.MonsterDatas.Rows()) {
        // The counter moves only for rows that have a tree, because the test for an empty one
        // comes first. Of 8 packs, pack 3 thus gets the monsters counted 3, 11, 19 and so on.
        if (row->BehaviorTree.empty() || dealt++ % packs != GetParam()) continue;
        idle.insert(row->ID);
        // The id is already in the set here, so the first monster stands in direction 50, the
        // second in 100, which spreads the pack around the hero.
        battle.ThinkingMonster(row->ID, middle + 4.0f * Rotation::DirectionOf(50.0f * static_cast<float>(idle.size())));
    }
    for (int second = 0; second < 60; ++second) {
        if (second % 20 == 0) hero->SetPosition(middle); // from wherever a boss has thrown it
        if (second % 6 == 0) battle.Walk(*hero, Rotation::DirectionOf(20.0f * static_cast<float>(second)), 0.5);
        battle.Run(1, 0.1);
    }
    // Comparing whole sets makes a failure print the ids of the monsters that stayed idle.
    EXPECT_EQ(idle, std::set<int>()) << "never attacked";
    EXPECT_EQ(faults.Take(), "");
}

INSTANTIATE_TEST_SUITE_P(Packs, EveryTree, testing::Range(0, EveryTree::packs));

} // namespace
