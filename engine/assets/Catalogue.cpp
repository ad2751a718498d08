/*
 * Turns keys into asset paths and loads everything behind a label. The labels come from a JSON
 * text and are kept per app; `PathsOf` looks a key up there and has folders listed by the
 * `AssetStore`. `LoadAll` passes the paths to the coroutine `Run`, which fills the `LabelLoad`
 * step by step.
 */
#include "engine/assets/Catalogue.h"

#include "engine/assets/AssetStore.h"
#include "engine/core/App.h"
#include "engine/core/Faults.h"
#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"
#include "engine/draw/Picture.h"

namespace engine {
namespace {

constexpr std::string_view labelsPath = "catalogue";

using Labels = std::unordered_map<std::string, std::vector<std::string>>;

struct KnownLabels {
    KnownLabels() {
        auto text = Assets::TryLoad<std::string>(labelsPath);
        // A missing catalogue is no fault: the labels stay empty and each key counts as a path.
        if (!text) return;
        try {
            ReadJson(*text, labels);
        } catch (const JsonError& error) {
            Faults::Report("{}: {}", labelsPath, error.what());
        }
    }
    Labels labels;
};
const PerApp<KnownLabels> known;

void AddPathsIn(const std::string& folder, std::vector<std::string>& paths) {
    // The set sorts the paths and drops doubles: a template and a picture that are both called
    // "Arena/Map" count once.
    std::set<std::string> found;
    AssetStore& store = *assetStore;
    for (const std::string& path : store.ListFiles(folder, templateFile)) found.insert(path);
    for (const std::string& path : store.ListFiles(folder, KindOfFile<Picture>())) found.insert(path);
    for (const std::string& path : store.GetData().List(folder)) found.insert(path);
    paths.insert(paths.end(), found.begin(), found.end());
}

} // namespace

std::vector<std::string> Catalogue::PathsOf(std::string_view key) {
    auto found = known->labels.find(std::string(key));
    // Only an unknown key stands for itself. A label with an empty list gives no paths, so callers
    // check before they take the first.
    if (found == known->labels.end()) return {std::string(key)};
    std::vector<std::string> paths;
    for (const std::string& path : found->second) {
        if (path.ends_with('/')) {
            AddPathsIn(path.substr(0, path.size() - 1), paths);
        } else {
            paths.push_back(path);
        }
    }
    return paths;
}

std::shared_ptr<LabelLoad> Catalogue::LoadAll(std::string label, std::function<void(const std::string&)> onLoaded) {
    auto load = std::make_shared<LabelLoad>();
    std::vector<std::string> paths = PathsOf(label);
    load->total = paths.size();
    // The task gets a weak pointer, as a shared one would keep the load alive after its last user
    // has let go.
    load->finished = Run(load, std::move(paths), std::move(onLoaded));
    return load;
}

Task<> Catalogue::Run(std::weak_ptr<LabelLoad> load, std::vector<std::string> paths,
                      std::function<void(const std::string&)> onLoaded) {
    std::vector<Task<std::shared_ptr<Picture>>> pictures; // all are read at the same time
    for (const std::string& path : paths) pictures.push_back(Assets::TryLoadAsync<Picture>(path));
    // Lets `LoadAll` return first, so that neither `onLoaded` nor an exception comes before the
    // caller has the load.
    co_await NextFrame();
    for (std::size_t i = 0; i < paths.size(); ++i) {
        std::shared_ptr<void> file = co_await pictures[i];
        // Data assets and templates stay with the app anyway, so `file` remains empty for them and
        // holds only pictures and texts.
        bool isLoaded = file || Assets::TryLoad<DataAsset>(paths[i]) || Assets::TryLoad<SceneObject>(paths[i]);
        if (!isLoaded) file = Assets::Load<std::string>(paths[i]);
        if (!isLoaded && !file) throw MissingAsset("the catalogue has no such asset: " + paths[i]);
        // Locked after the wait and let go at the end of each round, so the load isn't held while
        // the next picture is read.
        auto kept = load.lock();
        if (!kept) co_return; // released meanwhile
        kept->files.push_back(std::move(file));
        ++kept->loaded;
        // "Arena/Map" is told as "Map". Without a slash `rfind` gives npos, which plus 1 wraps to
        // 0, so the whole path is passed.
        if (onLoaded) onLoaded(paths[i].substr(paths[i].rfind('/') + 1));
    }
}

void FieldConverter<AssetReference>::Read(JsonReader& reader, AssetReference& reference) {
    // Drops what was loaded as well, since that belongs to the old key.
    reference = {};
    reader.Read(reference.key);
}

void FieldConverter<AssetReference>::Write(JsonWriter& writer, const AssetReference& reference) {
    writer.WriteText(reference.key);
}

} // namespace engine
