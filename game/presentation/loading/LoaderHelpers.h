#pragma once
#include "engine/animation/AnimatorController.h"
#include "engine/sound/SoundClip.h"
#include "game/presentation/indicators/BaseSpellIndicator.h"
#include "game/presentation/loading/AddressableAssetReferenceConfig.h"
#include "game/presentation/loading/LoaderHelper.h"

namespace game {

// The loaders that a scene can choose from: for each kind of asset one by path and one by label.
//
//     "AddressableVfxLoaderHelper": {"config": "ScriptableObjects/VfxReferences"},
//     "GraphicLoader": {"vfxLoaderHelper": "."}

struct ResourceModelLoaderHelper : ResourceLoaderHelper<engine::SceneObject> {
    REFLECT(ResourceModelLoaderHelper)
};
struct AddressableModelLoaderHelper : AddressableLoaderHelper<engine::SceneObject> {
    AddressableModelLoaderHelper() : AddressableLoaderHelper({.adoptsLoaded = false}) {}
    REFLECT(AddressableModelLoaderHelper, config)
};

struct ResourcesVfxLoaderHelper : ResourceLoaderHelper<engine::SceneObject> {
    REFLECT(ResourcesVfxLoaderHelper)
};
struct AddressableVfxLoaderHelper : AddressableLoaderHelper<engine::SceneObject> {
    AddressableVfxLoaderHelper() : AddressableLoaderHelper({.missingLabel = engine::Log::Level::Warning}) {}
    REFLECT(AddressableVfxLoaderHelper, config)
};

struct ResourceSpellIndicatorLoaderHelper : ResourceLoaderHelper<BaseSpellIndicator> {
    REFLECT(ResourceSpellIndicatorLoaderHelper)
};
struct AddressableSpellIndicatorLoaderHelper : AddressableLoaderHelper<BaseSpellIndicator> {
    AddressableSpellIndicatorLoaderHelper() : AddressableLoaderHelper({.adoptsLoaded = false}) {}
    REFLECT(AddressableSpellIndicatorLoaderHelper, config)
};

struct ResourceTextureLoaderHelper : ResourceLoaderHelper<engine::Picture> {
    REFLECT(ResourceTextureLoaderHelper)
};
struct AddressableTextureLoaderHelper : AddressableLoaderHelper<engine::Picture> {
    AddressableTextureLoaderHelper() : AddressableLoaderHelper({.emptyKeyError = "Texture path is empty"}) {}
    REFLECT(AddressableTextureLoaderHelper, config)
};

struct ResourceSpriteLoaderHelper : ResourceLoaderHelper<engine::Picture> {
    REFLECT(ResourceSpriteLoaderHelper)
};
struct AddressableSpriteLoaderHelper : AddressableLoaderHelper<engine::Picture> {
    AddressableSpriteLoaderHelper() : AddressableLoaderHelper({.missingLabel = engine::Log::Level::None}) {}
    REFLECT(AddressableSpriteLoaderHelper, config)
};

struct ResourcesSfxManagerHelper : ResourceLoaderHelper<engine::SoundClip> {
    ResourcesSfxManagerHelper() : ResourceLoaderHelper({.folder = "Sfx/", .failsWhenMissing = false}) {}
    REFLECT(ResourcesSfxManagerHelper)
};
struct AddressableSfxManagerHelper : AddressableLoaderHelper<engine::SoundClip> {
    REFLECT(AddressableSfxManagerHelper, config)
};

struct ResourcesBgmManagerHelper : ResourceLoaderHelper<engine::SoundClip> {
    ResourcesBgmManagerHelper() : ResourceLoaderHelper({.folder = "BGM/", .failsWhenMissing = false}) {}
    REFLECT(ResourcesBgmManagerHelper)
};
struct AddressableBgmManagerHelper : AddressableLoaderHelper<engine::SoundClip> {
    REFLECT(AddressableBgmManagerHelper, config)
};

/// Animation clips are always loaded by path.
struct ResourceAnimationLoaderHelper : ResourceLoaderHelper<engine::AnimationClip> {
    REFLECT(ResourceAnimationLoaderHelper)
};

} // namespace game
