#pragma once
#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "localserver/World.h"
#include "tests/game/flow/GameRig.h"

/// A new guest who has logged in and stands in front of the lobby.
///
///     LobbyRig game;
///     game.EnterLobby();
///     game.play.Tap("btnBattle");
struct LobbyRig : GameRig {
    LobbyRig() {
        play.WaitFor("LoginWindow");
        play.Run(2);
        play.Tap("terms/btnAccept");
        play.Tap("btnLoginAsGuest");
        play.Tap("guestNotice/btnAccept");
        play.WaitFor("btnTapToPlay");
        play.Run(1);
        warnings.clear();
    }

    void EnterLobby() {
        play.Tap("btnTapToPlay");
        play.Run(2);
    }

    std::shared_ptr<game::DataMyInfo> Info() { return game::APIManager::Data().VmMyInfo->MyInfo(); }

    /// Changes the player's account at the server, and lets the game know.
    void ChangeAccount(const std::function<void(localserver::Account&)>& change) {
        const int id = Info()->id;
        server.Between([&](localserver::World& world) { change(*world.FindAccount(id)); });
        auto fetching = game::APIManager::Data().VmMyInfo->FetchMyInfo();
        play.WaitUntil([&] { return !fetching.IsRunning(); });
    }
};
