/*
 * Checks the heroes' passive skills: when they act, how much they give and whether their records
 * agree with the cards. The first tests build an arena from small records of their own, so the
 * expected numbers depend on the fields given there and on the initial values of the record
 * classes. They bring a hero to certain hit points or post hits straight to the normal attack's
 * events, then read stats, hit points and buffs. The last two tests use the arena's regular
 * content instead.
 */
#include "tests/game/arena/abilities/AttackRig.h"

#include "game/arena/abilities/framework/NormalAttackSpell.h"
#include "game/arena/abilities/passives/PassiveRecords.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/SpellRecords.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/NFTSpellPassiveData.h"

using namespace arena;

namespace {

/// An arena with a passive of each class under the class's name. Values that a test doesn't give are the initial ones.
struct PassiveTrial : AttackRig {
    explicit PassiveTrial(const std::map<std::string, std::string>& fields) : AttackRig({}, WithRecords(fields)) {}

    // Turns each name and its extra fields into a spell record. "BattleFrenzy" gets the class
    // "NftPassiveBattleFrenzyData" and the controller "BattleFrenzy". The comma before the extra
    // fields is left out when there are none, as JSON allows no trailing one.
    static Options WithRecords(const std::map<std::string, std::string>& fields) {
        std::vector<std::string> rows;
        for (const auto& [name, more] : fields) {
            rows.push_back(fmt::format(R"("{0}": {{"class": "NftPassive{0}Data", "spellControllerName": "{0}"{1}{2}}})",
                                       name, more.empty() ? "" : ", ", more));
        }
        return {.files = {{"content/Tried.json",
                           fmt::format(R"({{"CoreGameplay/Configs/SpellDatas": {{{}}}}})", fmt::join(rows, ","))}}};
    }

    ArenaHero& With(std::string passive, int level = 0) { return Hero({.passives = {passive}, .passiveLevel = level}); }
    // Reaches the value by a real hit or heal, so passives can react to the change as they would
    // in a match.
    void SetHp(ArenaHero& hero, float hp) {
        if (hp < hero.GetCurrentHp()) return Hit(hero, hero.GetCurrentHp() - hp);
        Heal(hero, hp - hero.GetCurrentHp());
    }
};

TEST(ArenaPassive, BonusesFollowTheHitPoints) {
    struct Case {
        std::string passive;
        CharacterStatType stat;
        int level;
        std::vector<std::pair<float, float>> gainAtHp;
    };
    using enum CharacterStatType;
    // The steps of a case run in order on one hero. BattleFrenzy gives 4 for each full 100 lost:
    // nothing at 901, and 3 * 4 = 12 at 650, where 350 are gone. Berserker's 60 doesn't grow
    // between 250 and 200, and ends above the threshold.
    const Case cases[] = {
        {"BattleFrenzy", ATK, 0, {{901, 0}, {900, 4}, {650, 12}, {1000, 0}}},
        {"DeadlyPrecision", CritRate, 1, {{890, 0.1f}, {1000, 0}}},
        {"RagingSpirit", CritDmgRate, 2, {{890, 0.6f}, {1000, 0}}},
        {"Berserker", ATK, 4, {{300, 0}, {250, 60}, {200, 60}, {310, 0}}}, // the list ends at level 3
        {"EscapeArtist", MoveSpeed, 1, {{250, 0.8f}, {310, 0}}},
        {"FinalFocus", CritRate, 0, {{250, 0.35f}, {310, 0}}},
    };
    PassiveTrial rig({{"BattleFrenzy", R"("attackPercentBonuses": [4])"},
                      {"DeadlyPrecision", R"("critRateBonuses": [0.01, 0.05])"},
                      {"RagingSpirit", ""},
                      {"Berserker", ""},
                      {"EscapeArtist", ""},
                      {"FinalFocus", ""}});
    for (const auto& [passive, stat, level, gainAtHp] : cases) {
        ArenaHero& hero = rig.With(passive, level);
        hero.AddStatModifier({.stat = CritDmgRate, .flatBonus = 1}); // off its lower limit
        const float before = hero.Stats().GetStatTotal(stat);
        for (const auto& [hp, gain] : gainAtHp) {
            rig.SetHp(hero, hp);
            EXPECT_NEAR(hero.Stats().GetStatTotal(stat) - before, gain, 0.001) << passive << " at " << hp;
        }
        // A bonus may be active when the hero dies. Healing to 1000 after that must leave the stat
        // just as it was at death.
        rig.SetHp(hero, 0);
        const float atDeath = hero.Stats().GetStatTotal(stat);
        rig.SetHp(hero, 1000);
        EXPECT_EQ(hero.Stats().GetStatTotal(stat), atDeath) << passive;
    }
}

TEST(ArenaPassive, HealingCountsOnlyTheTimeSpentHurt) {
    PassiveTrial rig({{"HealingFactor", R"("times": [400, 1000])"}});
    ArenaHero& hero = rig.With("HealingFactor", 1);
    // Time at full health, which must not count. If it did, the first heal would come 300 ms after
    // the hit and not 1000. Level 1 picks the second of the two times.
    rig.Run(0.7);
    rig.SetHp(hero, 500);
    EXPECT_EQ(rig.Until([&] { return hero.GetCurrentHp() == 550; }), 1000);
    EXPECT_EQ(rig.Until([&] { return hero.GetCurrentHp() == 600; }), 1000);
}

TEST(ArenaPassive, OnlyHitsThatLandOnUnitsStealLifeAndInflictBuffs) {
    // A chance of 100 takes the luck out of the test, and level 1 picks the duration of 600.
    const auto always = [](const char* field, const char* buff) {
        return fmt::format(R"("chanceOfInfliction": 100, "effectDurations": [100, 600], "{}": "{}")", field, buff);
    };
    PassiveTrial rig({{"LifeStealer", ""},
                      {"BurningStrike", always("burnBuffId", "burn_buff")},
                      {"HeavyBlow", always("stunBuffId", "stun_buff")},
                      {"SnapFreeze", always("freezeBuffId", "slow_buff")},
                      {"ToxicTouch", always("toxicBuffId", "poison_buff")}});
    ArenaHero& hero = rig.Hero({.weapon = "201007",
                                .passives = {"LifeStealer", "BurningStrike", "HeavyBlow", "SnapFreeze", "ToxicTouch"},
                                .passiveLevel = 1});
    ArenaHero& target = rig.Hero({0, 0, 3});
    const TakeDamageData landed{.target = &target, .damage = 100};
    const TakeDamageData missed{.target = &target, .damage = 100, .isMissed = true};
    const TakeDamageData onProp{.target = &rig.AddProp({5, 0, 0}), .damage = 100};
    const auto& attack = dynamic_cast<BaseArenaNormalAttackSpell&>(*hero.GetNormalAttackSpell());
    // Empties the list at each call, so every check sees only what came since the last one.
    // Effects and sounds land in the same list and are dropped by the ending of their ids.
    const auto buffs = [&] {
        std::vector<std::string> given = std::exchange(rig.shown, {});
        std::erase_if(given, [](const std::string& id) { return !id.ends_with("_buff"); });
        return fmt::format("{}", fmt::join(given, " "));
    };
    rig.SetHp(hero, 500);

    // Posts to the attack's events directly, without a swing. Only the two landed hits count: each
    // gives back 22 of its 100, which takes 500 to 544. The miss, the empty entry and the prop
    // give nothing.
    attack.onSingleGiveDamage.Post(missed);
    attack.onMultiGiveDamage.Post({landed, std::nullopt, missed, onProp, landed});
    EXPECT_EQ(hero.GetCurrentHp(), 544);
    // Each passive goes through all the hits before the next one starts, hence the pairs.
    EXPECT_EQ(buffs(), "burn_buff burn_buff stun_buff stun_buff slow_buff slow_buff poison_buff poison_buff");
    // Two stuns of 600 ms at once still last 600 and don't add up.
    EXPECT_NEAR(rig.Until([&] { return target.CanMove(); }), 600, 40);

    // A dead attacker steals no life and stuns nobody, while the other three buffs are still
    // given.
    rig.SetHp(hero, 0);
    attack.onSingleGiveDamage.Post(landed);
    EXPECT_EQ(hero.GetCurrentHp(), 0);
    EXPECT_EQ(buffs(), "burn_buff slow_buff poison_buff");
}

TEST(ArenaPassive, AShotOfManyPelletsDrawsOnceForEachWhomItHits) {
    PassiveTrial rig({{"HeavyBlow", R"("chanceOfInfliction": 100, "stunBuffId": "stun_buff")"}});
    ArenaHero& hero = rig.Hero({.weapon = "201002", .passives = {"HeavyBlow"}});
    for (float x : {-0.5f, 0.5f}) rig.Hero({x, 0, 1.5f});
    for (int shots = 1; shots <= 2; ++shots) {
        hero.Attack({0, 0, 1});
        rig.Run(0.9);
        // Both counts run on over the two shots. Each shot lands at least 4 pellets on the two
        // heroes, but gives exactly one stun to each of them.
        EXPECT_GE(std::ssize(rig.hits), 4 * shots);
        EXPECT_EQ(std::ranges::count(rig.shown, "stun_buff"), 2 * shots);
    }
}

TEST(ArenaPassive, EveryNumberOfTheBackendHasItsRecord) {
    ArenaRig rig;
    std::vector<std::string> ids;
    for (int number = 0; number <= 14; ++number) ids.emplace_back(Const::NftPassiveIdConverter::Convert(number));
    const ArenaHero& hero = rig.Hero({.passives = ids, .passiveLevel = 4});
    // The hero gets fewer passives than the 15 ids it is given: index 11 is filled and 12 is
    // empty.
    ASSERT_TRUE(hero.GetPassiveSpellByIndex(11));
    EXPECT_FALSE(hero.GetPassiveSpellByIndex(12));
    EXPECT_EQ(rig.Join().On(*hero.GetPassiveSpellByIndex(11), [](auto& mirror) { return mirror.SpellData()->ID(); }),
              "nft_passive_final_focus");
    EXPECT_EQ(rig.Mistakes(), "");
}

/// `unit` is what 1 on the card is in the record.
template <class Record, class Value>
void ExpectAsOnCard(int number, std::vector<Value> Record::* levels, float unit, bool isSecondValue = false) {
    const auto* card = game::ContentManager::Instance()->Storage.NftSpellPassiveDatas.Find(number);
    const auto* record =
        AContentProvider::Instance()->GetSpellData<Record>(Const::NftPassiveIdConverter::Convert(number));
    // Both pointers are used below. The assertion leaves only this function, so the caller goes on
    // to the remaining cards.
    ASSERT_TRUE(card && record) << number;
    for (int level = 0; level <= 4; ++level) {
        const auto rarity = static_cast<game::TypeRarityNFT>(level);
        const float promised = isSecondValue ? card->GetYValue(rarity) : card->GetValue(rarity);
        // With a unit of 1000, a record's 2000 ms must read 2 on the card. With 0.01, a rate of
        // 0.05 must read 5. A list with fewer than five levels throws in `at`.
        EXPECT_NEAR((record->*levels).at(level) / unit, promised, 0.001) << card->Name << ", level " << level;
    }
}

TEST(ArenaPassive, GivesWhatTheHerosCardPromises) {
    ArenaRig rig;
    const auto& content = engine::SceneObject::Create("Cards").AddComponent<game::ContentManager>();
    // Gives the cards time to load, and the assertion stops the test if they haven't.
    rig.Run(0.5);
    ASSERT_TRUE(content.Initialized());
    ExpectAsOnCard(1, &NftPassiveLifeStealerData::lifeSteals, 1);
    // The time is the second value on this card, so the flag selects `GetYValue`.
    ExpectAsOnCard(2, &NftPassiveHealingFactorData::times, 1000, true);
    ExpectAsOnCard(3, &NftPassiveToxicTouchData::effectDurations, 1000);
    ExpectAsOnCard(4, &NftPassiveSnapFreezeData::effectDurations, 1000);
    ExpectAsOnCard(5, &NftPassiveBurningStrikeData::effectDurations, 1000);
    ExpectAsOnCard(6, &NftPassiveHeavyBlowData::effectDurations, 1000);
    ExpectAsOnCard(7, &NftPassiveBattleFrenzyData::attackPercentBonuses, 1);
    ExpectAsOnCard(9, &NftPassiveDeadlyPrecisionData::critRateBonuses, 0.01f);
    ExpectAsOnCard(10, &NftPassiveEscapeArtistData::speedPercentBonuses, 1);
    ExpectAsOnCard(11, &NftPassiveRagingSpiritData::critDamageRateBonuses, 0.01f);
    ExpectAsOnCard(12, &NftPassiveBerserkerData::attackDamage, 1);
    ExpectAsOnCard(13, &NftPassiveFinalFocusData::critRateBonuses, 0.01f);
}

} // namespace
