#pragma once
#include "engine/models/FigureLook.h"
#include "engine/view/Tinge.h"

#include <glm/vec2.hpp>
#include <span>

namespace engine {

class Canvas;

/// Where an item lies on the canvas: the hand that holds it, and the two directions of its length and width. Both are
/// as long as the item's holder is high.
struct ItemPlace {
    glm::vec2 grip{};
    glm::vec2 along{};
    glm::vec2 across{};     // towards its upper edge
    float outline = 0.035f; // its width, in shares of the holder's height
};

/// A convex shape of at most 12 corners with an edge around it, sharp corners included.
void FillOutlined(Canvas& canvas, std::span<const glm::vec2> corners, float width, const Color& edge,
                  const Paint& paint);

/// What an item of size 1 covers, along and across it, in shares of its holder's height.
struct ItemBounds {
    glm::vec2 low{};
    glm::vec2 high{};
};
ItemBounds BoundsOf(ItemShape shape);

void DrawItem(Canvas& canvas, const ItemLook& look, const ItemPlace& place, const Tinge& tint = {});

} // namespace engine
