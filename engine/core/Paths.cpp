/*
 * Finds the assets folder by climbing from the executable's folder and then from the working
 * directory, and takes the user's data folder from the environment or, failing that, from the
 * password database.
 */
#include "engine/core/Paths.h"

#include <cstdlib>
#include <pwd.h>
#include <stdexcept>
#include <unistd.h>

namespace engine {
namespace {

std::filesystem::path FindUpwards(std::filesystem::path folder) {
    // With an error code, a folder that can't be examined counts as having no assets instead of
    // throwing.
    std::error_code ignored;
    while (!folder.empty()) {
        if (std::filesystem::is_directory(folder / "assets", ignored)) return folder / "assets";
        // The root is its own parent, so without this test the climb would never end.
        if (folder == folder.parent_path()) break;
        folder = folder.parent_path();
    }
    return {};
}

std::filesystem::path FindAssets() {
    std::error_code noProgramPath;
    auto program = std::filesystem::read_symlink("/proc/self/exe", noProgramPath);
    if (auto found = FindUpwards(program.parent_path()); !found.empty()) return found;
    if (auto found = FindUpwards(std::filesystem::current_path()); !found.empty()) return found;
    throw std::runtime_error("no assets folder above " + program.string() + " or the working directory");
}

} // namespace

const std::filesystem::path& Paths::Assets() {
    // Searched once and then kept; if the search throws, the next call searches again.
    static const std::filesystem::path assets = FindAssets();
    return assets;
}

std::filesystem::path Paths::UserData() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return data;
    const char* home = std::getenv("HOME");
    if (!home || !*home) {
        const passwd* user = ::getpwuid(::geteuid());
        home = user ? user->pw_dir : nullptr;
    }
    return home ? std::filesystem::path(home) / ".local/share" : std::filesystem::path();
}

} // namespace engine
