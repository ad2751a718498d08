#pragma once
#include "engine/assets/Assets.h"
#include "engine/data/Reflect.h"

#include <any>
#include <functional>
#include <stdexcept>

namespace engine {

/// A key that the catalogue does not know, or whose file is of another type or broken.
struct MissingAsset : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Loads everything that carries a label, and keeps it loaded until nobody holds this any more.
class LabelLoad {
public:
    float Progress() const { return total > 0 ? static_cast<float>(loaded) / static_cast<float>(total) : 1; }
    /// Fails when one of the assets can't be loaded.
    const Task<>& Finished() const { return finished; }

private:
    friend class Catalogue;
    std::size_t total = 0;
    std::size_t loaded = 0;
    std::vector<std::shared_ptr<void>> files;
    Task<> finished;
};

/// Names for assets beside their paths: `assets/settings/catalogue.json` lists the paths behind each label. A path that
/// ends with "/" stands for everything in that folder.
///
///     {"arena_preload": ["Arena/Models/", "Arena/Map"], "ToastNew": ["Panels/Toast"]}
class Catalogue {
public:
    /// By label (the first asset that carries it) or by path. Throws `MissingAsset`; the next request tries again.
    template <class T>
    static Task<Asset<T>> Load(std::string key) {
        std::vector<std::string> paths = PathsOf(key);
        auto asset = paths.empty() ? Asset<T>() : co_await Assets::LoadAsync<T>(paths.front());
        if (!asset) throw MissingAsset("the catalogue has no such asset: " + key);
        co_return asset;
    }

    /// `onLoaded` is told the name of each asset as it arrives.
    static std::shared_ptr<LabelLoad> LoadAll(std::string label, std::function<void(const std::string&)> onLoaded = {});

    /// The assets behind a label; a key that is no label is a path itself.
    static std::vector<std::string> PathsOf(std::string_view key);

private:
    static Task<> Run(std::weak_ptr<LabelLoad> load, std::vector<std::string> paths,
                      std::function<void(const std::string&)> onLoaded);
};

/// One asset of the catalogue as a field of data assets: in files its key, while running also what it has loaded.
class AssetReference {
public:
    std::string key;

    /// Requests share one load; after a failed one the next request tries again.
    template <class T>
    Task<Asset<T>> Load() {
        auto* begun = std::any_cast<Task<Asset<T>>>(&load);
        if (begun && (begun->IsRunning() || begun->IsDone())) return *begun;
        Task<Asset<T>> started = Catalogue::Load<T>(key);
        load = started;
        isRunning = [started] { return started.IsRunning(); };
        return started;
    }
    /// Blocks, and leaves a load that is under way alone. None when it fails.
    template <class T>
    Asset<T> LoadNow() const {
        if (auto loaded = Get<T>()) return loaded;
        std::vector<std::string> paths = Catalogue::PathsOf(key);
        return paths.empty() ? Asset<T>() : Assets::Load<T>(paths.front());
    }
    /// Whether no load is under way.
    bool IsDone() const { return !isRunning || !isRunning(); }
    /// What was loaded as this type; none before that and after `Release`.
    template <class T>
    Asset<T> Get() const {
        const auto* begun = std::any_cast<Task<Asset<T>>>(&load);
        return begun && begun->IsDone() ? begun->Result() : Asset<T>();
    }
    void Release() {
        load.reset();
        isRunning = nullptr;
    }

    bool operator==(const AssetReference& other) const { return key == other.key; }

private:
    std::any load; // the Task<Asset<T>>
    std::function<bool()> isRunning;
};

template <>
struct FieldConverter<AssetReference> {
    static void Read(JsonReader& reader, AssetReference& reference);
    static void Write(JsonWriter& writer, const AssetReference& reference);
};

} // namespace engine
