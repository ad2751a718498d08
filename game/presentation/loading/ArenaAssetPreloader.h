#pragma once
#include "engine/core/Task.h"

#include <string>
#include <vector>

namespace game {

/// Keeps the assets labelled "arena_preload" loaded from the arena's lobby until the player leaves the arena.
class ArenaAssetPreloader {
public:
    /// A failure is logged, and the caller goes on.
    static engine::Task<> PreloadArenaData();
    /// Logs an error when nothing is held.
    static void ReleaseLoadedArenaAssets();
};

/// The tips that are shown while the arena loads.
class ArenaTextNoteLoader {
public:
    static constexpr std::string_view NOTE_FILE_LOAD_PATH = "Others/ArenaNotes";

    /// The lines of the file after its heading; none without the file.
    static std::vector<std::string> LoadArenaLoadingNotes();
};

} // namespace game
