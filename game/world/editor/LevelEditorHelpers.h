#pragma once
#include "game/content/ContentManager.h"
#include "game/content/levels/LevelDrawing.h"
#include "game/presentation/loading/GraphicLoader.h"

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

} // namespace game
