#pragma once
#include "engine/data/Json.h"

#include <string>
#include <string_view>

namespace engine {

class SceneObject;

/// What field types may need to know while a template or data asset is read: the context of its `JsonReader`.
struct AssetReading {
    std::string_view file;
    SceneObject* object = nullptr; // whose component is being filled; none for data assets
    SceneObject* top = nullptr;    // of its template

    /// Also reports keys that no field has.
    JsonReadOptions Options();

    /// Reads an object into a component or data asset. One key is the caller's own and left alone.
    static void ReadFields(JsonReader& reader, const Type& type, void* record, std::string_view ownKey);

    /// Logs a mistake in the file with its place.
    void Report(const JsonReader& reader, std::string_view mistake) const;
};

} // namespace engine
