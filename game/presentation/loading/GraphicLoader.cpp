#include "game/presentation/loading/GraphicLoader.h"

#include "engine/draw/Picture.h"
#include "game/core/events/APIEventManager.h"
#include "game/presentation/loading/LoaderHelpers.h"

using namespace engine;

namespace game {

void GraphicLoader::OnCreated() {
    SingleInstance::OnCreated();
    if (IsGoing()) return;
    AddMissingLoaders();
    APIEventManager::Dispatcher().RegisterListener(EventID::SceneStartLoading, this, &GraphicLoader::UnloadAllAssets);
}

void GraphicLoader::AddMissingLoaders() {
    SceneObject& object = GetObject();
    for (Ref<TemplateLoader>* models : {&characterModelLoaderHelper, &projectileModelLoaderHelper,
                                        &equipmentModelLoaderHelper, &mapPropModelLoaderHelper}) {
        if (!*models) *models = &object.AddComponent<ResourceModelLoaderHelper>();
    }
    if (!vfxLoaderHelper) vfxLoaderHelper = &object.AddComponent<ResourcesVfxLoaderHelper>();
    if (!textureLoaderHelper) textureLoaderHelper = &object.AddComponent<ResourceTextureLoaderHelper>();
    if (!spriteLoaderHelper) spriteLoaderHelper = &object.AddComponent<ResourceSpriteLoaderHelper>();
    if (!spellIndicatorLoaderHelper) {
        spellIndicatorLoaderHelper = &object.AddComponent<ResourceSpellIndicatorLoaderHelper>();
    }
    animationLoaderHelper = &object.AddComponent<ResourceAnimationLoaderHelper>();
}

GraphicLoader::TemplateTask GraphicLoader::LoadCharacterModelAsync(std::string path) {
    return characterModelLoaderHelper->LoadAsync(std::move(path));
}

GraphicLoader::TemplateTask GraphicLoader::LoadEquipmentModelAsync(std::string path) {
    return equipmentModelLoaderHelper->LoadAsync(std::move(path));
}

GraphicLoader::TemplateTask GraphicLoader::LoadProjectileModelAsync(std::string path) {
    return projectileModelLoaderHelper->LoadAsync(std::move(path));
}

GraphicLoader::TemplateTask GraphicLoader::LoadMapPropModelAsync(std::string path) {
    return mapPropModelLoaderHelper->LoadAsync(std::move(path));
}

Ref<SceneObject> GraphicLoader::LoadMapPropModel(const std::string& path) {
    return mapPropModelLoaderHelper->Load(path);
}

GraphicLoader::TemplateTask GraphicLoader::LoadVfxAsync(std::string path) {
    return vfxLoaderHelper->LoadAsync(std::move(path));
}

GraphicLoader::PictureTask GraphicLoader::LoadTextureAsync(std::string path) {
    return textureLoaderHelper->LoadAsync(std::move(path));
}

GraphicLoader::PictureTask GraphicLoader::LoadSpriteAsync(std::string path) {
    return spriteLoaderHelper->LoadAsync(std::move(path));
}

Task<Ref<BaseSpellIndicator>> GraphicLoader::LoadSpellControlledIndicator(std::string path) {
    return spellIndicatorLoaderHelper->LoadAsync(std::move(path));
}

Task<Ref<AnimationClip>> GraphicLoader::LoadAnimationAsync(std::string path) {
    return animationLoaderHelper->LoadAsync(std::move(path));
}

Task<Ref<AnimatorController>> GraphicLoader::LoadAnimatorAsync(std::string path) {
    RequireAssetKey(path);
    if (auto found = animatorDictionary.find(path); found != animatorDictionary.end()) co_return found->second;
    Ref<AnimatorController> controller = co_await Catalogue::Load<AnimatorController>(path);
    animatorDictionary.try_emplace(path, controller);
    co_return controller;
}

Task<> GraphicLoader::PreloadTextures(std::vector<std::string> paths) {
    for (const std::string& path : paths) co_await LoadTextureAsync(path);
}

void GraphicLoader::UnloadAllAssets() {
    vfxLoaderHelper->UnloadObject();
    characterModelLoaderHelper->UnloadObject();
    projectileModelLoaderHelper->UnloadObject();
    equipmentModelLoaderHelper->UnloadObject();
    mapPropModelLoaderHelper->UnloadObject();
    textureLoaderHelper->UnloadObject();
    spriteLoaderHelper->UnloadObject();
    spellIndicatorLoaderHelper->UnloadObject();
}

std::shared_ptr<Picture> GraphicLoader::GetRenderTexture(int index) {
    std::shared_ptr<Picture>& target = renderTextures[std::max(0, std::min(index, renderTextureCount - 1))];
    if (!target) target = std::make_shared<Picture>(PixelSize{renderTextureSize, renderTextureSize});
    return target;
}

} // namespace game
