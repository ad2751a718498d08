/*
 * Each scripted skill found in the game content is cast in a small battle, disturbed by one kind
 * of mishap, and then watched until it has settled. ShippedSkills pairs every such spell with a
 * caster, and SkillTrial describes caster and victim as text before the cast and compares that
 * with their later state. A trial passes when nothing differs for a while and, if the caster still
 * lives, the skill can be cast again. The suite runs once per mishap and shares one battle between
 * trials, replacing it when a trial has ended the fight.
 */
#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/buffs/CharacterBuffs.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/spells/SpellCreator.h"
#include "game/combat/core/units/SlotManagers.h"
#include "game/combat/skills/Skill.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/MonsterData.h"
#include "tests/game/combat/BattleRig.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

namespace {

constexpr double skillFrame = 0.05; // seconds
constexpr double longestSkill = 30; // seconds, with all that it leaves on the ground
constexpr double quietTime = 1;     // seconds for which nothing more may happen
constexpr int stunBuff = 1001;
constexpr int plainMonster = 501001;

/// A shipped row that names a script, and who casts it.
struct SkillUse {
    int spell = 0;
    int caster = 0;
    bool isHero = false;
};

// What befalls the caster during a trial; None is the undisturbed control case.
enum class Mishap { None, Interrupt, Stun, Death };
REFLECT_ENUM(Mishap, None, Interrupt, Stun, Death)

/// The scripted skills of all heroes and monsters. A `Skill` whose row nobody has is given to a boss.
std::vector<SkillUse> ShippedSkills() {
    const ContentManager& content = *ContentManager::Instance();
    // Keyed by spell id, so a spell is tried once however many units own it, and the list comes
    // out in ascending order.
    std::map<int, SkillUse> uses;
    const auto add = [&](int spellId, int caster, bool isHero) {
        const SpellData* row = content.Storage.SpellDatas.Find(spellId);
        if (row && SpellCreator::Scripts::Has(row->OverrideLogicScript)) {
            // try_emplace keeps the first caster, so the order of the passes below matters:
            // champions come before monsters, and the stand-by boss gets only what is left.
            uses.try_emplace(spellId, SkillUse{spellId, caster, isHero});
        }
    };
    for (const CharacterData* hero : content.Storage.CharacterDatas.Rows()) {
        if (hero->CharacterType != CharacterType::Champion) continue;
        for (int spell : hero->ActiveSpellsID) add(spell, hero->CharID, true);
    }
    for (const MonsterData* monster : content.Storage.MonsterDatas.Rows()) {
        for (int spell : monster->OverrideActiveSkillIDs) add(spell, monster->ID, false);
        for (int spell : monster->OverridePassiveSkillIDs) add(spell, monster->ID, false);
        const CharacterData* character = content.Storage.CharacterDatas.Find(monster->CharacterID);
        for (int spell : character->GetAllSpells()) add(spell, monster->ID, false);
    }
    for (const SpellData* row : content.Storage.SpellDatas.Rows()) {
        // The script is created only to learn its type and is dropped at the end of the round.
        const auto script = SpellCreator::Scripts::Create(row->OverrideLogicScript);
        if (dynamic_cast<Skill*>(script.get())) add(row->SpellID, BattleRig::idleBoss, false);
    }

    std::vector<SkillUse> list;
    for (const auto& [id, use] : uses) list.push_back(use);
    return list;
}

/// What a skill may take from a living unit and must give back, as words that a failure can show.
std::string HoldsOn(const BattleRig::Unit& unit) {
    // Only a dead or vanished unit yields an empty text, since a living one has at least its
    // speed; Leftovers relies on this to leave such a victim out.
    if (!unit || unit->IsDead()) return "";
    std::string holds;
    const CharacterStatus& status = unit->Status();
    const std::pair<const char*, const CharacterSingleStatus*> flags[]{{"Stun", &status.Stun},
                                                                       {"IgnoreStun", &status.IgnoreStun},
                                                                       {"IgnoreKnockBack", &status.IgnoreKnockBack},
                                                                       {"IgnoreDamage", &status.IgnoreDamage},
                                                                       {"LockMovement", &status.LockMovement},
                                                                       {"LockRotation", &status.LockRotation}};
    // A flag is listed as soon as it has a modifier, whatever its resulting value, so a forgotten
    // modifier shows even where another one hides its effect.
    for (const auto& [name, flag] : flags) holds.append(flag->Modifiers().empty() ? "" : name);
    if (!unit->CanMove()) holds += " can't move";
    if (!unit->CanTarget) holds += " can't be targeted";
    for (const auto& [slot, spell] : unit->Spells()) {
        if (spell->Status == SpellStatus::Locked) holds += fmt::format(" spell {} locked", spell->SpellData.SpellID);
    }
    const BaseBodyPartManager* parts = unit->BodyPartManager();
    const SceneObject* head = parts ? parts->GetBodyPart("Head") : nullptr;
    if (head && !head->IsActiveSelf()) holds += " headless";
    // Two decimals keep rounding noise out of the comparison, while a slow or haste that was never
    // taken back still shows.
    return holds + fmt::format(" speed {:.2f}", unit->Stats().Total(BaseStatDefinitions::move_spd));
}

/// One cast at somebody who stands three units ahead and can't die.
class SkillTrial {
public:
    // The victim is of the opposite side to the caster. Two frames pass before the snapshots, so
    // that they describe units that have settled and not ones just placed.
    SkillTrial(BattleRig& battle, const SkillUse& use) : battle(battle) {
        constexpr glm::vec3 casterPlace{10, 0, 8}, victimPlace{10, 0, 11};
        caster = use.isHero ? battle.Hero(use.caster, casterPlace) : battle.Monster(use.caster, casterPlace);
        victim = use.isHero ? battle.Monster(plainMonster, victimPlace) : battle.Hero(victimPlace);
        victim->IsUndying = true;
        spell = battle.SpellOf(*caster, use.spell);
        battle.Run(2 * skillFrame, skillFrame);
        casterBefore = HoldsOn(caster);
        victimBefore = HoldsOn(victim);
    }
    // Trials share the battle, so each one empties it for the next.
    ~SkillTrial() { battle.Objects().ClearAll(); }

    // The skill is cast, the mishap strikes after the given seconds, and the trial then waits for
    // calm and casts again. A passive skill isn't cast, only watched.
    void Run(Mishap mishap, double after) {
        const bool isCast = spell->SpellData.SpellType == SpellType::Active;
        if (isCast) Cast();
        if (after > 0) battle.Run(after, skillFrame);
        if (caster && !caster->IsDead()) Suffer(mishap);
        const float health = Health(*victim);
        // Only a stun at the very moment of the cast must prevent the blow. A caster immune to
        // stuns doesn't count as stunned and may still hit.
        const bool isStopped = after == 0 && caster && caster->IsStunned();

        double quiet = 0;
        // Calm has to be unbroken: any leftover sets the count back to zero, so four clean looks
        // in a row, 0.25 s apart, are needed. The time limit ends the wait for a skill that never
        // settles.
        for (double time = 0; quiet < quietTime && time < longestSkill; time += step) {
            battle.Run(step, skillFrame);
            quiet = Leftovers().empty() ? quiet + step : 0;
        }
        // Comparing with an empty text makes a failure print exactly what stayed behind.
        EXPECT_EQ(Leftovers(), "");
        if (isStopped) EXPECT_EQ(Health(*victim), health) << "the blow landed all the same";
        if (!isCast || !caster || caster->IsDead()) return;

        // The cooldown is cleared and one frame runs before the question, so a refusal points to
        // something other than the waiting time.
        spell->SetCurrentCooldown(0);
        battle.Run(skillFrame, skillFrame);
        EXPECT_TRUE(caster->CanCast(spell.get()));
        Cast();
    }

private:
    static constexpr double step = 0.25; // seconds between two looks

    void Cast() {
        caster->Cast(*spell, victim.Get(), glm::vec3(0, 0, 1));
        const bool liesInWait = !caster->CanTarget; // as a pine nut does before its cast begins
        EXPECT_TRUE(spell->State == SpellState::Casting || spell->State == SpellState::Channeling || liesInWait)
            << "after a cast it is " << EnumName(spell->State);
    }

    void Suffer(Mishap mishap) {
        if (mishap == Mishap::Interrupt) spell->Interrupt();
        if (mishap == Mishap::Stun) battle.Buff(*caster, stunBuff, victim.Get());
        if (mishap == Mishap::Death) caster->KillSelf();
    }

    // Returns an empty text when everything is as before the cast. A dead caster is left out, but
    // its projectiles still count, as they must vanish too.
    std::string Leftovers() const {
        std::string left;
        if (caster && !caster->IsDead()) {
            const bool isOver = spell->State == SpellState::Cooldown || spell->State == SpellState::Ready;
            if (!isOver) left += fmt::format("spell in {}; ", EnumName(spell->State));
            if (const std::string holds = HoldsOn(caster); holds != casterBefore) left += "caster: " + holds + "; ";
        }
        if (const std::string holds = HoldsOn(victim); !holds.empty() && holds != victimBefore) {
            left += "victim: " + holds + "; ";
        }
        for (const SpellProjectile* projectile : battle.All<SpellProjectile>()) {
            // Projectiles are matched by the spell they came from, so those of the victim or of
            // another skill aren't blamed on this one.
            if (projectile->OriginSpell == spell) left += fmt::format("projectile {}; ", projectile->Data.ProjectileID);
        }
        return left;
    }

    BattleRig& battle;
    BattleRig::Unit caster, victim;
    // Shared ownership keeps the spell readable after its caster is gone.
    std::shared_ptr<Spell> spell;
    std::string casterBefore, victimBefore;
};

class EverySkill : public testing::TestWithParam<Mishap> {};

} // namespace

TEST_P(EverySkill, LeavesNothingBehindAndCanBeCastAgain) {
    auto battle = std::make_unique<BattleRig>();
    const std::vector<SkillUse> uses = ShippedSkills();
    ASSERT_FALSE(uses.empty());
    for (const SkillUse& use : uses) {
        const SpellData row = *ContentManager::Instance()->Storage.SpellDatas.Find(use.spell);
        // At once, just past the cast point or in mid-channel, and in what follows the cast.
        const double middle = row.HasChannelPhase() ? row.ChannelDuration / 2 : row.AnimationCastPoint + 0.15;
        // A channel of 2 s with a cancel point of 0.5 s gives 0, 1 and 2.8 s. Without a channel
        // phase, a cast point of 0.4 s puts the middle moment at 0.55 s.
        std::vector<double> moments{0, middle, row.ChannelDuration + row.AnimationCastCancelPoint + 0.3};
        // Without a mishap the moment makes no difference, so one trial is enough.
        if (GetParam() == Mishap::None) moments = {0};

        for (double moment : moments) {
            SCOPED_TRACE(fmt::format("{} (spell {}), after {:.2f} s", row.OverrideLogicScript, use.spell, moment));
            // The trial is a temporary that is destroyed at the end of this statement, so its
            // clean-up runs before the battle it refers to can be replaced.
            SkillTrial(*battle, use).Run(GetParam(), moment);
            if (NormalGameControllerStates::Current() == GameStates::Running) continue;
            battle.reset(); // a hero's death has ended the fight
            battle = std::make_unique<BattleRig>();
        }
    }
}

// The mishap's name becomes the last part of the test name, so a single one can be picked with a
// filter.
INSTANTIATE_TEST_SUITE_P(, EverySkill, testing::Values(Mishap::None, Mishap::Interrupt, Mishap::Stun, Mishap::Death),
                         [](const auto& info) { return std::string(EnumName(info.param)); });
