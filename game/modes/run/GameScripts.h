#pragma once
#include "engine/core/Watched.h"
#include "game/content/Scripts.h"

#include <memory>
#include <string_view>

namespace game {

class GameController;
class NormalDungeonPlayerSession;
class NormalDungeonSession;
class NormalGameControllerStates;
enum class GameStates : std::int32_t;
struct CharacterDieParameters;

/// The run that a floor's script belongs to.
struct GameScriptContext {
    engine::Ref<game::GameController> GameController;
    engine::Ref<NormalDungeonPlayerSession> DungeonPlayerSession;
    engine::Ref<NormalGameControllerStates> GameControllerStates;
    engine::Ref<NormalDungeonSession> DungeonSession;
};

/// The rules of one floor, named by the floor's row. The mode controller owns it until the next floor's replaces it.
class BaseGameScript : public engine::Watched, protected GameScriptContext {
public:
    explicit BaseGameScript(const GameScriptContext& context) : GameScriptContext(context) {}

    /// The mode controllers handle deaths themselves, with revives, and don't call this.
    virtual void OnCharacterDie(const CharacterDieParameters& parameter) {}
    virtual void OnUpdate(float deltaTime) {}
    virtual void OnLevelCleared() {}
    virtual void OnGameFailed() {}
};

/// Starts the floor when the player has given no input for the controller's waiting time.
class NormalGameScript : public BaseGameScript {
public:
    explicit NormalGameScript(const GameScriptContext& context);

    void OnCharacterDie(const CharacterDieParameters& parameter) override;
    void OnUpdate(float deltaTime) override;

private:
    void OnGameStateChange(GameStates state);

    float waitForStartDuration; // seconds
    float startDelayTime = 0;   // what is left of them
};

class SingleBossFightGameScript : public NormalGameScript {
public:
    using NormalGameScript::NormalGameScript;
};

using GameScripts = ScriptRegistry<ScriptKind::GameScript, BaseGameScript, const GameScriptContext&>;

struct ScriptLoader {
    /// By the exact name of its class. Throws for any other name.
    static std::shared_ptr<BaseGameScript> LoadScript(std::string_view scriptName, const GameScriptContext& context);
};

} // namespace game
