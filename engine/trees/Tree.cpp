/*
 * Builds a tree of steps from its asset and runs it. TreeTasks turns each node into a task by its
 * name, reads its fields and then makes its children, while all `$name` fields meet in one
 * TreeVariables. The Tree then gives every step its object, wakes them and runs the root at each
 * Tick. A Reset asked for during a tick waits until that tick is over.
 */
#include "engine/trees/Tree.h"

#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/trees/CommonTasks.h"
#include "engine/trees/Composites.h"
#include "engine/trees/Decorators.h"
#include "engine/trees/TreeAsset.h"

namespace engine {

static const TreeAsset& SubtreeOf(const TreeNode& node) {
    // A subtree node never becomes a task of its own, so its path is taken straight from its JSON.
    const auto path = Json::Parse(node.fields)["tree"].To<std::string>();
    const Ref<TreeAsset> tree = Assets::Load<TreeAsset>(path);
    if (!tree) throw BadTree("there is no tree '" + path + "'");
    return *tree;
}

TreeTasks::TreeTasks() {
    // Make looks tasks up by these names, so a tree that uses a name no longer listed fails with
    // BadTree.
    Add<TreeSequence>("Sequence");
    Add<TreeSelector>("Selector");
    Add<TreeRandomSequence>("RandomSequence");
    Add<TreeRandomSelector>("RandomSelector");
    Add<TreeParallel>("Parallel");

    Add<Inverter>();
    Add<ReturnSuccess>();
    Add<ReturnFailure>();
    Add<Repeater>();
    Add<UntilSuccess>();
    Add<UntilFailure>();

    Add<TreeWait>("Wait");
    Add<SetSharedBool>("SetSharedBool");
    Add<SetSharedInt>("SetSharedInt");
    Add<SetSharedFloat>("SetSharedFloat");
    Add<SetSharedString>("SetSharedString");
    Add<CompareSharedBool>("CompareSharedBool");
    Add<CompareSharedInt>("CompareSharedInt");
    Add<CompareSharedFloat>("CompareSharedFloat");
    Add<CompareSharedString>("CompareSharedString");
}

std::vector<std::string_view> TreeTasks::Names() const {
    std::vector<std::string_view> names;
    for (const auto& [name, kind] : kinds) names.push_back(name);
    return names;
}

TreeTaskPtr TreeTasks::Make(const TreeNode& node, TreeVariables& variables) const {
    // The subtree's root takes the place of this node and uses the outer tree's variables, so
    // equal names in both mean the same value.
    if (node.task == subtreeTask) return Make(SubtreeOf(node).root, variables);
    auto kind = kinds.find(node.task);
    if (kind == kinds.end()) throw BadTree("there is no task '" + node.task + "'");
    void* record = nullptr;
    TreeTaskPtr task(kind->second.make(record));
    try {
        // `record` points to the new task as its reflected type describes it. The context is what
        // lets a Shared field find its variable.
        ReadJson(node.fields, kind->second.type(), record, {.context = &variables});
    } catch (const JsonError& error) {
        throw BadTree("task '" + node.task + "': " + error.what());
    }
    for (const TreeNode& child : node.children) task->AddChild(Make(child, variables));
    // Decorators call their child unchecked, so an empty one has to be stopped here.
    if (dynamic_cast<TreeDecorator*>(task.get()) && node.children.empty()) {
        throw BadTree("task '" + node.task + "' needs a step below it");
    }
    return task;
}

Tree::Tree(const TreeAsset& asset, SceneObject& object) : variables(asset.variables) {
    try {
        root = treeTasks->Make(asset.root, variables);
    } catch (const BadTree& error) {
        throw BadTree("tree '" + asset.Name() + "': " + error.what());
    }
    // This is a pass of its own, so that every step has its object before the first OnAwake runs.
    ForEach(*root, [&](TreeTask& task) { task.object = &object; });
    ForEach(*root, [](TreeTask& task) { task.OnAwake(); });
}

Tree::~Tree() {
    if (!root) return;
    root->Abort();
    // Every step ends before the first goes: what one still waits for may speak to another or to a variable.
    ForEach(*root, [](TreeTask& task) {
        task.MarkDestroyed();
        task.EndTasks();
    });
}

void Tree::ForEach(TreeTask& task, const std::function<void(TreeTask&)>& visit) {
    // A step is visited before those below it.
    visit(task);
    task.ForEachChild([&](TreeTask& child) { ForEach(child, visit); });
}

TreeResult Tree::Tick() {
    isTicking = true;
    try {
        TreeResult result = root->Run();
        EndTick();
        return result;
    } catch (...) {
        // Aborting while `isTicking` is still set means that a Reset asked for by an ending step
        // is only noted; EndTick then carries it out.
        root->Abort();
        EndTick();
        throw;
    }
}

void Tree::EndTick() {
    isTicking = false;
    // `isTicking` must be cleared first, or Reset would only put itself off again. The exchange
    // clears the request before it is carried out.
    if (std::exchange(mustReset, false)) Reset();
}

void Tree::Reset() {
    if (isTicking) {
        // A step may ask for this from within its own Run, and aborting the root there would end
        // steps that are still on the call stack.
        mustReset = true;
        return;
    }
    root->Abort();
    ForEach(*root, [](TreeTask& task) { task.OnReset(); });
}

void Tree::SetPaused(bool isPaused) {
    ForEach(*root, [&](TreeTask& task) {
        // Only running steps are told. No flag is kept here, so holding back the ticks is up to
        // the caller.
        if (task.IsRunning()) task.OnPaused(isPaused);
    });
}

} // namespace engine
