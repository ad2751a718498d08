#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "game/content/AttackType.h"

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <vector>

namespace game {

struct DungeonBuffConfig;
struct DungeonConfig;
struct DungeonRewardConfig;
struct ExperiencePerFloorConfig;

/// The dungeon of a run: what its power-ups cost, and the pool from which they are offered.
///
/// An offer first draws a priority, then one power-up of that priority. A tier is therefore as likely as its priority
/// says, however many power-ups it has left. All tiers well below the mean share one chance.
class NormalDungeonSession : public engine::Component {
public:
    using Buffs = std::vector<const DungeonBuffConfig*>;
    using Rewards = std::vector<std::shared_ptr<const DungeonRewardConfig>>;

    float minimumBuffPriorityAverage = 0.7f; // fraction of the mean priority up to which tiers share one chance
    REFLECT(NormalDungeonSession, minimumBuffPriorityAverage)

    std::shared_ptr<const game::DungeonConfig> DungeonConfig;
    const ExperiencePerFloorConfig* DungeonExpConfig = nullptr; // may be none
    float DungeonTotalExperience = 0;                           // what all its power-ups cost together

    /// The cost of the next power-up after `powerUpLevel` of them.
    static float GetExperienceNeedForPowerUp(const game::DungeonConfig& config, int powerUpLevel);

    void InitializeBuffsData(const game::DungeonConfig& dungeonConfig, bool isDungeonUnlocked);
    /// Throws for an id without a row and for a tier without a priority.
    void InitializeBuffData(std::span<const int> buffIds, std::span<const int> extraBuffIds, bool isDungeonUnlocked,
                            float totalExperience);
    int GetAvailablePoolAmount() const { return static_cast<int>(pool.size()); }

    /// Three draws for any kind of hero; an entry is none when the pool has run dry.
    std::array<const DungeonBuffConfig*, 3> GetCurrentAvailableBuffs(std::span<const int> collectedBuff) const;
    /// Up to `numberOfBuff` draws. A draw leaves the pool as it is. `collectedBuff` may also name the hero's weapon.
    Buffs GetCurrentAvailableBuffs(std::span<const int> collectedBuff, int numberOfBuff, AttackType attackMode,
                                   std::span<const int> exceptBuff = {}) const;
    /// The player has taken this power-up, so it is offered no more.
    void RemoveBuffAvailable(const DungeonBuffConfig& buff);

    Rewards GetAllDungeonRewards() const;
    Rewards GetDungeonRewardAtFloor(int floor) const;
    Rewards GetDungeonRewardTillFloor(int floor) const;

private:
    struct BuffPoolRecord {
        const DungeonBuffConfig* buff = nullptr;
        float priority = 0;
        int currentTurn = 0; // from 1 on it takes part in no draw
    };
    using Records = std::vector<const BuffPoolRecord*>;

    void InitializeTierPriority();
    void AddToPool(std::span<const int> ids);
    Records Available(std::span<const int> collectedBuff, std::optional<AttackType> attackMode) const;
    /// Takes the drawn power-up out of the list; none when no record has a chance.
    const DungeonBuffConfig* Draw(Records& records) const;

    std::vector<BuffPoolRecord> pool;
    std::map<int, float> tierPriority;
};

} // namespace game
