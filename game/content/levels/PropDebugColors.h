#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/draw/ColorFields.h"
#include "game/content/levels/ObjectPropType.h"

#include <vector>

namespace game {

/// The colours by which authors of levels tell the kinds of props apart.
class PropDebugColors : public engine::DataAsset {
public:
    struct Info {
        ObjectPropType type{};
        engine::Color color;
        REFLECT(Info, type, color)
    };
    std::vector<Info> colorInfos;
    REFLECT(PropDebugColors, colorInfos)

    /// Black for a kind that is not listed.
    engine::Color GetColorForType(ObjectPropType type) const {
        auto found = std::ranges::find(colorInfos, type, &Info::type);
        return found == colorInfos.end() ? engine::Color{0, 0, 0, 1} : found->color;
    }
};

} // namespace game
