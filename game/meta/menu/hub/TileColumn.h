#pragma once
#include "engine/ui/Layout.h"

namespace game {

/// Entries of the lobby below each other. They move together when there are many, and become smaller before they touch.
class TileColumn final : public engine::LayoutGroup {
public:
    float pitch = 232;      // from one to the next, as long as there is room
    float tileHeight = 216; // with what is written below it, unless the tile's `LayoutElement` wishes another
    REFLECT_DERIVED(TileColumn, LayoutGroup, pitch, tileHeight)

    float Wished(int axis) override;
    void Arrange(int axis) override;

private:
    float PitchOf(const engine::UiRect& tile) const;
};

} // namespace game
