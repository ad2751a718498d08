#pragma once
#include "game/content/Scripts.h"

namespace game {

class GraphicObject;
class VfxHandler;
struct VfxData;

/// What an effect row's `PluginName` adds to its effect, mostly a look of the object that the effect sticks to.
/// Every effect has its own, which ends with it.
class IVfxHandlerPlugin {
public:
    virtual ~IVfxHandlerPlugin() = default;

    virtual void LoadData(const VfxData& data) {}
    /// Also called when there is no target.
    virtual void OnVfxAttachToObject(VfxHandler& effect, GraphicObject* actor, GraphicObject* target) {}
    /// Every frame while the effect lives and isn't frozen.
    virtual void OnVfxUpdate() {}
    virtual void OnVfxRelease(VfxHandler& effect) {}
};

class VfxHandlerPluginLoader : ScriptRegistry<ScriptKind::VfxPlugin, IVfxHandlerPlugin> {
public:
    static void AddPlugins();

    /// None for a blank name.
    static std::shared_ptr<IVfxHandlerPlugin> LoadVfxHandlerPlugin(std::string_view name);
    /// Throws `std::logic_error` for an unknown name.
    static std::shared_ptr<IVfxHandlerPlugin> CreateVfxHandlerPlugin(std::string_view name);
};

} // namespace game
