#pragma once
#include "engine/core/Random.h"
#include "engine/trees/CommonTasks.h"
#include "game/world/bots/BotTask.h"

// Tasks that count and compare with a tree's variables, beyond those of the engine.

namespace game {

/// Whether a variable relates to both bounds as asked.
class CheckSharedIntRanged : public engine::TreeCondition {
public:
    engine::Shared<int> variable, compareMinValue, compareMaxValue;
    CompareType minValueCompareType{}, maxValueCompareType{};
    REFLECT(CheckSharedIntRanged, variable, minValueCompareType, compareMinValue, maxValueCompareType, compareMaxValue)

    engine::TreeResult OnTick() override {
        return SuccessIf(Compare(*variable, minValueCompareType, *compareMinValue) &&
                         Compare(*variable, maxValueCompareType, *compareMaxValue));
    }
};

class CompareUInt : public engine::TreeCondition {
public:
    engine::Shared<unsigned> value, targetValue;
    REFLECT(CompareUInt, value, targetValue)

    engine::TreeResult OnTick() override { return SuccessIf(*value == *targetValue); }
};

class ExtendCompareSharedInt : public engine::CompareSharedInt {
public:
    CompareType compareType{};
    REFLECT(ExtendCompareSharedInt, variable, compareTo, compareType)

    engine::TreeResult OnTick() override { return SuccessIf(Compare(*variable, compareType, *compareTo)); }
};

/// Adds the value to the variable.
class ExtendSetSharedInt : public engine::SetSharedInt {
public:
    REFLECT(ExtendSetSharedInt, targetValue, targetVariable)

    engine::TreeResult OnTick() override {
        targetVariable = *targetVariable + *targetValue;
        return engine::TreeResult::Success;
    }
};

/// From the minimum up to, not including, the maximum.
class RandomSharedInt : public engine::TreeAction {
public:
    engine::Shared<int> targetVariable, randomMinValue, randomMaxValue;
    REFLECT(RandomSharedInt, targetVariable, randomMinValue, randomMaxValue)

    engine::TreeResult OnTick() override {
        targetVariable = engine::Random::Range(*randomMinValue, *randomMaxValue);
        return engine::TreeResult::Success;
    }
};

using SetSharedUint = engine::SetShared<unsigned>;

} // namespace game
