#pragma once
#include "engine/core/Log.h"
#include "engine/data/Json.h"

#include <string>

namespace engine {

/// The file of that name in `assets/services`, with each key that the player's profile has a file for replaced.
/// Throws when one of the two can't be read.
Json ReadServiceFile(const std::string& name);

/// The same as a record; its defaults stand when the file can't be read.
template <class T>
T ReadServiceSettings(const std::string& name) {
    try {
        return ReadServiceFile(name).To<T>();
    } catch (const std::exception& error) {
        Log::Error("A service keeps to its defaults: {}", error.what());
        return {};
    }
}

} // namespace engine
