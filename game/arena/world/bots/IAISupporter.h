#pragma once

namespace arena {

/// What buffs need of a bot's driver, a component beside its hero. The heroes of players have none.
class IAISupporter {
public:
    // The path agent stands still from each beginning to its end.
    virtual void BeginKnockBackEffect() = 0;
    virtual void EndKnockBackEffect() = 0;
    virtual void BeginStunEffect() = 0;
    virtual void EndStunEffect() = 0;

protected:
    virtual ~IAISupporter() = default;
};

} // namespace arena
