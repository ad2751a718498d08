#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/UiRect.h"

#include <glm/vec2.hpp>
#include <vector>

namespace engine {

/// Places the rectangles of its object's active children, whenever a frame's layout runs. Widths are settled before
/// heights, so texts know how many lines they need.
class LayoutGroup : public Component {
public:
    /// How long a child is along one direction.
    enum class ChildSize : std::uint8_t {
        Own,    // as its rectangle says
        Wished, // as its content or `LayoutElement` wishes, and its share of what is left
        Fill    // all there is, shared among those in a row
    };
    enum class Align : std::uint8_t { Start, Center, End }; // left or top first

    UiRect::Margins padding;
    Align alignX = Align::Start;
    Align alignY = Align::Start;
    REFLECT(LayoutGroup, padding, alignX, alignY)

    /// The length that it needs for its children: 0 is the width, 1 the height.
    virtual float Wished(int axis) = 0;
    virtual void Arrange(int axis) = 0;

protected:
    /// Those that it places, in their order. The list is good until it is asked for again.
    std::vector<UiRect*>& Children();
    float Padding(int axis) const { return axis ? padding.top + padding.bottom : padding.left + padding.right; }
    float PaddingBefore(int axis) const { return axis ? padding.top : padding.left; }
    /// Puts a child this far from the left or upper edge.
    static void Place(UiRect& child, int axis, float from, float length);

private:
    std::vector<UiRect*> children; // kept, because layouts run in every frame
};

/// Children side by side, or below each other.
class LinearLayout : public LayoutGroup {
public:
    float spacing = 0;
    ChildSize width = ChildSize::Own;
    ChildSize height = ChildSize::Own;
    bool isReversed = false;
    REFLECT_DERIVED(LinearLayout, LayoutGroup, spacing, width, height, isReversed)

    float Wished(int axis) override;
    void Arrange(int axis) override;

protected:
    explicit LinearLayout(int direction) : direction(direction) {}

private:
    /// What one child brings into a row.
    struct Length {
        float wished = 0;
        float min = 0;
        float flexible = 0;
    };
    static Length LengthOf(UiRect& child, int axis, ChildSize size);
    /// Shares out what the row has too much or too little.
    void FitRow(float room);

    int direction;
    std::vector<Length> row; // kept as the children are
};
class HorizontalLayout final : public LinearLayout {
public:
    HorizontalLayout() : LinearLayout(0) {}
    REFLECT_DERIVED(HorizontalLayout, LinearLayout)
};
class VerticalLayout final : public LinearLayout {
public:
    VerticalLayout() : LinearLayout(1) {}
    REFLECT_DERIVED(VerticalLayout, LinearLayout)
};

/// Cells of one size, row by row.
class GridLayout final : public LayoutGroup {
public:
    glm::vec2 cellSize{200};
    glm::vec2 spacing{16};
    int columns = 0; // 0: as many as fit
    int rows = 0;    // with `columns` 0: as many columns as this many rows need
    REFLECT_DERIVED(GridLayout, LayoutGroup, cellSize, spacing, columns, rows)

    float Wished(int axis) override;
    void Arrange(int axis) override;

private:
    int Columns();
};

/// What one child tells the layout around it. Lengths below 0 are not set.
class LayoutElement final : public Component {
public:
    glm::vec2 min{-1};
    glm::vec2 wished{-1};
    glm::vec2 flexible{-1}; // share of the room that is left over
    bool ignoresLayout = false;
    REFLECT(LayoutElement, min, wished, flexible, ignoresLayout)
};

/// Makes its object as large as its content wishes.
class ContentFitter final : public Component {
public:
    bool fitsWidth = false;
    bool fitsHeight = true;
    REFLECT(ContentFitter, fitsWidth, fitsHeight)
};

/// Keeps width : height at a ratio.
class AspectFitter final : public Component {
public:
    enum class Mode : std::uint8_t { HeightFromWidth, WidthFromHeight, FitInParent, CoverParent };
    Mode mode = Mode::FitInParent;
    float ratio = 1;
    REFLECT(AspectFitter, mode, ratio)
};

/// Keeps its object clear of notches and rounded corners: fills the parent within the display's safe area.
class SafeArea final : public Component {
public:
    bool top = true;
    bool bottom = true;
    bool left = true;
    bool right = true;
    REFLECT(SafeArea, top, bottom, left, right)
};

/// How long an object's content and `LayoutElement` wish it to be: 0 is the width, 1 the height.
float WishedLength(UiRect& rect, int axis);

REFLECT_NAMED_ENUM(LayoutGroup::ChildSize, Own, Wished, Fill)
REFLECT_NAMED_ENUM(LayoutGroup::Align, Start, Center, End)
REFLECT_NAMED_ENUM(AspectFitter::Mode, HeightFromWidth, WidthFromHeight, FitInParent, CoverParent)

} // namespace engine
