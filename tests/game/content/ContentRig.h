/*
 * Gives a test an app with a folder of its own, into which it writes data assets, texts and
 * templates. Load then makes that folder the sole source of assets and starts a ContentManager on
 * it, so files are written first.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/core/SceneObject.h"
#include "game/content/ContentManager.h"
#include "game/content/TableInfo.h"
#include "tests/AppRig.h"
#include "tests/TestFolder.h"

#include <fstream>

/// An app whose content is its own, without what ships with the game.
class ContentRig : public AppRig {
public:
    ContentRig() {
        std::filesystem::create_directory(Folder() / "content");
        game::AddContentClasses(*engine::classes);
    }

    /// Data assets as they stand in a file of `assets/content/`. Before `Load`.
    void Add(std::string_view json) {
        // The running number keeps several calls apart: the first writes 001.json, the second
        // 002.json.
        std::ofstream(Folder() / "content" / fmt::format("{:03}.json", ++fileCount)) << json;
    }
    void AddText(std::string_view path, std::string_view text) { AddFile(fmt::format("texts/{}.csv", path), text); }
    void AddTemplate(std::string_view path, std::string_view json) {
        AddFile(fmt::format("templates/{}.json", path), json);
    }
    game::ContentManager& Load() {
        engine::Assets::UseOnly(Folder());
        auto& manager = engine::SceneObject::Create("Content").AddComponent<game::ContentManager>();
        // One frame is enough for the manager to load, so callers can use the rows at once.
        app.GetLoop().RunFrame(0.01);
        return manager;
    }

    const std::filesystem::path& Folder() const { return folder.path; }

private:
    void AddFile(const std::string& path, std::string_view text) {
        // Paths may contain folders of their own, which a file stream doesn't create.
        std::filesystem::create_directories((Folder() / path).parent_path());
        std::ofstream(Folder() / path) << text;
    }

    TestFolder folder;
    int fileCount = 0;
};
