#include "engine/animation/Animator.h"
#include "engine/core/Rotation.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/spells/SpellCreator.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/SlotManagers.h"
#include "game/combat/scripts/passives/BlockShield.h"
#include "game/content/rows/EquipmentData.h"
#include "tests/game/combat/BuffRig.h"

using namespace engine;
using namespace game;

namespace {

constexpr int matchlock = 201001, repeater = 201003, mallet = 201005, needle = 201006, cane = 201011;
constexpr int pistol = 271001, baton = 271002, popcornGun = 271003, knife = 271004;
constexpr int stunned = 1001, singed = 3011, moonbeam = 2711;

struct WeaponSpells : BuffRig {
    AttackableUnit& hero = Hero();

    Spell& Wield(int weaponId) {
        Equip(hero, weaponId);
        return *hero.NormalAttackSpell;
    }
    static void FillStack(Spell& spell) { spell.HitStack.Count = spell.HitStack.Data->MaxStack; }
    /// One attack along +z, and time until the next may begin.
    void Strike(double seconds = 0.9) {
        hero.Cast(*hero.NormalAttackSpell, nullptr, {0, 0, 1});
        Run(seconds);
    }
    static bool Carries(const AttackableUnit& unit, int buffId) {
        return unit.CharacterBuff()->GetBuffWithID(buffId) != nullptr;
    }
};

} // namespace

TEST_F(WeaponSpells, EveryShippedWeaponKeepsHurtingThroughItsSpecialBlowsAndFreesItsWielder) {
    AttackableUnit& dummy = Dummy({2, 0, 3.5f});
    dummy.Status().IgnoreKnockBack.AddModifier(true);
    for (const EquipmentData* row : ContentManager::Instance()->Storage.EquipmentDataDatas.Rows()) {
        if (row->EquipmentType != EquipmentType::Weapon) continue;
        SCOPED_TRACE(row->Name);
        Spell& attack = Wield(row->ID);
        if (attack.HitStack.Data) FillStack(attack);
        for (int strike = 0; strike < 2; ++strike) {
            hits.clear();
            dummy.Stats().SetCurrentPercentHP(1);
            Strike(1);
            EXPECT_FALSE(DamageTo(dummy).empty());
        }
        EXPECT_FALSE(attack.HitStack.IsMaxStack());
        EXPECT_TRUE(hero.CanMove());
        hero.UnEquipAllEquipments();
        hero.TeleportTo({2, 0, 2});
    }
    EXPECT_EQ(Mistakes(), "");
}

TEST_F(WeaponSpells, EveryBladeAndClubPointsAtTheTargetWhenItsBlowLands) {
    constexpr float straight = 25; // degrees, beside the target or above it
    AttackableUnit& dummy = Dummy({2, 0, 3.4f});
    dummy.Status().IgnoreKnockBack.AddModifier(true);
    const SceneObject& hand = *hero.BodyPartManager()->GetBodyPart("WeaponHolder_R");
    for (const EquipmentData* row : ContentManager::Instance()->Storage.EquipmentDataDatas.Rows()) {
        if (row->EquipmentType != EquipmentType::Weapon || row->AttackType != AttackType::Melee) continue;
        Wield(row->ID);
        for (const float attackSpeed : {1.0f, 1.6f}) {
            SCOPED_TRACE(fmt::format("{} at {}", row->Name, attackSpeed));
            hero.Stats().GetBaseStat(BaseStatDefinitions::attack_spd)->SetBaseValue(attackSpeed);
            for (int swing = 0; swing < 2; ++swing) {
                hits.clear();
                dummy.Stats().SetCurrentPercentHP(1);
                hero.Cast(*hero.NormalAttackSpell, nullptr, {0, 0, 1});
                for (int frame = 0; frame < 60 && DamageTo(dummy).empty(); ++frame) Run(1 / 60.0, 1 / 60.0);
                const glm::vec3 tip = hand.GetTransform().Position() + hand.GetTransform().Forward() * 0.6f;
                EXPECT_LT(std::abs(Rotation::YawOf(tip - hero.Position())), straight);
                Run(1);
            }
        }
        hero.UnEquipAllEquipments();
    }
}

TEST_F(WeaponSpells, WhoRetreatsAndShootsFacesTheShotAndStepsBackwards) {
    Wield(matchlock);
    const AttackableUnit& pursuer = Dummy({2, 0, 6});
    for (int frame = 0; frame < 50; ++frame) {
        if (hero.NormalAttackSpell->State == SpellState::Ready) hero.Cast(*hero.NormalAttackSpell, nullptr, {});
        hero.MoveDirection({0, 0, -0.02f});
        hero.RotateTo({0, 180, 0});
        Run(0.02);
        ASSERT_GT(hero.FaceDirection().z, 0.99f) << frame;
    }
    EXPECT_LT(hero.Animator()->Number("move_y"), -0.99f);
    EXPECT_GE(DamageTo(pursuer).size(), 2u);
}

TEST_F(WeaponSpells, AShotWithoutAimOrTargetGoesWhereItsHeroWalks) {
    Wield(matchlock);
    Strike(0.42); // The hero still faces it.
    hero.MoveDirection({0.02f, 0, 0});
    hero.Cast(*hero.NormalAttackSpell, nullptr, {});
    EXPECT_GT(hero.FaceDirection().x, 0.99f);
}

TEST_F(WeaponSpells, AnInterruptedShotLowersTheWeapon) {
    constexpr int aimingLayer = 2;
    Spell& attack = Wield(pistol);
    Run(0.1);
    hero.Cast(attack, nullptr, {0, 0, 1});
    ASSERT_EQ(hero.Animator()->LayerWeight(aimingLayer), 1);
    attack.Interrupt();
    EXPECT_EQ(hero.Animator()->LayerWeight(aimingLayer), 0);
}

TEST_F(WeaponSpells, ARowWithoutItsLabelsIsRefused) {
    SpellData row = *ContentManager::Instance()->GetSpellData(2011);
    row.AdditionalDatas.pop_back();
    EXPECT_THROW(SpellCreator::CreateSpell(&hero, &row), std::invalid_argument);
}

TEST_F(WeaponSpells, ARifleBulletPassesThroughEverybodyWhateverItsHitLimit) {
    const std::vector line{&Dummy({2, 0, 4}), &Dummy({2, 0, 5.2f}), &Dummy({2, 0, 6.4f})};
    Wield(repeater).SpellData.RecoilPerProjectileLaunch = 0;
    Strike(0);
    while (All<SpellProjectile>().empty()) Run(0.02);
    All<SpellProjectile>().front()->Data.HitTargetTimeLimitation = 1;
    Run(1);
    for (const AttackableUnit* dummy : line) EXPECT_EQ(DamageTo(*dummy).size(), 1u);
}

TEST_F(WeaponSpells, APistolShotThatMissesWithAFullStackBecomesOneLaserInMidAir) {
    Spell& attack = Wield(pistol);
    FillStack(attack);
    Strike(0.36);
    ASSERT_EQ(All<SpellProjectile>().size(), 1u);
    ASSERT_EQ(Flying(moonbeam).size(), 1u);
    EXPECT_NEAR(Flying(moonbeam)[0]->Position().z, 2 + 0.55f + 17 * 0.2f, 0.8f);
    EXPECT_EQ(attack.HitStack.Count, -1);

    Run(1.5);
    EXPECT_TRUE(All<SpellProjectile>().empty());
    Strike(0.2);
    EXPECT_TRUE(Flying(moonbeam).empty()) << "the next shot is a bullet again";
}

TEST_F(WeaponSpells, AShotIntoTwoMonstersCallsOneLaserThatBurnsOneAtATime) {
    AttackableUnit &left = Dummy({1.6f, 0, 4}), &right = Dummy({2.4f, 0, 4});
    FillStack(Wield(pistol));
    Strike(0.4);
    EXPECT_EQ(Flying(moonbeam).size(), 1u);
    EXPECT_NE(Carries(left, singed), Carries(right, singed));
}

TEST_F(WeaponSpells, AFullStackOfThePopcornGunBurstsRefillsAndThrowsBack) {
    Spell& attack = Wield(popcornGun);
    Strike();
    attack.CurrentAmmo = 3;
    FillStack(attack);
    Strike(0.2);
    EXPECT_EQ(All<SpellProjectile>().size(), 7u);
    EXPECT_EQ(attack.CurrentAmmo, attack.GetMaxAmmo());
    EXPECT_EQ(attack.HitStack.Count, 0);
    EXPECT_NEAR(hero.Position().z, 1, 0.3f);
}

TEST_F(WeaponSpells, OnlyTheHammersBlowWithAFullStackStuns) {
    AttackableUnit& dummy = Dummy({2, 0, 3.5f});
    Wield(mallet);
    for (int blow = 1; blow <= 4; ++blow) {
        Strike();
        EXPECT_EQ(dummy.IsStunned(), blow == 4) << blow;
    }
}

TEST_F(WeaponSpells, EachBlowOfTheIceMalletQuickensTheNextUntilTheStackIsSpent) {
    Dummy({2, 0, 3.5f});
    Wield(201012);
    auto quickness = [&] { return hero.Stats().Total(BaseStatDefinitions::attack_spd); };
    const float usual = quickness();
    for (int blow = 1; blow <= 5; ++blow) {
        Strike();
        EXPECT_NEAR(quickness(), usual + 0.08f * static_cast<float>(blow), 0.001f);
    }
    Strike();
    EXPECT_NEAR(quickness(), usual, 0.001f);
}

TEST_F(WeaponSpells, TheLanternsHangAroundWhoeverWearsTheirString) {
    constexpr int necklace = 251007, lanterns = 2517;
    const float dodge = hero.Stats().Total(BaseStatDefinitions::evade_rate);
    Equip(hero, necklace);
    Run(1);
    const auto ring = std::dynamic_pointer_cast<BlockShield>(hero.GetSpellByID(lanterns));
    ASSERT_TRUE(ring);
    EXPECT_EQ(std::ranges::count_if(ring->Shields, [](const auto& lantern) { return bool(lantern); }), 2);
    EXPECT_GT(hero.Stats().Total(BaseStatDefinitions::evade_rate), dodge);
}

TEST_F(WeaponSpells, TheBatonShieldsAfterAFullStackSwingThatHits) {
    Spell& attack = Wield(baton);
    FillStack(attack);
    Strike(0.3);
    EXPECT_FALSE(hero.Status().IgnoreDamage.GetValue()) << "it hit nobody";

    AttackableUnit& dummy = Dummy({2, 0, 3.5f});
    Run(1);
    FillStack(attack);
    Strike(0.3);
    EXPECT_TRUE(hero.Status().IgnoreDamage.GetValue());
    EXPECT_TRUE(Carries(dummy, stunned));
    EXPECT_EQ(attack.HitVfxIds, std::vector{163});

    Run(1);
    Strike(0.3);
    EXPECT_FALSE(hero.Status().IgnoreDamage.GetValue());
    EXPECT_EQ(attack.HitVfxIds, attack.SpellData.HitVfxIDs);
}

TEST_F(WeaponSpells, TheDaggersFullStackFinishesAWeakMonsterAndHurtsAWeakBossMore) {
    Spell& attack = Wield(knife);
    AttackableUnit& dummy = Dummy({2, 0, 3.2f});
    dummy.Stats().CurrentHealthPoint = 3000;
    FillStack(attack);
    Strike(0.3);
    EXPECT_TRUE(dummy.IsDead());

    AttackableUnit& boss = *Monster(idleBoss, {2, 0, 3.2f});
    boss.Stats().InitCharacterStats(boss, {.MaxHP = 100000});
    boss.Stats().SetCurrentPercentHP(0.2f);
    Run(1);
    Strike();
    FillStack(attack);
    Strike();
    ASSERT_EQ(DamageTo(boss).size(), 2u);
    EXPECT_NEAR(DamageTo(boss)[1], 2 * DamageTo(boss)[0], 1);
}

TEST_F(WeaponSpells, OnlyTheThrownNeedleFinishes) {
    Spell& attack = Wield(needle);
    AttackableUnit& dummy = Dummy({2, 0, 3.5f});
    dummy.Stats().CurrentHealthPoint = 2000;
    Strike();
    EXPECT_FALSE(dummy.IsDead());

    FillStack(attack);
    Strike(0.2);
    EXPECT_EQ(Flying(65).size(), 1u);
    EXPECT_EQ(attack.HitStack.Count, 0);
    Run(0.3);
    EXPECT_TRUE(dummy.IsDead());
}

TEST_F(WeaponSpells, ABladeAlternatesItsSwings) {
    Wield(cane);
    std::vector<std::string> swings;
    for (int i = 0; i < 3; ++i) {
        Strike(0.1);
        swings.emplace_back(hero.Animator()->CurrentState());
        Run(1);
    }
    EXPECT_EQ(swings, (std::vector<std::string>{"attack", "thrust", "attack"}));
}
