#pragma once
#include "engine/core/App.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

/// The small values that a player's profile keeps between starts: text, integer and number by key.
/// They are kept in memory and written in the background after each change. The file is always whole, whenever the
/// program is killed. One that can't be read is kept beside the new one and reported in the log.
class Preferences {
public:
    Preferences(); // of the app's profile
    explicit Preferences(const std::filesystem::path& folder);
    ~Preferences(); // waits until everything is on the disk

    bool Has(std::string_view key) const;

    // The fallback is returned for an absent key and for a value of another kind.
    std::string GetText(std::string_view key, std::string_view fallback = {}) const;
    std::int64_t GetInteger(std::string_view key, std::int64_t fallback = 0) const;
    double GetNumber(std::string_view key, double fallback = 0) const;

    void SetText(std::string_view key, std::string_view value);
    void SetInteger(std::string_view key, std::int64_t value);
    void SetNumber(std::string_view key, double value);

    void Remove(std::string_view key);
    void Clear();

    /// Returns once everything set so far is on the disk; false when it can't be written.
    bool Flush();

private:
    class File;
    std::unique_ptr<File> file;
};

inline const PerApp<Preferences> preferences;

} // namespace engine
