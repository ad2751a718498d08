#pragma once
#include "engine/core/Event.h"

namespace arena {

/// An attack that gathers stacks, which its stick shows as a gauge.
class INftNormalAttackSpell {
public:
    engine::Event<int, int> onStackChanged; // the present stacks, and the most

    virtual int CurrentStack() const = 0;
    virtual int MaxStack() const = 0;
    /// In milliseconds.
    virtual int CurrentStackTime() const = 0;
    virtual void SetCurrentStack(int value) = 0;
    virtual void SetMaxStack(int value) = 0;

protected:
    virtual ~INftNormalAttackSpell() = default;
};

} // namespace arena
