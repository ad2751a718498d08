#pragma once
#include "engine/data/Reflect.h"
#include "engine/data/Vectors.h"
#include "engine/view/Renderer.h"

#include <string>
#include <vector>

namespace game {

/// Shows one of several frames on a model's texture, such as the looks of a face: the one whose number the animator
/// beside it has in a parameter.
class UVAnimation : public engine::Component {
public:
    std::vector<std::string> customProperties; // the first is the parameter
    engine::Ref<engine::Renderer> skinnedMeshRenderer;
    int materialSlot = 0;              // of the renderer's materials; it has one, so any other shows nothing
    std::vector<glm::vec2> listOffset; // where each frame lies on the texture
    REFLECT(UVAnimation, customProperties, skinnedMeshRenderer, materialSlot, listOffset)

    void OnFrame() override;

private:
    int current = 0;
};

} // namespace game
