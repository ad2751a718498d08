#pragma once

namespace engine {
class SceneObject;
}

namespace arena {

class ArenaEntity;
class ScriptableBaseVfxData;

/// The component that shows one visual effect, networked or local.
class IArenaVfxHandler {
public:
    /// Seconds left.
    virtual float CurrentLifeTime() const = 0;
    virtual const ScriptableBaseVfxData* VfxData() const = 0;
    virtual engine::SceneObject* GraphicHolder() const = 0;
    /// None until the graphic has loaded.
    virtual engine::SceneObject* Model() const = 0;

    virtual void InitializeVfx(const ScriptableBaseVfxData& data) = 0;
    /// Attached and following effects stick to `anchor`, which may be null.
    virtual void Show(ArenaEntity* anchor) = 0;
    virtual void Hide() = 0;

protected:
    virtual ~IArenaVfxHandler() = default;
};

} // namespace arena
