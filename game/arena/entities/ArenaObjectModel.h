#pragma once
#include "engine/assets/Reference.h"
#include "engine/view/Renderer.h"

#include <vector>

namespace arena {

/// On the top object of a model: fades it. A model without one never takes the look of hiding in a bush.
class ArenaObjectModel : public engine::Component {
public:
    std::vector<engine::Ref<engine::Renderer>> renderers; // none: all that the model is made with
    REFLECT(ArenaObjectModel, renderers)

    /// A repeated value changes nothing, and neither does 0 as the first.
    void SetRenderAlpha(float alpha);

    void OnCreated() override;

private:
    float lastAlpha = 0;
};

} // namespace arena
