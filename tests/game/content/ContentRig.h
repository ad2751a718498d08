#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "game/content/ContentManager.h"
#include "game/content/TableInfo.h"

#include <fstream>

/// An app whose content is its own, without what ships with the game.
class ContentRig {
public:
    ContentRig() {
        std::filesystem::create_directory(folder / "content");
        game::AddContentClasses(*engine::classes);
        sink = engine::Log::SetSink(
            [this](engine::Log::Level, std::string_view line) { log += std::string(line) + "\n"; });
    }
    ~ContentRig() {
        engine::Log::SetSink(sink);
        std::filesystem::remove_all(folder);
    }

    /// Data assets as they stand in a file of `assets/content/`. Before `Load`.
    void Add(std::string_view json) {
        std::ofstream(folder / "content" / fmt::format("{:03}.json", ++fileCount)) << json;
    }
    void AddText(std::string_view path, std::string_view text) { AddFile(fmt::format("texts/{}.csv", path), text); }
    void AddTemplate(std::string_view path, std::string_view json) {
        AddFile(fmt::format("templates/{}.json", path), json);
    }
    game::ContentManager& Load() {
        engine::Assets::UseOnly(folder);
        auto& manager = engine::SceneObject::Create("Content").AddComponent<game::ContentManager>();
        app.GetLoop().RunFrame(0.01);
        return manager;
    }

    const std::filesystem::path& Folder() const { return folder; }

    engine::App app{{.virtualTime = true}};
    std::string log;

private:
    void AddFile(const std::string& path, std::string_view text) {
        std::filesystem::create_directories((folder / path).parent_path());
        std::ofstream(folder / path) << text;
    }
    static std::filesystem::path MakeFolder() {
        std::string name = std::filesystem::temp_directory_path() / "contentXXXXXX";
        return mkdtemp(name.data());
    }

    std::filesystem::path folder = MakeFolder();
    int fileCount = 0;
    engine::Log::Sink sink;
};
