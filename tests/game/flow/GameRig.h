#pragma once
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/core/VirtualClock.h"
#include "engine/play/Play.h"
#include "game/flow/StartGame.h"
#include "localserver/LocalServer.h"

#include <filesystem>
#include <string>
#include <vector>

/// One start of the whole game, from its icon on, with a game server of its own. The first frame comes with the first
/// step of `play`, so a test can still change settings before.
///
///     GameRig game;                        // a fresh install
///     game.play.WaitFor("LoginWindow");
///
/// Two starts on one device share a profile folder, which also keeps the server's accounts:
///
///     ProfileFolder device;
///     { GameRig game(device.path); … }
///     GameRig again(device.path, 48h); // after two days
struct GameRig {
    explicit GameRig(const std::filesystem::path& profile = {}, std::chrono::seconds later = {})
        : app({.profile = profile, .virtualTime = true}) {
        PassTime(later);
        server.Watch([this](const engine::HttpRequest& request) {
            const std::string path = request.url.substr(1, request.url.find('?') - 1);
            requests.push_back(request.method + " " + path);
        });
        game::StartGame(server.Url());
    }
    ~GameRig() {
        app.GetScenes().NotifyAll([](engine::Component& component) { component.OnAppQuit(); });
        engine::Log::SetSink(formerSink);
    }

    /// "GET v1/my/info" for each request that the game server has had.
    std::vector<std::string> Requests() {
        std::vector<std::string> copy;
        server.Between([&](localserver::World&) { copy = requests; });
        return copy;
    }

    /// Nothing happens meanwhile.
    void PassTime(std::chrono::seconds time) {
        auto& clock = static_cast<engine::VirtualClock&>(app.GetClock());
        clock.Set(clock.UtcNow() + time);
    }

    /// Warnings and errors, without requests and those that newer ones have replaced.
    std::string Mistakes() const {
        std::string found;
        for (const std::string& line : warnings) {
            const bool isOrdinary = line.starts_with('[') || line.find(" -1 - cancelled") != line.npos;
            if (!isOrdinary) found += line + "\n";
        }
        return found;
    }

    std::string log; // whatever was logged
    std::vector<std::string> warnings;
    engine::Log::Sink formerSink = engine::Log::SetSink([this](engine::Log::Level level, std::string_view line) {
        log.append(line) += "\n";
        if (level >= engine::Log::Level::Warning) warnings.emplace_back(line);
    });
    engine::App app;
    std::vector<std::string> requests; // written on the server's thread
    localserver::LocalServer server{{.folder = app.Profile(), .stallInGameTime = true, .clock = &app.GetClock()}};
    engine::Play play;
};
