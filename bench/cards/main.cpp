// card-values HERO WEAPON RUNS CARD...: lets a hero clear floors on open ground with each of the power-ups, 0 for none.
// Prints the seconds and the lives that each run took; `bench/card-values` sums them up.
#include "engine/core/Maths.h"
#include "engine/core/Random.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/buffs/CharacterBuffs.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/ChampionCharacter.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/DungeonBuffConfig.h"
#include "game/core/GameHelper.h"
#include "game/core/events/APIEventManager.h"
#include "game/flow/autoplay/Pilot.h"
#include "tests/game/combat/BattleRig.h"

#include <cstdio>

using namespace engine;
using namespace game;

namespace {

// The one time step of a fight: the clock, the hero's walk and the rig all advance by it, so
// results don't depend on the machine's speed.
constexpr double frame = 1 / 30.0;
constexpr double patience = 90;      // seconds for one wave
constexpr int floors = 5, waves = 2; // of each floor
constexpr float usualHealth = 0.6f;  // the hero is held there, so that every heal counts
constexpr unsigned monsterLevel = 3;
// An id listed twice comes twice in each wave, so a wave has six common monsters.
constexpr int common[]{501001, 501002, 501004, 505073, 501001, 505054}, elite = 505026, boss = 505011;

// One run of one hero with one card. The constructor prepares the hero, Play fights all the
// floors, and then the public totals hold the result. After every step the hero's health is
// compared with the usual share and put back to it, so the losses add up over a whole run.
class Fight : public BattleRig {
public:
    Fight(int heroId, int weapon, int card, int seed) : BattleRig(seed) {
        for (glm::vec3 place : {glm::vec3{5, 0, 5}, {-5, 0, 5}, {5, 0, -5}, {-5, 0, -5}}) Wall(place, {2, 2, 2});
        hero = BattleRig::Hero(heroId);
        Equip(*hero, weapon);
        // Must come before the power-up, so that CountHealth below sees just what the card itself
        // did to the health.
        HoldHealth();
        if (card > 0) {
            const DungeonBuffConfig& row = *ContentManager::Instance()->GetDungeonBuffConfig(card);
            // The cast to a reference throws if the hero is not a ChampionCharacter.
            dynamic_cast<ChampionCharacter&>(*hero).RestorePowerUp(row);
            CountHealth();
        }
    }

    // Ten waves of six make 60 common monsters; elites join the second wave of floors 2 and 4, and
    // the boss the very last wave, 63 in all.
    void Play() {
        for (int floor = 1; floor <= floors; ++floor) {
            APIEventManager::Dispatcher().PostEvent(EventID::GameBegin);
            GameplayHelper::TriggerBuffEventProcess({hero, BuffEventType::NewLevel});
            for (int wave = 1; wave <= waves; ++wave) {
                for (int monster : common) Call(monster);
                if (wave == waves && floor % 2 == 0) Call(elite);
                if (wave == waves && floor == floors) Call(boss);
                // A wave that outlasts the patience is cut off, so a run lasts about 10 * 90 = 900
                // s at most.
                for (double time = 0; time < patience && !monsters.empty(); time += frame) Step();
                // Kills whoever is left after a timeout. The exchange empties the list first, so
                // the next wave starts with its own monsters alone.
                for (const Unit& monster : std::exchange(monsters, {})) monster->Die({.Victim = monster});
            }
        }
    }

    double seconds = 0;
    double lost = 0; // health of the hero, in lives; heals count against it

private:
    void HoldHealth() { hero->Stats().CurrentHealthPoint = usualHealth * MaxHealth(*hero); }

    // A hit that leaves 0.55 of the full health adds 0.05, and a heal to 0.62 takes off 0.02.
    // Holding the health again keeps a change from being counted twice.
    void CountHealth() {
        lost += usualHealth - Health(*hero) / MaxHealth(*hero);
        HoldHealth();
    }

    void Call(int monster) {
        const float angle = Random::Range(0.0f, 6.28f);
        // On a ring of 7 around the hero, then pulled into the field: with the hero at x = 8 and
        // an angle of 0, x would be 15 and becomes 9.
        const glm::vec3 place = hero->Position() + 7.0f * glm::vec3(std::cos(angle), 0, std::sin(angle));
        monsters.push_back(ThinkingMonster(monster, glm::clamp(place, glm::vec3(-9), glm::vec3(9)), monsterLevel));
    }

    // The hero acts first, then the rig runs, and only then are health and deaths looked at, so
    // that a step's damage counts in that same step.
    void Step() {
        seconds += frame;
        const Pilot::Intent intent = pilot.Fight(*hero);
        glm::vec3 walk{intent.walk.x, 0, intent.walk.y};
        // Too far out, the way back to the centre replaces the pilot's choice, so the hero can't
        // drift off the field.
        if (glm::length(hero->Position()) > 9) walk = -Normalized(hero->Position());
        // Without a way there is no angle to turn to, so the hero keeps facing as before.
        if (walk != glm::vec3(0)) {
            hero->RotateTo({0, GameHelper::Angle(walk), 0});
            hero->MoveDirection(walk * static_cast<float>(frame));
        }
        if (intent.foe) UseSkills(*intent.foe);
        if (intent.attacks) Cast(*hero->NormalAttackSpell);
        Run(frame, frame);
        CountHealth();
        // Empty handles go as well as the dead, since Play takes an empty list for a cleared wave.
        std::erase_if(monsters, [](const Unit& monster) { return !monster || monster->IsDead(); });
    }

    // Tries one skill per step at most: the first that is due ends the search, even if Cast then
    // turns it down. A skill that already waits for its cast isn't weighed again.
    void UseSkills(const AttackableUnit& foe) {
        for (const auto& skill : hero->GetActiveSlotSpells()) {
            const bool isDue = skill->State == SpellState::Ready && Pilot::IsWorthCasting(*skill, foe);
            if (isDue || skill->State == SpellState::WaitForCast) return Cast(*skill);
        }
    }

    void Cast(Spell& spell) {
        if (!hero->CanCast(&spell)) return;
        AttackableUnit* target =
            spell.FindNearestTarget(hero->Position(), spell.GetCastRange(), false, spell.SpellData.TargetFilterFlags);
        // With no target in range the spell is still cast, with a null target and a zero aim.
        const glm::vec3 aim = target ? Normalized(target->Position() - hero->Position()) : glm::vec3(0);
        hero->Cast(spell, target, aim);
    }

    Unit hero;
    std::vector<Unit> monsters;
    Pilot pilot;
};

} // namespace

int main(int count, char** arguments) {
    if (count < 5) {
        fmt::print(stderr, "card-values HERO WEAPON RUNS CARD...\n");
        return 2;
    }
    const int hero = std::stoi(arguments[1]), weapon = std::stoi(arguments[2]), runs = std::stoi(arguments[3]);
    for (int i = 4; i < count; ++i) {
        const int card = std::stoi(arguments[i]);
        // Every card meets the same seeds, so its runs can be compared with those of card 0. With
        // 20 runs, two cards print 40 lines.
        for (int seed = 1; seed <= runs; ++seed) {
            Fight fight(hero, weapon, card, seed);
            fight.Play();
            fmt::print("{} {} {} {:.1f} {:.3f}\n", hero, card, seed, fight.seconds, fight.lost);
            std::fflush(stdout);
        }
    }
}
