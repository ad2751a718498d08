/*
 * Runs fights in simulated time and checks that effects measured there match the numbers written
 * in the content texts. Two tables, one for power-ups and one for perks, map a row's ID to a
 * measure that returns its numbers in the order the text gives them. ExpectPromised runs such a
 * measure once per fitting weapon kind and frame rate, after setting the fixture's type and frame.
 * The measures in turn call HeroWith, which clears the scene and builds a fresh hero from type,
 * health and a power-up ID. Targets therefore have to be placed after the hero, and results read
 * before the next hero is made.
 */
#include "engine/core/Time.h"
#include "game/combat/core/buffs/Buff.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/units/ChampionCharacter.h"
#include "game/combat/core/units/LevelUpIngame.h"
#include "game/combat/scripts/perks/CharacterNFTSpell.h"
#include "game/content/rows/DungeonBuffConfig.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/NFTSpellPassiveData.h"
#include "tests/game/combat/BuffRig.h"
#include "tests/game/content/NumbersIn.h"

using namespace engine;
using namespace game;

namespace {

constexpr int matchlock = 201001, blunderbuss = 201002, cane = 201011;
constexpr int firecracker = 1013; // a skill
constexpr int nothing = 0;        // in place of a power-up

/// Tries power-ups on a hero in the middle of a run, and compares what they do with the numbers in their texts.
struct TrueNumbers : BuffRig {
    // ExpectPromised overwrites both type and frame before each measure, so the values given here
    // matter only to a test that doesn't go through it.
    AttackType type = AttackType::Range;
    double frame = 1 / 60.0;
    int powerUp = nothing;
    // Several measures take their result as the distance from 50 percent and so depend on this
    // value. PerkTrial sets it to 1 instead, because perks are tried from full health downwards.
    float health = 0.5f; // so that heals show

    bool IsGun() const { return type == AttackType::Range; }
    void Pass(double seconds) { Run(seconds, frame); }

    // Starts a trial from scratch: old units, shots in flight and recorded hits go first, so
    // nothing from an earlier measurement can count in the next. The measures fetch hero and
    // targets anew after each call instead of keeping earlier references.
    AttackableUnit& HeroWith(int id) {
        RemoveAll();
        for (SpellProjectile* leftover : All<SpellProjectile>()) Objects().RemoveObject(leftover, true);
        hits.clear();
        AttackableUnit& hero = BuffRig::Hero(type);
        hero.Stats().InitCharacterStats(
            hero, {.MaxHP = 10000, .Attack = 1000, .CritDamageRate = 1.5f, .MoveSpeed = 3, .AttackSpeed = 1});
        Equip(hero, IsGun() ? matchlock : cane);
        // The same level-up modifier is added eight times, so a power-up has to keep its promise
        // on top of bonuses from a run and not just on bare stats.
        const auto gain = NormalLevelUpIngameSystem(hero).GetChaStatModifier();
        for (int level = 0; level < 8; ++level) hero.AddStatModifier(*gain);
        // Health is set after the weapon and the levels but before the power-up. A power-up that
        // heals on being taken thus shows as health above the starting share.
        hero.Stats().SetCurrentPercentHP(health);
        if (id != nothing) {
            // The ID has to exist in the content, as the pointer is dereferenced unchecked. The
            // cast to a reference throws if the rig's hero is of another class.
            dynamic_cast<ChampionCharacter&>(hero).RestorePowerUp(
                *ContentManager::Instance()->GetDungeonBuffConfig(id));
        }
        return hero;
    }
    AttackableUnit& Tried() { return HeroWith(powerUp); }

    /// Bears everything.
    AttackableUnit& Target(glm::vec3 position = {2, 0, 3.4f}) {
        // The huge health keeps strikes of a hero with an attack in the thousands from killing it
        // or noticeably lowering its share of health. Ignoring knockback keeps it where it was
        // put, so that repeated strikes and measured distances stay valid.
        AttackableUnit& dummy = Dummy(position);
        dummy.Stats().InitCharacterStats(dummy, {.MaxHP = 1e8f, .Attack = 100, .MoveSpeed = 3, .AttackSpeed = 1});
        dummy.Status().IgnoreKnockBack.AddModifier(true);
        return dummy;
    }

    /// What the power-up adds, in percent of what a hero without any has.
    template <class Value>
    double Gain(const Value& value) {
        // An upgrade is credited with just its step over the parent, yet in percent of the bare
        // hero. With 1000 bare, 1200 with the parent and 1500 with the power-up, the result is 100
        // * (1500 - 1200) / 1000 = 30. Without a parent, the bare value serves as both. A
        // reduction comes out negative, so the table negates it where a text promises less of
        // something.
        const int parent = ContentManager::Instance()->GetDungeonBuffConfig(powerUp)->ParentBuffID;
        const double bare = value(HeroWith(nothing));
        const double before = parent > 0 ? value(HeroWith(parent)) : bare;
        return 100 * (value(Tried()) - before) / bare;
    }
    auto StatOf(auto stat) {
        return [stat](AttackableUnit& hero) { return hero.Stats().Total(stat); };
    }
    // For stats that are shares already: a crit rate going from 0.05 to 0.15 is an added 10.
    // Nothing is divided by the bare value, which may be zero for such stats.
    double Added(auto stat) { return 100 * (StatOf(stat)(Tried()) - StatOf(stat)(HeroWith(ParentOfTried()))); }
    int ParentOfTried() const {
        // A parent ID below zero becomes 0, which HeroWith takes as no power-up.
        return std::max(ContentManager::Instance()->GetDungeonBuffConfig(powerUp)->ParentBuffID, nothing);
    }

    // Attacks along positive z, the direction in which the targets are lined up, and lets time
    // pass for the blow to land. With 0 seconds, the caller does the stepping and can watch the
    // attack from its start.
    void Strike(AttackableUnit& hero, double seconds = 0.7) {
        hero.Cast(*hero.NormalAttackSpell, nullptr, {0, 0, 1});
        Pass(seconds);
    }
    // Places its own target, so the hero must come from a HeroWith call with nobody else in the
    // way. If the strike misses, at(0) throws instead of returning a made-up number.
    double StrikeDamage(AttackableUnit& hero) {
        AttackableUnit& target = Target();
        Strike(hero);
        return DamageTo(target).at(0);
    }
    /// Attacks in a second while the button is held and the magazine lasts.
    double Rate(AttackableUnit& hero, double seconds = 8) {
        // Without this, reloading would break the series and the result would mix attack speed
        // with reload time.
        hero.UnlimitedSpellBullet = true;
        Spell& attack = *hero.NormalAttackSpell;
        std::vector<double> casts;
        // Acts like a held button: each frame in which the attack is ready starts the next one, so
        // a pause between casts is rounded up to whole frames.
        for (const double end = Time::Now() + seconds; Time::Now() < end; Pass(frame)) {
            if (attack.State != SpellState::Ready) continue;
            casts.push_back(Time::Now());
            hero.Cast(attack, nullptr, {0, 0, 1});
        }
        // Counts the gaps between casts, not the casts, so the unfinished pause at the end of the
        // window doesn't distort the rate. Nine casts with 4 seconds between first and last make 8
        // / 4 = 2 a second. The window has to be long enough for two casts, or this divides zero
        // by zero.
        return static_cast<double>(casts.size() - 1) / (casts.back() - casts.front());
    }
    // Walks 20 frames away from where the targets stand and divides the distance by simulated
    // time. That makes 30 and 60 frames a second comparable although the walk lasts twice as long
    // at 30.
    double Pace(AttackableUnit& hero) {
        const glm::vec3 start = hero.Position();
        const double begin = Time::Now();
        for (int step = 0; step < 20; ++step) {
            hero.MoveDirection(glm::vec3(0, 0, -frame));
            Pass(frame);
        }
        return glm::distance(hero.Position(), start) / (Time::Now() - begin);
    }
    /// Seconds until `isOver`, 20 at most.
    double TimeUntil(const std::function<bool()>& isOver) {
        // The condition is tested before each frame, so one that holds already gives 0, and other
        // results are exact to a frame. One that doesn't come true gives about 20 seconds instead
        // of hanging, which then shows up as a wrong number. Conditions may also collect data, as
        // MostOfAShot does.
        const double begin = Time::Now();
        while (!isOver() && Time::Now() < begin + 20) Pass(frame);
        return Time::Now() - begin;
    }
    double ReloadTime(AttackableUnit& hero) {
        Spell& gun = *hero.NormalAttackSpell;
        // With a single round left, one strike empties the magazine and starts the reload. The
        // first wait is thrown away, so the shot itself isn't counted as reload time.
        gun.CurrentAmmo = 1;
        Strike(hero, 0);
        TimeUntil([&] { return gun.State == SpellState::Reload; });
        return TimeUntil([&] { return gun.State == SpellState::Ready; });
    }
    // Waits for the cooldown to begin before timing it, which leaves out the cast. A cooldown
    // shortened from 10 to 8 seconds is a Gain of -20, which the table reports as 20.
    double RestOfSkill(AttackableUnit& hero) {
        Spell& skill = *Cast(hero, firecracker);
        TimeUntil([&] { return skill.State == SpellState::Cooldown; });
        return TimeUntil([&] { return skill.State == SpellState::Ready; });
    }
    /// The most that `count` of any shot reaches after one attack.
    int MostOfAShot(AttackableUnit& hero, int SpellProjectile::* count) {
        int most = 0;
        Strike(hero, 0);
        // Looks at the shots each frame because a shot takes its counter with it when it
        // disappears. An empty sky alone doesn't end the wait: right after the cast the shot may
        // not have left yet, so the attack has to be ready again too.
        TimeUntil([&] {
            for (const SpellProjectile* shot : All<SpellProjectile>()) most = std::max(most, shot->*count);
            return hero.NormalAttackSpell->State == SpellState::Ready && All<SpellProjectile>().empty();
        });
        return most;
    }
    // The buff has to be on the target still when the 0.7 seconds of the strike are over.
    bool StrikeLeaves(int buffId) {
        AttackableUnit& hero = Tried();
        const AttackableUnit& target = Target();
        Strike(hero);
        return target.CharacterBuff()->GetBuffWithID(buffId) != nullptr;
    }
    /// What was promised, unless chance can't explain the difference.
    static double OneIn(double promised, int worked, int tries) {
        // Accepts a count within three standard deviations of a binomial distribution and then
        // returns the promise itself, so that the later 12 percent tolerance doesn't reject
        // ordinary luck. For one in 5 and 300 tries, 60 are expected and the deviation is sqrt(60
        // * 0.8), about 6.9, so 40 to 80 pass. With 30 successes the result is 300 / 30 = 10, and
        // with none it is infinite, which fails.
        const double expected = tries / promised;
        const bool isPlausible = std::abs(worked - expected) <= 3 * std::sqrt(expected * (1 - 1 / promised));
        return isPlausible ? promised : static_cast<double>(tries) / worked;
    }
    // Grants the buff directly instead of waiting for strikes to bring it. Hits and buffs are
    // cleared around each try, so a success is never counted twice. No time passes between the
    // grant and the question, so hasWorked has to look for something immediate.
    double OneGrantIn(double promised, int buffId, const std::function<bool(AttackableUnit&)>& hasWorked) {
        constexpr int tries = 300;
        AttackableUnit& hero = Tried();
        AttackableUnit& target = Target();
        int worked = 0;
        for (int i = 0; i < tries; ++i) {
            hits.clear();
            Grant(buffId, &hero, target);
            worked += hasWorked(target);
            target.CharacterBuff()->ClearAllBuffs();
        }
        return OneIn(promised, worked, tries);
    }
    /// Whom one attack on the first of a row hurts.
    int HurtInARow(int others, float gap) {
        AttackableUnit& hero = Tried();
        // The first target stands in the usual place and the others line up behind it along z.
        // With 4 others and a gap of 0.5, they stand from 3.4 to 5.4.
        for (int i = 0; i <= others; ++i) Target({2, 0, 3.4f + gap * static_cast<float>(i)});
        Strike(hero, 2);
        // A set of units, because one unit may be hit more than once by the same attack. The two
        // seconds before it leave time for the effect to spread.
        std::set<const AttackableUnit*> hurt;
        for (const DamageInfo& hit : hits) hurt.insert(hit.TargetUnit.Get());
        return static_cast<int>(hurt.size());
    }
    /// One in how many strikes ends a monster that is just weak enough, and how weak that is.
    Numbers EndsTheWeak(double promised, float threshold) {
        constexpr int strikes = 90;
        AttackableUnit& hero = Tried();
        hero.UnlimitedSpellBullet = true;
        int ended = 0, onWeak = 0;
        for (int i = 0; i < strikes; ++i) {
            AttackableUnit& target = Target();
            // Every sixth target is one point above the threshold and has to survive, while the
            // other 75 are one point below. For a threshold of 0.3 these are 0.31 and 0.29, which
            // pins the threshold down on both sides, so it can be returned as confirmed.
            const bool isWeak = i % 6 != 0;
            target.Stats().SetCurrentPercentHP(threshold + (isWeak ? -0.01f : 0.01f));
            Strike(hero, 0.55);
            EXPECT_TRUE(isWeak || !target.IsDead());
            ended += target.IsDead();
            onWeak += isWeak;
            // The next strike must meet the new target and not one left over in the same place.
            Remove(target);
        }
        // A boss has to withstand the finishing blow. At a chance of one in three, twelve strikes
        // would spare an unprotected one by luck in (2/3)^12 of the runs, less than 1 percent. Its
        // health is put back below the threshold before each strike.
        AttackableUnit& boss = *Monster(idleBoss, {2, 0, 3.4f}, 40);
        for (int i = 0; i < 12; ++i) {
            boss.Stats().SetCurrentPercentHP(threshold - 0.01f);
            Strike(hero, 0.55);
        }
        EXPECT_FALSE(boss.IsDead());
        return {OneIn(promised, ended, onWeak), 100 * threshold};
    }
    // The hero doesn't attack here, so the projectiles come from the power-up alone. Over about
    // four seconds, the largest number in flight at one moment counts; launches that follow one
    // another are not added up.
    int Launched(int projectileId) {
        Tried();
        Target({2, 0, 4.5f});
        std::size_t most = 0;
        for (int step = 0; step < 100; ++step) {
            Pass(0.04);
            most = std::max(most, Flying(projectileId).size());
        }
        return static_cast<int>(most);
    }
    // The hero is passed just so that the caller builds it first. It stands idle for 12 seconds,
    // so the sum is the damage its companions do by themselves.
    double BallDamage(AttackableUnit&) {
        const AttackableUnit& target = Target({2, 0, 4.5f});
        Pass(12);
        double sum = 0;
        for (float damage : DamageTo(target)) sum += damage;
        return sum;
    }

    /// Measures what a text promises to heroes of that kind, None for all, at two frame rates.
    void ExpectPromised(const std::string& name, const std::string& text, AttackType forWhom,
                        const std::function<Numbers()>& measure) {
        const Numbers promised = NumbersIn(text);
        for (AttackType weapon : {AttackType::Range, AttackType::Melee}) {
            // A text meant for one kind of weapon is measured with that kind alone.
            if (forWhom != AttackType::None && forWhom != weapon) continue;
            for (int framesPerSecond : {30, 60}) {
                type = weapon;
                frame = 1.0 / framesPerSecond;
                SCOPED_TRACE(fmt::format("{}: \"{}\", with a {} at {} frames a second", name, text,
                                         IsGun() ? "gun" : "blade", framesPerSecond));
                const Numbers measured = measure();
                // A measure without numbers still takes part: its text must then contain none. If
                // the counts differ, the loop below compares as many as both have.
                EXPECT_EQ(measured.size(), promised.size());
                for (std::size_t i = 0; i < std::min(measured.size(), promised.size()); ++i) {
                    // The tolerance is relative, to allow for times rounded to frames: a promised
                    // 20 accepts 17.6 to 22.4. A promised 0 has to be met exactly.
                    EXPECT_NEAR(measured[i], promised[i], 0.12 * promised[i]);
                }
            }
        }
    }
};

using Measure = std::function<Numbers(TrueNumbers&)>;
using enum BaseStatDefinitions;

// Takes a pointer to a member that needs nothing but the hero. Rate doesn't fit, since a member
// pointer doesn't carry the default of its second parameter, so its entries use lambdas.
Measure Gains(auto value) {
    return [value](TrueNumbers& trial) {
        return Numbers{trial.Gain([&](AttackableUnit& hero) { return (trial.*value)(hero); })};
    };
}
Measure Leaves(int buffId) {
    return [buffId](TrueNumbers& trial) {
        EXPECT_TRUE(trial.StrikeLeaves(buffId));
        return Numbers{};
    };
}
/// A companion without numbers in its text: it does more than its parent.
Numbers DoesMore(TrueNumbers& trial) {
    // If there is no parent, the comparison is with a hero without a power-up, so the companion
    // has to do some damage at all.
    EXPECT_GT(trial.BallDamage(trial.Tried()), trial.BallDamage(trial.HeroWith(trial.ParentOfTried())));
    return {};
}

// Keyed by BuffID. An entry runs with powerUp already set and may rebuild the hero as often as it
// needs. Effects that the text states without a number are checked with expectations inside the
// entry and add nothing to the result.
const std::map<int, Measure> measures{
    {2001, Gains(&TrueNumbers::StrikeDamage)},
    {2002, Gains(&TrueNumbers::StrikeDamage)},
    {2003, [](TrueNumbers& trial) { return Numbers{trial.Gain(trial.StatOf(hp))}; }},
    {2004, [](TrueNumbers& trial) { return Numbers{trial.Gain(trial.StatOf(hp))}; }},
    {2005, [](TrueNumbers& trial) { return Numbers{trial.Gain([&](auto& hero) { return trial.Rate(hero); })}; }},
    {2006, [](TrueNumbers& trial) { return Numbers{trial.Gain([&](auto& hero) { return trial.Rate(hero); })}; }},
    {2007, Gains(&TrueNumbers::Pace)},
    {2008, [](TrueNumbers& trial) { return Numbers{trial.Added(crit_rate)}; }},
    {2009, [](TrueNumbers& trial) { return Numbers{100 * trial.Tried().Stats().GetCurrentHealthPointPercent() - 50}; }},
    {2011, Leaves(1002)},
    {2012,
     [](TrueNumbers& trial) {
         AttackableUnit& hero = trial.Tried();
         const AttackableUnit& target = trial.Target();
         // Both stats are read before the strike, because the strike changes them. An attack
         // falling from 100 to 85 gives 15.
         const float warm = target.Stats().Total(atk), quick = target.Stats().Total(move_spd);
         trial.Strike(hero);
         EXPECT_LT(target.Stats().Total(move_spd), quick);
         return Numbers{100 * (1 - target.Stats().Total(atk) / warm)};
     }},
    {2013, Leaves(1004)},
    {2014, [](TrueNumbers& trial) { return Numbers{1.0 * trial.HurtInARow(4, 0.5f)}; }},
    {2015,
     [](TrueNumbers& trial) {
         const double attack = trial.Gain([&](auto& hero) { return trial.StrikeDamage(hero); });
         AttackableUnit& hero = trial.Tried();
         // Moves the hero between the two walls that the test has built at x = 12, so that the
         // shot finds something to bounce off. The scene has no targets at this point that could
         // stop it.
         hero.TeleportTo({12, 0, 10});
         const int bounces = trial.MostOfAShot(hero, &SpellProjectile::BounceTime);
         trial.Equip(hero, blunderbuss);
         EXPECT_EQ(trial.MostOfAShot(hero, &SpellProjectile::BounceTime), bounces) << "of spoons from the drawer";
         return Numbers{attack, 1.0 * bounces};
     }},
    {2016,
     [](TrueNumbers& trial) {
         return Numbers{trial.Gain([&](auto& hero) { return trial.StrikeDamage(hero); }),
                        trial.Gain([](auto& hero) { return hero.NormalAttackSpell->GetMaxAmmo(); })};
     }},
    {2017,
     [](TrueNumbers& trial) {
         AttackableUnit& hero = trial.Tried();
         trial.Target();
         // Stands 1.9 to the side of the target and has to be hurt by the same strike.
         const AttackableUnit& bystander = trial.Target({3.9f, 0, 3});
         trial.Strike(hero);
         EXPECT_FALSE(trial.DamageTo(bystander).empty());
         return Numbers{};
     }},
    {2018,
     [](TrueNumbers& trial) {
         AttackableUnit& hero = trial.Tried();
         const AttackableUnit& target = trial.Target();
         for (int blow = 0; blow < 3; ++blow) trial.Strike(hero);
         const std::vector<float> damages = trial.DamageTo(target);
         EXPECT_GT(damages.back(), damages.front());
         // Counts the blows after the first: if each of the three strikes lands one hit, the
         // result is 2.
         return Numbers{damages.size() - 1.0};
     }},
    {2019,
     [](TrueNumbers& trial) {
         AttackableUnit& hero = trial.Tried();
         // Starting at half health leaves room for the healing, which would otherwise be cut off
         // at the maximum.
         const float before = Health(hero);
         const double damage = trial.StrikeDamage(hero);
         return Numbers{100 * (Health(hero) - before) / damage};
     }},
    {2020,
     [](TrueNumbers& trial) { return Numbers{-trial.Gain([&](auto& hero) { return trial.RestOfSkill(hero); })}; }},
    {2031, [](TrueNumbers& trial) { return Numbers{trial.HurtInARow(5, 2.5f) - 1.0}; }},
    {2032, [](TrueNumbers& trial) { return Numbers{trial.HurtInARow(5, 2.5f) - 1.0}; }},
    {2033, [](TrueNumbers& trial) { return trial.EndsTheWeak(3, 0.3f); }},
    {2034, DoesMore},
    {2035, DoesMore},
    {2036, DoesMore},
    {2037,
     [](TrueNumbers& trial) {
         AttackableUnit& hero = trial.Tried();
         const float before = Health(hero);
         trial.Hit(hero, 100);
         // The first hit has to be swallowed whole, and the second has to get through.
         EXPECT_EQ(Health(hero), before);
         trial.Hit(hero, 100);
         EXPECT_LT(Health(hero), before);
         return Numbers{};
     }},
    {2038,
     [](TrueNumbers& trial) {
         trial.Tried();
         trial.Pass(2);
         // The order matters: Added rebuilds the scene, so what is flying has to be counted before
         // it. Elements of a braced list are evaluated from left to right.
         return Numbers{1.0 * trial.Flying(32).size(), trial.Added(evade_rate)};
     }},
    {2101, [](TrueNumbers& trial) { return Numbers{trial.Added(evade_rate)}; }},
    {2102, [](TrueNumbers& trial) { return Numbers{-trial.Gain([&](auto& hero) { return trial.ReloadTime(hero); })}; }},
    {2103,
     [](TrueNumbers& trial) {
         AttackableUnit& hero = trial.Tried();
         GameplayHelper::TriggerBuffEventProcess({&hero, BuffEventType::NewLevel});
         trial.Pass(12);
         return Numbers{100 * hero.Stats().GetCurrentHealthPointPercent() - 50};
     }},
    {2104,
     [](TrueNumbers& trial) {
         AttackableUnit& hero = trial.Tried();
         const double rub = 100 * hero.Stats().GetCurrentHealthPointPercent() - 50, before = Health(hero);
         GameplayHelper::TriggerTakeHealAction({.From = &hero, .Target = &hero, .Amount = 100});
         // The health gained on taking the power-up may lie anywhere from 10 to 20 percent, and
         // then the last two numbers are exactly 10 and 20. A gain of 5 would appear as 5 and 20,
         // one of 30 as 10 and 30, and both fail. The first number is what a heal of 100 brings
         // beyond 100, so 25 extra points mean 25 percent.
         return Numbers{Health(hero) - before - 100, std::min(rub, 10.0), std::max(rub, 20.0)};
     }},
    {2105, [](TrueNumbers& trial) { return Numbers{trial.Added(crit_rate), trial.Added(crit_dmg_rate)}; }},
    {2111,
     [](TrueNumbers& trial) {
         AttackableUnit& hero = trial.Tried();
         // In front of the three walls that the test has put in a row along z, so the shot can
         // show how many it passes through.
         hero.TeleportTo({-8, 0, 2});
         return Numbers{1.0 * trial.MostOfAShot(hero, &SpellProjectile::WallThroughTime)};
     }},
    {2112,
     [](TrueNumbers& trial) {
         // Wraps a measurement so that the hero is hit first. Gain applies it to the heroes
         // compared with as well, so whatever a hit does by itself doesn't count as a gain.
         const auto hurt = [&](auto value) {
             return [&trial, value](AttackableUnit& hero) {
                 trial.Hit(hero, 10);
                 return value(hero);
             };
         };
         // The window is shorter than usual because the boost is temporary: attacks made after its
         // end would pull the average down.
         const double rate = trial.Gain(hurt([&](AttackableUnit& hero) { return trial.Rate(hero, 3.8); }));
         const double pace = trial.Gain(hurt([&](AttackableUnit& hero) { return trial.Pace(hero); }));
         AttackableUnit& hero = trial.Tried();
         const float calm = hero.Stats().Total(move_spd);
         trial.Hit(hero, 10);
         return Numbers{rate, pace, trial.TimeUntil([&] { return hero.Stats().Total(move_spd) <= calm; })};
     }},
    {2113,
     [](TrueNumbers& trial) {
         const double attack = trial.StatOf(atk)(trial.Tried());
         double bang = 0;
         const double oneIn = trial.OneGrantIn(5, 2213, [&](AttackableUnit& target) {
             if (trial.DamageTo(target).empty()) return false;
             // Keeps the damage of the latest explosion; its share of the attack is the second
             // number. If none happened it stays 0 and fails.
             bang = trial.DamageTo(target).front();
             return true;
         });
         return Numbers{oneIn, 100 * bang / attack};
     }},
    {2114,
     [](TrueNumbers& trial) {
         constexpr int marinated = 2214;
         // First checks that a strike applies the buff, then measures the buff on a new dummy that
         // has not been struck, so the health lost comes from the buff alone.
         EXPECT_TRUE(trial.StrikeLeaves(marinated));
         AttackableUnit& hero = trial.Tried();
         AttackableUnit& fish = trial.Dummy();
         trial.Grant(marinated, &hero, fish);
         const float before = Health(fish);
         // Slightly over a second, so that damage due after one second is included at both frame
         // rates while that of the next second is not.
         trial.Pass(1.02);
         return Numbers{100 * (before - Health(fish)) / MaxHealth(fish)};
     }},
    {2115,
     [](TrueNumbers& trial) {
         return Numbers{trial.OneGrantIn(10, 2215, [](AttackableUnit& target) { return target.IsStunned(); })};
     }},
    {2121,
     [](TrueNumbers& trial) {
         AttackableUnit& hero = trial.Tried();
         trial.Cast(hero, firecracker);
         EXPECT_FALSE(hero.CanTakeDamage({}));
         return Numbers{trial.TimeUntil([&] { return hero.CanTakeDamage({}); })};
     }},
    {2122,
     [](TrueNumbers& trial) {
         const double attack = trial.Gain([&](AttackableUnit& hero) { return trial.StrikeDamage(hero); });
         AttackableUnit& hero = trial.Tried();
         GameplayHelper::TriggerBuffEventProcess({&hero, BuffEventType::NewLevel});
         trial.Pass(5);
         // This power-up costs health on a new level, so the result is how far the hero has
         // dropped below the starting 50 percent.
         return Numbers{attack, 50 - 100 * hero.Stats().GetCurrentHealthPointPercent()};
     }},
    {2131, DoesMore},
    {2132, DoesMore},
    {2133,
     [](TrueNumbers& trial) {
         trial.Tried();
         AttackableUnit& target = trial.Target({2, 0, 4.5f});
         const float pace = target.Stats().Total(move_spd);
         trial.TimeUntil([&] { return !trial.DamageTo(target).empty(); });
         // Read as soon as the first damage arrives, while the slowdown to 30 percent of the speed
         // is still in force.
         EXPECT_NEAR(target.Stats().Total(move_spd), 0.3f * pace, 0.1f);
         return Numbers{};
     }},
    {2134, [](TrueNumbers& trial) { return Numbers{1.0 * trial.Launched(3114)}; }},
    {2135, [](TrueNumbers& trial) { return Numbers{1.0 * trial.Launched(3115)}; }},
    {2136, [](TrueNumbers& trial) { return Numbers{1.0 * trial.Launched(3116)}; }},
    {2137,
     [](TrueNumbers& trial) {
         trial.Tried();
         std::set<const AttackableUnit*> hurt;
         // Five targets two apart, from z = 4 to 12. The second after the first hit lets the
         // effect travel on, and the first victim is subtracted at the end.
         for (int i = 0; i < 5; ++i) trial.Target({2, 0, 4 + 2 * i});
         trial.TimeUntil([&] { return !trial.hits.empty(); });
         trial.Pass(1);
         for (const DamageInfo& hit : trial.hits) hurt.insert(hit.TargetUnit.Get());
         return Numbers{hurt.size() - 1.0};
     }},
    {2138,
     [](TrueNumbers& trial) {
         trial.Tried();
         trial.Target({2, 0, 4.5f});
         trial.TimeUntil([&] { return !trial.hits.empty(); });
         trial.Pass(1);
         // Here hits are counted and not units, so several on the same target add up.
         return Numbers{1.0 * trial.hits.size()};
     }},
    {2139,
     [](TrueNumbers& trial) {
         const auto spark = [&](AttackableUnit&) {
             const AttackableUnit& target = trial.Target({2, 0, 4.5f});
             trial.TimeUntil([&] { return !trial.hits.empty(); });
             return trial.DamageTo(target).at(0);
         };
         // Compared with the parent itself and not with a bare hero as in Gain, since a hero
         // without a companion deals no damage while idle and at(0) would throw. First hits of 130
         // and 100 give 30.
         return Numbers{100 * (spark(trial.Tried()) / spark(trial.HeroWith(trial.ParentOfTried())) - 1)};
     }},
    {2140, [](TrueNumbers& trial) { return trial.EndsTheWeak(3, 0.4f); }},
    {2141,
     [](TrueNumbers& trial) {
         AttackableUnit& hero = trial.Tried();
         const double bare = trial.StatOf(atk)(trial.HeroWith(nothing));
         // Fetched again because measuring the bare attack has rebuilt the scene. From here on the
         // hero neither strikes nor is hit, so its attack can grow.
         AttackableUnit& calm = trial.Tried();
         (void)hero;
         const auto gain = [&] { return 100 * (trial.StatOf(atk)(calm) / bare - 1); };
         trial.TimeUntil([&] { return gain() > 1; });
         const double first = gain();
         // The second step is recognised halfway: after a first gain of 5, the wait ends above
         // 7.5. After 20 more seconds the growth should have reached its limit, and dividing that
         // by the first gain gives the number of steps. One hit then has to take it all away.
         const double pause = trial.TimeUntil([&] { return gain() > 1.5 * first; });
         trial.Pass(20);
         const double most = gain();
         trial.Hit(calm, 10);
         trial.Pass(0.1);
         EXPECT_LT(gain(), 1);
         return Numbers{first, pause, most / first};
     }},
};

/// Tries a perk on a hero of the lowest rarity.
struct PerkTrial {
    TrueNumbers& rig;
    int perk;

    /// The same hero without the perk.
    AttackableUnit& Bare() const {
        rig.health = 1;
        // The record belongs to the rig and not to the hero, so a perk written there by an earlier
        // Hero call has to be cleared before the hero is built.
        rig.heroRecord->nft_data = {};
        return rig.HeroWith(nothing);
    }
    // Builds the hero at full health, starts the perk, and only then lowers the health. The perk
    // hooks are called by hand afterwards so that they see the lowered value; both are called
    // because perks may respond to either.
    AttackableUnit& Hero(float health = 1) const {
        rig.health = 1;
        rig.heroRecord->nft_data = {.nft_rarity = static_cast<int>(TypeRarityNFT::S), .passive_skill_ids = {perk}};
        AttackableUnit& hero = rig.HeroWith(nothing);
        hero.CharacterNFTSpell->TriggerAtStartGame();
        hero.Stats().SetCurrentPercentHP(health);
        hero.CharacterNFTSpell->TriggerAtChangeHP();
        hero.CharacterNFTSpell->TriggerAtTakeDamage();
        return hero;
    }
    /// What a hero gains who has lost health, in percent of its own value: before what a run has added.
    double Gain(BaseStatDefinitions stat, float health) const {
        // Both sets of parts are copied out, so the first survives the rebuilding of the hero.
        // With an own value of 1000, a percent bonus of 0.2 and a flat bonus of 200 both count as
        // 20, however the perk is implemented.
        const StatModifier before = Bare().Stats().GetBaseStat(stat)->Parts();
        const StatModifier after = Hero(health).Stats().GetBaseStat(stat)->Parts();
        const float own = before.BaseValue + before.BaseBonus;
        return 100 * (after.PercentBaseBonus - before.PercentBaseBonus + (after.BaseBonus - before.BaseBonus) / own);
    }
    /// How many of a hundred strikes give a buff, and for how many seconds.
    Numbers Afflicts(double percent, int buffId) const {
        constexpr int strikes = 150;
        AttackableUnit& hero = Hero();
        const Ref<AttackableUnit> target[]{&rig.Target()};
        // Calls the perk's hooks directly without an attack, so 150 strikes take no simulated
        // time. Buffs are cleared first, so the one found comes from this strike, and an inactive
        // one counts as none.
        const auto strike = [&] {
            target[0]->CharacterBuff()->ClearAllBuffs();
            hero.CharacterNFTSpell->SetNormalAtkAdditionalData(target, 1);
            hero.CharacterNFTSpell->TriggerAtNormalAtk();
            const auto buff = target[0]->CharacterBuff()->GetBuffWithID(buffId);
            return buff && buff->IsActive ? buff : nullptr;
        };
        int worked = 0;
        for (int i = 0; i < strikes; ++i) worked += strike() != nullptr;
        // Strikes on until a fresh buff appears, to time it from its start. The shared pointer
        // keeps it readable after the target has dropped it.
        std::shared_ptr<Buff> buff;
        while (!buff) buff = strike();
        // OneIn works with one in so many, so the percentage is converted both ways: 20 percent is
        // one in 5, and 100 / 5 is 20 again.
        return {100 / TrueNumbers::OneIn(100 / percent, worked, strikes),
                rig.TimeUntil([&] { return !buff->IsActive; })};
    }
};

// Keyed by the row's ID. Constants in a result are conditions that the set-up already contains.
// Perk 7, for example, is tried with half the health lost, which is five steps of 10 percent, so
// the gain is divided by 5 and the 10 is returned as it stands.
const std::map<int, std::function<Numbers(const PerkTrial&)>> perkMeasures{
    {1,
     [](const PerkTrial& trial) {
         AttackableUnit& hero = trial.Hero(0.5f);
         const float before = Health(hero);
         const double damage = trial.rig.StrikeDamage(hero);
         return Numbers{100 * (Health(hero) - before) / damage};
     }},
    {2,
     [](const PerkTrial& trial) {
         const AttackableUnit& hero = trial.Hero(0.5f);
         const float before = Health(hero);
         // Stops at the first healing, so the health read afterwards contains a single portion and
         // the wait is the pause before it.
         const double pause = trial.rig.TimeUntil([&] { return Health(hero) > before; });
         return Numbers{100 * (Health(hero) - before) / MaxHealth(hero), pause};
     }},
    {3, [](const PerkTrial& trial) { return trial.Afflicts(20, 3100145); }},
    {4,
     [](const PerkTrial& trial) {
         const Numbers chill = trial.Afflicts(20, 3100143);
         // This text gives the chance as one in so many, so 20 percent is turned back into 5.
         return Numbers{100 / chill[0], chill[1]};
     }},
    {5,
     [](const PerkTrial& trial) {
         const Numbers burn = trial.Afflicts(30, 3100146);
         // This text gives the chance as so many in 10, so 30 percent becomes 3 and 10.
         return Numbers{burn[0] / 10, 10, burn[1]};
     }},
    {6, [](const PerkTrial& trial) { return trial.Afflicts(18, 3100147); }},
    {7, [](const PerkTrial& trial) { return Numbers{trial.Gain(atk, 0.5f) / 5, 10}; }},
    {8,
     [](const PerkTrial& trial) {
         constexpr int stunned = 1001;
         const auto stunOf = [&](AttackableUnit& hero) {
             trial.rig.Grant(stunned, nullptr, hero);
             return trial.rig.TimeUntil([&] { return !hero.IsStunned(); });
         };
         const double tough = stunOf(trial.Hero());
         // Compares how long the same stun lasts: 1.6 seconds against 2 would give 20.
         return Numbers{100 * (1 - tough / stunOf(trial.Bare()))};
     }},
    {9,
     [](const PerkTrial& trial) {
         const double calm = trial.rig.Rate(trial.Bare()), hurt = trial.rig.Rate(trial.Hero(0.2f));
         // At a fifth of the health, 80 percent is lost, which is 16 steps of 5. A rate 32 percent
         // higher would be 2 for each step.
         return Numbers{100 * (hurt / calm - 1) / 16, 5};
     }},
    {10,
     [](const PerkTrial& trial) {
         // Checks the edge: nothing at 31 percent health, the full bonus at 30.
         EXPECT_NEAR(trial.Gain(move_spd, 0.31f), 0, 0.1);
         return Numbers{trial.Gain(move_spd, 0.3f), 30};
     }},
    {11, [](const PerkTrial& trial) { return Numbers{trial.Gain(crit_dmg_rate, 0.5f) / 10, 5}; }},
    {12, [](const PerkTrial& trial) { return Numbers{trial.Gain(atk, 0.3f), 30}; }},
    {13, [](const PerkTrial& trial) { return Numbers{100.0 * trial.Hero(0.3f).Stats().Total(crit_rate), 30}; }},
    {14,
     [](const PerkTrial& trial) {
         const AttackableUnit& hero = trial.Hero();
         const double dodge = 100 * hero.Stats().Total(evade_rate);
         // The dodge has to last at 29 seconds and be gone at 30.2, which brackets the returned
         // 30. Nothing but a timer is watched, so coarse steps of 0.1 are enough.
         trial.rig.Run(29, 0.1);
         EXPECT_GT(hero.Stats().Total(evade_rate), 0);
         trial.rig.Run(1.2, 0.1);
         EXPECT_EQ(hero.Stats().Total(evade_rate), 0);
         return Numbers{dodge, 30};
     }},
    {15,
     [](const PerkTrial& trial) {
         constexpr int blows = 100;
         AttackableUnit& hero = trial.Hero();
         AttackableUnit& attacker = trial.rig.Target();
         for (int i = 0; i < blows; ++i) {
             trial.rig.Hit(hero, 10, &attacker);
             trial.rig.Pass(0.1);
         }
         const std::vector<float> returned = trial.rig.DamageTo(attacker);
         // For one in 4 and 100 blows, 13 to 37 returns pass as chance. Each blow deals 10, so a
         // returned 5 is half of it, and 10 * 5 gives 50 percent.
         return Numbers{100 / TrueNumbers::OneIn(4, static_cast<int>(returned.size()), blows), 10 * returned.at(0)};
     }},
};

} // namespace

// The walls serve the bouncing and the piercing shots. They stand at x = 12 and x = -8, away from
// the usual line at x = 2, so they don't disturb the other measures. A row without an entry in the
// table ends the test, so a new power-up needs a measure along with its text.
TEST_F(TrueNumbers, OfEveryPowerUpHoldWithAGunAndABladeAtEveryFrameRate) {
    Wall({12, 0, 7.5f}, {4, 2, 1});
    Wall({12, 0, 13}, {4, 2, 1});
    for (float z : {4.f, 6.f, 8.f}) Wall({-8, 0, z}, {4, 2, 0.5f});
    for (const DungeonBuffConfig* row : ContentManager::Instance()->Storage.DungeonBuffConfigs.Rows().Copy()) {
        const auto measure = measures.find(row->BuffID);
        ASSERT_TRUE(measure != measures.end()) << "nothing here measures what " << row->Name << " promises";
        powerUp = row->BuffID;
        ExpectPromised(row->Name, row->Description, row->TargetHeroAttackType, [&] { return measure->second(*this); });
    }
    EXPECT_EQ(Mistakes(), "");
}

TEST_F(TrueNumbers, OfEveryPerkHold) {
    for (const NFTSpellPassiveData* row : ContentManager::Instance()->Storage.NftSpellPassiveDatas.Rows().Copy()) {
        const auto measure = perkMeasures.find(row->ID);
        ASSERT_TRUE(measure != perkMeasures.end()) << "nothing here measures what " << row->Name << " promises";
        // The text has to be the one for the rarity that PerkTrial::Hero writes into the record,
        // or the numbers would belong to different heroes.
        ExpectPromised(row->Name, row->GetFinalDesc(TypeRarityNFT::S), AttackType::None,
                       [&] { return measure->second({*this, row->ID}); });
    }
    EXPECT_EQ(Mistakes(), "");
}

TEST_F(TrueNumbers, OfEveryWeaponHold) {
    for (const EquipmentData* row : ContentManager::Instance()->Storage.EquipmentDataDatas.Rows().Copy()) {
        // Weapons whose text has no numbers promise nothing that could be measured here.
        if (row->EquipmentType != EquipmentType::Weapon || NumbersIn(row->Description).empty()) continue;
        ExpectPromised(row->Name, row->Description, row->AttackType, [&] {
            AttackableUnit& hero = HeroWith(nothing);
            Equip(hero, row->ID);
            Target();
            const HitStack& stack = hero.NormalAttackSpell->HitStack;
            double hitsBefore = 0; // the special blow
            // Strikes until the stack is full, which means that the next blow is the special one.
            // The limit of 50 ends the loop for a weapon whose stack doesn't fill, and its count
            // then fails the comparison.
            for (; !stack.IsMaxStack() && hitsBefore < 50; ++hitsBefore) Strike(hero, 0.9);
            // A text starting with "Every" counts the special blow itself, others count the blows
            // before it. A stack full after three strikes thus gives 4 or 3.
            Numbers measured{row->Description.starts_with("Every") ? hitsBefore + 1 : hitsBefore};
            // The needle finishes as well, but keeps the share to itself.
            const bool tellsShare = NumbersIn(row->Description).size() > 1;
            if (tellsShare) measured.push_back(100 * stack.GetLastHitData()->percentLastHit);
            return measured;
        });
    }
    EXPECT_EQ(Mistakes(), "");
}

TEST_F(TrueNumbers, WhoDodgesAMonstersAttackIsNeitherHurtNorLeftWithItsBuff) {
    constexpr int wisp = 501004, coldSparks = 5014, chilled = 1003;
    AttackableUnit& hero = HeroWith(nothing);
    // With a dodge chance of 0.6, 30 attacks should be dodged 18 times. The standard deviation is
    // sqrt(30 * 0.6 * 0.4), about 2.7, so the tolerance of 8 at the end is about three of them.
    hero.Stats().GetBaseStat(evade_rate)->SetBaseValue(0.6f);
    AttackableUnit& monster = *Monster(wisp, {2, 0, 5});
    int dodged = 0;
    for (int attack = 0; attack < 30; ++attack) {
        hits.clear();
        // A chill left by the previous attack would otherwise look like one from a dodged attack.
        hero.CharacterBuff()->ClearAllBuffs();
        Spell& sparks = *Cast(monster, coldSparks, {0, 0, -1}, &hero);
        TimeUntil([&] { return sparks.State == SpellState::Ready; });
        // A dodged attack is recorded too, marked as missed, so an empty list means that the
        // attack didn't reach the hero and the round would prove nothing.
        ASSERT_FALSE(hits.empty());
        const bool isHurt = std::ranges::any_of(hits, [](const DamageInfo& hit) { return !hit.IsMissed; });
        // Holds in both directions: a hit has to leave the buff, and a dodge must not. One hit
        // that isn't missed is enough to count the attack as hurting.
        EXPECT_EQ(hero.CharacterBuff()->GetBuffWithID(chilled) != nullptr, isHurt);
        dodged += !isHurt;
    }
    EXPECT_NEAR(dodged, 18, 8);
}
