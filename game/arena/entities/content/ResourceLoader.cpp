/*
 * Loads models, sprites, sounds and animators for the arena and remembers what it has loaded. A
 * labelled request goes through LoadLabelled: the map of loaded assets first, then FindReference
 * in the configs of the label's list, then the reference's own asynchronous load. Animators are
 * asked for by path and skip the lists. A missing asset is logged and gives null, so callers must
 * test the result.
 */
#include "game/arena/entities/content/ResourceLoader.h"

#include "engine/animation/AnimatorController.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/sound/SoundClip.h"
#include "game/presentation/loading/AddressableAssetReferenceConfig.h"

#include <array>
#include <unordered_map>

using namespace engine;

namespace arena {
namespace {

// In the order of `LabelList`.
constexpr std::array<std::string_view, 7> labelListNames{
    "CharacterModels", "EquipmentModels", "LevelPropModels", "ProjectileModels", "Vfxs", "SFXs", "Sprites"};

struct LabelLists {
    using Config = game::AddressableAssetReferenceConfig;

    LabelLists() {
        for (std::size_t list = 0; list < parts.size(); ++list) {
            const std::string path = fmt::format("Scriptable/Addressables/Addressable_{}Config", labelListNames[list]);
            // A list may be one config, a folder of parts, or both: for Vfxs each is sought at
            // "Scriptable/Addressables/Addressable_VfxsConfig". The whole config goes in first and
            // is therefore searched first.
            if (Ref<Config> whole = Assets::TryLoad<Config>(path)) parts[list].push_back(whole);
            for (const Ref<Config>& part : Assets::LoadFolder<Config>(path)) parts[list].push_back(part);
        }
    }

    std::array<std::vector<Ref<Config>>, labelListNames.size()> parts;
};
const PerApp<LabelLists> labelLists;

// One map for each asset type. A missing asset isn't entered, so a later request tries again.
template <class T>
const PerApp<std::unordered_map<std::string, Asset<T>>> loadedByLabel;

/// Requests for one entry share its load.
template <class T>
Task<Asset<T>> LoadLabelled(LabelList list, std::string label) {
    // The label is a parameter by value because the coroutine uses it again after it has been
    // suspended.
    if (auto found = loadedByLabel<T>->find(label); found != loadedByLabel<T>->end()) co_return found->second;

    AssetReference* reference = ResourceLoader::FindReference(list, label);
    if (!reference) {
        Log::Error("There is no reference for <{}>{}", label,
                   list == LabelList::Sprites ? "" : " registered in config");
        co_return nullptr;
    }
    try {
        Asset<T> asset = co_await reference->Load<T>();
        // Another request for the same label may have finished during the wait; emplace then
        // leaves the existing entry alone.
        loadedByLabel<T>->emplace(std::move(label), asset);
        co_return asset;
    } catch (const MissingAsset& failure) {
        // Just MissingAsset becomes null here; other exceptions travel on to whoever awaits the
        // task.
        Log::Error("{}", failure.what());
        co_return nullptr;
    }
}

} // namespace

Task<ResourceLoader::Model> ResourceLoader::LoadCharacterModel(std::string path) {
    return LoadLabelled<SceneObject>(LabelList::CharacterModels, std::move(path));
}

Task<ResourceLoader::Model> ResourceLoader::LoadProjectileModel(std::string path) {
    return LoadLabelled<SceneObject>(LabelList::ProjectileModels, std::move(path));
}

Task<ResourceLoader::Model> ResourceLoader::LoadLevelPropModel(std::string path) {
    return LoadLabelled<SceneObject>(LabelList::LevelPropModels, std::move(path));
}

Task<ResourceLoader::Model> ResourceLoader::LoadEquipmentModel(std::string path) {
    return LoadLabelled<SceneObject>(LabelList::EquipmentModels, std::move(path));
}

Task<ResourceLoader::Model> ResourceLoader::LoadVfx(std::string path) {
    return LoadLabelled<SceneObject>(LabelList::Vfxs, std::move(path));
}

Task<std::shared_ptr<Picture>> ResourceLoader::LoadSprite(std::string path) {
    return LoadLabelled<Picture>(LabelList::Sprites, std::move(path));
}

Task<Ref<SoundClip>> ResourceLoader::LoadAudioClip(std::string path) {
    return LoadLabelled<SoundClip>(LabelList::SFXs, std::move(path));
}

Task<Ref<AnimatorController>> ResourceLoader::LoadAnimator(std::string path) {
    // An animator is optional, so an empty path gives null without a log entry.
    if (path.empty()) co_return nullptr;
    // Only the map is held across the wait below, not an iterator, which an insertion by another
    // request could invalidate.
    auto& loaded = *loadedByLabel<AnimatorController>;
    if (auto found = loaded.find(path); found != loaded.end()) co_return found->second;

    Ref<AnimatorController> controller = co_await Assets::TryLoadAsync<AnimatorController>(path);
    if (controller) {
        loaded.emplace(std::move(path), controller);
    } else {
        Log::Info("Asset not found, path: {}", path);
    }
    co_return controller;
}

// The list's value is the index into the parts, which is why the names above must keep the order
// of the enum. If two parts know a label, the earlier one wins. Null means that none does, and
// reporting it is left to the caller.
AssetReference* ResourceLoader::FindReference(LabelList list, std::string_view label) {
    for (const auto& part : labelLists->parts[static_cast<std::size_t>(list)]) {
        if (AssetReference* found = part->GetReference(label)) return found;
    }
    return nullptr;
}

std::string ResourceLoader::SkinLabel(std::string_view modelCode, int skinId) {
    // The skin is padded to at least two digits: 7 gives "_07" and 123 gives "_123".
    return fmt::format("{}_{:02}", modelCode, skinId);
}

} // namespace arena
