#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace arena {

class ArenaEntity;
class CharacterAISupporter;

/// The object that plays one bot with the `BehaviorTree` beside it, until the hero dies.
class BaseBotScript : public engine::Component {
public:
    REFLECT(BaseBotScript)

    /// Null until it is linked.
    CharacterAISupporter* Supporter() const { return supporter.Get(); }
    virtual void LinkHandler(CharacterAISupporter& newSupporter);

private:
    void OnCharacterDie(ArenaEntity* suspect, ArenaEntity* victim);
    void OnStatusesChanged();

    engine::Ref<CharacterAISupporter> supporter;
};

class FoxBotScript : public BaseBotScript {
public:
    REFLECT(FoxBotScript)
};

} // namespace arena
