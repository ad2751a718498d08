#pragma once
#include <filesystem>

namespace engine {

/// Where the program finds its files. Nothing is compiled in: a copied or moved folder still works.
class Paths {
public:
    /// The folder of everything that ships with the app, found above the program or the working directory.
    /// Throws when there is none.
    static const std::filesystem::path& Assets();

    /// Where the programs of this user keep their data; empty when the system doesn't say.
    static std::filesystem::path UserData();
};

} // namespace engine
