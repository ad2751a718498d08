/*
 * Carries one player's input from the client to the server, and kicks the other way. On the client
 * the input handler calls the `OnReceive...` methods and `OnAimSpellInput`, which send a command
 * only from the object this client owns. On the server the matching `Do...` methods limit the
 * direction and pass the command to `Delegate`. `SetPlayerId` and `Kick` start on the server and
 * reach the owner as `DoSetId` and `DoKick`. A kick for a second login goes on to
 * `ShowMultipleLogin`, which clears the tokens and offers the way back to the login.
 */
#include "game/arena/session/room/ArenaNetworkPlayer.h"

#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/network/Network.h"
#include "engine/screens/Signals.h"
#include "game/arena/core/Const.h"
#include "game/arena/session/input/InputHandler.h"
#include "game/arena/session/room/ClientEntry.h"
#include "game/backend/core/API.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/LoginSavedData.h"
#include "game/core/GameSceneManager.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/ui/WindowSignal.h"
#include "game/ui/popups/ControllerPopup.h"

#include <glm/geometric.hpp>

using namespace engine;

namespace arena {
namespace {

/// The length of a direction scales the reach of skills, and a client may send any.
template <class Input>
Input WithinStick(Input input) {
    glm::dvec2 direction = input.inputDirection; // the square of a float may not fit one
    // (3, 4) has length 5 and becomes (0.6, 0.8), while (0.3, 0.4) stays as it is, so a stick
    // pushed halfway keeps its strength. A zero direction is never normalized, which would divide
    // by zero.
    if (glm::length(direction) > 1) input.inputDirection = glm::normalize(direction);
    return input;
}

Task<> ReturnToLogin() {
    // As a local of the coroutine it lives across the `co_await`, until the main menu has been
    // signalled.
    game::LoggingOut scope;          // the arena runs on during the load, and may still send requests without a token
    game::APIManager::ClearLogout(); // the next login may be somebody else's
    Signals::Send("Window", EnumName(game::WindowSignal::LoadingWindow));
    co_await game::GameSceneManager::Instance().LoadSceneAsync(std::make_shared<game::SceneLoadParameters>(
        game::SceneLoadParameters{.SceneType = game::SceneNameType::InitResource, .ShowLoadingScreen = true}));
    Signals::Send("Window", EnumName(game::WindowSignal::MainMenu));
}

} // namespace

void ArenaNetworkPlayer::OnCreated() {
    // The callbacks hold a bare `this`, so they must not outlive the object; `OnDestroyed` clears
    // them.
    inputHandler->onMoveInput = std::bind_front(&ArenaNetworkPlayer::OnReceiveMoveInput, this);
    inputHandler->onAttackInput = std::bind_front(&ArenaNetworkPlayer::OnReceiveAttackInput, this);
    inputHandler->onCastSpellInput = std::bind_front(&ArenaNetworkPlayer::OnReceiveCastSpellInput, this);
    inputHandler->onAimSpellInput = std::bind_front(&ArenaNetworkPlayer::OnAimSpellInput, this);
}

void ArenaNetworkPlayer::OnDestroyed() {
    // The reference may be empty by now, and then there is nothing to unhook.
    if (!inputHandler) return;
    inputHandler->onMoveInput = nullptr;
    inputHandler->onAttackInput = nullptr;
    inputHandler->onCastSpellInput = nullptr;
    inputHandler->onAimSpellInput = nullptr;
}

void ArenaNetworkPlayer::SetPlayerId(int id) {
    PlayerID = id;
    // Off the server only the local field changes.
    if (IsServer()) ClientRpcSetId(Owner(), id);
}

// Kicks

void ArenaNetworkPlayer::Kick(const std::string& code) {
    if (!IsServer()) return;
    // The reason has to be sent first, since after the disconnect the owner can no longer be
    // reached.
    TargetRpcKick(Owner(), code);
    network->Disconnect(Owner());
}

void ArenaNetworkPlayer::DoKick(const std::string& code) {
    Log::Info("Got kicked");
    // Any other code is only logged here, and the stored login stays as it is.
    if (code != Const::MULTIPLE_LOGIN) return;
    // Otherwise the two devices would kick each other in turn.
    if (auto* entry = FindFirst<ClientEntry>()) entry->StopReconnecting();
    Start(ShowMultipleLogin("You account is logged in from another device"));
}

Task<> ArenaNetworkPlayer::ShowMultipleLogin(std::string message) {
    // The tokens exist twice, in memory and in the saved login. Both copies are emptied before the
    // popup offers the way back, so that neither can be used for another sign-in.
    game::DataLoginToken& tokens = game::APIManager::Data().tokenData;
    tokens.access_token.clear();
    tokens.refresh_token.clear();
    game::LoginSavedDataHerlper::Edit([](game::LoginSavedData& saved) {
        saved.accessToken.clear();
        saved.refreshToken.clear();
    });
    // The return to the login is a task of its own, begun by the popup's callback. This coroutine
    // doesn't wait for it and goes on to the logout.
    game::ControllerPopup::ShowError(message, [] { Start(ReturnToLogin()); });
    co_await game::SdkGuildHelper::Logout();
}

// Input on the client

void ArenaNetworkPlayer::OnReceiveMoveInput(const MoveInputData& input) {
    if (IsControlledHere()) ServerRpcRequestMove(input);
}

void ArenaNetworkPlayer::OnReceiveAttackInput(const AttackInputData& input) {
    if (IsControlledHere()) ServerRpcRequestAttack(input);
}

void ArenaNetworkPlayer::OnReceiveCastSpellInput(const SpellInputData& input) {
    if (IsControlledHere()) ServerRpcRequestCastSpell(input);
}

void ArenaNetworkPlayer::OnAimSpellInput(const SpellInputData& input) {
    if (IsControlledHere()) ServerRpcAimSpell(input, Owner());
}

// Commands on the server; the network has checked that they come from the owner

void ArenaNetworkPlayer::DoMove(MoveInputData input) {
    // `Owner()` tells the delegate whose character to move.
    if (Delegate) Delegate->CommandCharacterMove(WithinStick(input), Owner());
}

void ArenaNetworkPlayer::DoAttack(AttackInputData input) {
    if (Delegate) Delegate->CommandCharacterAttack(WithinStick(input), Owner());
}

void ArenaNetworkPlayer::DoCastSpell(SpellInputData input) {
    if (Delegate) Delegate->CommandCharacterCastSpell(WithinStick(input), Owner());
}

void ArenaNetworkPlayer::DoAimSpell(SpellInputData input, ConnectionId owner) {
    if (Delegate) Delegate->CommandCharacterAimSpell(WithinStick(input), owner);
}

} // namespace arena
