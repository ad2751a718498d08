#pragma once
#include "engine/core/Component.h"
#include "engine/view/Material.h"

#include <cstdint>
#include <memory>

namespace engine {

class WorldCanvas;

/// What is drawn first is covered by what comes later. Within a pass the far comes before the near.
/// Stains lie on the whole ground, and below the marks that warn of attacks.
enum class ViewPass : std::uint8_t { Floor, Inlays, Stains, Marks, Shadows, Bodies, Lights, Labels, Count };

/// Something of the world that cameras draw. Costs nothing where nobody looks.
class Renderer : public Component {
public:
    /// Called for each pass that `Passes` names, once for every camera that sees the object.
    virtual void Draw(WorldCanvas& canvas, ViewPass pass) = 0;
    virtual std::uint32_t Passes() const { return In(ViewPass::Bodies); }
    /// How far around its object it can be seen, in metres.
    virtual float Reach() const { return 1; }
    /// How many metres farther away than its object it is sorted: bodies so near to a cloud stand in front of it.
    virtual float Setback() const { return 0; }

    /// This renderer's own values; the first call copies the shared ones.
    Material& OwnMaterial();
    /// The values it shows; those of all who share them, as long as it has none of its own.
    const Material& GetMaterial() const;
    /// Changes what every user of the same material shows.
    void SetSharedMaterial(Ref<MaterialAsset> newMaterial);
    const Ref<MaterialAsset>& SharedMaterial() const { return sharedMaterial; }

    static constexpr std::uint32_t In(ViewPass pass) { return 1u << static_cast<int>(pass); }

protected:
    Ref<MaterialAsset> sharedMaterial;

private:
    std::unique_ptr<Material> material;
};

} // namespace engine
