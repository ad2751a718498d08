#include "tests/TestFolder.h"
#include "tests/localserver/WorldRig.h"

#include <benchmark/benchmark.h>

// Requests to the local server with so many accounts, on disk. What counts is the CPU time, which must not grow with
// them.

namespace {

/// The rig's player is the last of the accounts.
void AddAccounts(WorldRig& rig, std::int64_t count) {
    rig.LogIn("first");
    rig.world.Transact([&] {
        for (std::int64_t i = 2; i < count; i++) {
            localserver::Account copy = rig.Player();
            copy.profile.id = rig.world.NewId();
            copy.profile.guest_id = std::to_string(i);
            rig.world.Add(std::move(copy));
        }
    });
    rig.LogIn();
    rig.ChangePlayer([](localserver::Account& player) { player.profile.gold = 2'000'000'000; });
}

void MeasureRequest(benchmark::State& state, localserver::Answer (*send)(WorldRig&)) {
    TestFolder folder;
    WorldRig rig({.folder = folder.path});
    AddAccounts(rig, state.range(0));
    // Syncing costs more while the write-ahead log still grows, which it would only with few accounts.
    for (int i = 0; i < 1000; i++) send(rig);
    for (auto _ : state) {
        if (send(rig).status == 200) continue;
        state.SkipWithError("The request was refused");
        break;
    }
}

void ServerPurchase(benchmark::State& state) {
    MeasureRequest(state, [](WorldRig& rig) { return rig.BuyChest(); });
}
BENCHMARK(ServerPurchase)->Arg(10)->Arg(10'000)->Iterations(2000)->Unit(benchmark::kMicrosecond);

void ServerRead(benchmark::State& state) {
    MeasureRequest(state, [](WorldRig& rig) { return rig.Get("v1/my/info"); });
}
BENCHMARK(ServerRead)->Arg(10)->Arg(10'000)->Iterations(20'000)->Unit(benchmark::kMicrosecond);

/// The one request that looks at every account, so it may grow, but only by a glance for each.
void ServerRanking(benchmark::State& state) {
    TestFolder folder;
    WorldRig rig({.folder = folder.path});
    AddAccounts(rig, state.range(0));
    for (auto _ : state) benchmark::DoNotOptimize(rig.Get("v1/leaderboard/hero"));
}
BENCHMARK(ServerRanking)->Arg(10)->Arg(10'000)->Unit(benchmark::kMicrosecond);

} // namespace
