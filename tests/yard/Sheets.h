#pragma once
#include <filesystem>
#include <string>

namespace yard {

/// Writes contact sheets of everything that ships, or of all whose path contains `only`. A filter adds a sheet of each
/// figure's movements.
void WriteSheets(const std::filesystem::path& folder, const std::string& only = {});

} // namespace yard
