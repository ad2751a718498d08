#include "game/presentation/loading/ArenaAssetPreloader.h"

#include "engine/assets/Catalogue.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"

using namespace engine;

namespace game {

static const PerApp<std::shared_ptr<LabelLoad>> loadingHandle;
static const PerApp<std::shared_ptr<std::string>> noteFiles;

Task<> ArenaAssetPreloader::PreloadArenaData() {
    auto load =
        Catalogue::LoadAll("arena_preload", [](const std::string& name) { Log::Info("preloaded object <{}>", name); });
    *loadingHandle = load;
    try {
        co_await load->Finished();
    } catch (const MissingAsset& error) {
        Log::Error("{}", error.what());
    }
}

void ArenaAssetPreloader::ReleaseLoadedArenaAssets() {
    if (!*loadingHandle) return Log::Error("There are no preloaded arena assets to release");
    *loadingHandle = nullptr;
}

std::vector<std::string> ArenaTextNoteLoader::LoadArenaLoadingNotes() {
    if (!*noteFiles) *noteFiles = Assets::Load<std::string>(NOTE_FILE_LOAD_PATH);
    if (!*noteFiles) return {};
    const std::string& text = **noteFiles;
    std::vector<std::string> notes;
    for (std::size_t lineFeed = text.find('\n'); lineFeed != std::string::npos;) {
        std::size_t start = lineFeed + 1;
        lineFeed = text.find('\n', start);
        notes.push_back(text.substr(start, lineFeed - start));
    }
    return notes;
}

} // namespace game
