/*
 * Passes on the result of a single child step in changed form. Running goes through as it is, so a
 * child that needs several ticks is left to finish. OnTick uses `child` without a check, because
 * TreeTasks::Make refuses a decorator with nothing below it.
 */
#include "engine/trees/Decorators.h"

namespace engine {

void TreeDecorator::AddChild(TreeTaskPtr newChild) {
    // The first step is never replaced by a second one.
    if (child) return TreeTask::AddChild(std::move(newChild));
    child = std::move(newChild);
}

TreeResult Inverter::OnTick() {
    TreeResult result = child->Run();
    if (result == TreeResult::Running) return result;
    return result == TreeResult::Success ? TreeResult::Failure : TreeResult::Success;
}

TreeResult ReturnSuccess::OnTick() {
    return child->Run() == TreeResult::Running ? TreeResult::Running : TreeResult::Success;
}

TreeResult ReturnFailure::OnTick() {
    return child->Run() == TreeResult::Running ? TreeResult::Running : TreeResult::Failure;
}

TreeResult Repeater::OnTick() {
    TreeResult result = child->Run();
    if (result == TreeResult::Running) return result;
    if (result == TreeResult::Failure && endsOnFailure) return result;
    ++done;
    // With a count of 3, the first two rounds give Running and the third Success. A failed round
    // counts too, unless `endsOnFailure` is set.
    return count > 0 && done >= count ? TreeResult::Success : TreeResult::Running;
}

TreeResult UntilSuccess::OnTick() {
    // A failure becomes Running, so the step is tried again at the next tick, not within this one.
    return child->Run() == TreeResult::Success ? TreeResult::Success : TreeResult::Running;
}

TreeResult UntilFailure::OnTick() {
    return child->Run() == TreeResult::Failure ? TreeResult::Success : TreeResult::Running;
}

} // namespace engine
