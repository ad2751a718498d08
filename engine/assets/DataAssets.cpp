/*
 * Indexes the data assets in JSON texts and makes each one when it is first asked for. `AddFile`
 * notes only the path, file and position of every entry. `Load` goes back to that position, has
 * `Make` find the class and create the object, and then fills its fields. The index refers to
 * files and entries by pointer, so neither may move once stored. Objects belong to the index,
 * which releases them in its destructor.
 */
#include "engine/assets/DataAssets.h"

#include "engine/assets/AssetReading.h"
#include "engine/assets/Classes.h"
#include "engine/core/Faults.h"
#include "engine/data/JsonReader.h"

namespace engine {
namespace {

constexpr std::string_view classKey = "class";

// Without a slash both helpers return the whole path: "DBM" is its own folder and name.
std::string_view FolderOf(std::string_view path) {
    return path.substr(0, path.rfind('/'));
}
std::string_view NameOf(std::string_view path) {
    return path.substr(path.rfind('/') + 1);
}

/// The class that an asset names itself; empty when it names none.
std::string NamedClass(std::string_view text, std::size_t position) {
    // A reader of its own, so that looking ahead doesn't move the caller's, which still has to
    // read the same object from its start.
    JsonReader reader(text, {}, position);
    std::string_view key;
    reader.BeginObject();
    while (reader.NextKey(key)) {
        if (key == classKey) return reader.ReadText();
        reader.Skip();
    }
    return {};
}

} // namespace

DataAssets::~DataAssets() {
    // All are marked before the first is released, because assets may refer to each other in
    // circles.
    for (DataAsset* asset : made) asset->MarkDestroyed();
    for (DataAsset* asset : made) {
        asset->EndTasks();
        asset->Release();
    }
}

void DataAssets::AddFile(std::string name, std::string text) {
    // Stored before it is read, since the entries keep its address and positions in its text.
    const File& file = files.emplace_back(std::move(name), std::move(text));
    try {
        JsonReader reader(file.text);
        std::string_view key;
        reader.BeginObject();
        while (reader.NextKey(key)) AddFolder(file, reader, std::string(key));
        reader.End();
    } catch (const JsonError& error) {
        // Entries noted before the error stay in the index.
        Faults::Report("{}: {}", file.name, error.what());
    }
}

void DataAssets::AddFolder(const File& file, JsonReader& reader, const std::string& folder) {
    if (reader.Peek() == Json::Kind::List) {
        std::string_view fileName = NameOf(file.name);
        int number = 0;
        reader.BeginList();
        while (reader.NextItem()) {
            // Rows are numbered from 1: the second one under "Shop/Prices" in a file whose name
            // ends in "/Sale" becomes "Shop/Prices/Sale 2".
            AddEntry(file, fmt::format("{}/{} {}", folder, fileName, ++number), reader.Position());
            reader.Skip();
        }
        return;
    }
    std::string_view name;
    reader.BeginObject();
    while (reader.NextKey(name)) {
        // The position is taken before `Skip`, while the reader still stands at the value that
        // `Load` will read.
        AddEntry(file, fmt::format("{}/{}", folder, name), reader.Position());
        reader.Skip();
    }
}

void DataAssets::AddEntry(const File& file, std::string path, std::size_t position) {
    // Built in place first, as the maps point to the stored entry; it is taken back below when the
    // path is known already.
    Entry& entry = entries.emplace_back(std::move(path), &file, position);
    auto [known, isNew] = byPath.try_emplace(entry.path, &entry);
    if (isNew) {
        byFolder[FolderOf(entry.path)].push_back(&entry);
        return;
    }
    // The later file wins. The old entry keeps its place in the folder's list, and an asset
    // already made from it stays as it is.
    known->second->file = &file;
    known->second->position = position;
    entries.pop_back();
}

std::vector<DataAssets::Entry*> DataAssets::EntriesBelow(std::string_view folder) const {
    std::vector<Entry*> found;
    for (const auto& [name, assets] : byFolder) {
        // The match has to end at a slash or at the name's end: "Shop" covers "Shop/Bundles" but
        // not "Shopping". An empty folder covers everything.
        bool isBelow = name.starts_with(folder) && (name.size() == folder.size() || name[folder.size()] == '/');
        if (!isBelow && !folder.empty()) continue;
        found.insert(found.end(), assets.begin(), assets.end());
    }
    return found;
}

std::vector<std::string> DataAssets::List(std::string_view folder) const {
    std::vector<std::string> paths;
    for (const Entry* entry : EntriesBelow(folder)) paths.push_back(entry->path);
    return paths;
}

std::vector<DataAsset*> DataAssets::LoadFolder(std::string_view folder) {
    std::vector<DataAsset*> loaded;
    for (Entry* entry : EntriesBelow(folder)) {
        if (DataAsset* asset = Load(*entry)) loaded.push_back(asset);
    }
    return loaded;
}

DataAsset* DataAssets::Load(std::string_view path) {
    auto found = byPath.find(path);
    return found == byPath.end() ? nullptr : Load(*found->second);
}

DataAsset* DataAssets::Load(Entry& entry) {
    // Each entry is tried once, so a broken one gives null again without another report.
    if (entry.asset || entry.isBroken) return entry.asset;
    entry.asset = Make(entry);
    entry.isBroken = !entry.asset;
    if (!entry.asset) return nullptr;

    // It can be found from here on, so that assets may refer to each other in circles.
    AssetReading reading{.file = entry.file->name};
    JsonReader reader(entry.file->text, reading.Options(), entry.position);
    try {
        // The cast gives the address of the complete object, which may differ from that of its
        // `DataAsset` part.
        AssetReading::ReadFields(reader, *classes->Of(*entry.asset)->type, dynamic_cast<void*>(entry.asset), classKey);
    } catch (const JsonError& error) {
        // The asset is kept even so, as others may refer to it by now.
        Faults::Report("{}: {}", entry.file->name, error.what());
    }
    return entry.asset;
}

DataAsset* DataAssets::Make(const Entry& entry) {
    std::string named;
    try {
        named = NamedClass(entry.file->text, entry.position);
    } catch (const JsonError& error) {
        Faults::Report("{}: {}", entry.file->name, error.what());
        return nullptr;
    }
    // The asset's own "class" decides, then the folder's class, then one with the asset's name. An
    // unknown "class" is a fault and doesn't fall back to the other two.
    const Class* found = !named.empty() ? classes->Find(named) : classes->OfFolder(FolderOf(entry.path));
    if (!found && named.empty()) found = classes->Find(NameOf(entry.path));
    // Components are in the same table but have no `makeAsset`, so naming one fails too.
    if (!found || !found->makeAsset) {
        Faults::Report("{}: {} needs a class of data assets{}", entry.file->name, entry.path,
                       named.empty() ? "" : fmt::format(", {} is none", named));
        return nullptr;
    }
    DataAsset* asset = Keep(found->makeAsset());
    asset->SetName(std::string(NameOf(entry.path)));
    return asset;
}

DataAsset* DataAssets::Keep(DataAsset* asset) {
    // The destructor goes by this list, which also covers inline assets that have no entry.
    made.push_back(asset);
    return asset;
}

DataAsset* DataAssets::ReadInline(JsonReader& reader, const ReferenceAccess& wanted) {
    // An asset written out in place of a reference gets no path, so `Load` can't find it. Without
    // a "class" it takes the type that the field wants. Errors pass to whoever reads the
    // surrounding text.
    std::string named = NamedClass(reader.Source(), reader.Position());
    const Class* found = named.empty() ? classes->Find(std::type_index(wanted.target())) : classes->Find(named);
    if (!found || !found->makeAsset) reader.Fail("an asset that stands here needs a known \"class\"");
    DataAsset* asset = Keep(found->makeAsset());
    AssetReading::ReadFields(reader, *found->type, dynamic_cast<void*>(asset), classKey);
    return asset;
}

} // namespace engine
