#pragma once
#include "engine/ui/Layout.h"

namespace game {

/// Entries of the lobby below each other. When there are more than fit, all become smaller.
class TileColumn final : public engine::LayoutGroup {
public:
    float pitch = 232; // from one to the next, as long as there is room
    REFLECT_DERIVED(TileColumn, LayoutGroup, pitch)

    float Wished(int axis) override;
    void Arrange(int axis) override;
};

} // namespace game
