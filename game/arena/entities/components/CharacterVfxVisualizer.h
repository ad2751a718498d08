#pragma once
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "engine/network/NetworkComponent.h"
#include "engine/tween/Tween.h"

#include <optional>
#include <string_view>

namespace arena {

class ArenaEntity;

/// Shows on clients that a character burns, is frozen, is hit or is thrown into the air. No rule depends on it.
class CharacterVfxVisualizer : public engine::NetworkComponent {
public:
    REFLECT(CharacterVfxVisualizer)

    // These four do nothing on a client.
    void ActiveStunVfx(bool active);
    /// Lifts the model alone, for milliseconds and by thousandths of a unit.
    void VisualKnockInAirborne(int duration, int height);
    // Each call with true needs one with false: the look lasts until the last of several causes has ended.
    void ActiveBurnVfx(bool active);
    void ActiveFreezeVfx(bool active);
    /// The server flashes the character on all clients, a client on itself.
    void TriggerHitVfx();

    /// To be called when the entity has a new model, which then burns and freezes as the last one did.
    void OnModelChanged();

    void OnCreated() override;

private:
    /// A tinge of the model that fades in and out.
    struct Look {
        std::string_view flag, power; // values of the materials
        float strength = 0;
        int causes = 0; // on the server: the buffs that ask for it
        /// One more or one less. Tells whether any is left.
        bool CountCause(bool active);

        bool isWanted = false;
        bool isShown = false; // still true while it fades out
        engine::Tween fade;
    };

    void Fade(Look& look, bool active);
    void Paint(const Look& look) const;
    /// False when the model has no graphic parts.
    bool SetOnMaterials(std::string_view name, float value) const;

    void DoShowBurnVfx(bool active) { Fade(burn, active); }
    void DoShowFreezeVfx(bool active) { Fade(freeze, active); }
    void DoActiveStunVfx(bool active) {} // the animator's flag shows the stun
    engine::Task<> DoActiveHitVfx();
    void DoKnockInAirBorne(int duration, int height);

    engine::ToObservers<&CharacterVfxVisualizer::DoShowBurnVfx, engine::Kept> ClientRpcActiveBurnVfx{this};
    engine::ToObservers<&CharacterVfxVisualizer::DoShowFreezeVfx, engine::Kept> ClientRpcActiveFreezeVfx{this};
    engine::ToObservers<&CharacterVfxVisualizer::DoActiveStunVfx, engine::Kept> ClientRpcActiveStunVfx{this};
    engine::ToObservers<&CharacterVfxVisualizer::DoActiveHitVfx> ClientRpcActiveHitVfx{this};
    engine::ToObservers<&CharacterVfxVisualizer::DoKnockInAirBorne> ClientRpcVisualKnockInAirborne{this};

    engine::Ref<ArenaEntity> entity;
    engine::Sequence knockInAirborneSequence;
    Look burn{.flag = "_Burn_Active", .power = "_BurnPower"};
    Look freeze{.flag = "_Freeze_Active", .power = "_SnowOpacity"};
    bool isFlashing = false;
};

/// Sets the renderer beside it to one of three opacities, relative to the one that it was made with.
class RendererTransparentHandler : public engine::Component {
public:
    REFLECT(RendererTransparentHandler)

    void Initialize();
    void SetNormal() { SetOpacity(1); }
    void SetSemiTransparent() { SetOpacity(0.8f); }
    void SetFullTransparent() { SetOpacity(0); }

    void OnCreated() override {
        if (!materialDefaultAlpha) Initialize();
    }

private:
    void SetOpacity(float share);

    std::optional<float> materialDefaultAlpha;
};

} // namespace arena
