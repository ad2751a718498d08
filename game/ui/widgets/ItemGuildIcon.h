#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Image.h"

#include <string>

namespace game {

/// The sign of a guild in its frame, or another picture for players without a guild.
class ItemGuildIcon : public engine::Component {
public:
    engine::Ref<engine::Image> imageIcon;
    engine::Ref<engine::Image> imageBorder;
    engine::Ref<engine::Image> imageNoGuild;
    REFLECT(ItemGuildIcon, imageIcon, imageBorder, imageNoGuild)

    /// An empty symbol stands for no guild.
    void SetStyle(const std::string& symbol);
    /// From 0 to 5; others have no frame.
    void SetFrame(int index);
};

} // namespace game
