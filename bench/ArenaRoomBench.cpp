#include "tests/game/arena/MatchRig.h"

#include <benchmark/benchmark.h>

namespace {

constexpr int framesOfAMinute = 3600;

/// They have enough hit points to outlive the benchmark.
MatchRig::Options EightBots() {
    constexpr const char* heroes[]{"101001", "101002", "101003", "102001", "103001", "104001", "105001", "101001"};
    MatchRig::Options options;
    for (const char* hero : heroes) {
        options.seats.push_back(MatchRig::Bot(static_cast<int>(options.seats.size()) + 1, hero));
        options.seats.back().hero.stats.base.hp = 99999;
    }
    return options;
}

/// Plays a minute, and counts the hit points that were lost, which shows that they fought.
void Fight(benchmark::State& state, MatchRig& rig) {
    for (auto _ : state) rig.Frame();
    for (const arena::ArenaCharacter* hero : rig.Controller().GetRemainPlayers())
        state.counters["hpLost"] += hero->GetMaxHp() - hero->GetCurrentHp();
}

void Gather(MatchRig& rig) {
    rig.RunUntilPlaying();
    float angle = 0;
    for (arena::ArenaCharacter* hero : rig.Controller().GetRemainPlayers()) {
        angle += glm::radians(45.0f);
        hero->SetPosition(4.0f * glm::vec3(std::sin(angle), 0, std::cos(angle)));
    }
}

/// The match server's frame, without sockets. Its budget is 8 times `ServerStep` of the same run.
void ArenaRoomFrame(benchmark::State& state) {
    MatchRig rig(EightBots());
    Gather(rig);
    Fight(state, rig);
}

/// What one client is sent of that fight, without the headers of UDP and encryption. The time is that of both apps.
void ArenaRoomTraffic(benchmark::State& state) {
    MatchRig::Options options = EightBots();
    options.seats.push_back(MatchRig::Human(9));
    options.seats.back().hero.stats.base.hp = 99999;
    MatchRig rig(options);
    const engine::ConnectionId client = rig.Join(9).Connection();
    Gather(rig);
    const std::size_t before = rig.wires->BytesSentTo(client);
    Fight(state, rig);
    state.counters["KB/s"] = static_cast<double>(rig.wires->BytesSentTo(client) - before) / 1000 / 60;
}

} // namespace

BENCHMARK(ArenaRoomFrame)->Iterations(framesOfAMinute)->Unit(benchmark::kMicrosecond);
BENCHMARK(ArenaRoomTraffic)->Iterations(framesOfAMinute)->Unit(benchmark::kMicrosecond);
