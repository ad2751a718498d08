#include "game/content/helpers/CountTime.h"

#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/trees/BehaviorTree.h"

using namespace engine;

namespace game {

void CountTime::OnStart() {
    if (isCounting) return;
    isCounting = true;
    elapsed = 0;
    resultValue = false;
    Start(Count());
}

TreeResult CountTime::OnTick() {
    if (elapsed > waitTime) {
        elapsed = 0;
        resultValue = true;
    }
    return TreeResult::Success;
}

void CountTime::OnReset() {
    EndTasks();
    isCounting = false;
}

Task<> CountTime::Count() {
    while (true) {
        co_await NextFrame();
        if (GetComponent<BehaviorTree>()->IsActive()) elapsed += Time::Delta();
    }
}

} // namespace game
