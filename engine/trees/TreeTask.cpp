/*
 * Drives a step through its start, ticks and end with the help of one flag, and ends it when its
 * owner lets go.
 */
#include "engine/trees/TreeTask.h"

#include "engine/core/TypeName.h"

namespace engine {

TreeResult TreeTask::Run() {
    if (!isRunning) {
        isRunning = true;
        OnStart();
    }
    TreeResult result = OnTick();
    if (result != TreeResult::Running) Abort();
    return result;
}

void TreeTask::Abort() {
    if (!isRunning) return;
    // Cleared before OnEnd, so that an Abort from within OnEnd returns at once instead of calling
    // it again.
    isRunning = false;
    OnEnd();
}

void TreeTask::AddChild(TreeTaskPtr) {
    throw BadTree(TypeName(typeid(*this)) + " has no place for another step below it");
}

void TreeTaskEnd::operator()(TreeTask* task) const {
    task->MarkDestroyed();
    task->EndTasks();
    task->Release();
}

} // namespace engine
