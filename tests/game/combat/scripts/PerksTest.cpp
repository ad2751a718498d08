#include "game/combat/scripts/perks/Perks.h"
#include "game/combat/scripts/perks/CharacterNFTSpell.h"
#include "game/content/rows/NFTSpellPassiveData.h"
#include "tests/game/combat/BuffRig.h"

using namespace engine;
using namespace game;
using enum BaseStatDefinitions;

namespace {

struct Perks : BuffRig {
    AttackableUnit& HeroWith(std::vector<int> perkIds, TypeRarityNFT rarity = TypeRarityNFT::S) {
        heroRecord->nft_data = {.nft_rarity = static_cast<int>(rarity), .passive_skill_ids = std::move(perkIds)};
        return Hero();
    }
    static void SetHealth(AttackableUnit& hero, float health) {
        hero.Stats().CurrentHealthPoint = health;
        hero.CharacterNFTSpell->TriggerAtChangeHP();
    }
};

} // namespace

TEST_F(Perks, TheSelectedHerosRarityChoosesTheStrengthAndUnknownIdsAreSkipped) {
    AttackableUnit& hero = HeroWith({0, 1, 16}, TypeRarityNFT::ARTIFACT);
    AttackableUnit& dummy = Dummy({2, 0, 3.2f});
    hero.Stats().CurrentHealthPoint = 5000;
    Attack(hero);
    hero.CharacterNFTSpell->TriggerAtAtk(); // without a new hit
    EXPECT_NEAR(Health(hero), 5000 + 0.06f * DamageTo(dummy).at(0), 1);
    EXPECT_TRUE(dummy.CharacterNFTSpell->SpellTriggerAttack.empty());
    EXPECT_EQ(Mistakes(), "");
}

TEST_F(Perks, BonusesFollowTheHealthInFullSteps) {
    AttackableUnit& hero = HeroWith({7, 9, 10});
    const struct {
        float health, attack, attackSpeed, moveSpeed;
    } steps[]{
        {9600, 1000, 1, 3},        {8000, 1040, 1.04f, 3},    {3010, 1120, 1.13f, 3},     {3000, 1140, 1.14f, 3.3f},
        {2000, 1160, 1.16f, 3.3f}, {8500, 1020, 1.03f, 3.3f}, {10000, 1020, 1.03f, 3.3f},
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(step.health);
        SetHealth(hero, step.health);
        EXPECT_NEAR(hero.Stats().Total(atk), step.attack, 0.01f);
        EXPECT_NEAR(hero.Stats().Total(attack_spd), step.attackSpeed, 0.001f);
        EXPECT_NEAR(hero.Stats().Total(move_spd), step.moveSpeed, 0.001f);
    }
}

TEST_F(Perks, TimedEvasionLastsThirtySecondsOnEveryFloorAndNeverAddsUp) {
    AttackableUnit& hero = HeroWith({14, 8});
    CharacterNFTSpell& perks = *hero.CharacterNFTSpell;
    for (int floor = 0; floor < 2; ++floor) {
        perks.TriggerAtStartGame();
        perks.SpellsUpdate(10);
        perks.TriggerAtStartGame();
        perks.SpellsUpdate(29);
        EXPECT_NEAR(hero.Stats().Total(evade_rate), 0.08f, 1e-4f);
        perks.SpellsUpdate(1);
        EXPECT_NEAR(hero.Stats().Total(evade_rate), 0, 1e-4f);
    }
    EXPECT_NEAR(hero.Stats().Total(AdditionalStatDefinitions::decrease_debuff_time), 0.15f, 1e-4f);
}

TEST_F(Perks, ThornsGiveHalfBackSomeOfTheTime) {
    AttackableUnit& hero = HeroWith({15}, TypeRarityNFT::SSR_PLUS);
    AttackableUnit& dummy = Dummy({2, 0, 4});
    for (int i = 0; i < 100; ++i) Hit(hero, 40, &dummy);
    const std::vector<float> returned = DamageTo(dummy);
    EXPECT_NEAR(static_cast<double>(returned.size()), 60, 15);
    EXPECT_EQ(returned, std::vector<float>(returned.size(), 20));
}

TEST_F(Perks, OneRollStunsAllTargetsForThePerksOwnTime) {
    AttackableUnit& hero = HeroWith({6});
    const Ref<AttackableUnit> targets[]{&Dummy({5, 0, 5}), &Dummy({7, 0, 5})};
    hero.CharacterNFTSpell->SetNormalAtkAdditionalData(targets, 1);
    for (int i = 0; i < 100 && !targets[0]->IsStunned(); ++i) {
        hero.CharacterNFTSpell->TriggerAtNormalAtk();
        EXPECT_EQ(targets[0]->IsStunned(), targets[1]->IsStunned());
    }
    Run(0.3);
    EXPECT_TRUE(targets[0]->IsStunned());
    Run(0.2);
    EXPECT_FALSE(targets[0]->IsStunned());
}

TEST_F(Perks, AShotOfManyPelletsIsOneChanceForEachTarget) {
    constexpr int blunderbuss = 201002;
    struct Counter : BaseNFTPassive {
        using BaseNFTPassive::BaseNFTPassive;
        void OnTrigger() override { ++count; }
        int count = 0;
    };
    const NFTSpellPassiveData row{.TriggerCondition = PassiveTriggerCondition::NormalAtk};
    AttackableUnit& hero = BuffRig::Hero(AttackType::Range);
    Equip(hero, blunderbuss);
    hero.UnlimitedSpellBullet = true;
    const auto chances = std::make_shared<Counter>(row, &hero);
    hero.CharacterNFTSpell->AddSpell(chances);

    Dummy({1.7f, 0, 3});
    Dummy({2.3f, 0, 3});
    for (int shots = 1; shots <= 2; ++shots) {
        Attack(hero);
        EXPECT_EQ(hits.size(), 5 * shots);
        EXPECT_EQ(chances->count, 2 * shots);
        Run(1);
    }
}

TEST_F(Perks, HealsComeByTheClockOrOnceAtHalfHealth) {
    AttackableUnit& hero = HeroWith({2});
    SetHealth(hero, 4000);
    Run(16.1, 0.1);
    EXPECT_EQ(Health(hero), 4200);

    const NFTSpellPassiveData certain{.sRarityValue = 100};
    HealWhenHpLower50 lastResort(certain, &hero);
    for (float expected : {7000.0f, 4000.0f}) {
        SetHealth(hero, 4000);
        lastResort.OnTrigger();
        EXPECT_EQ(Health(hero), expected);
    }
}
