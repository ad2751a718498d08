#pragma once
#include <cstdlib>
#include <filesystem>

/// A fresh profile folder that goes with its test.
class ProfileFolder {
public:
    ProfileFolder() {
        std::string pattern = (std::filesystem::temp_directory_path() / "nimbara-test-XXXXXX").string();
        path = mkdtemp(pattern.data());
    }
    ~ProfileFolder() { std::filesystem::remove_all(path); }
    ProfileFolder(const ProfileFolder&) = delete;
    ProfileFolder& operator=(const ProfileFolder&) = delete;

    std::filesystem::path path;
};
