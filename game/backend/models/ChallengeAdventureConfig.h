#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace game {

struct HeroDataModel;

/// Something that a challenge asks for, in words, and whether it is met.
struct ChallengeDemand {
    bool isMet = false;
    std::string text;
};

/// Who may take part. Empty fields ask for nothing.
struct ChallengeCondition {
    std::string challenge_condition_id;
    std::string hero_id;
    std::string hero_class;
    std::string hero_attack_type;
    std::int32_t hero_level = 0;
    std::string description;
    REFLECT(ChallengeCondition, challenge_condition_id, hero_id, hero_class, hero_attack_type, hero_level, description)

    std::vector<ChallengeDemand> GetConditions(const HeroDataModel& selectedHero) const;
};

/// How it is won.
struct ChallengeConfig {
    std::string challenge_win_condition_id;
    std::string challenge;
    std::int32_t amount = 0; // seconds, when the type is "Time"
    std::string type;
    REFLECT(ChallengeConfig, challenge_win_condition_id, challenge, amount, type)

    ChallengeDemand GetWinCondition() const;
};

/// What makes it hard.
struct ChallengeDebuff {
    static constexpr int noBuff = -1;

    std::string challenge_debuff_id;
    std::string hero_skill;   // the slot that is locked, or "All"
    std::string debuff_hero;  // a buff
    std::string buff_monster; // another
    std::string description;
    REFLECT(ChallengeDebuff, challenge_debuff_id, hero_skill, debuff_hero, buff_monster, description)

    std::vector<std::string> GetBuffs() const;
    int GetDebuffId() const;
    int GetBuffId() const;
};

/// What it gives. Values and rarities pair with the ids by position.
struct ChallengeReward {
    std::int32_t id = 0;
    std::string challenge_reward_id;
    std::vector<std::int32_t> item_ids;
    std::vector<std::int32_t> item_values;
    std::vector<std::int32_t> item_rarities;
    std::vector<std::int32_t> equipment_ids;
    std::vector<std::int32_t> equipment_values;
    std::vector<std::int32_t> equipment_rarities;
    REFLECT(ChallengeReward, id, challenge_reward_id, item_ids, item_values, item_rarities, equipment_ids,
            equipment_values, equipment_rarities)

    std::vector<std::pair<int, int>> GetItems() const;  // with their amounts
    std::vector<std::pair<int, int>> GetEquips() const; // with their rarities
};

/// What some places of the ranking give.
struct ChallengeRankingReward : ChallengeReward {
    std::string rank; // "3", "4-10" or "Above 100", which means the place 100
    REFLECT_DERIVED(ChallengeRankingReward, ChallengeReward, rank)

    bool IsInRank(int place) const;
};

/// One floor of the challenge tower, as the server describes it.
struct ChallengeAdventureConfig {
    std::string challenge_id;
    std::int32_t adventure_id = 0; // whose power-ups are on offer
    std::string name;
    std::string description;
    std::int32_t dungeon_id = 0;
    std::string challenge_reward_id;
    std::string challenge_reward_ranking_id;
    std::int32_t Lock = 0;
    std::vector<std::string> challenge_condition_ids;
    std::vector<std::string> challenge_win_condition_ids;
    std::vector<std::string> challenge_debuff_ids;
    std::vector<ChallengeCondition> challenge_join_conditions;
    std::vector<ChallengeConfig> challenge_win_condition;
    std::vector<ChallengeDebuff> challenge_debuff;
    std::vector<ChallengeRankingReward> challenge_reward_ranking;
    ChallengeReward challenge_reward;
    REFLECT(ChallengeAdventureConfig, challenge_id, adventure_id, name, description, dungeon_id, challenge_reward_id,
            challenge_reward_ranking_id, Lock, challenge_condition_ids, challenge_win_condition_ids,
            challenge_debuff_ids, challenge_join_conditions, challenge_win_condition, challenge_debuff,
            challenge_reward_ranking, challenge_reward)

    /// The number in its name; -1 without one.
    int GetFloor() const;
};

} // namespace game
