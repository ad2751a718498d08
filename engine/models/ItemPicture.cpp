#include "engine/models/ItemPicture.h"

#include "engine/models/ItemPainter.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <numbers>

namespace engine {
namespace {

constexpr float shareOnBox = 0.74f; // of the picture that the thing takes
constexpr float shareAlone = 0.92f;

} // namespace

std::shared_ptr<Picture> ItemPicture::Paint() const {
    ItemLook shown = item;
    shown.size = 1;
    ItemBounds bounds = BoundsOf(item.shape);
    glm::vec2 extent = bounds.high - bounds.low;
    glm::vec2 middle = (bounds.low + bounds.high) / 2.0f;
    bool isHeld = item.shape < ItemShape::Glove;
    // Turned by half a right angle a thing needs as much room both ways.
    float longest = isHeld ? (extent.x + extent.y) / std::numbers::sqrt2_v<float> : std::max(extent.x, extent.y);
    glm::vec2 direction = isHeld ? glm::normalize(glm::vec2(1, -1)) : glm::vec2(1, 0);

    return Draw([&](Canvas& canvas, const Rect& area) {
        Rect face = box.empty() ? area : DrawFrame(canvas, area, box);
        float room = std::min(face.width, face.height) * (box.empty() ? shareAlone : shareOnBox);
        glm::vec2 along = direction * (room / longest);
        glm::vec2 across(along.y, -along.x);
        DrawItem(canvas, shown, {face.Center() - along * middle.x - across * middle.y, along, across});
    });
}

} // namespace engine
