#pragma once
#include "game/core/Singleton.h"
#include "game/presentation/loading/LoaderHelper.h"

#include <memory>
#include <vector>

namespace engine {
class AnimationClip;
class AnimatorController;
} // namespace engine

namespace game {

class BaseSpellIndicator;

/// Where battles and menus get models, effects and pictures by key. Lives as long as the game.
///
///     Ref<SceneObject> model = co_await GraphicLoader::Instance().LoadVfxAsync(row.GetModelName());
///     Instantiate(*model, holder);
///
/// The first request for a key takes a frame; later ones finish within the call, until the next scene starts loading.
/// Animation clips and animator controllers stay cached for good.
///
/// A kind whose loader the scene doesn't choose (see LoaderHelpers.h) is loaded by path. Then an empty key throws
/// `std::invalid_argument` and a missing asset `engine::MissingAsset`.
class GraphicLoader : public helper::PersistentSingleton<GraphicLoader> {
public:
    using TemplateLoader = ALoaderHelper<engine::SceneObject>;
    using PictureLoader = ALoaderHelper<engine::Picture>;
    using TemplateTask = engine::Task<engine::Ref<engine::SceneObject>>;
    using PictureTask = engine::Task<std::shared_ptr<engine::Picture>>;

    TemplateTask LoadCharacterModelAsync(std::string path);
    TemplateTask LoadEquipmentModelAsync(std::string path);
    TemplateTask LoadProjectileModelAsync(std::string path);
    TemplateTask LoadMapPropModelAsync(std::string path);
    /// Blocks. None when there is no such prop.
    engine::Ref<engine::SceneObject> LoadMapPropModel(const std::string& path);
    TemplateTask LoadVfxAsync(std::string path);
    /// For `RawPicture::picture`.
    PictureTask LoadTextureAsync(std::string path);
    /// For `Image::picture`.
    PictureTask LoadSpriteAsync(std::string path);
    /// None when the template has no indicator.
    engine::Task<engine::Ref<BaseSpellIndicator>> LoadSpellControlledIndicator(std::string path);
    engine::Task<engine::Ref<engine::AnimationClip>> LoadAnimationAsync(std::string path);
    /// By a key of the catalogue.
    engine::Task<engine::Ref<engine::AnimatorController>> LoadAnimatorAsync(std::string path);

    /// One after the other; the first failure ends it.
    engine::Task<> PreloadTextures(std::vector<std::string> paths);
    void UnloadAllAssets();

    /// What the camera of a preview slot draws into. The index is clamped to the slots that exist.
    std::shared_ptr<engine::Picture> GetRenderTexture(int index);

    void OnCreated() override;

    engine::Ref<TemplateLoader> vfxLoaderHelper;
    engine::Ref<TemplateLoader> characterModelLoaderHelper;
    engine::Ref<TemplateLoader> projectileModelLoaderHelper;
    engine::Ref<TemplateLoader> equipmentModelLoaderHelper;
    engine::Ref<TemplateLoader> mapPropModelLoaderHelper;
    engine::Ref<PictureLoader> textureLoaderHelper;
    engine::Ref<PictureLoader> spriteLoaderHelper;
    engine::Ref<ALoaderHelper<BaseSpellIndicator>> spellIndicatorLoaderHelper;
    int renderTextureCount = 8;
    int renderTextureSize = 512; // pixels a side
    REFLECT(GraphicLoader, vfxLoaderHelper, characterModelLoaderHelper, projectileModelLoaderHelper,
            equipmentModelLoaderHelper, mapPropModelLoaderHelper, textureLoaderHelper, spriteLoaderHelper,
            spellIndicatorLoaderHelper, renderTextureCount, renderTextureSize)

protected:
    void AddMissingLoaders();

private:
    engine::Ref<ALoaderHelper<engine::AnimationClip>> animationLoaderHelper;
    std::unordered_map<std::string, engine::Ref<engine::AnimatorController>> animatorDictionary;
    std::unordered_map<int, std::shared_ptr<engine::Picture>> renderTextures; // made on first use
};

} // namespace game
