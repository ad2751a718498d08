#pragma once
#include "engine/data/Vectors.h"
#include "engine/view/Renderer.h"
#include "game/content/ContentManager.h"
#include "game/content/levels/LevelDrawing.h"
#include "game/presentation/loading/GraphicLoader.h"
#include "game/world/map/PropsTileManager.h"

// For scenes that show a level without the game's first scene. The stand-ins go with their scene, and do nothing where
// the game's own services exist.

namespace game {

class GridInfo final : public engine::Component {
public:
    engine::Ref<LevelDrawing> tilemap;
    REFLECT(GridInfo, tilemap)

    LevelDrawing* Map() const { return tilemap.Get(); }
};

/// Loads the content anew each time it is switched on.
class LevelEditorContentManager final : public ContentManager {
public:
    REFLECT(LevelEditorContentManager)

    void OnCreated() override { BecomeInstanceIfNone(); }
    void OnEnabled() override;
    void OnStarted() override {}

private:
    bool hasLoaded = false;
};

class LevelEditorGraphicLoader final : public GraphicLoader {
public:
    REFLECT_DERIVED(LevelEditorGraphicLoader, GraphicLoader)

    void OnCreated() override;
    void OnEnabled() override { TryInstance(); } // which registers the first active one if there is none
};

/// Lays the tiles of the level that is worked on, in the looks of the first theme.
class LevelEditorPropManager final : public PropsTileManager {
public:
    REFLECT_DERIVED(LevelEditorPropManager, PropsTileManager)

    void OnCreated() override;
};

/// Boxes where the monsters of each wave appear, and where props will stand. It belongs beside the `LevelSceneData`.
class LevelEditorMarks final : public engine::Renderer {
public:
    REFLECT(LevelEditorMarks)

    std::uint32_t Passes() const override { return In(engine::ViewPass::Marks); }
    float Reach() const override;
    void Draw(engine::WorldCanvas& canvas, engine::ViewPass pass) override;
};

/// What an author's new level is made of.
class LevelEditorDependencies final : public engine::Component {
public:
    glm::ivec2 mapSize{0};
    engine::Ref<engine::SceneObject> groundObjectPrefab;
    engine::Ref<engine::SceneObject> gridTileMapObjectPrefab;
    engine::Ref<engine::SceneObject> spawningAreaPrefab;
    engine::Ref<engine::SceneObject> triggerArewaPrefab;
    REFLECT(LevelEditorDependencies, mapSize, groundObjectPrefab, gridTileMapObjectPrefab, spawningAreaPrefab,
            triggerArewaPrefab)
};

} // namespace game
