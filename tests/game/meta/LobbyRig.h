#pragma once
#include "game/flow/GameSteps.h"
#include "localserver/World.h"
#include "tests/game/flow/GameRig.h"

/// A guest who has logged in and stands in front of the lobby.
///
///     LobbyRig game;
///     game.EnterLobby();
///     game.play.Tap("btnBattle");
struct LobbyRig : GameRig {
    explicit LobbyRig(const std::filesystem::path& profile = {},
                      std::shared_ptr<localserver::Rooms> otherRooms = nullptr)
        : GameRig(profile, {}, std::move(otherRooms)) {
        ComeToLogin();
        if (play.IsShown("btnLoginAsGuest")) PlayAsGuest();
        play.WaitFor("btnTapToPlay");
        game::SkipAirdropNews();
        game::UnlockFeatures();
        play.Run(1);
        warnings.clear();
    }

    void EnterLobby() {
        play.Tap("btnTapToPlay");
        play.Run(2);
    }

    /// Changes the player's account at the server, and lets the game know.
    void ChangeAccount(const std::function<void(localserver::Account&)>& change) {
        localserver::ChangePlayer(play, server, [&](auto&, localserver::Account& account) { change(account); });
    }
};
