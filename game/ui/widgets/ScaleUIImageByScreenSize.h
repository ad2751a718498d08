#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiRect.h"

#include <cstdint>

namespace game {

/// Makes an image as wide or as high as its parent; the other side follows the sprite and may reach beyond.
class ScaleUIImageByScreenSize final : public engine::Component {
public:
    enum class ScaleType : std::int32_t { ByWidth, ByHeight, Auto }; // `Auto`: by the parent's longer side

    engine::Ref<engine::UiRect> parent;
    engine::Ref<engine::Image> image;
    ScaleType scaleType = ScaleType::ByWidth;
    REFLECT(ScaleUIImageByScreenSize, parent, image, scaleType)

    void OnEnabled() override;
};

REFLECT_NAMED_ENUM(ScaleUIImageByScreenSize::ScaleType, ByWidth, ByHeight, Auto)

} // namespace game
