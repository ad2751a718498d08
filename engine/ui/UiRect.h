#pragma once
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"
#include "engine/data/Vectors.h"
#include "engine/draw/Rect.h"

#include <glm/vec2.hpp>
#include <memory>

namespace engine {

struct UiParts;

/// The rectangle of an object on a screen, laid out within that of its parent. Lengths are reference units, x right and
/// y up, as in the world. All fields may be set at any time; sizes read afterwards are already the new ones.
///
/// Scale and rotation are those of the object's `Transform`, around the pivot. Its position follows this rectangle, and
/// a position set there moves the rectangle with the next layout. Put an object below another parent with
/// `SetParent(parent, false)` to keep its anchored place.
class UiRect final : public Component, private TransformWatcher {
public:
    UiRect();
    ~UiRect() override;

    /// Creates an object with a rectangle below another one.
    static UiRect& Create(std::string name, SceneObject& parent);

    // Shares of the parent's size, from its lower left corner. Where the two differ, the rectangle grows with it.
    glm::vec2 anchorMin{0.5f};
    glm::vec2 anchorMax{0.5f};
    glm::vec2 pivot{0.5f};         // the point of this rectangle that is placed, scaled and turned; share of its size
    glm::vec2 anchoredPosition{0}; // of the pivot, from the anchors
    glm::vec2 sizeDelta{100};      // the size beyond what the anchors span
    bool fillsWindow = false;      // covers the whole window, also beside the laid-out part: backgrounds
    REFLECT(UiRect, anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta, fillsWindow)

    glm::vec2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    /// Changes `sizeDelta` so that the rectangle has this size now.
    void SetSize(glm::vec2 size);
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }

    /// Distances of the lower left and the upper right corner from their anchors.
    glm::vec2 OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
    glm::vec2 OffsetMax() const { return anchoredPosition + sizeDelta * (1.0f - pivot); }
    void SetOffsets(glm::vec2 min, glm::vec2 max);

    struct Margins {
        float left = 0;
        float right = 0;
        float top = 0;
        float bottom = 0;
        REFLECT(Margins, left, right, top, bottom)
    };
    /// Fills the parent up to these margins.
    void Fill(const Margins& margins);
    void Fill() { Fill(Margins{}); }
    /// Puts anchors and pivot at one point of the parent, (0, 1) being its upper left corner.
    void Pin(glm::vec2 point, glm::vec2 position, glm::vec2 size);

    /// Between this rectangle's own units around its pivot (y up) and a place on the `Canvas` (y down).
    glm::vec2 ToCanvas(glm::vec2 local) const;
    glm::vec2 FromCanvas(glm::vec2 place) const;
    /// The upright bounds on the canvas.
    Rect CanvasArea() const;

    /// The parent's rectangle; none at the top of a screen.
    UiRect* Parent() const;

    void OnAttached() override;

private:
    friend struct UiParts;
    friend void FollowTransform(UiRect& rect, glm::vec2 anchor);
    friend void MoveTransform(UiRect& rect, glm::vec2 anchor);
    std::unique_ptr<UiParts> parts;
    void OnMoved() override;

    glm::vec2 placedAt{0};          // what the transform was last told
    glm::vec2 anchoredWhenMoved{0}; // so that the later of two changes counts
    bool wasMoved = false;
};

} // namespace engine
