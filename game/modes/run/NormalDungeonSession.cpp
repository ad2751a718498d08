#include "game/modes/run/NormalDungeonSession.h"

#include "engine/core/Random.h"
#include "game/backend/core/APIManager.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/DungeonBuffConfig.h"
#include "game/content/rows/DungeonConfig.h"
#include "game/content/rows/DungeonRewardConfig.h"
#include "game/content/rows/TierBuffPriorityConfig.h"
#include "game/core/GameHelper.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"

using namespace engine;

namespace game {

float NormalDungeonSession::GetExperienceNeedForPowerUp(const game::DungeonConfig& config, int powerUpLevel) {
    const float gain = config.ExperienceGain * static_cast<float>(powerUpLevel);
    if (config.ExperienceGainType == ExperienceGainType::Flat) return config.ExperiencePerPower + gain;
    return config.ExperiencePerPower * (gain / 100 + 1);
}

void NormalDungeonSession::InitializeBuffsData(const game::DungeonConfig& dungeonConfig, bool isDungeonUnlocked) {
    float total = 0;
    for (int level = 0; level < dungeonConfig.PowerUp; ++level) {
        total += GetExperienceNeedForPowerUp(dungeonConfig, level);
    }
    InitializeBuffData(dungeonConfig.BuffIDs, dungeonConfig.BuffIDsPlus, isDungeonUnlocked, total);
}

void NormalDungeonSession::InitializeBuffData(std::span<const int> buffIds, std::span<const int> extraBuffIds,
                                              bool isDungeonUnlocked, float totalExperience) {
    InitializeTierPriority();
    DungeonTotalExperience = totalExperience;
    pool.clear();
    AddToPool(buffIds);
    if (isDungeonUnlocked) AddToPool(extraBuffIds);
}

void NormalDungeonSession::InitializeTierPriority() {
    tierPriority.clear();
    for (const TierBuffPriorityConfig* row : ContentManager::Instance()->GetAllTiersPriority()) {
        tierPriority.try_emplace(row->Tier, row->Priority);
    }
}

void NormalDungeonSession::AddToPool(std::span<const int> ids) {
    for (int id : ids) {
        const DungeonBuffConfig* buff = ContentManager::Instance()->GetDungeonBuffConfig(id);
        if (!buff) throw ContentError(fmt::format("There is no power-up {}", id));
        auto priority = tierPriority.find(buff->Tier);
        if (priority == tierPriority.end()) {
            throw ContentError(fmt::format("Tier {} of power-up {} has no priority", buff->Tier, id));
        }
        pool.push_back({.buff = buff, .priority = priority->second});
    }
}

NormalDungeonSession::Records NormalDungeonSession::Available(std::span<const int> collectedBuff,
                                                              std::optional<AttackType> attackMode) const {
    Records available;
    for (const BuffPoolRecord& record : pool) {
        const DungeonBuffConfig& buff = *record.buff;
        const bool suitsHero =
            !attackMode || buff.TargetHeroAttackType == AttackType::None || buff.TargetHeroAttackType == attackMode;
        const bool needsParent = buff.Level >= 2 && buff.Turn < 1;
        const bool hasParent = std::ranges::count(collectedBuff, buff.ParentBuffID) > 0;
        const bool clashes = std::ranges::find_first_of(collectedBuff, buff.ClashesWith) != collectedBuff.end();
        if (suitsHero && (!needsParent || hasParent) && !clashes && record.currentTurn < 1) {
            available.push_back(&record);
        }
    }
    return available;
}

const DungeonBuffConfig* NormalDungeonSession::Draw(Records& records) const {
    std::set<float> priorities;
    for (const BuffPoolRecord* record : records) priorities.insert(record->priority);
    const float sum = std::accumulate(priorities.begin(), priorities.end(), 0.0f);
    if (sum <= 0) return nullptr;
    const float threshold = sum / static_cast<float>(priorities.size()) * minimumBuffPriorityAverage;

    std::vector<float> weights;
    std::vector<Records> groups;
    for (const BuffPoolRecord* record : records) {
        const float weight = std::max(record->priority, threshold);
        const auto group = static_cast<std::size_t>(std::ranges::find(weights, weight) - weights.begin());
        if (group == weights.size()) {
            weights.push_back(weight);
            groups.emplace_back();
        }
        groups[group].push_back(record);
    }
    const BuffPoolRecord* drawn = Random::Pick(groups[GameHelper::ChooseRandom(weights)]);
    std::erase(records, drawn);
    return drawn->buff;
}

std::array<const DungeonBuffConfig*, 3>
NormalDungeonSession::GetCurrentAvailableBuffs(std::span<const int> collectedBuff) const {
    Records records = Available(collectedBuff, std::nullopt);
    return {Draw(records), Draw(records), Draw(records)};
}

NormalDungeonSession::Buffs NormalDungeonSession::GetCurrentAvailableBuffs(std::span<const int> collectedBuff,
                                                                           int numberOfBuff, AttackType attackMode,
                                                                           std::span<const int> exceptBuff) const {
    Records records = Available(collectedBuff, attackMode);
    for (int id : exceptBuff) {
        auto first = std::ranges::find(records, id, [](const BuffPoolRecord* record) { return record->buff->BuffID; });
        if (first != records.end()) records.erase(first);
    }
    Buffs offer;
    for (int draw = 0; draw < numberOfBuff; ++draw) {
        if (const DungeonBuffConfig* buff = Draw(records)) offer.push_back(buff);
    }
    return offer;
}

void NormalDungeonSession::RemoveBuffAvailable(const DungeonBuffConfig& buff) {
    auto record = std::ranges::find(pool, &buff, &BuffPoolRecord::buff);
    if (record == pool.end()) return;
    if (buff.Turn < 1) {
        pool.erase(record);
    } else {
        record->currentTurn = buff.Turn;
    }
}

NormalDungeonSession::Rewards NormalDungeonSession::GetAllDungeonRewards() const {
    return APIManager::Data().GameViewModel->GetAllDungeonReward(DungeonConfig->ID);
}

NormalDungeonSession::Rewards NormalDungeonSession::GetDungeonRewardAtFloor(int floor) const {
    Rewards rewards = GetAllDungeonRewards();
    std::erase_if(rewards, [floor](const auto& reward) { return reward->ModeLevel != floor; });
    return rewards;
}

NormalDungeonSession::Rewards NormalDungeonSession::GetDungeonRewardTillFloor(int floor) const {
    Rewards rewards = GetAllDungeonRewards();
    std::erase_if(rewards, [floor](const auto& reward) { return reward->ModeLevel > floor; });
    return rewards;
}

} // namespace game
