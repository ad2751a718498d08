/*
 * Holds the tunable numbers that the passives read through `DataAs`, one record class for each
 * passive. Lists are indexed by level from 0, and a level past the end takes the last value. The
 * defaults here have four entries, fewer than `Check` asks for, so a record has to bring a longer
 * list of its own. Percentages are written as whole numbers, such as 30, and are divided by 100
 * where they are used.
 */
#pragma once
#include "game/arena/entities/content/SpellRecords.h"

// The records of the blockchain heroes' passives. Each has a list with one value for each level.

namespace arena {

class NftPassiveBattleFrenzyData : public BaseNftHeroPassiveData {
public:
    // Percent of the maximum hit points in one step. It must be above 0.
    float hpPercentStep = 10;
    // With the defaults, a hero at level 3 who has lost 45 percent has 4 whole steps, so 4 * 8 =
    // 32 percent more attack.
    std::vector<float> attackPercentBonuses{5, 6, 7, 8}; // for each step
    REFLECT_DERIVED(NftPassiveBattleFrenzyData, BaseNftHeroPassiveData, hpPercentStep, attackPercentBonuses)

    void Check(RecordCheck& check) const override;
};

class NftPassiveBerserkerData : public BaseNftHeroPassiveData {
public:
    // Compared with the present hit points as a percentage of the maximum, not with those lost.
    float hpPercentThreshold = 30;
    // The whole bonus applies below the threshold, and doesn't grow as more is lost.
    std::vector<float> attackDamage{30, 40, 50, 60}; // percent
    REFLECT_DERIVED(NftPassiveBerserkerData, BaseNftHeroPassiveData, hpPercentThreshold, attackDamage)

    void Check(RecordCheck& check) const override;
};

class NftPassiveBurningStrikeData : public BaseNftHeroPassiveData {
public:
    // The same at each level: only the duration grows.
    float chanceOfInfliction = 30;                            // percent
    std::vector<int> effectDurations{1000, 1000, 1500, 2000}; // milliseconds
    // The id of a buff record, which `Check` looks up.
    std::string burnBuffId;
    REFLECT_DERIVED(NftPassiveBurningStrikeData, BaseNftHeroPassiveData, chanceOfInfliction, effectDurations,
                    burnBuffId)

    void Check(RecordCheck& check) const override;
};

class NftPassiveDeadlyPrecisionData : public BaseNftHeroPassiveData {
public:
    // Half the step of `BattleFrenzy`, so the bonus grows twice as often: 12 percent lost already
    // makes 2 steps.
    float hpPercentStep = 5;
    std::vector<float> critRateBonuses{5, 6, 7, 8}; // fractions for each step, so these reach the cap at once
    REFLECT_DERIVED(NftPassiveDeadlyPrecisionData, BaseNftHeroPassiveData, hpPercentStep, critRateBonuses)

    void Check(RecordCheck& check) const override;
};

class NftPassiveEscapeArtistData : public BaseNftHeroPassiveData {
public:
    float hpPercentThreshold = 30;
    std::vector<float> speedPercentBonuses{15, 20, 30, 40};
    REFLECT_DERIVED(NftPassiveEscapeArtistData, BaseNftHeroPassiveData, hpPercentThreshold, speedPercentBonuses)

    void Check(RecordCheck& check) const override;
};

class NftPassiveFinalFocusData : public BaseNftHeroPassiveData {
public:
    float hpPercentThreshold = 30;
    // Fractions added flat to the rate, so 0.35 adds 0.35 and doesn't multiply it by 1.35.
    std::vector<float> critRateBonuses{0.35f, 0.4f, 0.5f, 0.6f};
    REFLECT_DERIVED(NftPassiveFinalFocusData, BaseNftHeroPassiveData, hpPercentThreshold, critRateBonuses)

    void Check(RecordCheck& check) const override;
};

class NftPassiveHealingFactorData : public BaseNftHeroPassiveData {
public:
    // The level leaves this amount alone and shortens the wait instead. At the defaults 20 heals
    // restore the maximum: 200 seconds of waiting at level 0, 100 at level 3.
    float regeneration = 5;                          // percent of the maximum
    std::vector<int> times{10000, 9000, 8000, 5000}; // milliseconds between heals
    REFLECT_DERIVED(NftPassiveHealingFactorData, BaseNftHeroPassiveData, regeneration, times)

    void Check(RecordCheck& check) const override;
};

class NftPassiveHeavyBlowData : public BaseNftHeroPassiveData {
public:
    // Drawn once for each target of a shot or swing, not for each pellet.
    float chanceOfInfliction = 18;                            // percent
    std::vector<int> effectDurations{1000, 1000, 1500, 2000}; // milliseconds
    std::string stunBuffId;
    REFLECT_DERIVED(NftPassiveHeavyBlowData, BaseNftHeroPassiveData, chanceOfInfliction, effectDurations, stunBuffId)

    void Check(RecordCheck& check) const override;
};

class NftPassiveLifeStealerData : public BaseNftHeroPassiveData {
public:
    // Taken from the damage of valid hits, added up over a swing: 200 at level 1 gives back 44.
    std::vector<float> lifeSteals{17, 22, 26, 30}; // percent of the damage
    REFLECT_DERIVED(NftPassiveLifeStealerData, BaseNftHeroPassiveData, lifeSteals)

    void Check(RecordCheck& check) const override;
};

class NftPassiveRagingSpiritData : public BaseNftHeroPassiveData {
public:
    float hpPercentStep = 5;
    // Fractions, added flat: 4 steps at level 2 make 4 * 0.3 = 1.2.
    std::vector<float> critDamageRateBonuses{0.1f, 0.2f, 0.3f, 0.4f}; // for each step
    REFLECT_DERIVED(NftPassiveRagingSpiritData, BaseNftHeroPassiveData, hpPercentStep, critDamageRateBonuses)

    void Check(RecordCheck& check) const override;
};

class NftPassiveSnapFreezeData : public BaseNftHeroPassiveData {
public:
    float chanceOfInfliction = 20;                            // percent
    // Replaces the buff's duration through `overrideDuration` when the buff is given.
    std::vector<int> effectDurations{1000, 1000, 1500, 2000}; // milliseconds
    std::string freezeBuffId;
    REFLECT_DERIVED(NftPassiveSnapFreezeData, BaseNftHeroPassiveData, chanceOfInfliction, effectDurations, freezeBuffId)

    void Check(RecordCheck& check) const override;
};

class NftPassiveToxicTouchData : public BaseNftHeroPassiveData {
public:
    // About three draws in four succeed.
    float chanceOfInfliction = 75;                            // percent
    std::vector<int> effectDurations{1000, 1000, 1500, 2000}; // milliseconds
    std::string toxicBuffId;
    REFLECT_DERIVED(NftPassiveToxicTouchData, BaseNftHeroPassiveData, chanceOfInfliction, effectDurations, toxicBuffId)

    void Check(RecordCheck& check) const override;
};

} // namespace arena
