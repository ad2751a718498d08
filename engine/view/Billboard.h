#pragma once
#include "engine/ui/Fields.h"
#include "engine/view/Renderer.h"

#include <memory>
#include <string>

namespace engine {

class Picture;

/// A picture, icon or text that stands in the world and always faces the camera: things to pick up, marks, numbers.
/// Material value: "_Alpha".
class Billboard : public Renderer {
public:
    std::shared_ptr<const Picture> picture;
    std::string icon;  // by name; shown without a picture
    std::string text;  // shown without both
    float size = 0.6f; // metres; the height of a letter or of the picture
    Color color;
    Color disc{0, 0, 0, 0}; // behind it
    REFLECT(Billboard, icon, text, size, color, disc)

    std::uint32_t Passes() const override { return In(text.empty() ? ViewPass::Bodies : ViewPass::Labels); }
    float Reach() const override { return size * 4; }
    void Draw(WorldCanvas& canvas, ViewPass pass) override;
};

} // namespace engine
