/*
 * Writes 1,100 JSON files with 110,000 projectile rows into a temporary folder and times the
 * content manager on them. One benchmark starts an app and loads everything in each iteration; the
 * other loads once and then looks up one row per iteration. Both go through Load, which needs a
 * living engine::App because it runs a frame of the current app's loop.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "game/content/ContentManager.h"
#include "game/content/TableInfo.h"

#include <benchmark/benchmark.h>
#include <fstream>

// Design data a hundred times as large as the game's: loading it all, and finding one row.

namespace {

constexpr int fileCount = 1100; // subjects, such as a hero with its spells
constexpr int rowsPerFile = 100;

// Ids run on from file to file: file 3 holds 300 to 399, so no id occurs twice. The doubled braces
// are fmt's escape for a single one.
std::string MakeFile(int file) {
    std::string text = R"({"Scriptable/GameConfig/ProjectileData": [)";
    for (int row = 0; row < rowsPerFile; row++) {
        fmt::format_to(std::back_inserter(text),
                       R"({}{{"ProjectileID": {}, "Name": "Frost ball {}", "Path": "Projectiles/FrostBall",
                           "FlyType": 2, "ColliderType": 2, "LifeTime": 2.5, "Speed": 12, "FaceToFlyDirection": true,
                           "HitTargetTimeLimitation": 1, "SphereRadius": 0.3, "Scale": [1, 1, 1]}})",
                       row ? ",\n" : "\n", file * rowsPerFile + row, row);
    }
    return text + "]}";
}

/// Files on disk, as they ship.
class LargeGame {
public:
    LargeGame() {
        // mkdtemp overwrites the six X's in place, so the name must be a string that can be
        // written to.
        std::string name = std::filesystem::temp_directory_path() / "contentXXXXXX";
        folder = mkdtemp(name.data());
        std::filesystem::create_directory(folder / "content");
        for (int file = 0; file < fileCount; file++) {
            std::ofstream(folder / "content" / fmt::format("{:04}.json", file)) << MakeFile(file);
        }
    }
    ~LargeGame() { std::filesystem::remove_all(folder); }

    std::filesystem::path folder;
};

game::ContentManager& Load(const LargeGame& large) {
    game::AddContentClasses(*engine::classes);
    engine::Assets::UseOnly(large.folder); // the game's own rows have some of the same ids
    auto& content = engine::SceneObject::Create("Content").AddComponent<game::ContentManager>();
    // Callers ask Initialized() right after this one frame, so loading that needed more frames
    // would count as a failure.
    engine::App::Current().GetLoop().RunFrame(0.01);
    return content;
}

void LoadContentOfALargeGame(benchmark::State& state) {
    LargeGame large;
    for (auto _ : state) {
        engine::App app({.virtualTime = true});
        if (!Load(large).Initialized()) state.SkipWithError("the content did not load");
    }
    state.counters["rows"] = fileCount * rowsPerFile;
}
BENCHMARK(LoadContentOfALargeGame)->Unit(benchmark::kMillisecond);

void FindRow(benchmark::State& state) {
    LargeGame large;
    engine::App app({.virtualTime = true});
    if (!Load(large).Initialized()) state.SkipWithError("the content did not load");
    unsigned id = 0;
    for (auto _ : state) {
        // 7919 shares no factor with 110,000, so the steps reach every id before one repeats, and
        // they jump between files: 7919, 15838 and, at the 14th step, 110866 - 110000 = 866.
        id = (id + 7919) % (fileCount * rowsPerFile);
        benchmark::DoNotOptimize(game::ContentManager::Instance()->GetProjectileData(static_cast<int>(id)));
    }
}
BENCHMARK(FindRow);

} // namespace
