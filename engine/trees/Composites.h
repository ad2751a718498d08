#pragma once
#include "engine/data/Reflect.h"
#include "engine/trees/TreeTask.h"

#include <vector>

namespace engine {

/// Base of steps with several steps below them.
class TreeComposite : public TreeTask {
public:
    void AddChild(TreeTaskPtr child) override { children.push_back(std::move(child)); }
    void ForEachChild(const std::function<void(TreeTask&)>& visit) override;
    void OnEnd() override;

protected:
    std::vector<TreeTaskPtr> children;
};

/// Runs its steps one after the other as long as they succeed.
/// When it watches, the conditions it begins with are asked again at every tick: it ends as soon as one fails, and a
/// selector that went on to a later step comes back to it once they all hold.
class TreeSequence : public TreeComposite {
public:
    bool watches = false;
    REFLECT(TreeSequence, watches)

    void OnStart() override { current = 0; }
    TreeResult OnTick() override;

    /// Whether there are conditions to begin with and all hold.
    bool WouldBegin();

private:
    bool ConditionsHold(std::size_t end);
    std::size_t current = 0;
};

/// Runs its steps one after the other until one succeeds.
class TreeSelector : public TreeComposite {
public:
    REFLECT(TreeSelector)

    /// A selector of conditions is one itself: it holds when any of them does.
    bool IsCondition() const override;
    void OnStart() override { current = 0; }
    TreeResult OnTick() override;

private:
    void ReturnToWatching();
    std::size_t current = 0;
};

/// A sequence in another order each time.
class TreeRandomSequence : public TreeSequence {
public:
    REFLECT_DERIVED(TreeRandomSequence, TreeSequence)
    void OnStart() override;
};

/// A selector in another order each time.
class TreeRandomSelector : public TreeSelector {
public:
    REFLECT_DERIVED(TreeRandomSelector, TreeSelector)
    void OnStart() override;
};

/// Runs its steps side by side. Fails with the first that fails and succeeds when all have; or, if told so, ends as the
/// first one does.
class TreeParallel : public TreeComposite {
public:
    bool endsWithFirst = false;
    REFLECT(TreeParallel, endsWithFirst)

    void OnStart() override;
    TreeResult OnTick() override;

private:
    std::vector<bool> isDone;
};

} // namespace engine
