// Every skill, weapon and passive that ships is used to its end, and cut short by a stun or by death at several
// moments. All run at once on one server, each around a dummy of its own. New content joins by itself.
#include "engine/assets/Assets.h"
#include "engine/core/Rotation.h"
#include "engine/core/Scenes.h"
#include "engine/physics/Layers.h"
#include "game/arena/abilities/framework/ArenaSpell.h"
#include "game/arena/entities/buffs/ArenaBuff.h"
#include "game/arena/entities/components/CharacterAttributeController.h"
#include "game/arena/entities/content/BuffRecord.h"
#include "tests/game/arena/ArenaRig.h"

#include <gtest/gtest.h>
#include <set>

using namespace arena;

namespace {

enum class Mishap { None, Stun, Death };
enum class Moment { BeforeTrigger, AfterTrigger, AfterCast };

// What befalls one caster, and when. Without a mishap the moment has no effect.
struct Fate {
    const char* name;
    Mishap mishap = Mishap::None;
    Moment moment{};
};

// Each scene has one caster for every row, so a new row also narrows the ring: seven rows stand
// about 51 degrees apart.
constexpr Fate fates[] = {{"used to its end"},
                          {"stunned before its trigger", Mishap::Stun, Moment::BeforeTrigger},
                          {"killed before its trigger", Mishap::Death, Moment::BeforeTrigger},
                          {"stunned after its trigger", Mishap::Stun, Moment::AfterTrigger},
                          {"killed after its trigger", Mishap::Death, Moment::AfterTrigger},
                          {"stunned after its cast", Mishap::Stun, Moment::AfterCast},
                          {"killed after its cast", Mishap::Death, Moment::AfterCast}};

template <class Record>
std::vector<engine::Ref<Record>> Shipped(const RecordKind& kind) {
    auto found = engine::Assets::LoadFolder<Record>(kind.folder);
    // These two are the tests' own records, not content to be walked through.
    std::erase_if(found, [](const auto& record) { return record->ID() == "dummy" || record->ID() == "bare_hands"; });
    return found;
}

/// Stats, statuses, shield and layer, by name.
std::map<std::string, float> ConditionOf(const ArenaHero& hero) {
    // One flat map of floats lets Leftovers compare everything in a single loop and name what
    // differs.
    std::map<std::string, float> condition{{"shield", hero.Attributes().CurrentVirtualHP()},
                                           {"layer", static_cast<float>(hero.GetObject().Layer())}};
    for (const auto& [stat, total] : hero.Stats().CreateStatSyncData().syncValue)
        condition[std::string(engine::EnumName(static_cast<CharacterStatType>(stat)))] = total;
    for (const auto& [status, value] : hero.Statuses().CreateStatusSyncData().syncValue)
        condition[std::string(engine::EnumName(static_cast<CharacterStatusType>(status)))] = value;
    return condition;
}

/// Those of the current app, as "target's id: buff x stacks".
std::multiset<std::string> AllBuffs() {
    // A multiset, so that two equal buffs on one target count twice, while the order in which an
    // app finds them does not matter. Server and client can then be compared directly.
    std::multiset<std::string> all;
    for (const ArenaBuff* buff : engine::FindAll<ArenaBuff>(true)) {
        if (buff->Target() && buff->BuffData())
            all.insert(fmt::format("{}: {} x {}", buff->Target()->ID(), buff->BuffData()->ID(), buff->StackCount()));
    }
    return all;
}

// AddScene places the fighters, and Walk must come after the last of them: it starts every ability
// in the same frame, lets the mishaps strike, waits until nothing is left over, and compares the
// clients with the server.
class AbilityWalk : public testing::Test {
protected:
    // Lies outside the indexes of active skills, which start at 0.
    static constexpr int normalAttack = -1;

    /// A dummy, and around it one caster for each fate. `outfit` says who the next caster is.
    void AddScene(int slot, const std::function<ArenaRig::HeroOptions()>& outfit) {
        constexpr int columns = 7;
        constexpr float spacing = 32, ringRadius = 1.7f;
        const int scene = scenes++;
        ASSERT_LT(scene, columns * columns) << "poses reach no further than 128 units";
        // Fills a grid of 7 by 7 around the origin: scene 0 stands at (-96, 0, -96), scene 10 at
        // (0, 0, -64) and scene 48 at (96, 0, 96). The spacing keeps the scenes apart.
        const glm::vec3 center = glm::vec3(scene % columns - 3, 0, scene / columns - 3) * spacing;
        CharacterBaseStatData sturdy = AContentProvider::Instance()->GetCharacterData("dummy")->baseStatData;
        // Changes a copy of the stats. The dummy has to outlast seven casters.
        sturdy.HP = CharacterStatConst::HP_MAX;
        ArenaHero& dummy = rig.Hero({.at = center, .stats = sturdy});
        // The casters share the other team, so the dummy is their enemy and their neighbours are
        // not.
        dummy.SetTeam(ArenaTeam::TeamB);

        float yaw = 0;
        for (const Fate& fate : fates) {
            // Asked once for each fate, so an outfit that takes turns can give one scene several
            // heroes.
            ArenaRig::HeroOptions options = outfit();
            options.yaw = yaw += 360.0f / std::size(fates);
            // Stepping back from the center against the view direction leaves the caster facing
            // the dummy, 1.7 units away.
            options.at = center - engine::Rotation::DirectionOf(yaw) * ringRadius;
            options.regenerates = true;
            ArenaHero& hero = rig.Hero(options);
            hero.SetTeam(ArenaTeam::TeamA);
            AArenaSpell* spell = slot == normalAttack ? hero.GetNormalAttackSpell() : hero.GetActiveSpellByIndex(slot);
            ASSERT_TRUE(spell) << options.id << " with " << options.weapon;
            fighters.push_back({.name = fmt::format("{} of {} {}, {}", spell->SpellData()->ID(), options.id,
                                                    fmt::join(options.passives, " "), fate.name),
                                .hero = &hero,
                                .spell = spell,
                                .slot = slot,
                                .fate = fate});
        }
        // Without a spell, Begin only notes its condition and Step passes it over, but it is still
        // checked for leftovers and mirrored state.
        fighters.push_back({.name = "the dummy of " + fighters.back().name, .hero = &dummy});
    }

    /// Attacks are held for `busyTime` seconds; a skill's stick is held and let go again within it.
    void Walk(double busyTime) {
        std::vector clients{&rig.Join(), &rig.Join()};
        for (Fighter& fighter : fighters) Begin(fighter);
        const auto awaitsMishap = [](const Fighter& fighter) { return fighter.fate.mishap != Mishap::None; };
        // Goes on past the busy time until every mishap has struck, as a long cast may put its
        // last moment later. Step clears each one, which ends the loop.
        for (int frame = 1; frame <= busyTime * 60 || std::ranges::any_of(fighters, awaitsMishap); ++frame) {
            rig.Frame();
            // Milliseconds since the start, rounded down: frame 42 gives 700.
            for (Fighter& fighter : fighters) Step(fighter, frame * 1000 / 60);
        }
        for (Fighter& fighter : fighters) fighter.hero->SetStopAttacking();
        // Joins after the action, so it has to learn the state that the first two watched come
        // about.
        clients.push_back(&rig.Join());

        constexpr int patience = 12; // seconds
        // Each round is half a second, so 24 rounds make up the 12 seconds. It stops as soon as
        // nothing is left.
        for (int waited = 0; waited < 2 * patience && !Leftovers().empty(); ++waited) {
            for (Fighter& fighter : fighters) {
                // Undoes the wound from Begin, so that passives which low health keeps awake can
                // end. The dead stay dead.
                if (fighter.spell && !fighter.hero->IsDead()) rig.Heal(*fighter.hero, fighter.hero->GetMaxHp());
            }
            rig.Run(0.5);
        }
        // Compared with an empty text instead of a flag, so that a failure lists everything that
        // remains.
        EXPECT_EQ(Leftovers(), "");
        rig.Settle();
        for (ArenaRig::Client* client : clients) ExpectMirrored(*client);
        EXPECT_EQ(rig.Mistakes(), "");
    }

    ArenaRig rig;

private:
    struct Fighter {
        std::string name;
        ArenaHero* hero = nullptr;
        AArenaSpell* spell = nullptr; // none for a dummy
        int slot = 0;
        Fate fate{};
        std::map<std::string, float> atRest;
        bool isReleased = false;
    };

    // All values are taken as milliseconds, like the time in Step. A trigger at 300 and a duration
    // of 800 give 150 before the trigger, 340 after it, and 950 after the cast.
    static int TimeOf(Moment moment, const ScriptableBaseSpellData& spell) {
        if (moment == Moment::BeforeTrigger) return spell.castTriggerFrame / 2;
        return moment == Moment::AfterTrigger ? spell.castTriggerFrame + 40 : spell.castDuration + 150;
    }

    void Begin(Fighter& fighter) {
        ArenaHero& hero = *fighter.hero;
        // Taken before the wound and the cast, so that whatever these bring about counts as a
        // change.
        fighter.atRest = ConditionOf(hero);
        if (!fighter.spell) return;
        rig.Hit(hero, hero.GetMaxHp() * 0.8f); // wakes the passives that wait for wounds

        const int idle = fighter.spell->CurrentState();
        if (fighter.slot == normalAttack) {
            hero.SetAttacking(hero.FaceDirection());
            hero.Attack(hero.FaceDirection());
        } else {
            hero.AimSpell(fighter.slot, hero.FaceDirection());
            // Some spells are already being cast once aimed. The others are cast here with the
            // stick only slightly tilted; Step makes the full cast later.
            if (!hero.CastingSpell()) hero.CastSpell(fighter.slot, hero.FaceDirection() * 0.3f);
        }
        // Catches an ability that never begins, which would otherwise pass as one that ended
        // without a trace.
        EXPECT_NE(fighter.spell->CurrentState(), idle) << fighter.name << " does not start";
    }

    void Step(Fighter& fighter, int time) {
        constexpr int releaseTime = 700;
        if (!fighter.spell) return;
        ArenaHero& hero = *fighter.hero;
        // The exchange stands last, so it runs only when the time has come and lets the cast
        // through once. A hero that was stunned or killed earlier gets the call as well.
        if (fighter.slot != normalAttack && time >= releaseTime && !std::exchange(fighter.isReleased, true))
            hero.CastSpell(fighter.slot, hero.FaceDirection()); // fires what is aimed, and recasts what may be

        if (time < TimeOf(fighter.fate.moment, *fighter.spell->SpellData())) return;
        // Cleared as it is read, so it strikes once and Walk can see that it is over.
        const Mishap mishap = std::exchange(fighter.fate.mishap, Mishap::None);
        if (mishap == Mishap::Stun) rig.Buff(hero, "stun_buff");
        // The largest HP value as damage, without an attacker.
        if (mishap == Mishap::Death) hero.TakeDamage(nullptr, CharacterStatConst::HP_MAX, false);
    }

    /// The dead keep their locks and modifiers, since their spells and buffs stand still.
    std::string Leftovers() const {
        std::string left;
        for (const Fighter& fighter : fighters) {
            if (fighter.hero->IsDead()) continue;
            if (fighter.hero->CastingSpell()) left += fighter.name + " is still being cast\n";
            for (const auto& [what, value] : ConditionOf(*fighter.hero)) {
                // Throws if a stat or status appears that was not listed at rest.
                const float before = fighter.atRest.at(what);
                // Written as a negation so that NaN, for which every comparison is false, is
                // reported too.
                if (!(std::abs(value - before) < 0.001f))
                    left += fmt::format("{}: {} was {} and is {}\n", fighter.name, what, before, value);
            }
        }
        for (const ArenaBuff* buff : engine::FindAll<ArenaBuff>(true)) {
            // The regeneration buff is exempt, since the casters are meant to regenerate all
            // along.
            if (!buff->TargetCharacter()->IsDead() && buff->BuffData()->ID() != Const::ARENA_REGEN_BUFF_ID)
                left += buff->BuffData()->ID() + " goes on\n";
        }
        // The dummy stands out of the reach of traps, which wait for as long as their owners live.
        for (const ArenaProjectile* projectile : engine::FindAll<ArenaProjectile>(true)) {
            // Finds the owner by place: neighbours on the ring are about 1.5 units apart, so 0.1
            // can match only one of them. A trap whose planter is dead counts as left over.
            const auto isPlanter = [&](const Fighter& fighter) {
                return !fighter.hero->IsDead() &&
                       glm::distance(fighter.hero->Position(), projectile->Position()) < 0.1f;
            };
            if (dynamic_cast<const ArthurTrap*>(projectile) && std::ranges::any_of(fighters, isPlanter)) continue;
            left += projectile->ProjectileData()->ID() + " is still there\n";
        }
        return left;
    }

    // Reads the same getters on the client's copy of each hero. Health and flags must match
    // exactly; only the position has a tolerance.
    void ExpectMirrored(ArenaRig::Client& client) {
        for (const Fighter& fighter : fighters) {
            const ArenaHero& hero = *fighter.hero;
            EXPECT_EQ(client.On(hero, &ArenaHero::GetCurrentHp), hero.GetCurrentHp()) << fighter.name;
            EXPECT_EQ(client.On(hero, &ArenaHero::IsDead), hero.IsDead()) << fighter.name;
            EXPECT_EQ(client.On(hero, &ArenaHero::CanMove), hero.CanMove()) << fighter.name;
            EXPECT_LT(glm::distance(client.On(hero, &ArenaHero::Position), hero.Position()), 0.02f) << fighter.name;
        }
        EXPECT_EQ(client.On(AllBuffs), AllBuffs());
        // Projectiles are compared by number alone.
        const auto projectiles = [] { return engine::FindAll<ArenaProjectile>(true).size(); };
        EXPECT_EQ(client.On(projectiles), projectiles());
    }

    std::vector<Fighter> fighters;
    int scenes = 0;
};

TEST_F(AbilityWalk, EverySkillEndsCleanlyOnServerAndClients) {
    // Keyed by skill and slot, so heroes that share a skill in the same slot share one scene
    // instead of repeating it.
    std::map<std::pair<std::string, int>, std::vector<std::string>> heroesBySkill;
    for (const auto& hero : Shipped<ScriptableBaseCharacterData>(records::character)) {
        for (int slot = 0; slot < std::ssize(hero->activeSpellIDs); ++slot)
            heroesBySkill[{hero->activeSpellIDs[slot], slot}].push_back(hero->ID());
    }
    ASSERT_FALSE(heroesBySkill.empty());

    for (const auto& entry : heroesBySkill) {
        const auto& skill = entry.first;
        const auto& heroes = entry.second;
        AddScene(skill.second, [&, turn = std::size_t{0}]() mutable {
            // The turn lives in the closure and starts anew with each scene: two heroes A and B
            // fill the seven fates as A, B, A, B, A, B, A.
            return ArenaRig::HeroOptions{.id = heroes[turn++ % heroes.size()]};
        });
    }
    // One second is 60 frames, enough for the release at 700 ms.
    Walk(1);
}

TEST_F(AbilityWalk, EveryWeaponAndPassiveEndsCleanlyOnServerAndClients) {
    std::vector<std::string> heroes;
    std::map<std::string, std::string> heroByOwnAttack;
    for (const auto& hero : Shipped<ScriptableBaseCharacterData>(records::character)) {
        heroes.push_back(hero->ID());
        // Of several heroes with the same attack the last one stays, so each attack is walked
        // once.
        heroByOwnAttack[hero->normalAttackSpellID] = hero->ID();
    }
    const auto weapons = Shipped<ScriptableBaseEquipmentData>(records::equipment);
    const auto passives = Shipped<BaseNftHeroPassiveData>(records::spell);
    ASSERT_FALSE(heroes.empty() || weapons.empty());

    // Heroes and passives take turns, so that each meets many weapons and fates.
    std::size_t turn = 0;
    const auto outfit = [&](const std::string& hero, const std::string& weapon) {
        // The turn is shared by all scenes of this test. Passive levels run from 0 to 4 and start
        // over.
        ArenaRig::HeroOptions options{.id = hero, .weapon = weapon, .passiveLevel = static_cast<int>(turn % 5)};
        // Guards the modulo against an empty list; the assertion above demands only heroes and
        // weapons.
        if (!passives.empty()) options.passives = {passives[turn % passives.size()]->ID()};
        ++turn;
        return options;
    };
    // The added quotient shifts the heroes by one after each full round. With seven heroes and
    // seven fates, a plain modulo would give each hero the same fate with every weapon; here turn
    // 7 takes hero 1 instead of hero 0.
    for (const auto& weapon : weapons)
        AddScene(normalAttack,
                 [&] { return outfit(heroes[(turn + turn / heroes.size()) % heroes.size()], weapon->ID()); });
    // Bare hands leave the hero its own attack, which the weapons above replace.
    for (const auto& own : heroByOwnAttack) AddScene(normalAttack, [&] { return outfit(own.second, "bare_hands"); });
    Walk(3.5);
}

} // namespace
