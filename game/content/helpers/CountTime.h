#pragma once
#include "engine/core/Task.h"
#include "engine/trees/Shared.h"
#include "engine/trees/TreeTask.h"

namespace game {

/// Raises a flag whenever some seconds have passed, and never keeps the tree waiting. It counts from the first time
/// that the tree comes by, as long as the tree is switched on.
class CountTime : public engine::TreeAction {
public:
    engine::Shared<float> waitTime = 1;
    engine::Shared<bool> resultValue = false; // whoever acts on it takes it down again
    REFLECT(CountTime, waitTime, resultValue)

    void OnStart() override;
    engine::TreeResult OnTick() override;
    void OnReset() override;

private:
    engine::Task<> Count();

    bool isCounting = false;
    float elapsed = 0;
};

} // namespace game
