#pragma once
#include "engine/trees/Shared.h"
#include "engine/trees/TreeTask.h"

namespace engine {

/// Base of steps that change what the one step below them means.
class TreeDecorator : public TreeTask {
public:
    void AddChild(TreeTaskPtr newChild) override;
    void ForEachChild(const std::function<void(TreeTask&)>& visit) override { visit(*child); }
    void OnEnd() override { child->Abort(); }

protected:
    TreeTaskPtr child; // there from the time the tree is complete
};

/// Success becomes failure and the reverse.
class Inverter : public TreeDecorator {
public:
    REFLECT(Inverter)
    bool IsCondition() const override { return child->IsCondition(); }
    TreeResult OnTick() override;
};

/// Succeeds however its step ends.
class ReturnSuccess : public TreeDecorator {
public:
    REFLECT(ReturnSuccess)
    TreeResult OnTick() override;
};

/// Fails however its step ends.
class ReturnFailure : public TreeDecorator {
public:
    REFLECT(ReturnFailure)
    TreeResult OnTick() override;
};

/// Runs its step again and again, at most once a tick: a number of times, or for ever.
class Repeater : public TreeDecorator {
public:
    Shared<int> count = 0; // 0: for ever
    bool endsOnFailure = false;
    REFLECT(Repeater, count, endsOnFailure)

    void OnStart() override { done = 0; }
    TreeResult OnTick() override;

private:
    int done = 0;
};

/// Runs its step again until it succeeds.
class UntilSuccess : public TreeDecorator {
public:
    REFLECT(UntilSuccess)
    TreeResult OnTick() override;
};

/// Runs its step again until it fails, and succeeds then.
class UntilFailure : public TreeDecorator {
public:
    REFLECT(UntilFailure)
    TreeResult OnTick() override;
};

} // namespace engine
