#pragma once
#include "engine/core/Paths.h"
#include "engine/device/Files.h"

#include <filesystem>
#include <map>
#include <string>

/// The text of every header and source below these folders of the project, by its path from the project's root.
inline std::map<std::string, std::string> SourcesBelow(std::initializer_list<const char*> folders) {
    const std::filesystem::path root = engine::Paths::Assets().parent_path();
    std::map<std::string, std::string> sources;
    for (const char* folder : folders) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root / folder)) {
            if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
            sources[entry.path().lexically_relative(root)] = engine::ReadFile(entry.path()).value();
        }
    }
    return sources;
}
