#pragma once
#include "engine/trees/Shared.h"
#include "engine/trees/TreeTask.h"

#include <string>

namespace engine {

/// Lets some time of the game pass.
class TreeWait : public TreeAction {
public:
    Shared<float> seconds = 1;
    Shared<float> upTo = 0; // above `seconds`: a random time between the two
    REFLECT(TreeWait, seconds, upTo)

    void OnStart() override;
    TreeResult OnTick() override;

private:
    float left = 0;
};

/// Gives a variable a value.
template <class T>
class SetShared : public TreeAction {
public:
    Shared<T> targetValue;
    Shared<T> targetVariable;
    REFLECT(SetShared, targetValue, targetVariable)

    TreeResult OnTick() override {
        targetVariable.Set(targetValue);
        return TreeResult::Success;
    }
};

/// Whether a variable has a value.
template <class T>
class CompareShared : public TreeCondition {
public:
    Shared<T> variable;
    Shared<T> compareTo;
    REFLECT(CompareShared, variable, compareTo)

    TreeResult OnTick() override {
        return variable.Get() == compareTo.Get() ? TreeResult::Success : TreeResult::Failure;
    }
};

// In files they have these names, too.
using SetSharedBool = SetShared<bool>;
using SetSharedInt = SetShared<int>;
using SetSharedFloat = SetShared<float>;
using SetSharedString = SetShared<std::string>;
using CompareSharedBool = CompareShared<bool>;
using CompareSharedInt = CompareShared<int>;
using CompareSharedFloat = CompareShared<float>;
using CompareSharedString = CompareShared<std::string>;

} // namespace engine
