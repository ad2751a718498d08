#include "game/presentation/loading/LoaderHelper.h"

#include "engine/animation/AnimatorController.h"
#include "engine/core/Faults.h"
#include "engine/draw/Picture.h"
#include "engine/sound/SoundClip.h"
#include "game/presentation/indicators/BaseSpellIndicator.h"
#include "game/presentation/loading/AddressableAssetReferenceConfig.h"

using namespace engine;

namespace game {
namespace {

/// A component is loaded as its template, so that a template without it is not a missing file.
template <class T>
using StoredAs = std::conditional_t<std::is_base_of_v<Component, T>, SceneObject, T>;

template <class T>
Asset<T> FromStored(const Asset<StoredAs<T>>& stored) {
    if constexpr (std::is_base_of_v<Component, T>) {
        return stored ? stored->template GetComponent<T>() : nullptr;
    } else {
        return stored;
    }
}

AssetReference* FindLabel(AddressableAssetReferenceConfig& config, const std::string& label, Log::Level level) {
    if (AssetReference* reference = config.GetReference(label)) return reference;
    std::string text = fmt::format("There is no reference for <{}> registered in config <{}>", label, config.Name());
    if (level == Log::Level::Error) Log::Error("{}", text);
    if (level == Log::Level::Warning) Log::Warning("{}", text);
    if (level == Log::Level::Error || level == Log::Level::Warning) Faults::Tell(text);
    return nullptr;
}

} // namespace

void RequireAssetKey(const std::string& key) {
    if (key.empty()) throw std::invalid_argument("Input path is null");
}

template <class T>
Asset<T> ALoaderHelper<T>::Load(const std::string& key) {
    auto found = cached.find(key);
    return found != cached.end() ? found->second : Read(key);
}

template <class T>
Task<Asset<T>> ALoaderHelper<T>::LoadAsync(std::string key) {
    if (auto found = cached.find(key); found != cached.end()) co_return found->second;
    co_return co_await ReadAsync(std::move(key));
}

template <class T>
Asset<T> ALoaderHelper<T>::Keep(const std::string& key, Asset<T> asset) {
    if (asset) cached.try_emplace(key, asset);
    return asset;
}

template <class T>
Asset<T> ResourceLoaderHelper<T>::Read(const std::string& key) {
    if (key.empty()) return nullptr;
    return this->Keep(key, Assets::Load<T>(std::string(rules.folder) + key));
}

template <class T>
Task<Asset<T>> ResourceLoaderHelper<T>::ReadAsync(std::string key) {
    if (rules.failsWhenMissing) RequireAssetKey(key);
    auto stored = co_await Assets::LoadAsync<StoredAs<T>>(std::string(rules.folder) + key);
    if (!stored && rules.failsWhenMissing) throw MissingAsset("Asset not found, path: " + key);
    co_return this->Keep(key, FromStored<T>(stored));
}

template <class T>
void AddressableLoaderHelper<T>::UnloadObject() {
    for (const auto& [label, asset] : this->cached) config->GetReference(label)->Release();
    ALoaderHelper<T>::UnloadObject();
}

template <class T>
Asset<T> AddressableLoaderHelper<T>::Read(const std::string& key) {
    AssetReference* reference = FindLabel(*config, key, rules.missingLabel);
    return reference ? this->Keep(key, FromStored<T>(reference->LoadNow<StoredAs<T>>())) : nullptr;
}

template <class T>
Task<Asset<T>> AddressableLoaderHelper<T>::ReadAsync(std::string key) {
    if (key.empty() && rules.emptyKeyError) {
        Log::Error("{}", rules.emptyKeyError);
        co_return nullptr;
    }
    AssetReference* reference = FindLabel(*config, key, rules.missingLabel);
    if (!reference) co_return nullptr;
    if (auto loaded = reference->Get<StoredAs<T>>()) {
        Asset<T> asset = FromStored<T>(loaded);
        co_return rules.adoptsLoaded ? this->Keep(key, asset) : asset;
    }
    if (reference->IsDone()) co_return this->Keep(key, FromStored<T>(co_await reference->Load<StoredAs<T>>()));

    try {
        co_return FromStored<T>(co_await reference->Load<StoredAs<T>>());
    } catch (const MissingAsset&) {
        co_return nullptr; // The request that started the load reports the failure.
    }
}

#define LOADERS_OF(T)                                                                                                  \
    template class ALoaderHelper<T>;                                                                                   \
    template class ResourceLoaderHelper<T>;                                                                            \
    template class AddressableLoaderHelper<T>;
LOADERS_OF(SceneObject)
LOADERS_OF(Picture)
LOADERS_OF(SoundClip)
LOADERS_OF(AnimationClip)
LOADERS_OF(BaseSpellIndicator)
#undef LOADERS_OF

} // namespace game
