#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/Reference.h"
#include "engine/core/Log.h"

#include <string>
#include <unordered_map>

namespace game {

class AddressableAssetReferenceConfig;

/// Loads and caches one kind of asset by key. It hands out the asset itself, so callers instantiate templates.
/// A cached asset is returned without a wait. A failed load is not cached: the next request tries again.
///
/// `T` is `SceneObject`, `Picture`, `SoundClip`, `AnimationClip` or `BaseSpellIndicator`; LoaderHelper.cpp lists them.
template <class T>
class ALoaderHelper : public engine::Component {
public:
    /// Blocks. None when the key leads nowhere.
    engine::Asset<T> Load(const std::string& key);
    engine::Task<engine::Asset<T>> LoadAsync(std::string key);
    /// Empties the cache. What callers already hold stays valid.
    virtual void UnloadObject() { cached.clear(); }

protected:
    virtual engine::Asset<T> Read(const std::string& key) = 0;
    virtual engine::Task<engine::Asset<T>> ReadAsync(std::string key) = 0;
    /// Caches the asset unless it is none or the key is taken, and returns it.
    engine::Asset<T> Keep(const std::string& key, engine::Asset<T> asset);

    std::unordered_map<std::string, engine::Asset<T>> cached;
};

/// The loader whose keys are paths of assets.
template <class T>
class ResourceLoaderHelper : public ALoaderHelper<T> {
public:
    struct Rules {
        std::string_view folder;      // put before every key
        bool failsWhenMissing = true; // `LoadAsync` throws for an empty key and a missing asset; else it yields none
    };
    explicit ResourceLoaderHelper(Rules rules = {}) : rules(rules) {}

private:
    engine::Asset<T> Read(const std::string& key) override;
    engine::Task<engine::Asset<T>> ReadAsync(std::string key) override;

    Rules rules;
};

/// The loader whose keys are labels in a catalogue configuration. An unknown label yields none. Requests for one label
/// share one load; if that fails, the request that started it throws and the others yield none.
template <class T>
class AddressableLoaderHelper : public ALoaderHelper<T> {
public:
    struct Rules {
        engine::Log::Level missingLabel = engine::Log::Level::Error; // how an unknown label is logged
        const char* emptyKeyError = nullptr;                         // none: an empty key is a label like any other
        bool adoptsLoaded = true; // it also caches, and later releases, what another loader has loaded
    };
    explicit AddressableLoaderHelper(Rules rules = {}) : rules(rules) {}

    void UnloadObject() override;

protected:
    engine::Ref<AddressableAssetReferenceConfig> config;

private:
    engine::Asset<T> Read(const std::string& key) override;
    engine::Task<engine::Asset<T>> ReadAsync(std::string key) override;

    Rules rules;
};

/// Throws `std::invalid_argument` for an empty key.
void RequireAssetKey(const std::string& key);

} // namespace game
