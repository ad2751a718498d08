#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/DataAssets.h"
#include "engine/core/App.h"
#include "engine/core/Watched.h"

#include <filesystem>
#include <optional>
#include <unordered_map>

namespace engine {

class Picture;
struct Sprite;

inline constexpr const char* templateExtension[]{".json"};
inline constexpr FileKind templateFile{templateExtension};

/// What one app has loaded, behind `Assets`.
class AssetStore : public Watched {
public:
    AssetStore();

    void AddFolder(const std::filesystem::path& folder);
    void UseOnly(const std::filesystem::path& folder);

    SceneObject* LoadTemplate(std::string_view path);
    DataAsset* LoadData(std::string_view path) { return GetData().Load(path); }
    DataAssets& GetData();

    std::optional<std::filesystem::path> FindFile(std::string_view path, const FileKind& kind) const;
    /// Asset paths of all such files below a folder, by name.
    std::vector<std::string> ListFiles(std::string_view folder, const FileKind& kind) const;

    std::shared_ptr<void> LoadFile(const FileKind& kind, std::string_view path);
    Task<std::shared_ptr<void>> FetchFile(const FileKind& kind, std::string path);

private:
    /// A folder like `assets/`, with the folders directly below it.
    struct Root {
        std::filesystem::path folder;
        std::vector<std::filesystem::path> shelves;
    };

    /// A sprite that images have asked for; none for an unknown name.
    struct KeptSprite {
        std::shared_ptr<const Sprite> sprite;
        double lastAsked = 0; // on unscaled time
    };

    std::shared_ptr<const Sprite> FindSprite(std::string_view name);
    /// Makes room for another drawn picture when all that are held take much memory. The longest unused sprites go
    /// first, and none that a screen shows.
    void ForgetOldSprites();
    std::shared_ptr<void> DrawPicture(const std::string& path);
    bool IsUnderWay(const std::string& path) const;
    /// An object with just the component that the path ends with; none for screens and their parts.
    SceneObject* MakeFromClass(const std::string& path);

    std::vector<Root> roots; // the last one is searched first
    std::size_t rootsWithKnownData = 0;
    DataAssets data;
    std::unordered_map<std::string, Ref<SceneObject>> templates;
    std::vector<std::string> templatesUnderWay;                 // whose objects are being made
    std::unordered_map<std::string, std::weak_ptr<void>> files; // those in use, by file
    std::unordered_map<std::string, Task<std::shared_ptr<void>>> filesUnderWay;
    std::unordered_map<std::string, std::weak_ptr<Picture>> drawnPictures; // by path
    std::unordered_map<std::string, KeptSprite> sprites;
};

inline const PerApp<AssetStore> assetStore;

} // namespace engine
