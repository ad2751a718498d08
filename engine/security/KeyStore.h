#pragma once
#include "engine/core/App.h"

#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Protects small records at rest with a key that only the player's own account on this machine can read.
/// One per profile folder; the key is made at first use.
class KeyStore {
public:
    KeyStore(); // of the app's profile
    explicit KeyStore(const std::filesystem::path& folder);

    /// The text to store in place of `plain`. An empty text stays empty.
    std::string Protect(std::string_view plain);

    /// What was given to `Protect`. A text that was never protected, as earlier versions stored it, comes back as
    /// it is; none when the record was damaged or belongs to another profile.
    std::optional<std::string> Reveal(std::string_view stored);

private:
    const std::string& Key();

    std::filesystem::path file;
    std::string key;
};

inline const PerApp<KeyStore> keyStore;

} // namespace engine
