#pragma once
#include "engine/core/App.h"
#include "engine/trees/Shared.h"
#include "engine/trees/TreeTask.h"

#include <string_view>
#include <unordered_map>

namespace engine {

class TreeAsset;
struct TreeNode;

/// The steps that trees may name. Every folder adds its own when the program starts; the engine's are always there.
///
///     treeTasks->Add<BotIdle>();
class TreeTasks {
public:
    TreeTasks();

    template <class T>
    void Add(std::string_view name = TypeOf<T>().name) {
        kinds[name] = {&TypeOf<T>, [](void*& record) -> TreeTask* {
                           auto* task = new T;
                           record = task;
                           return task;
                       }};
    }
    /// Stands for the steps of another tree, which then share this one's variables: {"task": "Subtree", "tree": PATH}.
    static constexpr std::string_view subtreeTask = "Subtree";
    bool Has(std::string_view name) const { return name == subtreeTask || kinds.contains(name); }
    std::vector<std::string_view> Names() const;

    /// Throws `BadTree` for a name that nobody added, and for fields that don't fit.
    TreeTaskPtr Make(const TreeNode& node, TreeVariables& variables) const;

private:
    struct Kind {
        const Type& (*type)() = nullptr;
        TreeTask* (*make)(void*& record) = nullptr;
    };
    std::unordered_map<std::string_view, Kind> kinds;
};

inline const PerApp<TreeTasks> treeTasks;

/// One user's copy of a tree: its steps, their state and their variables.
class Tree {
public:
    /// Throws `BadTree`.
    Tree(const TreeAsset& asset, SceneObject& object);
    ~Tree();

    /// One step on. A finished tree begins anew with the next tick.
    TreeResult Tick();
    /// Gives up what is running and begins anew with the next tick. When a step asks for it, this tick ends first.
    void Reset();
    void SetPaused(bool isPaused);

    TreeVariables& Variables() { return variables; }

private:
    void ForEach(TreeTask& task, const std::function<void(TreeTask&)>& visit);
    void EndTick();

    TreeVariables variables;
    TreeTaskPtr root;
    bool isTicking = false;
    bool mustReset = false;
};

} // namespace engine
