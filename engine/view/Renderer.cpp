/*
 * Finds the material that a renderer shows: its own copy first, then the shared one, then a plain
 * one without values.
 */
#include "engine/view/Renderer.h"

namespace engine {

Material& Renderer::OwnMaterial() {
    if (!material) material = std::make_unique<Material>(GetMaterial());
    return *material;
}

const Material& Renderer::GetMaterial() const {
    static const Material plain;
    if (material) return *material;
    return sharedMaterial ? sharedMaterial->material : plain;
}

void Renderer::SetSharedMaterial(Ref<MaterialAsset> newMaterial) {
    sharedMaterial = std::move(newMaterial);
    // Own values would otherwise go on hiding the new material.
    material = nullptr;
}

} // namespace engine
