#include "tests/game/arena/RoomProcessRig.h"

#include <benchmark/benchmark.h>
#include <fstream>

namespace {

/// They have enough hit points to outlive the benchmark.
MatchRig::Options EightBots() {
    MatchRig::Options options;
    for (int seat = 0; seat < 8; ++seat) {
        const auto& [hero, weapon] = MatchRig::shippedHeroes[seat % std::size(MatchRig::shippedHeroes)];
        options.seats.push_back(MatchRig::Bot(seat + 1, hero, weapon));
        options.seats.back().hero.stats.base.hp = 99999;
    }
    return options;
}

/// Counts the damage events of one kind in the current app, which shows that the bots fight.
struct HitCount : engine::Watched {
    explicit HitCount(arena::CoreGameplayEventID event) { arena::Listen(event, this, &HitCount::Add); }
    void Add() { ++hits; }
    int hits = 0;
};

/// The match server's frame, without sockets. Its budget is 8 times `ServerStep` of the same run.
void ArenaRoomFrame(benchmark::State& state) {
    MatchRig rig(EightBots());
    rig.RunUntilPlaying();
    float angle = 0;
    for (arena::ArenaCharacter* hero : rig.Controller().GetRemainPlayers()) {
        angle += glm::radians(45.0f);
        hero->SetPosition(4.0f * glm::vec3(std::sin(angle), 0, std::cos(angle)));
    }
    HitCount count(arena::CoreGameplayEventID::EntityTakeDamage);
    for (auto _ : state) rig.Frame();
    state.counters["hits"] = count.hits;
}

/// A line of the process's status, such as "RssAnon:".
double MegabytesOf(int process, std::string_view field) {
    std::ifstream status(fmt::format("/proc/{}/status", process));
    for (std::string word; status >> word && word != field;) {
    }
    double kilobytes = 0;
    status >> kilobytes;
    return kilobytes / 1024;
}

double CpuSecondsOf(int process) {
    clockid_t clock{};
    timespec time{};
    clock_getcpuclockid(process, &clock);
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

/// The same bots in a real room, watched by eight clients; an iteration is a second. Budgets: ready in 0.2 s, 16 MB of
/// its own, and to a client 40 KB/s with all headers, 80 at peaks.
void ArenaRoomProcess(benchmark::State& state) {
    constexpr double secondsToMeet = 15; // the intro, and the way to each other
    RoomProcessRig rig(EightBots());
    auto count = rig.Connect(100).On(
        [] { return std::make_unique<HitCount>(arena::CoreGameplayEventID::TextServiceShowDamage); });
    for (int userId = 101; userId < 108; ++userId) rig.Connect(userId);
    rig.Run(secondsToMeet);

    const int process = rig.room.ProcessId();
    const double cpuBefore = CpuSecondsOf(process);
    std::vector<double> traffic; // KB in each second
    for (auto _ : state) {
        rig.relays.front().bytesToClient = 0;
        rig.Run(1);
        traffic.push_back(static_cast<double>(rig.relays.front().bytesToClient) / 1000);
    }
    const auto seconds = static_cast<double>(traffic.size());
    state.counters = {{"ready_s", rig.timeToListen.count()},
                      {"own_MB", MegabytesOf(process, "RssAnon:")},
                      {"all_MB", MegabytesOf(process, "VmRSS:")},
                      {"frame_ms", (CpuSecondsOf(process) - cpuBefore) * 1000 / seconds / engine::Network::frameRate},
                      {"KB/s", std::reduce(traffic.begin(), traffic.end()) / seconds},
                      {"peak_KB/s", std::ranges::max(traffic)},
                      {"hits", count->hits}};
}

} // namespace

BENCHMARK(ArenaRoomFrame)->Iterations(3600)->Unit(benchmark::kMicrosecond);
BENCHMARK(ArenaRoomProcess)->Iterations(30)->Unit(benchmark::kSecond);
