#pragma once
#include "engine/core/Destroyable.h"
#include "engine/core/Task.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {
class AnimatorController;
class AssetReference;
class Picture;
class SceneObject;
class SoundClip;
} // namespace engine

namespace arena {

/// The lists that give assets the labels by which records name them.
enum class LabelList { CharacterModels, EquipmentModels, LevelPropModels, ProjectileModels, Vfxs, SFXs, Sprites };

/// Loads the arena's models, pictures and sounds by label, each once, and keeps them as long as the app. A label that
/// leads nowhere is logged and gives none. Callers instantiate the templates. All kinds of models share one cache, so
/// their labels must differ.
///
/// A list is the data asset "Scriptable/Addressables/Addressable_<list>Config", followed by all those in the folder of
/// that name: so each hero's file can bring its own labels.
class ResourceLoader {
public:
    using Model = engine::Ref<engine::SceneObject>;

    static engine::Task<Model> LoadCharacterModel(std::string path);
    static engine::Task<Model> LoadProjectileModel(std::string path);
    static engine::Task<Model> LoadLevelPropModel(std::string path);
    static engine::Task<Model> LoadEquipmentModel(std::string path);
    static engine::Task<Model> LoadVfx(std::string path);
    static engine::Task<std::shared_ptr<engine::Picture>> LoadSprite(std::string path);
    static engine::Task<engine::Ref<engine::SoundClip>> LoadAudioClip(std::string path);
    /// By its path among the assets; none for an empty one.
    static engine::Task<engine::Ref<engine::AnimatorController>> LoadAnimator(std::string path);

    /// The first entry with this label, or none.
    static engine::AssetReference* FindReference(LabelList list, std::string_view label);
    /// The label of a character's model: "HoaMai" with skin 2 is "HoaMai_02".
    static std::string SkinLabel(std::string_view modelCode, int skinId);
};

} // namespace arena
