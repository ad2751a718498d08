#pragma once
#include "engine/assets/Assets.h"
#include "tests/TestFolder.h"

#include <fstream>
#include <string>
#include <string_view>

/// Layouts of screens that only a test has. Needs an app.
///
///     layouts.Add("Panels/Card", R"({"rect": "fill", "Card": {}})");
class TestLayouts {
public:
    TestLayouts() {
        std::filesystem::create_directories(folder.path / "layouts");
        engine::Assets::AddFolder(folder.path);
    }
    void Add(const std::string& path, std::string_view layout) {
        const std::filesystem::path file = folder.path / "layouts" / (path + ".json");
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << layout;
    }

private:
    TestFolder folder;
};
