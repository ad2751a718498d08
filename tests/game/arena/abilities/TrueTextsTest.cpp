// What players read of the arena's weapons, skills and buffs is what these do: every number is measured, or compared
// with its row.
#include "engine/assets/Assets.h"
#include "game/arena/abilities/weapons/WeaponRecords.h"
#include "game/arena/entities/components/CharacterAttributeController.h"
#include "game/arena/entities/content/BuffRecord.h"
#include "tests/game/arena/abilities/HeroSkillTest.h"
#include "tests/game/content/NumbersIn.h"

using namespace arena;

namespace {

// Measures are compared with texts here. A number comes either from a hero acting in the rig or
// from the row that the code reads, and ExpectTrue sets it against the numbers found in the row's
// description.
class ArenaTexts : public HeroSkillTest {
protected:
    using Stat = CharacterStatType;

    // Searches the character rows for the one that lists the skill, writes the skill's place in
    // that list to slot and puts a new hero of that character into the rig. A skill listed second
    // gives slot 1. Calling it again adds another hero.
    ArenaHero& OwnerOf(std::string_view skill, int& slot) {
        for (const auto& row : engine::Assets::LoadFolder<ScriptableBaseCharacterData>(records::character.folder)) {
            const auto found = std::ranges::find(row->activeSpellIDs, skill);
            if (found == row->activeSpellIDs.end()) continue;
            slot = static_cast<int>(found - row->activeSpellIDs.begin());
            return rig.Hero({.id = row->ID(), .weapon = "201001"});
        }
        throw std::logic_error("nobody has this skill");
    }
    /// Seconds for which the skill raises one of its owner's stats.
    double SecondsWithMore(std::string_view skill, Stat stat) {
        int slot = 0;
        ArenaHero& hero = OwnerOf(skill, slot);
        const float reload = hero.Stats().GetStatTotal(Stat::Reload_Speed), before = hero.Stats().GetStatTotal(stat);
        hero.CastSpell(slot, {});
        // The clock for the result starts only once the stat has risen, so the time spent casting
        // is not counted as part of the effect.
        rig.Until([&] { return hero.Stats().GetStatTotal(stat) > before; });
        EXPECT_EQ(hero.Stats().GetStatTotal(Stat::Reload_Speed), reload) << "no text speaks of reloading";
        // Until answers in milliseconds: a stat that is back at its old value after 3000 gives 3.
        return rig.Until([&] { return hero.Stats().GetStatTotal(stat) <= before; }) / 1000.0;
    }
    /// What a buff adds to a stat, in percent.
    double GainFrom(const char* buff, Stat stat) {
        ArenaHero& hero = rig.Hero({.id = "101001", .weapon = "201001"});
        const float before = hero.Stats().GetStatTotal(stat);
        rig.Buff(hero, buff);
        // A stat that goes from 100 to 120 gives 20. No frame runs in between, so only what the
        // buff adds at once is seen.
        return 100 * (hero.Stats().GetStatTotal(stat) / before - 1);
    }
    template <class Row>
    static const Row& RowOf(const char* id) {
        // The id has to name a row of this type, since the result is dereferenced unchecked.
        return *AContentProvider::Instance()->GetSpellData<Row>(id);
    }
    template <class Record, class Measures>
    void ExpectTrue(const RecordKind& kind, const Measures& measures) {
        for (const auto& row : engine::Assets::LoadFolder<Record>(kind.folder)) {
            const Numbers promised = NumbersIn(row->description);
            // A text without numbers promises nothing that could be measured.
            if (promised.empty()) continue;
            SCOPED_TRACE(fmt::format("{}: \"{}\"", row->ID(), row->description));
            const auto measure = measures.find(row->ID());
            // A failed ASSERT leaves the function, so the rows after it are not looked at. Whoever
            // writes a number into a text has to add a measure for its id.
            ASSERT_TRUE(measure != measures.end()) << "nothing here measures this";
            const Numbers measured = measure->second();
            // Numbers are matched by position, so a measure must return them in the order in which
            // the text names them.
            ASSERT_EQ(measured.size(), promised.size());
            // The tolerance is 5 percent of the promise: 20 accepts 19 to 21.
            for (std::size_t i = 0; i < promised.size(); ++i) EXPECT_NEAR(measured[i], promised[i], 0.05 * promised[i]);
        }
    }
};

using Measures = std::map<std::string, std::function<Numbers()>>;

TEST_F(ArenaTexts, OfWeaponsAndSkillsHold) {
    // Gives the bullets of one launch and the launches in a full magazine. The factor 1.0 keeps
    // the fraction: 6 bullets at a cost of 4 are 1.5, not 1. The entries below pick the one their
    // text mentions.
    const auto loadOf = [](const char* id) {
        const auto& gun = RowOf<ScriptableRangeAttackSpell>(id);
        return Numbers{1.0 * gun.bulletPerLaunch, 1.0 * gun.maxBulletCount / gun.bulletCost};
    };
    // The functions run only when ExpectTrue meets a row with their id, so the heroes they need
    // are not created up front.
    const Measures measures{
        {"matchlock_attack", [&] { return Numbers{loadOf("matchlock_attack")[1]}; }},
        {"blunderbuss_attack", [&] { return loadOf("blunderbuss_attack"); }},
        {"repeater_attack", [&] { return Numbers{loadOf("repeater_attack")[0]}; }},
        {"wand_attack", [&] { return Numbers{loadOf("wand_attack")[1]}; }},
        {"cane_attack",
         [] { return Numbers{RowOf<ScriptableFrozenNeedleAttackSpell>("cane_attack").effectCooldown / 1000.0}; }},
        {"mallet_attack",
         [] { return Numbers{RowOf<ScriptableStaggerStrikeAttackSpellData>("mallet_attack").numberOfHit + 1.0}; }},
        {"nettle_attack",
         [] { return Numbers{RowOf<ScriptablePoisonDaggerAttackSpellData>("nettle_attack").effectCooldown / 1000.0}; }},
        {"needle_attack",
         [] { return Numbers{1.0 * RowOf<ScriptableNftNeedleAttackSpell>("needle_attack").maxStacks}; }},
        {"baton_attack",
         [] {
             // The text counts one more than the row's maxStacks, and names the healing second.
             const auto& baton = RowOf<ScriptableNftBatonAttackSpell>("baton_attack");
             return Numbers{baton.maxStacks + 1.0, baton.healPercent};
         }},
        {"knife_attack", [] { return Numbers{1.0 * RowOf<ScriptableNftDaggerAttackSpell>("knife_attack").maxStacks}; }},
        {"pistol_attack",
         [] { return Numbers{1.0 * RowOf<ScriptableNftPistolAttackSpell>("pistol_attack").maxStacks}; }},
        {"popcorn_attack",
         [] { return Numbers{1.0 * RowOf<ScriptableNftUziAttackSpell>("popcorn_attack").maxStacks}; }},

        {"arthur_skill_1",
         [&] {
             int slot = 0;
             ArenaHero& arthur = OwnerOf("arthur_skill_1", slot);
             AArenaSpell &shot = SkillOf(arthur, slot), &blink = SkillOf(arthur, 2);
             rig.Hit(rig.Hero({0, 0, 7}), 999);
             int restOfBlink = 0;
             // Keeps the latest rest reported, which after the hit is the shortened one.
             blink.onSpellCooldownSet.Add(&rig, [&](int left) { restOfBlink = left; });
             arthur.AimSpell(slot, ahead);
             arthur.CastSpell(slot, ahead);
             UntilState(shot, BaseSpellState::Cooldown);
             blink.ChangeState(BaseSpellState::Cooldown); // the shot is still on its way
             // The full cooldown less the time it really took: 8000 that end after 6000 have saved
             // 2000.
             const double saved = shot.GetCooldown() - UntilState(shot, BaseSpellState::Idle);
             // The callback writes to a local of this function, so it has to go before the
             // function returns.
             blink.onSpellCooldownSet.RemoveAllOf(&rig);
             return Numbers{saved / 1000, (blink.GetCooldown() - restOfBlink) / 1000.0};
         }},
        {"buck_skill_1", [&] { return Numbers{SecondsWithMore("buck_skill_1", Stat::ATK)}; }},
        {"buck_skill_3",
         [&] {
             int slot = 0;
             OwnerOf("buck_skill_3", slot).CastSpell(slot, ahead);
             // Counted in the first frame that has projectiles, before any of them can hit
             // something or run out.
             rig.Until([&] { return !rig.Projectiles().empty(); });
             return Numbers{1.0 * rig.Projectiles().size()};
         }},
        {"bufeno_skill_2", [&] { return Numbers{SecondsWithMore("bufeno_skill_2", Stat::DEF)}; }},
        {"firefox_skill_2", [&] { return Numbers{SecondsWithMore("firefox_skill_2", Stat::AtkSpeed)}; }},
        {"luna_skill_1", [&] { return Numbers{1 + GainFrom("haste_buff", Stat::AtkSpeed) / 100}; }},
        {"ly_skill_2",
         [&] {
             int slot = 0;
             ArenaHero& ly = OwnerOf("ly_skill_2", slot);
             const auto shield = [&] { return ly.Attributes().CurrentVirtualHP(); };
             ly.CastSpell(slot, {});
             rig.Until([&] { return shield() > 0; });
             // Taken as soon as the shield is there, as a percentage of the maximum health; the
             // next line waits until it is gone.
             const double share = 100 * shield() / ly.GetMaxHp();
             return Numbers{rig.Until([&] { return shield() == 0; }) / 1000.0, share};
         }},
        {"ly_skill_3", [&] { return Numbers{SecondsWithMore("ly_skill_3", Stat::ATK)}; }},
    };
    ExpectTrue<ScriptableBaseSpellData>(records::spell, measures);
}

TEST_F(ArenaTexts, OfBuffsHold) {
    // The haste text names a factor, so a gain of 100 percent is turned into 2. The two entries
    // after it give the percentage itself.
    const Measures measures{
        {"regen_passive_buff",
         [&] {
             ArenaHero& hero = rig.Hero({.regenerates = true});
             // Hitting just before a whole second keeps the wait for the next heal out of the
             // result: with a rest of 3 seconds, a hit at 0.92 is healed at 4, which is 3.08 and
             // within the tolerance.
             rig.Run(0.92); // its heals come at whole seconds
             rig.Hit(hero, 500);
             return Numbers{rig.Until([&] { return rig.Lost(hero) < 500; }) / 1000.0};
         }},
        {"heal_buff",
         [&] {
             ArenaHero& hero = rig.Hero();
             // Without a wound the heal would have nothing to restore. If 300 of the 500 are still
             // lost afterwards, 200 were healed.
             rig.Hit(hero, 500);
             rig.Buff(hero, "heal_buff");
             return Numbers{100 * (500 - rig.Lost(hero)) / hero.GetMaxHp()};
         }},
        {"haste_buff", [&] { return Numbers{1 + GainFrom("haste_buff", Stat::AtkSpeed) / 100}; }},
        {"quick_fuse_buff", [&] { return Numbers{GainFrom("quick_fuse_buff", Stat::AtkSpeed)}; }},
        {"antlers_first_buff", [&] { return Numbers{GainFrom("antlers_first_buff", Stat::ATK)}; }},
    };
    ExpectTrue<ScriptableBaseBuffData>(records::buff, measures);
}

} // namespace
