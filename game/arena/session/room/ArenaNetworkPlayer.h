#pragma once
#include "engine/core/Task.h"
#include "engine/network/NetworkComponent.h"
#include "game/arena/core/InputData.h"

namespace arena {

class InputHandler;

/// Carries out a player's commands on the server. Their directions are finite and at most 1 long.
class ArenaPlayerDelegate {
public:
    virtual ~ArenaPlayerDelegate() = default;
    virtual void CommandCharacterMove(const MoveInputData& input, engine::ConnectionId connection) = 0;
    virtual void CommandCharacterAttack(const AttackInputData& input, engine::ConnectionId connection) = 0;
    virtual void CommandCharacterCastSpell(const SpellInputData& input, engine::ConnectionId connection) = 0;
    virtual void CommandCharacterAimSpell(const SpellInputData& input, engine::ConnectionId connection) = 0;
};

/// The object of one admitted connection, which owns it and ends it. It takes that client's input to the server.
class ArenaNetworkPlayer final : public engine::NetworkComponent {
public:
    engine::Ref<InputHandler> inputHandler;
    REFLECT(ArenaNetworkPlayer, inputHandler)

    engine::Ref<ArenaPlayerDelegate> Delegate; // on the server; without one, commands are dropped
    int PlayerID = 0;                          // the user id; known to the server and to the owner

    void SetPlayerId(int id);
    /// On the server: tells the owner why, then ends its connection.
    void Kick(const std::string& code);
    /// On a client: signs the player out, and leads back to the login.
    static engine::Task<> ShowMultipleLogin(std::string message);

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void OnReceiveMoveInput(const MoveInputData& input);
    void OnReceiveAttackInput(const AttackInputData& input);
    void OnReceiveCastSpellInput(const SpellInputData& input);
    void OnAimSpellInput(const SpellInputData& input);
    /// Every client has the objects of all players, and all of them hear its input.
    bool IsControlledHere() const { return IsClient() && IsOwner(); }

    void DoKick(const std::string& code);
    void DoSetId(int id) { PlayerID = id; }
    void DoMove(MoveInputData input);
    void DoAttack(AttackInputData input);
    void DoCastSpell(SpellInputData input);
    void DoAimSpell(SpellInputData input, engine::ConnectionId owner);

    engine::ToOne<&ArenaNetworkPlayer::DoKick> TargetRpcKick{this};
    engine::ToOne<&ArenaNetworkPlayer::DoSetId> ClientRpcSetId{this};
    engine::ToServer<&ArenaNetworkPlayer::DoMove> ServerRpcRequestMove{this};
    engine::ToServer<&ArenaNetworkPlayer::DoAttack> ServerRpcRequestAttack{this};
    engine::ToServer<&ArenaNetworkPlayer::DoCastSpell> ServerRpcRequestCastSpell{this};
    engine::ToServer<&ArenaNetworkPlayer::DoAimSpell> ServerRpcAimSpell{this};
};

} // namespace arena
