/*
 * Turns the base and the modifier sums of each stat into a bounded total on the server, and gives
 * clients the totals alone. `Initialize` has to come first, since `Change` skips a stat without an
 * entry. A modifier then updates the sums, posts `onStatsChanged` and sends that one total, while
 * a client that starts requests the full set. Both kinds of record arrive in `DoSyncData`, and
 * `GetStatTotal` looks among the computed stats before the received ones.
 */
#include "game/arena/entities/components/CharacterStats.h"

namespace arena {

float CharacterStat::GetTotal() const {
    float total = 0;
    switch (calculatingType) {
    // Base 100, flat 20 and percent 50 give 120 × 1.5 = 180.
    case StatCalculatingType::Normal: total = (baseValue + flatBonus) * (1 + percentBonus / 100); break;
    // The flat bonus is a fraction here: base 2 and flat 0.25 give 1.5. The percent bonus has no
    // effect, and neither has it for `Rate`.
    case StatCalculatingType::TimeReduce: total = baseValue * (1 - flatBonus); break;
    case StatCalculatingType::Rate: total = baseValue + flatBonus; break;
    case StatCalculatingType::Undefined: break;
    }
    // The result is bounded, not the sums: an evade rate of 0.5 + 0.4 reads 0.8, and removing the
    // 0.4 brings back about 0.5, not 0.4.
    if (total < minimum) return minimum;
    return total > maximum ? maximum : total;
}

void CharacterStat::AddModifier(float base, float flat, float percent) {
    baseValue += base;
    flatBonus += flat;
    percentBonus += percent;
}

void CharacterStatsController::Initialize(const CharacterBaseStatData& statData) {
    using namespace CharacterStatConst;
    using enum CharacterStatType;
    using Formula = StatCalculatingType;
    // The bonuses go with the old entries. A modifier from before must not be removed afterwards,
    // as that would subtract amounts the new sums don't contain.
    serverValues.clear();
    auto add = [&](CharacterStatType type, float base, Formula formula, float minimum, float maximum) {
        serverValues[type] = {.baseValue = base, .minimum = minimum, .maximum = maximum, .calculatingType = formula};
    };
    add(HP, statData.HP, Formula::Normal, HP_MIN, HP_MAX);
    add(ATK, statData.ATK, Formula::Normal, ATK_MIN, ATK_MAX);
    add(DEF, statData.DEF, Formula::Normal, DEF_MIN, DEF_MAX);
    add(EvadeRate, statData.EvadeRate, Formula::Rate, EVADE_RATE_MIN, EVADE_RATE_MAX);
    add(CritRate, statData.CritRate, Formula::Rate, CRIT_RATE_MIN, CRIT_RATE_MAX);
    add(CritDmgRate, statData.CritDmgRate, Formula::Rate, CRIT_DAMAGE_RATE_MIN, CRIT_DAMAGE_RATE_MAX);
    add(MoveSpeed, statData.MoveSpeed, Formula::Normal, MOVE_SPEED_MIN, MOVE_SPEED_MAX);
    add(AtkSpeed, statData.AttackSpeed, Formula::Rate, ATTACK_SPEED_MIN, ATTACK_SPEED_MAX);
    add(HpRegen, statData.HpRegen, Formula::Normal, HP_GEN_MIN, HP_GEN_MAX);
    add(Reload_Speed, statData.ReloadSpeed, Formula::TimeReduce, RELOAD_SPEED_MIN, RELOAD_SPEED_MAX);
    add(SkillCdRate, statData.HeroSkillCdRate, Formula::TimeReduce, HERO_CD_RATE_MIN, HERO_CD_RATE_MAX);
    add(MaxHpPercentRegen, statData.MaxHpPercentRegen, Formula::Normal, PERCENT_HP_GEN_MIN, PERCENT_HP_GEN_MAX);
    add(LifeSteal, statData.LifeSteal, Formula::Rate, LIFE_STEAL_MIN, LIFE_STEAL_MAX);
    add(HealingModify, statData.HealingModify, Formula::Rate, HEALING_MODIFY_MIN, HEALING_MODIFY_MAX);
    add(TurnSpeed, statData.TurnSpeed, Formula::Normal, TURN_SPEED_MIN, TURN_SPEED_MAX);
}

void CharacterStatsController::AddStatModifier(const CharacterStatModifier& modifier) {
    Change(modifier, &CharacterStat::AddModifier);
}

void CharacterStatsController::RemoveStatModifier(const CharacterStatModifier& modifier) {
    Change(modifier, &CharacterStat::RemoveModifier);
}

// Each modifier that has an effect posts its own event and sends its own message.
void CharacterStatsController::AddStatModifiers(std::span<const CharacterStatModifier> modifiers) {
    for (const CharacterStatModifier& modifier : modifiers) AddStatModifier(modifier);
}

void CharacterStatsController::RemoveStatModifiers(std::span<const CharacterStatModifier> modifiers) {
    for (const CharacterStatModifier& modifier : modifiers) RemoveStatModifier(modifier);
}

void CharacterStatsController::Change(const CharacterStatModifier& modifier,
                                      void (CharacterStat::*change)(float, float, float)) {
    const CharacterStatType type = modifier.stat;
    auto stat = serverValues.find(type);
    // A modifier of zeros or a stat without an entry ends here, with no event and no message.
    if (!modifier.HasChanges() || stat == serverValues.end()) return;

    (stat->second.*change)(modifier.baseValue, modifier.flatBonus, modifier.percentBonus);
    onStatsChanged.Post();
    // The total is read after the listeners have run, so it includes what they changed.
    if (IsServer()) ClientRpcSyncValues(CharacterStatSyncData{{{static_cast<int>(type), GetStatTotal(type)}}});
}

float CharacterStatsController::GetStatTotal(CharacterStatType type) const {
    if (auto stat = serverValues.find(type); stat != serverValues.end()) return stat->second.GetTotal();
    auto received = clientValues.find(type);
    return received == clientValues.end() ? 0 : received->second;
}

float CharacterStatsController::GetStatBaseValue(CharacterStatType type) const {
    auto stat = serverValues.find(type);
    return stat == serverValues.end() ? 0 : stat->second.baseValue;
}

CharacterStatSyncData CharacterStatsController::CreateStatSyncData() const {
    CharacterStatSyncData data;
    // Runs from `Undefined`, which gives 0, to the last enumerator; a stat added after `TurnSpeed`
    // is left out unless this bound moves.
    for (int id = 0; id <= static_cast<int>(CharacterStatType::TurnSpeed); ++id)
        data.syncValue[id] = GetStatTotal(static_cast<CharacterStatType>(id));
    return data;
}

void CharacterStatsController::OnClientStarted() {
    ServerRequestSyncData(LocalConnection());
}

void CharacterStatsController::ServerSyncData(engine::ConnectionId connection) {
    TargetRpcSyncData(connection, CreateStatSyncData());
}

void CharacterStatsController::DoSyncData(std::optional<CharacterStatSyncData> data) {
    if (!data) return;
    // Overwrites just the stats in the record, so a message with one total leaves the others as
    // they were.
    for (const auto& [id, total] : data->syncValue) clientValues[static_cast<CharacterStatType>(id)] = total;
}

} // namespace arena
