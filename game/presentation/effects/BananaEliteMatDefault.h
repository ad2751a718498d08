#pragma once
#include "engine/assets/Reference.h"
#include "engine/view/Renderer.h"

namespace game {

/// Resets the shared material of the elite banana, which its skill changes, whenever one appears.
class BananaEliteMatDefault final : public engine::Component {
public:
    engine::Ref<engine::MaterialAsset> mat;
    REFLECT(BananaEliteMatDefault, mat)

    void OnEnabled() override { mat->material.Set("_OpacitySaturation", 0.0f); }
};

} // namespace game
