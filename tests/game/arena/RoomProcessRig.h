#pragma once
#include "engine/core/Loop.h"
#include "engine/network/UdpNetwork.h"
#include "game/backend/core/APIManager.h"
#include "game/flow/MatchServerProcess.h"
#include "game/session/APIData.h"
#include "game/session/ArenaViewModel.h"
#include "tests/engine/network/UdpRelay.h"
#include "tests/game/arena/MatchRig.h"

#include <chrono>
#include <list>
#include <thread>

/// The backend and the clients of a `MatchRig`, in real time, with `nimbara --match-server` as their room. Each client
/// reaches it over UDP through a relay. The room knows only the heroes that ship.
class RoomProcessRig : private MatchRig {
public:
    using Clock = std::chrono::steady_clock;
    using MatchRig::checkedTokens;

    /// Returns once the room listens.
    explicit RoomProcessRig(Options options) : MatchRig(std::move(options)) {
        while (!room.Address()) {
            if (room.ExitCode()) throw std::runtime_error(fmt::format("the room has ended with {}", *room.ExitCode()));
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        timeToListen = Clock::now() - startedAt;
    }

    /// A device that expects a room with that key.
    Client& Connect(int userId, const std::string& fingerprint) {
        const UdpRelay& relay = relays.emplace_back(room.Address()->port);
        Client& client = AddClient(userId);
        client.On([&] {
            engine::network->Use(std::make_shared<engine::UdpNetwork>());
            game::ArenaRoomConnectData& ticket = game::APIManager::Data().ArenaViewModel->roomConnectData;
            ticket.host = "127.0.0.1";
            ticket.port = relay.Port();
            ticket.fingerprint = fingerprint;
        });
        return client;
    }
    Client& Connect(int userId) { return Connect(userId, room.Address()->fingerprint); }

    /// False when the time was up first.
    bool RunUntil(const std::function<bool()>& isDone, double seconds) {
        const std::chrono::duration<double> frameLength(1 / engine::Network::frameRate);
        const Clock::time_point start = Clock::now();
        for (int frame = 1; frame <= seconds * engine::Network::frameRate && !isDone(); ++frame) {
            for (UdpRelay& relay : relays) relay.Forward();
            RunClientsFrame();
            for (UdpRelay& relay : relays) relay.Forward();
            std::this_thread::sleep_until(start + frame * frameLength);
        }
        return isDone();
    }
    void Run(double seconds) {
        RunUntil([] { return false; }, seconds);
    }

private:
    Clock::time_point startedAt = Clock::now();

public:
    game::MatchServerProcess room{RoomSettings(0), {}};
    std::chrono::duration<double> timeToListen{};
    std::list<UdpRelay> relays; // in the order of connecting
};
