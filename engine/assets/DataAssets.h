#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/OrderedMap.h"

#include <deque>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

class JsonReader;
struct ReferenceAccess;

/// All data assets of one app. Files are looked through once; an asset is made when it is first asked for.
class DataAssets {
public:
    ~DataAssets();

    /// Takes in the assets of a file; those of the same path in earlier files are replaced.
    void AddFile(std::string name, std::string text);

    DataAsset* Load(std::string_view path);
    bool Has(std::string_view path) const { return byPath.contains(path); }
    /// The paths of all assets below a folder, in the order of files and of their contents; those of subfolders apart.
    std::vector<std::string> List(std::string_view folder) const;
    /// All of them, in the same order, without those that are broken.
    std::vector<DataAsset*> LoadFolder(std::string_view folder);
    /// Makes an asset that stands within another one, in place of a reference.
    DataAsset* ReadInline(JsonReader& reader, const ReferenceAccess& wanted);

private:
    struct File {
        std::string name;
        std::string text;
    };
    struct Entry {
        std::string path;
        const File* file = nullptr;
        std::size_t position = 0;
        DataAsset* asset = nullptr;
        bool isBroken = false;
    };
    void AddFolder(const File& file, JsonReader& reader, const std::string& folder);
    void AddEntry(const File& file, std::string path, std::size_t position);
    std::vector<Entry*> EntriesBelow(std::string_view folder) const;
    DataAsset* Load(Entry& entry);
    DataAsset* Make(const Entry& entry);
    DataAsset* Keep(DataAsset* asset);

    std::deque<File> files;
    std::deque<Entry> entries;
    std::unordered_map<std::string_view, Entry*> byPath;
    OrderedMap<std::string, std::vector<Entry*>> byFolder;
    std::vector<DataAsset*> made;
};

} // namespace engine
