#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "game/arena/world/bots/IAISupporter.h"

#include <glm/vec3.hpp>
#include <optional>

namespace engine {
class NavigationAgent;
}

namespace arena {

class ArenaCharacter;
class ArenaEntity;
class ArenaHero;
class BaseBotScript;
class ScriptableBotConfig;

/// Beside a bot's hero, on the server: walks it over the path graph at the hero's own speed. The agent walks only while
/// it may move and is not stopped.
class CharacterAISupporter : public engine::Component, public IAISupporter {
public:
    REFLECT(CharacterAISupporter)

    /// Gives the hero a supporter and the configuration's script, which is named after it and goes with it.
    static void LetBotPlay(ArenaHero& hero, const ScriptableBotConfig& config);

    ArenaCharacter& ControllingCharacter() const { return *character; }
    const ScriptableBotConfig* BotConfig() const { return botConfig; }
    bool IsFinishPath() const;
    bool IsPathPending() const;

    void InitializeBot(const ScriptableBotConfig& config);
    void MoveToPosition(const glm::vec3& position);
    void StopMoving();
    /// Sets out anew for the last position asked for. Does nothing while the hero can't move.
    void StartMoving();
    void SetAIAgentCanMove(bool value);
    void SetAIAgentIsStopped(bool value);

    void BeginKnockBackEffect() override { StopMoving(); }
    void EndKnockBackEffect() override { StartMoving(); }
    void BeginStunEffect() override { StopMoving(); }
    void EndStunEffect() override { StartMoving(); }

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void ApplySpeed();
    void ApplyBrakes();
    void OnCharacterDie(ArenaEntity* suspect, ArenaEntity* victim);

    engine::Ref<ArenaCharacter> character;
    engine::Ref<BaseBotScript> script;
    const ScriptableBotConfig* botConfig = nullptr;
    engine::Ref<engine::NavigationAgent> agent;
    std::optional<glm::vec3> moveDestination;
    bool canMove = true;
    bool isStopped = false;
};

} // namespace arena
