#include "localserver/Rooms.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/network/MemoryNetwork.h"
#include "engine/network/Network.h"
#include "game/flow/MatchServerProcess.h"

using namespace engine;
using game::MatchServer;
using game::MatchServerProcess;
using game::MatchServerSettings;

namespace localserver {

// Processes

ProcessRooms::ProcessRooms(std::filesystem::path logFolder) : logFolder(std::move(logFolder)) {}

ProcessRooms::~ProcessRooms() = default;

std::filesystem::path ProcessRooms::LogOf(const std::string& match) const {
    return logFolder / (match + ".log");
}

void ProcessRooms::Open(const MatchServerSettings& settings) {
    MatchServerProcess::Options options;
    if (!logFolder.empty()) options.logFile = LogOf(settings.matchId);
    try {
        auto process = std::make_unique<MatchServerProcess>(settings, options);
        Log::Info("The room of {} is process {}", settings.matchId, process->ProcessId());
        processes[settings.matchId] = std::move(process);
    } catch (const std::system_error& failure) {
        Log::Error("{} gets no room: {}", settings.matchId, failure.what());
    }
}

Rooms::Addresses ProcessRooms::Running() {
    Addresses running;
    for (const auto& [match, process] : processes) {
        const std::optional<int> exitCode = process->ExitCode();
        if (!exitCode) {
            running[match] = process->Address();
            continue;
        }
        Log::Info("The room of {} has ended with {}", match, *exitCode);
        std::error_code ignored;
        if (*exitCode == 0 && !logFolder.empty()) std::filesystem::remove(LogOf(match), ignored);
    }
    std::erase_if(processes, [&](const auto& entry) { return !running.contains(entry.first); });
    return running;
}

// Apps in memory

MemoryRooms::MemoryRooms() : wires(std::make_shared<MemoryNetwork>()) {
    // By then the app's requests are answered, so a room begins in the same frame in every run.
    App::Current().GetLoop().onInput.Add(this, &MemoryRooms::RunFrames);
}

MemoryRooms::~MemoryRooms() = default;

void MemoryRooms::Open(const MatchServerSettings& settings) {
    std::lock_guard guard(lock);
    ordered.push_back(settings);
    addresses[settings.matchId].reset();
}

Rooms::Addresses MemoryRooms::Running() {
    std::lock_guard guard(lock);
    return addresses;
}

void MemoryRooms::StartOrdered() {
    std::vector<MatchServerSettings> starting;
    {
        std::lock_guard guard(lock);
        starting.swap(ordered);
    }
    for (const MatchServerSettings& settings : starting) {
        network->Use(wires);
        auto prepare = [this, seed = Random::Range(0, std::numeric_limits<int>::max())] {
            network->Use(wires);
            Random::Seed(seed);
        };
        rooms[settings.matchId] =
            std::make_unique<MatchServer>(settings, MatchServer::Options{.virtualTime = true, .prepare = prepare});
    }
}

void MemoryRooms::RunFrames() {
    StartOrdered();
    if (rooms.empty()) return;
    constexpr double frameLength = 1 / Network::frameRate;
    for (dueTime += Time::UnscaledDelta(); dueTime > frameLength / 2; dueTime -= frameLength) {
        for (const auto& [match, room] : rooms) room->RunFrame();
    }
    {
        std::lock_guard guard(lock);
        for (const auto& [match, room] : rooms) {
            addresses[match] = room->Address();
            if (room->ExitCode()) addresses.erase(match);
        }
    }
    std::erase_if(rooms, [](const auto& entry) { return entry.second->ExitCode().has_value(); });
}

} // namespace localserver
