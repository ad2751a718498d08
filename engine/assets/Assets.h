#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"

#include <filesystem>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Picture;

/// How one file becomes an asset that its users share. Specialise it for further kinds; `Read` runs on any thread and
/// throws when the file is broken.
template <class T>
struct AssetFile;
template <>
struct AssetFile<Picture> {
    static constexpr const char* extensions[]{".png"};
    static std::shared_ptr<Picture> Read(const std::filesystem::path& file);
};
template <>
struct AssetFile<std::string> {
    static constexpr const char* extensions[]{".txt", ".csv", ".json"};
    static std::shared_ptr<std::string> Read(const std::filesystem::path& file);
};

template <class T>
concept IsFileAsset = requires { AssetFile<T>::extensions; };

/// The same without its type.
struct FileKind {
    std::span<const char* const> extensions;
    std::shared_ptr<void> (*read)(const std::filesystem::path& file) = nullptr;
};
template <class T>
const FileKind& KindOfFile() {
    static constexpr FileKind kind{
        AssetFile<T>::extensions,
        [](const std::filesystem::path& file) -> std::shared_ptr<void> { return AssetFile<T>::Read(file); }};
    return kind;
}

/// How an asset is held. Pictures, texts and sounds go with their last user. Templates and data assets stay as long as
/// the app.
template <class T>
using Asset = std::conditional_t<IsFileAsset<T>, std::shared_ptr<T>, Ref<T>>;

/// Everything that ships with the app, by path without extension.
///
///     Ref<SceneObject> toast = Assets::Load<SceneObject>("Panels/Toast"); // a template: see TemplateReader.h
///     auto level = Assets::Load<LevelSceneData>("Levels/12");             // the component of a template
///     auto config = Assets::Load<DBM>("ScriptableObjects/DBM");           // a data asset: see DataAsset.h
///     auto notes = Assets::Load<std::string>("Others/ArenaNotes");
///     auto frame = co_await Assets::LoadAsync<Picture>("Graphics/Frames/Gold");
///
/// The folders directly below `assets/` only sort the files for people: "Panels/Toast" is the file
/// `assets/layouts/Panels/Toast.json`. What lies in the folder `assets` of the player's profile is found first.
///
/// Pictures may also be described (see DrawnPicture.h).
///
/// A file that is missing, broken or holds something else gives none and is a fault (see Faults.h). A component class
/// has a template even without a file, an object with just the component, unless the path is that of a screen or its
/// part.
class Assets {
public:
    template <class T>
    static Asset<T> Load(std::string_view path) {
        Asset<T> asset = TryLoad<T>(path);
        if (!asset) ReportMissing(path);
        return asset;
    }

    /// For an asset that may well be absent.
    template <class T>
    static Asset<T> TryLoad(std::string_view path) {
        if constexpr (IsFileAsset<T>) {
            return std::static_pointer_cast<T>(LoadFile(KindOfFile<T>(), path));
        } else if constexpr (std::is_same_v<T, SceneObject>) {
            return LoadTemplate(path);
        } else if constexpr (std::is_base_of_v<Component, T>) {
            SceneObject* loaded = LoadTemplate(path);
            return loaded ? loaded->GetComponent<T>() : nullptr;
        } else {
            return dynamic_cast<T*>(LoadData(path));
        }
    }

    /// Reads in the background. On a virtual clock it is always there in the next frame.
    template <class T>
    static Task<Asset<T>> LoadAsync(std::string path) {
        return Fetch<T>(std::move(path), true);
    }
    template <class T>
    static Task<Asset<T>> TryLoadAsync(std::string path) {
        return Fetch<T>(std::move(path), false);
    }

    /// All data assets or files of one kind below a folder: files by name, and the assets of a file as written there.
    template <class T>
    static std::vector<Asset<T>> LoadFolder(std::string_view folder) {
        std::vector<Asset<T>> found;
        if constexpr (std::is_base_of_v<DataAsset, T>) {
            for (DataAsset* asset : LoadDataFolder(folder)) {
                if (auto* fitting = dynamic_cast<T*>(asset)) found.push_back(fitting);
            }
        } else {
            for (const std::string& path : List<T>(folder)) {
                if (auto asset = TryLoad<T>(path)) found.push_back(std::move(asset));
            }
        }
        return found;
    }

    /// Whether a template, picture or data asset lies there. Loads nothing.
    static bool Has(std::string_view path);

    /// Adds a folder that is built like `assets/` and searched before all others.
    static void AddFolder(std::filesystem::path folder);
    /// The same in place of everything that ships with the app. Before anything is loaded.
    static void UseOnly(std::filesystem::path folder);

private:
    template <class T>
    static Task<Asset<T>> Fetch(std::string path, bool isRequired) {
        Asset<T> asset;
        if constexpr (IsFileAsset<T>) {
            asset = std::static_pointer_cast<T>(co_await FetchFile(KindOfFile<T>(), path));
        } else {
            co_await NextFrame(); // small files: the caller only must not rely on having them at once
            asset = TryLoad<T>(path);
        }
        if (!asset && isRequired) ReportMissing(path);
        co_return asset;
    }
    static void ReportMissing(std::string_view path);
    static SceneObject* LoadTemplate(std::string_view path);
    static DataAsset* LoadData(std::string_view path);
    static std::vector<DataAsset*> LoadDataFolder(std::string_view folder);
    static std::shared_ptr<void> LoadFile(const FileKind& kind, std::string_view path);
    static Task<std::shared_ptr<void>> FetchFile(const FileKind& kind, std::string path);
    static std::vector<std::string> ListFiles(std::string_view folder, const FileKind& kind);
    static std::vector<std::string> ListTemplates(std::string_view folder);
    template <class T>
    static std::vector<std::string> List(std::string_view folder) {
        if constexpr (IsFileAsset<T>) {
            return ListFiles(folder, KindOfFile<T>());
        } else {
            return ListTemplates(folder);
        }
    }
};

} // namespace engine
