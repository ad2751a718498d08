#include "game/presentation/effects/VfxHandlerPlugins.h"

#include "engine/models/Figure.h"
#include "game/combat/core/units/SlotManagers.h"
#include "game/content/rows/VfxData.h"
#include "game/core/GameHelper.h"
#include "game/presentation/effects/AfterimageEmitter.h"
#include "game/presentation/effects/CharacterVisualEffectFeedBack.h"
#include "game/presentation/effects/VfxHandler.h"

#include <charconv>
#include <fmt/format.h>

using namespace engine;

namespace game {
namespace {

/// A plugin that changes the materials of the effect's target.
class MaterialPlugin : public IVfxHandlerPlugin {
public:
    void OnVfxAttachToObject(VfxHandler& effect, GraphicObject* actor, GraphicObject* newTarget) override {
        target = newTarget;
    }

protected:
    void SetFlag(std::string_view name, bool isOn) const {
        ForEachMaterial(target.Get(), [&](Material& material) { material.Set(name, isOn ? 1.0f : 0.0f); });
    }
    void SetHighlight(bool isOn, const Color& color = {}) const {
        SetFlag(GameHelper::MATERIAL_FRESNEL_ACTIVE, isOn);
        ForEachMaterial(target.Get(), [&](Material& material) {
            material.Set(GameHelper::MATERIAL_HIGHLIGHT_COLOR, color);
            material.Set("_HighlightPower", isOn ? lastingHighlight : 1);
        });
    }

private:
    static constexpr float lastingHighlight = 0.35f; // of a flash; a face must show through it

    Ref<GraphicObject> target;
};

/// Holds a flag on: another effect that ends and clears the same flag is overruled within a frame.
template <const std::string_view& flag>
class FlagPlugin : public MaterialPlugin {
public:
    void OnVfxUpdate() override { SetFlag(flag, true); }
    void OnVfxRelease(VfxHandler& effect) override { SetFlag(flag, false); }
};
using BurnVfxPlugin = FlagPlugin<GameHelper::MATERIAL_BURN_ACTIVE>;
using FreezeVfxPlugin = FlagPlugin<GameHelper::MATERIAL_FREEZE_ACTIVE>;

class DurhogPosionVfxPlugin : public MaterialPlugin {
public:
    void OnVfxUpdate() override { SetHighlight(true, Rgb(0x00FF00)); }
    void OnVfxRelease(VfxHandler& effect) override { SetHighlight(false); }
};

class CharacterLevelUpHighlightPlugin : public MaterialPlugin {
public:
    static constexpr ScriptLabel labels[]{"highlight_color_r", "highlight_color_g", "highlight_color_b",
                                          "highlight_color_a"};

    void LoadData(const VfxData& data) override {
        colorHighlight = {Channel(data, labels[0]), Channel(data, labels[1]), Channel(data, labels[2]),
                          Channel(data, labels[3])};
    }
    void OnVfxAttachToObject(VfxHandler& effect, GraphicObject* actor, GraphicObject* target) override {
        MaterialPlugin::OnVfxAttachToObject(effect, actor, target);
        if (!target) return;
        // The hit glow is cancelled first, because its end switches the same flag off.
        if (auto* feedback = target->GetComponent<CharacterVisualEffectFeedBack>()) feedback->CancelHitEffect();
        SetHighlight(true, colorHighlight);
    }
    void OnVfxRelease(VfxHandler& effect) override { SetHighlight(false); }

private:
    static float Channel(const VfxData& data, const ScriptLabel& label) {
        const std::string* value = GameHelper::FindDataValueByName(label.name, data.AdditionalDatas);
        if (!value) return 0;
        const std::string& text = *value;
        std::uint8_t byte = 0;
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), byte);
        if (error != std::errc() || end != text.data() + text.size()) {
            throw std::invalid_argument(fmt::format("{} of vfx {} is no byte: '{}'", label.name, data.VfxID, text));
        }
        return static_cast<float>(byte) / 255;
    }

    Color colorHighlight;
};

/// Lets the effect's `AfterimageEmitter` copy the target's figure.
class BuckSkill2FlashVfxPlugin : public IVfxHandlerPlugin {
public:
    void OnVfxAttachToObject(VfxHandler& effect, GraphicObject* actor, GraphicObject* target) override {
        auto* emitter = effect.CurrentModel() ? effect.CurrentModel()->GetComponent<AfterimageEmitter>() : nullptr;
        if (!emitter || !target) return;
        BaseGraphicPartManager* parts = target->GraphicPartManager();
        Renderer* body = parts ? parts->GetGraphicPart(EnumName(ExternalGraphicParts::Body)) : nullptr;
        emitter->skin = body ? body->GetInParents<Figure>() : nullptr;
    }
};

} // namespace

void VfxHandlerPluginLoader::AddPlugins() {
    Add<BuckSkill2FlashVfxPlugin>("BuckSkill2FlashVfxPlugin");
    Add<BurnVfxPlugin>("BurnVfxPlugin");
    Add<FreezeVfxPlugin>("FreezeVfxPlugin");
    Add<CharacterLevelUpHighlightPlugin>("CharacterLevelUpHighlightPlugin");
    Add<DurhogPosionVfxPlugin>("DurhogPosionVfxPlugin");
}

std::shared_ptr<IVfxHandlerPlugin> VfxHandlerPluginLoader::LoadVfxHandlerPlugin(std::string_view name) {
    bool isBlank = name.find_first_not_of(" \t\r\n") == std::string_view::npos;
    return isBlank ? nullptr : CreateVfxHandlerPlugin(name);
}

std::shared_ptr<IVfxHandlerPlugin> VfxHandlerPluginLoader::CreateVfxHandlerPlugin(std::string_view name) {
    if (auto plugin = Create(name)) return plugin;
    throw std::logic_error(fmt::format("Not implement Vfx handler plugin {}", name));
}

} // namespace game
