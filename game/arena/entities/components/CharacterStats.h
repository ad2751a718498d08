#pragma once
#include "engine/core/Event.h"
#include "engine/data/OrderedMap.h"
#include "engine/data/Reflect.h"
#include "engine/network/NetworkComponent.h"

#include <cstdint>
#include <limits>
#include <map>
#include <optional>
#include <span>

namespace arena {

enum class CharacterStatType {
    Undefined,
    HP,
    ATK,
    DEF,
    EvadeRate,
    CritRate,
    CritDmgRate,
    MoveSpeed,
    AtkSpeed,
    HpRegen,
    Reload_Speed,
    SkillCdRate,
    MaxHpPercentRegen,
    LifeSteal,
    HealingModify,
    TurnSpeed,
};
REFLECT_ENUM(CharacterStatType, Undefined, HP, ATK, DEF, EvadeRate, CritRate, CritDmgRate, MoveSpeed, AtkSpeed, HpRegen,
             Reload_Speed, SkillCdRate, MaxHpPercentRegen, LifeSteal, HealingModify, TurnSpeed)

enum class StatCalculatingType : std::uint8_t {
    Undefined,
    Normal,     // (base + flat) × (1 + percent / 100)
    TimeReduce, // base × (1 − flat)
    Rate,       // base + flat
};

/// The bounds of the stats' totals.
namespace CharacterStatConst {
inline constexpr float HP_MIN = 0, HP_MAX = 99999;
inline constexpr float ATK_MIN = 0, ATK_MAX = 99999;
inline constexpr float DEF_MIN = 0, DEF_MAX = 99999;
inline constexpr float EVADE_RATE_MIN = 0, EVADE_RATE_MAX = 0.8f;
inline constexpr float CRIT_RATE_MIN = 0, CRIT_RATE_MAX = 0.8f;
inline constexpr float MOVE_SPEED_MIN = 0.5f, MOVE_SPEED_MAX = 5;
inline constexpr float ATTACK_SPEED_MIN = 0.1f, ATTACK_SPEED_MAX = 3;
inline constexpr float HP_GEN_MIN = 0, HP_GEN_MAX = 1000;
inline constexpr float PERCENT_HP_GEN_MIN = 0, PERCENT_HP_GEN_MAX = 9999;
inline constexpr float LIFE_STEAL_MIN = 0, LIFE_STEAL_MAX = 3;
inline constexpr float RELOAD_SPEED_MIN = 0.1f, RELOAD_SPEED_MAX = 2;
inline constexpr float HERO_CD_RATE_MIN = 1, HERO_CD_RATE_MAX = 2;
inline constexpr float CRIT_DAMAGE_RATE_MIN = 1, CRIT_DAMAGE_RATE_MAX = 4;
inline constexpr float HEALING_MODIFY_MIN = 0, HEALING_MODIFY_MAX = 4;
inline constexpr float TURN_SPEED_MIN = 0, TURN_SPEED_MAX = 30;
} // namespace CharacterStatConst

/// Amounts that are added to one stat. Whoever adds a modifier keeps it and later removes an equal one.
struct CharacterStatModifier {
    CharacterStatType stat{};
    float baseValue = 0;
    float flatBonus = 0;
    float percentBonus = 0; // 10 is +10 %
    REFLECT(CharacterStatModifier, stat, baseValue, flatBonus, percentBonus)

    bool HasChanges() const { return baseValue != 0 || flatBonus != 0 || percentBonus != 0; }
};

/// What a character starts with. Rates are fractions, speeds are units a second.
struct CharacterBaseStatData {
    float HP = 0;
    float ATK = 0;
    float DEF = 0;
    float EvadeRate = 0;
    float CritRate = 0;
    float CritDmgRate = 0;
    float MoveSpeed = 0;
    float AttackSpeed = 0;
    float HpRegen = 0;
    float ReloadSpeed = 0;
    float MaxBullet = 0;
    float HeroSkillCdRate = 0;
    float MaxHpPercentRegen = 0;
    float LifeSteal = 0;
    float HealingModify = 0;
    float TurnSpeed = 0;
    REFLECT(CharacterBaseStatData, HP, ATK, DEF, EvadeRate, CritRate, CritDmgRate, MoveSpeed, AttackSpeed, HpRegen,
            ReloadSpeed, MaxBullet, HeroSkillCdRate, MaxHpPercentRegen, LifeSteal, HealingModify, TurnSpeed)
};

/// One stat on the server: its base, the sums of its modifiers, and the bounds of its total.
struct CharacterStat {
    float baseValue = 0;
    float flatBonus = 0;
    float percentBonus = 0;
    float minimum = -std::numeric_limits<float>::infinity();
    float maximum = std::numeric_limits<float>::infinity();
    StatCalculatingType calculatingType{};

    float GetTotal() const;
    void AddModifier(float base, float flat, float percent);
    void RemoveModifier(float base, float flat, float percent) { AddModifier(-base, -flat, -percent); }
};

struct CharacterStatSyncData {
    engine::OrderedMap<int, float> syncValue; // totals by `CharacterStatType`
    REFLECT(CharacterStatSyncData, syncValue)
};

/// A character's fifteen stats. The server computes them; clients keep the totals that it sends.
class CharacterStatsController : public engine::NetworkComponent {
public:
    REFLECT(CharacterStatsController)

    engine::Event<> onStatsChanged; // on the server

    /// Starts anew without any modifier. Clients are not told.
    void Initialize(const CharacterBaseStatData& statData);

    void AddStatModifier(const CharacterStatModifier& modifier);
    void RemoveStatModifier(const CharacterStatModifier& modifier);
    void AddStatModifiers(std::span<const CharacterStatModifier> modifiers);
    void RemoveStatModifiers(std::span<const CharacterStatModifier> modifiers);

    /// 0 on a client until the stat has arrived.
    float GetStatTotal(CharacterStatType type) const;
    /// 0 on a client.
    float GetStatBaseValue(CharacterStatType type) const;

    CharacterStatSyncData CreateStatSyncData() const;

    void OnClientStarted() override;

private:
    void Change(const CharacterStatModifier& modifier, void (CharacterStat::*change)(float, float, float));
    void ServerSyncData(engine::ConnectionId connection);
    void DoSyncData(std::optional<CharacterStatSyncData> data);

    engine::ToServer<&CharacterStatsController::ServerSyncData, engine::AnyClient> ServerRequestSyncData{this};
    engine::ToOne<&CharacterStatsController::DoSyncData> TargetRpcSyncData{this};
    engine::ToObservers<&CharacterStatsController::DoSyncData> ClientRpcSyncValues{this};

    std::map<CharacterStatType, CharacterStat> serverValues;
    std::map<CharacterStatType, float> clientValues;
};

} // namespace arena
