/*
 * Decides which of several child steps runs and what their results mean together. Sequence and
 * selector keep their place in `current` between ticks and go on to the next child within the same
 * tick; the parallel step remembers which children are done.
 */
#include "engine/trees/Composites.h"

#include "engine/core/Random.h"

namespace engine {

void TreeComposite::ForEachChild(const std::function<void(TreeTask&)>& visit) {
    for (TreeTaskPtr& child : children) visit(*child);
}

void TreeComposite::OnEnd() {
    // A parallel step can end while others below it are still running; they are stopped here.
    for (TreeTaskPtr& child : children) child->Abort();
}

bool TreeSequence::ConditionsHold(std::size_t end) {
    // Only the unbroken row of conditions at the front counts. With two conditions and an action,
    // an `end` of 2 asks both, and an `end` of 0 holds without asking.
    for (std::size_t i = 0; i < end && children[i]->IsCondition(); ++i) {
        if (children[i]->Run() != TreeResult::Success) return false;
    }
    return true;
}

bool TreeSequence::WouldBegin() {
    // Without the check of the first child, a sequence that begins with an action would hold at
    // once and interrupt later steps at every tick.
    return !children.empty() && children[0]->IsCondition() && ConditionsHold(children.size());
}

TreeResult TreeSequence::OnTick() {
    if (watches && !ConditionsHold(current)) return TreeResult::Failure;
    for (; current < children.size(); ++current) {
        TreeResult result = children[current]->Run();
        if (result != TreeResult::Success) return result;
    }
    return TreeResult::Success;
}

bool TreeSelector::IsCondition() const {
    return !children.empty() && std::ranges::all_of(children, &TreeTask::IsCondition);
}

void TreeSelector::ReturnToWatching() {
    for (std::size_t i = 0; i < current; ++i) {
        auto* sequence = dynamic_cast<TreeSequence*>(children[i].get());
        if (!sequence || !sequence->watches || !sequence->WouldBegin()) continue;
        // With `current` at 2 and a watching sequence at 0 that holds again, step 2 is aborted and
        // the sequence runs in this same tick, asking its conditions once more.
        children[current]->Abort();
        current = i;
        return;
    }
}

TreeResult TreeSelector::OnTick() {
    ReturnToWatching();
    for (; current < children.size(); ++current) {
        TreeResult result = children[current]->Run();
        if (result != TreeResult::Failure) return result;
    }
    return TreeResult::Failure;
}

void TreeRandomSequence::OnStart() {
    // The order changes only at a start, so `current` keeps its meaning between ticks.
    Random::Shuffle(children);
    TreeSequence::OnStart();
}

void TreeRandomSelector::OnStart() {
    Random::Shuffle(children);
    TreeSelector::OnStart();
}

void TreeParallel::OnStart() {
    isDone.assign(children.size(), false);
}

TreeResult TreeParallel::OnTick() {
    bool allDone = true;
    for (std::size_t i = 0; i < children.size(); ++i) {
        if (isDone[i]) continue;
        TreeResult result = children[i]->Run();
        // Children after this one are not run in this tick.
        if (result == TreeResult::Failure || (endsWithFirst && result == TreeResult::Success)) return result;
        isDone[i] = result == TreeResult::Success;
        allDone = allDone && isDone[i];
    }
    return allDone ? TreeResult::Success : TreeResult::Running;
}

} // namespace engine
