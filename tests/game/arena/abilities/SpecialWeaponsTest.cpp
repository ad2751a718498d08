/*
 * Tests weapons whose normal attack builds up a stack or adds an effect, with attack records
 * written in place. SpecialBlade and SpecialGun supply the fields that melee weapons and guns
 * share, and each test adds those of its own weapon. WeaponTrial arms a dummy with the record and
 * puts a target in front of it. Strike returns when the attack and its projectiles are over, so
 * stack, stats, losses and shown effects can be read right after it.
 */
#include "tests/game/arena/abilities/AttackRig.h"

#include "game/arena/abilities/weapons/NftGunAttacks.h"
#include "game/arena/abilities/weapons/NftMeleeAttacks.h"

using namespace arena;
using StatType = CharacterStatType;

namespace {

// Record classes of spells that start with Nft have no Data at their end: NftBaton gives
// ScriptableNftBatonAttackSpell, PoisonDagger gives ScriptablePoisonDaggerAttackSpellData.
std::string SpecialBlade(std::string_view spell, std::string_view more) {
    return fmt::format(R"("class": "Scriptable{0}AttackSpell{1}", "spellControllerName": "{0}AttackSpell", {2},
        "targetFilter": "Enemy", "damageScale": 100, "castDuration": 100, "castTriggerFrame": 40, "cooldown": 100,
        "aoeRadius": 2000, "aoeAngle": 90, "hitVfxId": "blade_hit_vfx")",
                       spell, spell.starts_with("Nft") ? "" : "Data", more);
}

std::string SpecialGun(std::string_view spell, std::string_view more) {
    // The doubled braces are fmt's way to write a single one; single braces mark the places for
    // the arguments.
    return fmt::format(R"("class": "Scriptable{0}AttackSpell", "spellControllerName": "{0}AttackSpell", {1},
        "targetFilter": "Enemy", "damageScale": 100, "castDuration": 100, "castTriggerFrame": 40, "cooldown": 100,
        "maxStacks": 2, "maxBulletCount": 20, "bulletCost": 1, "bulletID": "lead_ball", "bulletStartSpeed": 17000,
        "bulletStartLifeTime": 400, "bulletPositionOffset": [0, 0.6, 0.5], "shootSfxId": "shot_sfx",
        "additionalData": [{{"key": "muzzle_vfx_id", "value": "muzzle_vfx"}},
                           {{"key": "hit_vfx_id", "value": "bullet_hit_vfx"}}])",
                       spell, more);
}

/// The weapon in a dummy's hands, and another dummy within its reach.
struct WeaponTrial : AttackRig {
    explicit WeaponTrial(const std::string& attack) : AttackRig(attack) {}

    void Strike(int times = 1, glm::vec3 way = ahead) {
        for (int count = 0; count < times; ++count) {
            hero.Attack(way);
            // Being able to cast again isn't enough: a bullet may still be in flight, and its hit
            // would be missed by the checks that follow.
            Until([&] { return hero.GetNormalAttackSpell()->CanCast() && Projectiles().empty(); });
        }
    }
    INftNormalAttackSpell& Stack() const { return dynamic_cast<INftNormalAttackSpell&>(*hero.GetNormalAttackSpell()); }
    float Total(StatType stat) const { return hero.Stats().GetStatTotal(stat); }
    int Count(std::string_view id) const { return static_cast<int>(std::ranges::count(shown, id)); }

    ArenaHero& hero = Armed();
    ArenaHero& target = Hero({0, 0, 1.5f});
};

std::string Baton() {
    return SpecialBlade("NftBaton",
                        R"("maxStacks": 3, "stackResetDuration": 1000, "knockBackBuffId": "knockback_buff")");
}

TEST(ArenaSpecialWeapon, TheBatonGathersDefenceThenHealsAndKnocksBack) {
    WeaponTrial rig(Baton());
    // Wounds him first, since a heal can't show at full health.
    rig.Hit(rig.hero, 500);
    rig.Strike(3);
    EXPECT_EQ(rig.Total(StatType::DEF), 45);

    rig.AddProp({0, 0, -1.2f});
    // The stack is full, so this would be the swing that spends it if a prop counted as a target.
    rig.Strike(1, -AttackRig::ahead);
    EXPECT_EQ(rig.Stack().CurrentStack(), 3) << "a swing at a prop spends nothing";

    rig.Strike();
    rig.Settle();
    EXPECT_EQ(rig.Total(StatType::DEF), 0);
    EXPECT_EQ(rig.hero.GetCurrentHp(), 600);
    // Four hits of 100: three that filled the stack and the one that spent it.
    EXPECT_EQ(AttackRig::Lost(rig.target), 400);
    EXPECT_GT(rig.target.Position().z, 3);
}

TEST(ArenaSpecialWeapon, AStackReachesLateClientsAndLapsesWithoutHits) {
    WeaponTrial rig(Baton());
    // Struck before the client joins, which therefore has to get the stack with the spell's state
    // and not from later changes.
    rig.Strike(2);
    ArenaRig::Client& client = rig.Join();
    const auto seen = [&] {
        return client.On(dynamic_cast<NftBatonAttackSpell&>(rig.Stack()),
                         [](auto& mirror) { return std::pair(mirror.CurrentStack(), mirror.MaxStack()); });
    };
    EXPECT_EQ(seen(), std::pair(2, 3));

    // A swing takes about 200 ms with its cooldown, so six of them outlast the 1000 ms after which
    // the stack lapses. They hit nobody and so don't renew it.
    for (int swing = 0; swing < 6; ++swing) rig.Strike(1, -AttackRig::ahead);
    EXPECT_EQ(seen(), std::pair(0, 3));
    EXPECT_EQ(rig.Total(StatType::DEF), 0);
}

TEST(ArenaSpecialWeapon, TheDaggerCritsForCertainAtFullStack) {
    // With a rate of 0 per stack, the stack adds no chance of a critical hit before it is full.
    WeaponTrial rig(SpecialBlade("NftDagger", R"("maxStacks": 2, "critRatePerStack": 0)"));
    rig.hero.AddStatModifier({.stat = StatType::CritDmgRate, .flatBonus = 2});
    const float critDamage = rig.Total(StatType::CritDmgRate);
    rig.Strike(4);

    std::vector<float> damages;
    for (const TakeDamageData& hit : rig.hits) damages.push_back(hit.damage);
    // Two hits fill the stack, the third spends it on the critical hit, and the fourth is an
    // ordinary one again.
    EXPECT_EQ(damages, (std::vector<float>{100, 100, 100 * (0.5f + critDamage), 100}));
}

TEST(ArenaSpecialWeapon, TheNeedleSpendsItsStackOnAStrongerSlash) {
    WeaponTrial rig(SpecialBlade("NftNeedle", R"("maxStacks": 2, "slashProjectileId": "crescent_slash",
        "slashSpeed": 20000, "slashLifeTime": 300, "slashPositionOffset": [0, 0.6, 0])"));
    const ArenaHero& far = rig.Hero({0, 0, 5});
    rig.Strike(3);
    // Each stack held adds a tenth: none, one and two of them give 100, 110 and 120. The hero at 5
    // is out of the blade's reach and feels only the slash of the third strike.
    EXPECT_NEAR(AttackRig::Lost(rig.target), 100 + 110 + 120, 0.01);
    EXPECT_NEAR(AttackRig::Lost(far), 120, 0.01);

    rig.Strike();
    // One stack is held at this point. The next slash deals 110 and spends it, the one after it
    // has none left and deals 100, and both reach the far hero.
    dynamic_cast<LyAttackSpell&>(rig.Stack()).SetEnhanced(true);
    rig.Strike(2);
    EXPECT_NEAR(AttackRig::Lost(far), 120 + 110 + 100, 0.01) << "when enhanced, a single stack is spent";
}

TEST(ArenaSpecialWeapon, ThePistolLeavesALaserThatBurnsOnlyEnemiesInIt) {
    WeaponTrial rig(SpecialGun("NftPistol", R"("bulletPerLaunch": 1, "specialProjectileId": "moon_seed",
        "laserProjectileId": "moon_path", "laserProjectileLifetime": 1000, "laseBuffId": "moonburn_buff")"));
    const ArenaHero& aside = rig.Hero({3, 0, 4});
    rig.Strike(2);
    // Two stacks raise the speed from 4 by a tenth; the third shot spends them and brings it back
    // to 4.
    EXPECT_FLOAT_EQ(rig.Total(StatType::MoveSpeed), 4.4f);

    rig.target.SetPosition({0, 0, 5});
    rig.Strike();
    EXPECT_FLOAT_EQ(rig.Total(StatType::MoveSpeed), 4);
    EXPECT_GE(rig.Count("moonburn_buff"), 15);
    EXPECT_LE(rig.Count("moonburn_buff"), 20);
    EXPECT_EQ(rig.Count("bullet_hit_vfx"), 2) << "the special bullet hits nobody";
    // The two ordinary bullets account for 200, so the laser has burnt him for more than 30.
    EXPECT_GT(AttackRig::Lost(rig.target), 230);
    EXPECT_EQ(AttackRig::Lost(aside) + AttackRig::Lost(rig.hero), 0);
}

TEST(ArenaSpecialWeapon, TheUzisWholeBurstExplodesAndThrowsItsShooterBackOnce) {
    WeaponTrial rig(SpecialGun("NftUzi", R"("bulletPerLaunch": 2, "delayPerBullet": 60, "aoeVfxId": "popcorn_blast_vfx",
        "specialHitProjectileId": "hot_kernel", "knockBackBuffId": "recoil_buff")"));
    const ArenaHero& beside = rig.Hero({1.5f, 0, 1.5f});
    rig.Strike();
    EXPECT_FLOAT_EQ(rig.Total(StatType::AtkSpeed), 1.4f);

    rig.Strike();
    rig.Settle();
    // The first burst deals 100 with each of its two bullets and fills the stack. In the second,
    // each bullet explodes for 200, which the neighbour feels as well. The recoil still comes once
    // for the burst, not once for each bullet.
    EXPECT_EQ(AttackRig::Lost(rig.target), 2 * 100 + 2 * 200);
    EXPECT_EQ(AttackRig::Lost(beside), 2 * 200);
    EXPECT_EQ(rig.Stack().CurrentStack(), 0);
    EXPECT_EQ(rig.Count("recoil_buff"), 1);
    EXPECT_LT(rig.hero.Position().z, -1);
    EXPECT_TRUE(AttackRig::IsFree(rig.hero));

    // Fills the stack again, so the shot at the wall is a special one. The props stand at his
    // present z because the recoil has moved him.
    rig.Strike();
    rig.AddProp({-3, 0, rig.hero.Position().z}, false);
    rig.AddProp({-5, 0, rig.hero.Position().z});
    const ArenaHero& behindWall = rig.Hero({-6, 0, rig.hero.Position().z});
    rig.Strike(1, {-1, 0, 0});
    EXPECT_EQ(AttackRig::Lost(behindWall), 2 * 200) << "it flies over the low prop and bursts on the wall";
}

TEST(ArenaSpecialWeapon, PoisonComesOnlyAfterARest) {
    WeaponTrial rig(SpecialBlade("PoisonDagger", R"("poisonEffectBuffId": "poison_buff", "effectCooldown": 400)"));
    // Six strikes take longer than the 400 ms, yet poison comes once: a hit during the wait starts
    // it anew, so only a pause in the hits lets it run out.
    rig.Strike(6);
    EXPECT_EQ(rig.Count("poison_buff"), 1);
    rig.Run(0.4);
    rig.Strike();
    EXPECT_EQ(rig.Count("poison_buff"), 2);
}

TEST(ArenaSpecialWeapon, EveryThirdSwingStaggersWhetherTheOthersHitOrNot) {
    WeaponTrial rig(
        SpecialBlade("StaggerStrike", R"("numberOfHit": 2, "chance": 100, "slowEffectBuffId": "slow_buff")"));
    // Misses count too. After these two the first hit is already a third swing and slows; the next
    // two hits only count, and the fourth slows again. A chance of 100 keeps luck out of it.
    rig.Strike(2, -AttackRig::ahead);
    std::vector<int> slows;
    for (int swing = 0; swing < 4; ++swing) {
        rig.Strike();
        slows.push_back(rig.Count("slow_buff"));
    }
    EXPECT_EQ(slows, (std::vector{1, 1, 1, 2}));
}

} // namespace
