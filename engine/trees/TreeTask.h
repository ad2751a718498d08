#pragma once
#include "engine/core/Destroyable.h"
#include "engine/core/SceneObject.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <stdexcept>

namespace engine {

class TreeTask;

/// A tree's file that can't be used. Names what is wrong.
struct BadTree : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Ends a step as its owner lets go of it.
struct TreeTaskEnd {
    void operator()(TreeTask* task) const;
};
using TreeTaskPtr = std::unique_ptr<TreeTask, TreeTaskEnd>;

/// What a step of a tree has come to in one tick.
enum class TreeResult : std::uint8_t { Failure = 1, Success = 2, Running = 3 };

/// One step of a behaviour tree: a class with fields that the tree's file fills. Every user of a tree has its own
/// steps; they end with the tree, and so do their tasks and listeners.
///
///     class WaitForHero : public TreeAction {
///     public:
///         Shared<float> range = 5;
///         REFLECT(WaitForHero, range)
///         TreeResult OnTick() override { return HeroIsWithin(range) ? TreeResult::Success : TreeResult::Running; }
///     };
class TreeTask : public Destroyable {
public:
    /// Once, when the tree is given to its user; all fields are set.
    virtual void OnAwake() {}
    /// Each time the step begins.
    virtual void OnStart() {}
    virtual TreeResult OnTick() { return TreeResult::Success; }
    /// After the tick that finished the step, or when the tree gives it up.
    virtual void OnEnd() {}
    /// When the tree begins anew.
    virtual void OnReset() {}
    /// When the tree is switched off and on again while this step runs.
    virtual void OnPaused(bool isPaused) {}

    /// Conditions answer at once and may be asked again while a later step runs.
    virtual bool IsCondition() const { return false; }

    /// The object that the tree drives.
    SceneObject& GetObject() const { return *object; }
    template <class T>
    T* GetComponent() const {
        return object->GetComponent<T>();
    }

    bool IsRunning() const { return isRunning; }
    /// One tick, with the start and end that belong to it.
    TreeResult Run();
    /// Ends a running step without a result.
    void Abort();

    /// Throws `BadTree` when this kind of step has none below it, or enough.
    virtual void AddChild(TreeTaskPtr child);
    /// Visits the steps directly below this one.
    virtual void ForEachChild(const std::function<void(TreeTask&)>& visit) {}

private:
    friend class Tree;
    friend struct TreeTaskEnd;
    Ref<SceneObject> object;
    bool isRunning = false;
};

/// Base of steps that do something.
class TreeAction : public TreeTask {};

/// Base of steps that only answer Success or Failure.
class TreeCondition : public TreeTask {
public:
    bool IsCondition() const override { return true; }
};

} // namespace engine
