/*
 * Checks the rules of a buff row that its field table doesn't cover, and works out how long the
 * buff lasts on a unit. Check first goes through cookies, times and models, then through the rules
 * that tie two fields together, such as a group and its limit. Findings go to the report that is
 * handed along.
 */
#include "game/content/rows/BuffData.h"

#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/ModelCheck.h"

#include <algorithm>

namespace game {
namespace {

constexpr float secondsPerMillisecond = 0.001f;
constexpr int shortestLikelyTime = 50; // milliseconds; less than that was probably meant as seconds

// The least number of cookies, not the exact one: BuffAdded needs one but may list more.
std::size_t CookiesNeeded(BuffEventType event) {
    switch (event) {
    case BuffEventType::BuffAddWithStack: return 2;
    case BuffEventType::BuffAdded:
    case BuffEventType::BuffLost:
    case BuffEventType::BuffTypeAdd:
    case BuffEventType::BuffTypeLost:
    case BuffEventType::Attack: return 1;
    default: return 0;
    }
}

/// How many of the cookies name buffs.
std::size_t BuffsIn(const std::vector<int>& cookies, BuffEventType event) {
    // The second cookie is a count of stacks, so only the first is looked up: {12, 3} checks buff
    // 12 alone.
    if (event == BuffEventType::BuffAddWithStack) return 1;
    bool areBuffs = event == BuffEventType::BuffAdded || event == BuffEventType::BuffLost;
    return areBuffs ? cookies.size() : 0;
}

void CheckCookies(std::string_view field, const std::vector<int>& cookies, BuffEventType event, RowReport& report) {
    std::size_t needed = CookiesNeeded(event);
    // Has to return on a short list, since the code below reads the first cookie without asking
    // for the size.
    if (cookies.size() < needed) {
        return report.Mistake(
            fmt::format("{} has {} values, and {} needs {}", field, cookies.size(), engine::EnumName(event), needed));
    }
    for (std::size_t i = 0; i < BuffsIn(cookies, event); i++) {
        report.NeedsRow(field, cookies[i], "BuffDatas");
    }
    // Events other than Attack count as "any spell" too, which spares them the lookup and keeps
    // `cookies[0]` from being read on an empty list.
    bool isAnySpell = event != BuffEventType::Attack || cookies[0] < 0;
    if (!isAnySpell) report.NeedsRow(field, cookies[0], "SpellDatas");
}

void CheckTime(std::string_view field, int time, RowReport& report) {
    // Reports 1 to 49 only: 5 is a mistake, 50 passes, and 0 or less counts as no time.
    if (time <= 0 || time >= shortestLikelyTime) return;
    report.Mistake(fmt::format("{} is {} milliseconds; were seconds meant?", field, time));
}

} // namespace

void BuffData::Check(RowReport& report) const {
    CheckCookies("TriggerCookies", TriggerCookies, TriggerType, report);
    CheckCookies("EndCookies", EndCookies, EndType, report);
    CheckTime("BuffTime", BuffTime, report);
    CheckTime("BuffTickTime", BuffTickTime, report);
    CheckTime("Cooldown", Cooldown, report);
    CheckTime("GroupCooldownTime", GroupCooldownTime, report);
    CheckBuffOnModels(*this, report);

    // 0 is a group like any other, so a row that leaves the id at its default of 0 needs a time as
    // well.
    if (GroupCooldownId >= 0 && GroupCooldownTime <= 0) {
        report.Mistake(fmt::format("cooldown group {} has no time (-1 is no group)", GroupCooldownId));
    }
    if (StackGroupId >= 0 && StackGroupLevelMax <= 0) {
        report.Mistake(fmt::format("stack group {} has room for no buff (-1 is no group)", StackGroupId));
    }
    if (StackTypeSameSource == BuffStackType::Stackable && StackLevelMaxSameSource <= 0) {
        report.Mistake("StackLevelMaxSameSource is 0, so it doesn't stack");
    }
    if (StackTypeDiffSource == BuffStackType::Stackable && StackLevelMaxDiffSource <= 0) {
        report.Mistake("StackLevelMaxDiffSource is 0, so it doesn't stack");
    }
}

float BuffData::GetBuffTimeUnderDebuffTime(float decreaseDebuff) const {
    // The clamp keeps a reduction above 1 from giving a negative time. A debuff of 4000
    // milliseconds with 0.25 lasts 0.75 * 4000 * 0.001 = 3 seconds; a buff that isn't a debuff
    // keeps its full 4.
    float share = IsDebuff ? 1 - std::clamp(decreaseDebuff, 0.f, 1.f) : 1;
    return share * static_cast<float>(BuffTime) * secondsPerMillisecond;
}

} // namespace game
