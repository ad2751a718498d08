#include "engine/trees/Composites.h"

#include "engine/core/Random.h"

namespace engine {

void TreeComposite::ForEachChild(const std::function<void(TreeTask&)>& visit) {
    for (TreeTaskPtr& child : children) visit(*child);
}

void TreeComposite::OnEnd() {
    for (TreeTaskPtr& child : children) child->Abort();
}

bool Sequence::ConditionsHold(std::size_t end) {
    for (std::size_t i = 0; i < end && children[i]->IsCondition(); ++i) {
        if (children[i]->Run() != TreeResult::Success) return false;
    }
    return true;
}

bool Sequence::WouldBegin() {
    return !children.empty() && children[0]->IsCondition() && ConditionsHold(children.size());
}

TreeResult Sequence::OnTick() {
    if (watches && !ConditionsHold(current)) return TreeResult::Failure;
    for (; current < children.size(); ++current) {
        TreeResult result = children[current]->Run();
        if (result != TreeResult::Success) return result;
    }
    return TreeResult::Success;
}

void Selector::ReturnToWatching() {
    for (std::size_t i = 0; i < current; ++i) {
        auto* sequence = dynamic_cast<Sequence*>(children[i].get());
        if (!sequence || !sequence->watches || !sequence->WouldBegin()) continue;
        children[current]->Abort();
        current = i;
        return;
    }
}

TreeResult Selector::OnTick() {
    ReturnToWatching();
    for (; current < children.size(); ++current) {
        TreeResult result = children[current]->Run();
        if (result != TreeResult::Failure) return result;
    }
    return TreeResult::Failure;
}

void RandomSequence::OnStart() {
    Random::Shuffle(children);
    Sequence::OnStart();
}

void RandomSelector::OnStart() {
    Random::Shuffle(children);
    Selector::OnStart();
}

void Parallel::OnStart() {
    isDone.assign(children.size(), false);
}

TreeResult Parallel::OnTick() {
    bool allDone = true;
    for (std::size_t i = 0; i < children.size(); ++i) {
        if (isDone[i]) continue;
        TreeResult result = children[i]->Run();
        if (result == TreeResult::Failure || (endsWithFirst && result == TreeResult::Success)) return result;
        isDone[i] = result == TreeResult::Success;
        allDone = allDone && isDone[i];
    }
    return allDone ? TreeResult::Success : TreeResult::Running;
}

} // namespace engine
