#pragma once
#include "engine/core/Scenes.h"
#include "engine/device/Preferences.h"
#include "engine/play/PlaySteps.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/flow/StartGame.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "localserver/LocalServer.h"
#include "localserver/Rooms.h"
#include "localserver/ServerSteps.h"
#include "tests/AppRig.h"

#include <atomic>
#include <string>
#include <vector>

/// The game server's clock, where the device's may be wrong.
class ServersClock final : public engine::Clock {
public:
    explicit ServersClock(const engine::Clock& device) : device(device) {}
    Utc UtcNow() const override { return device.UtcNow() - deviceIsAhead.load(); }
    std::chrono::microseconds Uptime() const override { return device.Uptime(); }
    std::chrono::seconds LocalOffset(Utc moment) const override { return device.LocalOffset(moment); }

    std::atomic<std::chrono::seconds> deviceIsAhead{};

private:
    const engine::Clock& device;
};

/// One start of the whole game, from its icon on, with a game server of its own. The first frame comes with the first
/// step of `play`, so a test can still change settings before.
///
///     GameRig game;                        // a fresh install
///     game.play.Step("guest");             // every step of a script works here, too
///
/// Two starts on one device share a profile folder, which also keeps the server's accounts:
///
///     TestFolder device;
///     { GameRig game(device.path); … }
///     GameRig again(device.path, 48h); // after two days
struct GameRig : AppRig {
    explicit GameRig(const std::filesystem::path& profile = {}, std::chrono::seconds later = {},
                     std::shared_ptr<localserver::Rooms> otherRooms = nullptr)
        : AppRig(profile), rooms(otherRooms ? std::move(otherRooms) : std::make_shared<localserver::MemoryRooms>()) {
        PassTime(later);
        server.Watch([this](const engine::HttpRequest& request) {
            const std::string path = request.url.substr(1, request.url.find('?') - 1);
            requests.push_back(request.method + " " + path);
        });
        localserver::AddServerSteps(*engine::playSteps, server);
        game::StartGame(server.Url(), {.notice = server.Notice()});
    }
    ~GameRig() {
        app.GetScenes().NotifyAll([](engine::Component& component) { component.OnAppQuit(); });
    }

    /// To the login window, past the terms.
    void ComeToLogin(bool knowsTutorials = true) {
        play.WaitFor("LoginWindow");
        if (knowsTutorials) game::TutorialSystem::Instance().CompleteAll();
        engine::preferences->SetInteger("had_reviewed", 1); // tests that let hours pass expect no prompt for a rating
        play.Run(2);
        if (play.IsShown("terms")) play.Tap("terms/btnAccept");
    }
    void PlayAsGuest() {
        play.Tap("btnLoginAsGuest");
        if (play.IsShown("guestNotice")) play.Tap("guestNotice/btnAccept"); // who has played here goes straight on
        play.Run(2);
    }
    /// None before a login.
    std::shared_ptr<game::DataMyInfo> Info() { return game::APIManager::Data().VmMyInfo->MyInfo(); }

    /// "GET v1/my/info" for each request that the game server has had.
    std::vector<std::string> Requests() {
        std::vector<std::string> copy;
        server.Between([&](localserver::World&) { copy = requests; });
        return copy;
    }

    std::vector<std::string> requests; // written on the server's thread
    ServersClock serversClock{app.GetClock()};
    std::shared_ptr<localserver::Rooms> rooms; // unless others are given, apps in memory that run with the game
    localserver::LocalServer server{
        {.folder = app.Profile(), .stallInGameTime = true, .clock = &serversClock, .isQuick = true, .rooms = rooms}};
    engine::Play play;
};
