#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

/// The small values that a player's profile keeps between starts: text, integer and number by key.
/// Kept in memory and written in the background soon after each change; the file is always whole, also when the
/// program is killed. A file that can't be read is kept beside the new one and reported in the log.
class Preferences {
public:
    explicit Preferences(std::filesystem::path profileFolder);
    ~Preferences(); // waits until everything is on the disk

    bool Has(std::string_view key) const;

    // The fallback is returned for an absent key and for a value of another kind.
    std::string GetText(std::string_view key, std::string_view fallback = {}) const;
    int64_t GetInteger(std::string_view key, int64_t fallback = 0) const;
    double GetNumber(std::string_view key, double fallback = 0) const;

    void SetText(std::string_view key, std::string_view value);
    void SetInteger(std::string_view key, int64_t value);
    void SetNumber(std::string_view key, double value);

    void Remove(std::string_view key);
    void Clear();

    /// Returns once everything set so far is on the disk; false when it can't be written.
    bool Flush();

private:
    class Writer;
    std::unique_ptr<Writer> writer;
};

} // namespace engine
